// How a skill begins: by a key, by the AI, by another player, or by order of the server.
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_battlenpc.h"

namespace Tarnhold {

int BattleManager::CastSkill(const stl::shared_ptr<QXSkillUnit>& skill) {
    const auto refused = [](const char* literal) {
        toast(literal);
        return Cast_Refused;
    };
    owner_->battlePresenter.StopSkill();
    if (!skill) return refused("未找到技能");
    if (owner_->IsDead() || HasBattleState(BattleBuffState_Untouchable)) return refused("当前无法释放技能");
    if (!IsCanAction()) return Cast_CannotAct;
    if (const int refusal = owner_->TestCastSkill(skill->skill)) return refusal;
    if (const int refusal = skill->TestCast(true)) return refusal;
    castPoint_ = owner_->get_Location();
    if (const int refusal = skill->CastSkill(get_Battle())) return refusal;

    beginSkill(skill);
    const SkillClassify kind = skill->skill->classify;
    if (skill->segmentSource->flagB || kind == SkillClassify_Item || kind == SkillClassify_Famous)
        AddBattleState(BattleBuffState_SuperArmour, int(skill->segmentSource->duration), skill->skill);
    if (kind == SkillClassify_Famous) event(BattleEvent::famousSkill, int(skill->skill->ID));
    return Cast_Started;
}

// Until it is over the unit can do nothing else.
void BattleManager::beginSkill(const stl::shared_ptr<QXSkillUnit>& skill) {
    lastSkill_ = skill;
    if (const auto enemy = autoFight ? FindEnemy() : nullptr) face(enemy->cell.x < owner_->cell.x);
    AddBattleState(BattleBuffState_Locked, int(skill->segmentSource->duration), skill->skill);
    run(skill);
    owner_->Show_AddCastSkillUnit(skill->segmentSource);
}

void BattleManager::run(const stl::shared_ptr<QXSkillUnit>& skill) {
    ChangeActionState(ActionState::casting);
    const auto isIt = [&](const auto& other) { return other.lock() == skill; };
    if (std::ranges::none_of(runningSkills_, isIt)) runningSkills_.push_back(skill);
}

int BattleManager::CastSkill(const SkillAttribute* skill) {
    const auto own = skill ? owner_->GetSkillUnit(skill) : nullptr;
    return own ? CastSkill(own) : Cast_Refused;
}

// ---- combos. The first skill keeps the blow that comes next, and for how long that may follow.

int BattleManager::_CastSkillWithContinuous(const stl::shared_ptr<QXSkillUnit>& skill) {
    if (!skill) return Cast_Refused;
    continuedSkill_ = skill;
    const SkillAttribute* next = skill->pendingFollowUp;
    const auto followUp = next && skill->IsContinueValid() ? owner_->GetSkillUnit(next) : nullptr;
    const int result = CastSkill(followUp ? followUp : skill);
    if (followUp) {
        if (result == Cast_Started) skill->pendingFollowUp = followUp->GetContinuousSkill();
    } else if (next || result == Cast_Started) {
        skill->pendingFollowUp = skill->GetContinuousSkill();
    }
    return result;
}

int BattleManager::CastSkillByConfigIndex(unsigned key) {
    return _CastSkillWithContinuous(owner_->GetConfigSkill(key));
}

int BattleManager::CastSkillByAI(const SkillAttribute* skill) {
    aiState_ = AIState::skill;
    return _CastSkillWithContinuous(owner_->GetSkillUnit(skill));
}

const SkillAttribute* BattleManager::GetConfigSkill(unsigned key) const {
    const auto skill = owner_ ? owner_->GetConfigSkill(key) : nullptr;
    return skill ? skill->skill : nullptr;
}

// ---- casts that were decided elsewhere

bool BattleManager::OnServerCastSkill(unsigned skillId) {
    const auto skill = owner_ ? owner_->GetSkillUnit(skillId) : nullptr;
    if (!skill || !skill->OnServerCastSkill()) return false;
    lastSkill_ = skill;
    run(skill);
    return true;
}

// Where he is played he could cast it: the line may bring it before the blow that came first is over here,
// and the server may have named no more than the skills on his keys.
int BattleManager::OnPlayerCastSkill(unsigned skillId, engine::Point at, bool faceLeft) {
    if (!owner_) return Cast_Refused;
    owner_->set_Location(at, true, false);
    if (ActionShape* figure = owner_->GetActionShape()) figure->SetFaceLeftOrRight(faceLeft);
    auto skill = owner_->GetSkillUnit(skillId);
    auto* player = dynamic_cast<QXBattleNpc*>(owner_);
    if (!skill && player && player->AddSkill(SkillSet::kKeyCount, skillId, 0))
        skill = owner_->GetSkillUnit(skillId);
    if (skill && !owner_->IsDead()) {
        setFree();
        skill->cooldown = -1;
    }
    return CastSkill(skill);
}

void BattleManager::setFree() {
    for (const auto& running : runningSkills_) {
        if (const auto skill = running.lock()) skill->Reset(false);
    }
    owner_->DropActionShow();
    RemoveBattleState(BattleBuffState_Locked);
    RemoveBattleState(BattleBuffState_Silenced);
    owner_->cannotAct = false;
    owner_->canMove = true;
}

}  // namespace Tarnhold
