// The goals that a battle scene can set.
#pragma once

#include "Classes/att/battle_pass_condition.h"

namespace Tarnhold {

class BattlePassCondition_KillMonsters
    : public Cloneable<BattlePassCondition_KillMonsters, BattlePassCondition> {
public:
    uint32_t amount = 0;  // 0: all of them
    _GUID monster;        // none: any enemy
    uint32_t seconds = 0;

    XString GetDescription(int progress) const override;
    uint32_t GetTimeCondition() const override { return seconds; }
    bool isTimeCondition() const override { return seconds != 0; }
    bool IsValid() const override { return true; }
    void fields(XmlFields& x) override;

private:
    XString ownGoal() const;
};

class BattlePassCondition_TimeLimit : public Cloneable<BattlePassCondition_TimeLimit, BattlePassCondition> {
public:
    uint32_t seconds = 0;
    bool holdOut = false;  // the end of the time is the victory, not the defeat
    uint32_t amount = 0;   // only the server knows what for

    XString GetDescription(int progress) const override;
    uint32_t GetTimeCondition() const override { return seconds; }
    bool isTimeCondition() const override { return true; }
    bool IsValid() const override { return seconds != 0; }
    void fields(XmlFields& x) override;
};

// Two goals in one. It has no class id, so the data can't name it.
class BattlePassCondition_Multi : public BattlePassCondition {
public:
    std::array<REF<BattlePassCondition>, 2> parts;  // either may be null

    XString GetDescription(int progress) const override;
    uint32_t GetTimeCondition() const override;
    bool isTimeCondition() const override;
    bool IsValid() const override;
    REF<BattlePassCondition> Clone() const override;
    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
