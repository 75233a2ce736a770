// The show with which a monster enters a battle.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/monster_show_action.h"

namespace Tarnhold {

using MonsterShowAction = StepHolder<MonsterShowActionAtt>;

class MonsterShowAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MonsterShowAttribute.xml", 0x751D2151539FB1AD};

    std::vector<MonsterShowAction> actions;
    uint32_t duration = 0;  // ms; steps that are due later never run
    bool visible = false;   // else the monster is hidden as the show begins

    void CollectRefFiles(std::vector<XString>& files) const {
        for (const MonsterShowAction& step : actions) {
            if (step.action) step.action->CollectRefs(files);
        }
    }

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x("Show", visible)("Duration", duration).children("Action", actions);
    }
};

}  // namespace Tarnhold
