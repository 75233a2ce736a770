// How far the hero has come: with missions, stages, today's tasks and achievements.
#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <vector>

#include "Classes/subject/activities/qx_subject_active.h"

namespace localserver {

// What the sample achievements follow, by type.
enum Feat : uint32_t {
    Feat_Level = 1,
    Feat_Arena,  // the ranks that the hero has climbed from the 500th
    Feat_Stages,
    Feat_Thieves,
    Feat_Forge,
    Feat_Friends,  // among famous persons
    Feat_Pets,     // that he has hatched
};

struct Progress {
    using ById = std::map<uint32_t, int32_t>;

    ById missions;  // those that he holds, with their counts
    std::vector<uint32_t> completed;
    ById grades;               // of stage levels
    ById achievements, gifts;  // by type: its value, and a bit for each gift that he has taken
    int32_t worshipExp = 0;    // from all his worships
    bool hasComposedGems = false;

    struct Today {
        ById passes;  // of stage levels
        std::array<int32_t, 25> counters{};
        std::vector<int32_t> claimed;
        std::array<int32_t, Tarnhold::Active_Count> activeness{};  // points by task
        int32_t activeChests = 0;                                  // a bit for each that is taken
        ById entries, boughtEntries;                               // of activities
        ById battles;                                              // that they let him choose from
        int32_t teaTaken = 0;                                      // a bit for each hour
        int32_t worships = 0;
        int64_t nextWorship = 0;
        int32_t bossEnd = 0;     // the status that the evening's fight against the world boss led to
        bool joinedWar = false;  // the evening's one, and has his prize for that
    };
    Today today;  // beginDay() makes a new one

    void fields(Tarnhold::XmlFields& x);
};

}  // namespace localserver
