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

    void show(const NetPacket_AthleticsForward::AthleticsUnit& rival);
    bool isNpc() const { return isNpc_; }
    const XString& getName() const { return name_; }  // of a player: a hero may be called like a monster

private:
    bool isNpc_ = false;
    XString name_;
};

}  // namespace Tarnhold
