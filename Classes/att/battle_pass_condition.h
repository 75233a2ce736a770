// The family of rules that say how a battle scene is passed. The server decides; the client shows the goal.
#pragma once

#include "Classes/att/rule.h"

namespace Tarnhold {

class BattlePassCondition : public Rule<BattlePassCondition> {
public:
    XString description;  // without one, a condition puts its own together

    static REF<BattlePassCondition> CreateCondition(uint64_t id) { return CreateEffector(id); }

    void fields(XmlFields& x) override { x("desc", description); }

    virtual XString GetDescription(int progress) const = 0;
    virtual uint32_t GetTimeCondition() const = 0;  // seconds; 0: no limit
    virtual bool isTimeCondition() const = 0;
    virtual bool IsValid() const = 0;
};

}  // namespace Tarnhold
