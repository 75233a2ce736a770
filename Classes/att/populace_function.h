// The family of rules that say what a town NPC offers: a shop, a journey, a screen.
#pragma once

#include "Classes/att/rule.h"

namespace Tarnhold {

class PopulaceFunctionEffector : public Rule<PopulaceFunctionEffector> {
public:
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
};

}  // namespace Tarnhold
