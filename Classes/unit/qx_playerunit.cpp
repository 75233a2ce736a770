// Another player's record and skills.
#include "Classes/unit/qx_playerunit.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/battle/battle_manager_player.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/packet.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool QXPlayerUnit::Initialize(unsigned id, const HeroAttribute* record) {
    if (!record) return false;
    REF copy(new BattleAttribute(*record));
    unitId = id;
    professionRecord = record;
    battleData = &copy->stats;
    role = copy;
    battleManager = BattleManager_Player::make();
    return true;
}

bool QXPlayerUnit::Initialize(unsigned id, const XString& name, unsigned char profession, unsigned level) {
    if (!Initialize(id, HeroParts::FindProfession(profession))) return false;
    role->Name = name;
    role->level = int(level);
    makeWallet(WalletClassify::Equipment, EquipSlot_Count);
    return true;
}

void QXPlayerUnit::set_Name(const XString& name) {
    if (role) role->Name = name;
}

void QXPlayerUnit::set_ShowName(const XString& name) {
    if (role) role->showName = name;
}

bool QXPlayerUnit::AddSkill(unsigned slot, unsigned skillId) {
    const auto skill = skills.add(QXSkillUnit::make(skillId, self<QXBattleUnit>()));
    if (!skill) return false;
    skills.putOnKey(slot, skill);
    const SkillAttribute* followUp = skill->GetContinuousSkill();
    return !followUp || skills.add(QXSkillUnit::make(followUp, self<QXBattleUnit>()));
}

int QXPlayerUnit::WriteBattleUnitDefine(NetWriteStream& out) {
    if (!professionRecord) return 0;
    auto kind = BattleUnitDefineKind::Player;
    uint32_t id = professionRecord->ID;
    out.u8(kind).uvar(id).uvar(role->level).text(translate(role->Name));
    return 1;
}

int QXPlayerUnit::ReadBattleUnitDefine(NetReadStream& in) {
    uint32_t id = 0;
    if (in.uvar(id).failed() || !Initialize(0, theAtt.table<HeroAttribute>().find(id))) return 0;
    return !in.uvar(role->level).text(role->Name).failed();
}

}  // namespace Tarnhold
