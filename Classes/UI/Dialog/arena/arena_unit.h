// A rival's card in the arena.
#pragma once

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_arena.h"

namespace Tarnhold {

// What a place in the arena earns. Without a row in the table both stay as they are.
void arenaAwardOf(unsigned rank, int& money, int& prestige);

class AthleticsUnit : public Clickable<CommonLayer> {
public:
    enum Tag {
        kRankTag = 1,
        kHeadTag = 2,
        kNameTag = 3,
        kLevelTag = 4,
        kCombatOrMoneyTag = 5,  // whichever of the two the layout has
        kPrestigeTag = 6,
        kCombatTag = 7,  // beside the money
        kPanelPlaceTag = 101,
    };
    static constexpr const char* kLayout = "ui/config/activity/ui_config_athletics_unit.xml";

    using Rival = NetPacket_AthleticsForward::AthleticsUnit;

    void show(const Rival& rival);
    bool shows(const Rival& rival) const { return rival_.isSameAs(rival); }
    bool isNpc() const { return rival_.profession == 0; }
    // Of a player: a hero may be called like a monster.
    XString getName() const { return isNpc() ? XString() : rival_.name; }

private:
    Rival rival_;
};

}  // namespace Tarnhold
