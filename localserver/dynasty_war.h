// The dynasty war: two sides, whose other fighters are played here. The player meets them one after the
// other, and sees between his fights how the war goes.
#pragma once

#include <array>
#include <memory>
#include <vector>

#include "foundation/xstring.h"
#include "localserver/sockets.h"

namespace localserver {

class Battle;
struct Session;

struct DynastyWar {
    enum Stage { prepared, running, over };  // as the client counts them

    struct Fighter {
        XString name;
        unsigned points = 0, streak = 0;
    };
    using Side = std::vector<Fighter>;

    bool isOn() const { return stage != over; }
    void withdraw() {  // the player has had enough of it, or of the game
        takesPart = isWatched = false;
        nextFight = {};
    }

    Stage stage = over;
    int64_t stageEnds = 0;  // by the clock on the wall; 0: the war waits for the player to have a look
    std::array<Side, 2> sides;
    Clock::time_point nextReport = {};  // of a fight among the others
    bool isWatched = false;             // the player's dialog is open

    // The player, who comes last in the list of his side.
    int ownSide = -1;  // none before he joins
    bool takesPart = false;
    unsigned wins = 0, fights = 0, bestStreak = 0;
    Clock::time_point nextFight = {};  // none while he is busy
    std::shared_ptr<Battle> fight;     // until he is back from it
    size_t rival = 0;                  // his place in the list of the other side
};

}  // namespace localserver
