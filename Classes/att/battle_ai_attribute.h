// How a unit behaves in a battle. A record has the GUID of its unit's own record.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_ai_action.h"

namespace Tarnhold {

// From a share of its life down, a unit has super armour time and again.
struct BTShowRule {
    uint32_t life = 0;                 // per mille
    uint32_t duration = 0, pause = 0;  // seconds

    bool IsValid() const { return life != 0; }
    void fields(XmlFields& x) { x("HP", life)("Dur", duration)("Inter", pause); }
};

class BattleAIAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleAIAttribute.xml", 0xD2FB2233528C34B3};

    // Taken in turn; an empty place begins the round anew. They never change, so copies share them.
    std::array<REF<BattleAIAction>, 4> actions;
    std::vector<BTShowRule> phases;  // the highest share of life first

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
