// What one handler leaves for a later one.
#pragma once

#include <bitset>

#include "Classes/unit/qx_petunit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

struct SaveData {
    static inline int s_nCreateRole = 0;  // 1 from the making of a hero until he is loaded
    // Whose hero that is. The line may break meanwhile, and somebody else log in.
    static inline XString s_creator;
    static XString player() { return game().account + '@' + game().lastServer.name; }
    static bool isHeroNew() { return s_nCreateRole == 1 && s_creator == player(); }

    // The pets of the list that hasn't ended yet. After a lost line the server sends them all again, and then
    // they are all that he has.
    static inline std::vector<stl::shared_ptr<QXPetUnit>> listedPets;

    // His level, when it came among his values: no sound is heard until its own message has come, too.
    static inline int silentLevel = 0;

    static inline bool s_heardOfActivities = false;  // only the first news of a run lights their buttons

    // What the server tells again after a lost line: the first word of each that the player knows already.
    enum Event { ThiefHunt, WorldBoss, DynastyWar, kEvents };
    static inline std::bitset<kEvents> mayComeAgain;
    static bool comesAgain(Event event, bool isKnown) {
        const bool isFirstWord = mayComeAgain[event];
        mayComeAgain.reset(event);
        return isFirstWord && isKnown;
    }
};

}  // namespace Tarnhold
