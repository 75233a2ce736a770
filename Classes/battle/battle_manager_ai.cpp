// The controller's AI: the queue of its steps, whom it sees, where it flees to, and the phases of super
// armour.
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_ai_action.h"

namespace Tarnhold {

void BattleManager::OpenOrCloseAutoFight(bool on) {
    autoFight = on;
}

void BattleManager::updateAI(float) {}
void BattleManager::EscapeMove() {}
void BattleManager::OnMoveEnd(bool) {}
void BattleManager::OnSkillEnd() {}

stl::shared_ptr<QXBattleUnit> BattleManager::FindEnemy(bool) {
    return nullptr;
}

void BattleManager::StartNewAction() {}

stl::shared_ptr<QXAIAction> BattleManager::GetPersentAIAction() const {
    return nullptr;
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIAction(const BattleAIAction*) {
    return nullptr;
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIActionInFront(const BattleAIAction*) {
    return nullptr;
}

stl::shared_ptr<QXAIAction> BattleManager::AddAIAction_SkillFamous(const BattleAIAction*, unsigned) {
    return nullptr;
}

void BattleManager::DoSkillFamousKeyTouchInAI(unsigned) {}
void BattleManager::AddGoToNextAreaAI(engine::Point) {}
void BattleManager::RemovePresentAction() {}

bool BattleManager::CheckAndRemoveAction() {
    return true;
}

// ---- super armour, in phases by the life that is left

void BattleManager::InitBTRule() {}
void BattleManager::CheckBTRule() {}
void BattleManager::UpdateBTRule() {}

}  // namespace Tarnhold
