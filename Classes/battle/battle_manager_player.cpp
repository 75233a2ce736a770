// What is seen of a unit that somebody else plays: its casts, its strikes without their blows, and its death.
#include "Classes/battle/battle_manager_player.h"

#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

void BattleManager_Player::BattleComplete(bool) {
    OpenOrCloseAutoFight(false);
}

bool BattleManager_Player::TestBeAtkBySkill(const SkillAttribute*) const {
    return !owner_->IsDead() && !owner_->HasEffect("shell");
}

int BattleManager_Player::CastSkill(const stl::shared_ptr<QXSkillUnit>& skill) {
    owner_->battlePresenter.StopSkill();
    if (!skill || owner_->IsDead()) return Cast_Refused;
    if (!IsCanAction()) return Cast_CannotAct;
    if (const int refusal = skill->TestCast(false)) return refusal;
    if (const int refusal = skill->CastSkill_Others()) return refusal;
    beginSkill(skill);
    return Cast_Started;
}

void BattleManager_Player::SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill) {
    const SkillSegmentAttribute* segment = skill ? skill->GetCurSegment() : nullptr;
    if (!segment) return;
    strikeWith(*skill);
    if (segment->trail) AddSkillSprite(skill);
    owner_->Show_AddAttackUnit(segment, false);
}

void BattleManager_Player::OnDead() {
    die();
    // Should he rise, the AI begins anew: what he was doing has no end that it could wait for.
    ChangeActionState(ActionState::idle);
    aiState_ = AIState::pick;
    if (ActionShape* figure = owner_->GetActionShape()) {
        figure->SetGray(true);
        figure->set_ActName(Act::Idle, true, true, 0);
    }
}

void BattleManager_Player::OnDeadActionComplete(bool showEffect) {
    becomeGhost(showEffect);
}

}  // namespace Tarnhold
