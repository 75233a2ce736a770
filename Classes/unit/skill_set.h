// The skills of a monster or of another player, five of them on keys.
#pragma once

#include <array>
#include <vector>

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXSkillUnit;
class SkillAttribute;

struct SkillSet {
    static constexpr unsigned kKeyCount = 5;

    std::vector<stl::shared_ptr<QXSkillUnit>> all;  // in the order added
    std::array<stl::weak_ptr<QXSkillUnit>, kKeyCount> keys;

    // Passes the skill on; one that could not be made is left out.
    stl::shared_ptr<QXSkillUnit> add(stl::shared_ptr<QXSkillUnit> skill) {
        if (skill) all.push_back(skill);
        return skill;
    }

    // Of several, the one added last.
    stl::shared_ptr<QXSkillUnit> find(const SkillAttribute* skill) const;
    stl::shared_ptr<QXSkillUnit> find(unsigned skillId) const;

    // Slots beyond the keys hold nothing.
    stl::shared_ptr<QXSkillUnit> onKey(unsigned slot) const {
        return slot < kKeyCount ? keys[slot].lock() : nullptr;
    }
    void putOnKey(unsigned slot, const stl::shared_ptr<QXSkillUnit>& skill) {
        if (slot < kKeyCount) keys[slot] = skill;
    }
};

}  // namespace Tarnhold
