// One step of a unit's AI: an action of its AI record, and how far this unit has come with it.
#pragma once

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleAIAction;
class SkillAttribute;

struct QXAIAction {
    enum class Progress { running = 0, waiting = 1, done = 2 };
    static constexpr unsigned kNoFamousSlot = ~0u;

    static stl::shared_ptr<QXAIAction> make(const BattleAIAction* rule) {
        auto step = stl::shared_ptr<QXAIAction>::make();
        step->rule = rule;
        return step;
    }

    // The player has called a famous person's help, which no other step may displace.
    bool isFamous() const { return famousSlot < 2; }

    const BattleAIAction* rule = nullptr;
    Progress progress = Progress::running;
    const SkillAttribute* chosenSkill = nullptr;
    const SkillAttribute* skillToApproach = nullptr;  // of the step that this one prepares
    unsigned famousSlot = kNoFamousSlot;
    int walks = 0;            // that have ended on the way to an enemy
    bool settingOff = false;  // while the action asks for the next stretch of a long way
};

}  // namespace Tarnhold
