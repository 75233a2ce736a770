// A monster's record, controller and skills.
#include "Classes/unit/qx_battlenpc.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/monster_show_attribute.h"
#include "Classes/battle/battle_manager_player.h"
#include "Classes/battle/battle_manager_worldboss.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/preload.h"
#include "Classes/netpkt/packet.h"

namespace Tarnhold {

namespace {

constexpr int kWorldBoss = 5,
              kOtherPlayer = 13;  // of a record's Classify; the server names a player's skills

stl::shared_ptr<BattleManager> makeController(int classify) {
    if (classify == kWorldBoss) return BattleManager_WorldBoss::make();
    if (classify == kOtherPlayer) return BattleManager_Player::make();
    return BattleManager::make();
}

}  // namespace

const BattleNpcAttribute* QXBattleNpc::get_Attribute() const {
    return static_cast<const BattleNpcAttribute*>(role.get());
}

void QXBattleNpc::bind(const BattleNpcAttribute& record) {
    REF copy(new BattleNpcAttribute(record));
    battleData = &copy->stats;
    role = copy;
}

bool QXBattleNpc::Initialize(const BattleNpcAttribute* record) {
    if (!record) return false;
    const int classify = record->classify;
    bind(*record);
    battleManager = makeController(classify);
    if (classify != kOtherPlayer) initSkill();
    return true;
}

bool QXBattleNpc::Initialize(const BattleNpcAttribute* record, unsigned id, TPoint<int32_t> cell) {
    battleId = id;
    startCell = cell;
    return Initialize(record);
}

bool QXBattleNpc::ReInitByAtt(const BattleNpcAttribute* record, unsigned newLife) {
    if (!record) return false;
    bind(*record);
    initSkill();
    ResetAtt(newLife);
    if (battleManager) battleManager->ReInitAfterOwnerChanged();
    return true;
}

void QXBattleNpc::resetAtt() {
    refill(0);
}

void QXBattleNpc::ResetAtt(unsigned newLife) {
    newLife == 0 ? resetAtt() : refill(newLife);
}

void QXBattleNpc::refill(unsigned newLife) {
    QXBattleUnit::resetAtt();
    if (battleData) {
        life = newLife ? int(newLife) : (*battleData)[BattleDataExClassify::MaxLife].x;
        mana = (*battleData)[BattleDataExClassify::MaxMana].x;
    }
    event(this, BattleUnitEvent::Life, 0);
    event(this, BattleUnitEvent::Mana, 0);
}

// ---- skills

void QXBattleNpc::initSkill() {
    skills = {};
    if (!role) return;
    const std::vector<_GUID>& guids = get_Attribute()->skills;
    for (unsigned slot = 0; slot < SkillSet::kKeyCount && slot < guids.size(); ++slot) {
        skills.putOnKey(slot, skills.add(QXSkillUnit::make(guids[slot], self<QXBattleUnit>())));
    }
}

bool QXBattleNpc::AddSkill(unsigned slot, unsigned skillId, unsigned attachSkillId) {
    const auto skill = skills.add(QXSkillUnit::make(skillId, self<QXBattleUnit>()));
    if (!skill) return false;
    if (attachSkillId) {
        const auto attached = QXSkillUnit::make(attachSkillId, self<QXBattleUnit>());
        if (!attached || !skill->SetAttachSkill(attachSkillId)) return false;
        skills.add(attached);
    }
    skills.putOnKey(slot, skill);
    return true;
}

void QXBattleNpc::PreloadSkillEffect() {
    for (const auto& skill : skills.all) {
        PreloadSkillEffect(skill->segmentSource);
    }
    PreloadEntrance(*get_Attribute());
}

void QXBattleNpc::PreloadEntrance(const BattleNpcAttribute& record) {
    std::vector<XString> files;
    if (const auto* show = theAtt.table<MonsterShowAttribute>().find(record.show))
        show->CollectRefFiles(files);
    for (const XString& file : files)
        preloadFile(file);
}

// ---- its definition

int QXBattleNpc::WriteBattleUnitDefine(NetWriteStream& out) {
    if (!role) return 0;
    auto kind = BattleUnitDefineKind::Monster;
    out.u8(kind).uvar(role->ID);
    return 1;
}

int QXBattleNpc::ReadBattleUnitDefine(NetReadStream& in) {
    uint32_t id = 0;
    return !in.uvar(id).failed() && Initialize(theAtt.table<BattleNpcAttribute>().find(id));
}

}  // namespace Tarnhold
