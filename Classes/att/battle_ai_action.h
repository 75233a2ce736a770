// The family of rules that a unit's AI is made of: wait, dodge, move, cast.
#pragma once

#include <span>

#include "Classes/att/rule.h"

namespace Tarnhold {

class BattleManager;
class SkillAttribute;
struct QXAIAction;

// One action serves all units of a kind: how far each has come is kept in its step. The caller holds the step
// until a call returns, since an action may have the controller drop it.
class BattleAIAction : public Rule<BattleAIAction> {
public:
    int32_t rate = 1000;  // per mille that it is done when its turn comes

    static REF<BattleAIAction> CreateAction(uint64_t id) { return CreateEffector(id); }
    // The children "A0", "A1" and so on, which are never written.
    static void readSlots(XmlFields& owner, std::span<REF<BattleAIAction>> slots);

    // Once, when the step has been added. False has the controller drop it again.
    bool ActionCreated(QXAIAction* step, BattleManager* controller) const;
    // When its turn comes, and again in every frame until it has set something going or is complete.
    bool ActionStart(QXAIAction* step, BattleManager* controller) const;
    bool IsComplete(QXAIAction* step, BattleManager* controller) const;

    // These answer whether the step is complete now, though a call within theirs may have dropped it already.
    // `stopped`: there was no way to walk, or a blow has ended the walk.
    bool OnMove(QXAIAction* step, BattleManager* controller) const;
    bool OnMoveEnd(QXAIAction* step, BattleManager* controller, bool stopped) const;
    bool OnStayEnd(QXAIAction* step, BattleManager* controller) const;
    bool OnSkillEnd(QXAIAction* step, BattleManager* controller) const;
    void OnSkillCast(BattleManager*, const SkillAttribute*) const {}

    virtual bool IsValid() const { return true; }
    bool DoRandSucceed() const;

    void fields(XmlFields& x) override { x("Rate", rate); }

protected:
    // What a class makes of the calls above, once it is sure that there is a step and a controller.
    virtual bool created(QXAIAction&, BattleManager&) const { return true; }
    virtual bool start(QXAIAction&, BattleManager&) const = 0;
    virtual bool complete(const QXAIAction& step) const;
    virtual bool moving(QXAIAction&, BattleManager&) const { return false; }
    virtual bool moveEnded(QXAIAction&, BattleManager&, bool /*stopped*/) const { return false; }
    virtual bool stayEnded(QXAIAction& step) const;
    virtual bool skillEnded(QXAIAction&, BattleManager&) const { return false; }

    bool takesItsTurn(QXAIAction& step) const;  // by its rate; if not, the step is done
    // The work is over, and the unit rests for that long. Answers whether the step is complete already.
    bool finish(QXAIAction& step, BattleManager& controller, uint32_t stayMs) const;
};

}  // namespace Tarnhold
