// What opens and closes by the clock, at the times that the game's lists of activities show.
#pragma once

#include <cstdint>

#include "Classes/subject/contests/qx_subject_world_boss.h"

namespace localserver {

struct Session;

struct Hours {
    int tea = 0, thief = 0;  // the turn that is on, as the client counts: 1, 4 or 7; 0 between them
    int boss = Tarnhold::QXGlobalBossSubject::Survived;  // the status of his activity
    int war = 0;                   // the second of the day when it begins, from the call to it until its end
    const char* notice = nullptr;  // of what is near and has no other herald
    int32_t day = 0;

    static Hours at(int secondOfDay);
};

// The hero hears of whatever has opened or closed since the last look, wherever he is.
void keepHours(Session& session);

}  // namespace localserver
