// A state that the fight itself puts on a unit for a while: held, silenced, in super armour.
#pragma once

#include <algorithm>

namespace Tarnhold {

class SkillAttribute;

// A bit each.
enum BattleBuffState : unsigned {
    BattleBuffState_Locked = 1,       // can neither act nor move
    BattleBuffState_SuperArmour = 2,  // blows don't interrupt it
    BattleBuffState_Immobile = 4,     // stands where nobody can walk
    BattleBuffState_Silenced = 8,     // can't act, but move
    BattleBuffState_Knocked = 16,
    BattleBuffState_Floored = 32,
    BattleBuffState_KnockGuard = 64,    // after a knock
    BattleBuffState_Untouchable = 128,  // a ghost
    BattleBuffState_Pushable = 256,     // stunned by a blow, which may also push it
    BattleBuffState_Shell = 512,
};

class QXBattleStateUnit {
public:
    static constexpr int kForEver = -1;  // in place of the milliseconds
    static constexpr unsigned kMostStacks = 50;

    QXBattleStateUnit(BattleBuffState state, int ms, const SkillAttribute* source)
        : state(state), source(source), permanent_(ms < 0), left_(float(ms) / 1000 - kHeadStart) {}

    // Never shortens a running one.
    void reset(int ms, const SkillAttribute* newSource) {
        source = newSource;
        permanent_ = ms < 0;
        left_ = std::max(left_, float(ms) / 1000);
        ended_ = false;
    }

    void addStack(unsigned count) { stacks_ = std::min(kMostStacks, stacks_ + std::min(count, kMostStacks)); }
    bool delStack() { return stacks_ > 0 && stacks_--; }
    unsigned get_Stacks() const { return stacks_; }

    // True once: in the update in which it ends.
    bool update(float dt) {
        if (permanent_ || ended_) return false;
        left_ -= dt;
        return ended_ = left_ <= 0;
    }
    bool isTimeOut() const { return !permanent_ && left_ <= 0; }

    BattleBuffState state;
    const SkillAttribute* source;  // the skill that caused it, or null

private:
    static constexpr float kHeadStart = 0.001f;  // of a new state's clock

    bool permanent_, ended_ = false;
    float left_;  // seconds
    unsigned stacks_ = 1;
};

}  // namespace Tarnhold
