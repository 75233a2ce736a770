// The family of rules that say what a town NPC offers: a shop, a journey, a screen.
#pragma once

#include "Classes/att/rule.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class HeroParts;
class QXPopulaceUnit;

// Its classes are in rules/populace_functions.h.
class PopulaceFunctionEffector : public Rule<PopulaceFunctionEffector> {
public:
    using Hero = stl::shared_ptr<HeroParts>;
    using Npc = stl::shared_ptr<QXPopulaceUnit>;

    // What the talk's dialog writes on the button.
    enum Classify {
        Plain = 0,
        AcceptMission = 1,
        MissionUnderway = 2,
        HandInMission = 3,
        Shop = 4,
        BattleActivity = 5,
        FixTimeActivity = 6,
        TreasureShop = 7,
        MoJin = 20,
        GuiBai = 21,
    };
    static constexpr int kUsable = 0, kNotUsable = -1;

    int32_t requiredLevel = 0, requiredVip = 0;
    uint32_t professions = ~0u;  // bit n admits profession n
    uint32_t requiredMission = 0;
    _GUID activity;  // a CounterpartData
    XString title, icon;
    int32_t index = 0;  // among the functions of its NPC; the server knows it by this

    void fields(XmlFields& x) override {
        x("R_Level", requiredLevel)("R_VIP", requiredVip)("R_Prof", professions);
        x("R_Mission", requiredMission)("R_nActivityID", activity)("Title", title)("Icon", icon);
    }

    virtual int CheckInteraction(const Hero& hero) const;               // kUsable or kNotUsable
    virtual int OnInteraction(const Hero& hero, const Npc& npc) const;  // 1 when it has acted, else 0
    virtual void FlushPopulace(QXPopulaceUnit*) const {}
    XString GetIconName() const { return icon; }
    virtual int GetEffectorClassify() const { return Plain; }

protected:
    // What OnInteraction does once the hero has passed the check. The base leaves it to the server.
    virtual void act(const QXPopulaceUnit& npc) const;
};

}  // namespace Tarnhold
