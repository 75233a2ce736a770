// The hero's skills as the battle asks for them.
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {
namespace {

int refuseCast(const char* literal) {
    constexpr int kRefused = 10;
    toast(literal);
    return kRefused;
}

}  // namespace

int QXHeroUnit::TestCastSkill(const SkillAttribute* skill) const {
    if (skill->requiredLevel > unsigned(get_Level())) return refuseCast("你的等级低于使用要求");
    if (skill->professions != 0 && !skill->admits(get_Profession() & 0xFF))
        return refuseCast("你的职业不符合使用要求");
    return unsigned(mana) < QXSkillUnit::leastMana(*skill) ? refuseCast("法力不足,无法使用技能") : 0;
}

stl::shared_ptr<QXSkillUnit> QXHeroUnit::GetSkillUnit(const SkillAttribute* skill) const {
    return skillSubject && skill ? skillSubject->FindSkill(skill->Guid, true) : nullptr;
}

stl::shared_ptr<QXSkillUnit> QXHeroUnit::GetSkillUnit(unsigned skillId) const {
    return skillSubject ? skillSubject->FindSkill(skillId, true) : nullptr;
}

stl::shared_ptr<QXSkillUnit> QXHeroUnit::GetConfigSkill(unsigned key) const {
    return skillSubject ? skillSubject->GetConfigSkill(key) : nullptr;
}

void QXHeroUnit::PreloadSkillEffect() {
    if (!skillSubject) return;
    for (const auto& entry : skillSubject->battleSkills) {
        if (const auto unit = entry.lock()) QXBattleUnit::PreloadSkillEffect(unit->skill);
    }
}

}  // namespace Tarnhold
