// What the chosen skill does now and at its next level, and what that takes.
#pragma once

#include "engine/node.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class HeroParts;
class SkillAttribute;

// `panel` holds the texts, `price` level, copper and gold.
void describeSkill(const engine::Node& panel, const engine::Node& price, const HeroParts& hero,
                   const SkillAttribute* skill, bool learned);

XString manaText(uint32_t mana, bool asShare);  // of the energy that he has

// Its figures stand behind the tag of its level, one below the other. Beside a present level, only those that
// differ.
void showSkillFigures(const engine::Node& panel, int levelTag, const SkillAttribute* skill,
                      const SkillAttribute* present = nullptr);

}  // namespace Tarnhold
