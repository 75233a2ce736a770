// How a skill is cast: its states and times, what it costs, and what the server hears of it.
#include "Classes/att/buff_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/rules/step_parts.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

int energyCost(const SkillAttribute& skill, const QXBattleUnit& caster) {
    constexpr unsigned kAll = 100000;  // a share counts thousandths of a per cent
    if (skill.mana < QXSkillUnit::kManaShare) return int(skill.mana);
    return int(int64_t(caster.mana) * std::min(skill.mana - QXSkillUnit::kManaShare, kAll) / kAll);
}

// In a duel each side tells of its own hero only.
void report(const SkillAttribute& skill, unsigned castTime, const BattleUnitsManager& battle,
            const QXBattleUnit& caster) {
    if (battle.kind == BattleKind::duel && caster.unitType != UnitType::Hero) return;
    NetPacket_CastSkill message;
    message.skillId = skill.ID;
    message.instance = battle.instanceId;
    message.unit = caster.battleId;
    message.cell = caster.cell;
    message.castTime = castTime;
    message.faceLeft = caster.IsFaceLeft();
    game().netSend(message);
}

}  // namespace

unsigned QXSkillUnit::leastMana(const SkillAttribute& skill) {
    return skill.mana >= kManaShare ? 1 : skill.mana;
}

void QXSkillUnit::coolDown(float dt) {
    if (cooldown > 0) cooldown -= dt;
}

void QXSkillUnit::update(float dt) {
    coolDown(dt);
    if (followUpWindow >= 0) followUpWindow -= dt;
    if (phaseTimer <= 0) return;
    phaseTimer -= dt;
    if (phaseTimer > 0 || state != CastState::striking) return;
    state = CastState::segmentFinished;
    ++segmentIndex;
}

int QXSkillUnit::TestCast(bool showTip) const {
    if (cooldown > 0) return Cast_CoolingDown;
    if (!usedOnce) return Cast_Started;
    if (showTip) toast("该技能每场战斗只能使用一次");
    return Cast_Refused;
}

// ---- beginning

void QXSkillUnit::beginCast(float newCooldown) {
    state = CastState::casting;
    segmentIndex = 0;
    cooldown = newCooldown;
    castTime = phaseTimer = secondsOf(segmentSource->castTime);
    duration = secondsOf(segmentSource->duration);
    followUpWindow = secondsOf(segmentSource->triggerTime);
}

// It cools down from its first blow on.
int QXSkillUnit::CastSkill(const stl::shared_ptr<BattleUnitsManager>& battle) {
    const auto caster = get_Owner();
    if (!caster) return Cast_Refused;
    if (!caster->AddMana(-energyCost(*skill, *caster))) return Cast_NoEnergy;
    beginCast(-1);
    if (battle) report(*skill, segmentSource->castTime, *battle, *caster);
    return Cast_Started;
}

int QXSkillUnit::CastSkill_Others() {
    if (!get_Owner()) return Cast_Refused;
    beginCast(secondsOf(skill->cooldown));
    return Cast_Started;
}

// It strikes at once, unless a cast is under way: that one's wind-up goes on.
bool QXSkillUnit::OnServerCastSkill() {
    constexpr float kFollowUpWindow = 2;
    const auto caster = get_Owner();
    if (!caster) return false;
    const float windUp = phaseTimer;
    beginCast(cooldownOf(*caster));
    phaseTimer = windUp;
    followUpWindow = kFollowUpWindow;
    return true;
}

// ---- striking

float QXSkillUnit::cooldownOf(const QXBattleUnit& caster) const {
    return secondsOf(caster.GetSecialBattleDataWithBuff(BattleDataExClassify(BuffEffect_SkillCooldown),
                                                        int(skill->cooldown)));
}

const SkillSegmentAttribute* QXSkillUnit::GetCurSegment() const {
    return segmentSource->GetSegment(unsigned(segmentIndex));
}

void QXSkillUnit::Attack() {
    const SkillSegmentAttribute* segment = GetCurSegment();
    state = CastState::striking;
    phaseTimer = segment ? secondsOf(segment->delay) : -1;
    if (skill->classify == SkillClassify_Famous) usedOnce = true;
    const auto caster = segmentIndex == 0 ? get_Owner() : nullptr;
    if (caster) cooldown = cooldownOf(*caster);
}

}  // namespace Tarnhold
