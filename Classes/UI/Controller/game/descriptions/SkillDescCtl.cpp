// The lines of an assist skill.
#include "Classes/UI/Controller/game/descriptions/SkillDescCtl.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

constexpr int kNameTag = 1, kDamageTag = 2, kExtraDamageTag = 4, kCostTag = 5, kDescriptionTag = 6;

XString costText(uint32_t mana) {
    constexpr uint32_t kOnePerCent = 1000;
    if (mana >= QXSkillUnit::kManaShare)
        return translateFormat("消耗能量:%d%%", int((mana - QXSkillUnit::kManaShare) / kOnePerCent));
    return mana ? translateFormat("消耗能量:%d", int(mana)) : XString();
}

}  // namespace

bool SkillDescCtl::initAfterCreate() {
    if (!findControls(kDescriptionTag)) return false;
    // The layout is that of an item's description, whose other lines and stars say nothing here.
    for (const int tag : {3, 7, 8, 9, 10, 11, 18})
        showPart(this, tag, false);
    line(kCostTag)->setColor(line(kExtraDamageTag)->getColor());  // of an item, this line is a warning
    return true;
}

bool SkillDescCtl::setSkill(const SkillAttribute* skill, const engine::Node* anchor) {
    if (!skill) return false;
    setLine(kNameTag, translateFormat("援助技:%s", skill->Name.c_str()));
    setLine(kDamageTag, translateFormat("技能伤害:%d%%", skill->damageMultiplier / 10));
    setLine(kExtraDamageTag, translateFormat("附加伤害:%d", skill->damage));
    setLine(kCostTag, costText(skill->mana));
    setLine(kDescriptionTag, skill->description);
    stackLines();
    openBeside(anchor);
    return true;
}

}  // namespace Tarnhold
