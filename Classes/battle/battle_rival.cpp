// Puts a rival together from the record of his profession and what the server says of him.
#include "Classes/battle/battle_rival.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

// Of each skill come its key, itself and the one attached to it. Some servers tell only the skills.
bool areWithoutKeys(const std::vector<uint32_t>& skills) {
    const auto& known = theAtt.table<SkillAttribute>();
    return !skills.empty() && skills[0] >= SkillSet::kKeyCount &&
           std::ranges::all_of(skills, [&](uint32_t id) { return known.find(id) != nullptr; });
}

}  // namespace

stl::shared_ptr<QXBattleNpc> findRival(const BattleUnitsManager& battle) {
    const auto& side = battle.getBattleRoleMap(BattleUnitsManager::kMonsters);
    return side.empty() ? nullptr : std::dynamic_pointer_cast<QXBattleNpc>(side[0]);
}

bool becomeHero(QXBattleNpc& rival, unsigned profession, const XString& name, const BattleData& stats,
                const std::vector<uint32_t>& skills, unsigned life) {
    const HeroAttribute* hero = HeroParts::FindProfession(int(profession));
    if (!hero) return false;
    BattleNpcAttribute record;
    record.stats = stats;
    record.ai = hero->ai;
    record.bodyWidth = hero->bodyWidth;
    record.bodyHeight = hero->bodyHeight;
    record.headIcon = hero->headIcon;
    record.Name = name;
    rival.ReInitByAtt(&record, life);
    const bool withoutKeys = areWithoutKeys(skills);
    for (unsigned key = 0; withoutKeys && key < skills.size(); ++key)
        rival.AddSkill(key, skills[key], 0);
    for (size_t i = 0; !withoutKeys && i + 3 <= skills.size(); i += 3)
        rival.AddSkill(skills[i], skills[i + 1], skills[i + 2]);
    return true;
}

}  // namespace Tarnhold
