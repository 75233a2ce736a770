// Finds a unit's own copy of a skill.
#include "Classes/unit/skill_set.h"

#include <algorithm>

#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"

namespace Tarnhold {

static stl::shared_ptr<QXSkillUnit> findLast(const SkillSet& skills, auto&& fits) {
    const auto found = std::find_if(skills.all.rbegin(), skills.all.rend(),
                                    [&](const auto& unit) { return fits(*unit->skill); });
    return found == skills.all.rend() ? nullptr : *found;
}

stl::shared_ptr<QXSkillUnit> SkillSet::find(const SkillAttribute* skill) const {
    return findLast(*this, [&](const SkillAttribute& record) { return &record == skill; });
}

stl::shared_ptr<QXSkillUnit> SkillSet::find(unsigned skillId) const {
    return findLast(*this, [&](const SkillAttribute& record) { return record.ID == skillId; });
}

}  // namespace Tarnhold
