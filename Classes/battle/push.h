// How far a blow pushes whom it hits, and carries whoever strikes it.
#pragma once

#include "Classes/att/skill_action.h"
#include "Classes/att/skill_attribute.h"

namespace Tarnhold {

inline int sumOfSteps(const SkillSegmentAttribute& segment, int (SkillActionAtt::*distance)() const) {
    int sum = 0;
    for (const SkillSegmentAction& holder : segment.actions) {
        if (holder.action) sum += (holder.action.get()->*distance)();
    }
    return sum;
}

// How far a blow to the right pushes; less than 0: it pulls.
inline int pushOf(const SkillSegmentAttribute& segment) {
    return sumOfSteps(segment, &SkillActionAtt::GetPush);
}

// How far it carries its attacker forward.
inline int advanceOf(const SkillSegmentAttribute& segment) {
    return sumOfSteps(segment, &SkillActionAtt::GetAdvance);
}

}  // namespace Tarnhold
