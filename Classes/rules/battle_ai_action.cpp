// What all actions of the AI have in common.
#include "Classes/att/battle_ai_action.h"

#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_ai_action.h"

namespace Tarnhold {

using Progress = QXAIAction::Progress;

void BattleAIAction::readSlots(XmlFields& owner, std::span<REF<BattleAIAction>> slots) {
    if (!owner.reads) return;
    for (size_t i = 0; i < slots.size(); ++i)
        child(owner, ("A" + std::to_string(i)).c_str(), slots[i]);
}

bool BattleAIAction::ActionCreated(QXAIAction* step, BattleManager* controller) const {
    return step && controller && created(*step, *controller);
}

bool BattleAIAction::ActionStart(QXAIAction* step, BattleManager* controller) const {
    return step && controller && start(*step, *controller);
}

bool BattleAIAction::IsComplete(QXAIAction* step, BattleManager* controller) const {
    return !step || !controller || complete(*step);
}

bool BattleAIAction::OnMove(QXAIAction* step, BattleManager* controller) const {
    return !step || !controller || moving(*step, *controller);
}

bool BattleAIAction::OnMoveEnd(QXAIAction* step, BattleManager* controller, bool stopped) const {
    return !step || !controller || moveEnded(*step, *controller, stopped);
}

bool BattleAIAction::OnStayEnd(QXAIAction* step, BattleManager* controller) const {
    return !step || !controller || stayEnded(*step);
}

bool BattleAIAction::OnSkillEnd(QXAIAction* step, BattleManager* controller) const {
    return !step || !controller || skillEnded(*step, *controller);
}

bool BattleAIAction::DoRandSucceed() const {
    return lrand48() % 1000 < rate;
}

bool BattleAIAction::complete(const QXAIAction& step) const {
    return step.progress == Progress::done;
}

bool BattleAIAction::stayEnded(QXAIAction& step) const {
    step.progress = Progress::done;
    return true;
}

bool BattleAIAction::takesItsTurn(QXAIAction& step) const {
    if (DoRandSucceed()) return true;
    step.progress = Progress::done;
    return false;
}

bool BattleAIAction::finish(QXAIAction& step, BattleManager& controller, uint32_t stayMs) const {
    step.progress = stayMs ? Progress::waiting : Progress::done;
    if (stayMs) controller.SetStay(stayMs);
    return complete(step);
}

}  // namespace Tarnhold
