// Actions that move a figure or change its act. They don't hold the figure, so they run on its own sprite,
// whose actions end when the figure does.
#pragma once

#include "Classes/map/action_shape.h"
#include "Classes/map/game_action.h"
#include "engine/changes.h"

namespace Tarnhold {

class QXBattleUnit;
class QXPopulaceUnit;

// Goes over to a looping act.
class SetActionShapeActAction : public GameAction<SetActionShapeActAction> {
public:
    static SetActionShapeActAction* create(ActionShape* shape, const XString& act, bool flip, bool keepFlip);
    void update(float) override;

private:
    ActionShape* shape_ = nullptr;
    XString act_;
    bool flip_ = false, keepFlip_ = false;
};

class SetActionShapeFaceAction : public GameAction<SetActionShapeFaceAction> {
public:
    static SetActionShapeFaceAction* create(ActionShape* shape, bool faceLeft);
    void update(float) override;

private:
    ActionShape* shape_ = nullptr;
    bool faceLeft_ = false;
};

// The hero has reached a resident.
class PopulaceInteractionAction : public GameAction<PopulaceInteractionAction> {
public:
    static PopulaceInteractionAction* create(stl::weak_ptr<QXPopulaceUnit> resident);
    void update(float) override;

private:
    stl::weak_ptr<QXPopulaceUnit> resident_;
};

// ---- moves

// Straight from where the sprite is to a point. With `follow` the camera goes along; a ground line (a y, or 0
// for none) keeps the shadow on it while the figure flies.
class MoveUnitAction : public GameAction<MoveUnitAction, engine::MoveTo> {
public:
    static MoveUnitAction* create(float seconds, engine::Point end, ActionShape* shape, bool follow,
                                  float ground);
    static void setShapePosition(engine::Point point, ActionShape* shape, bool follow, float ground);
    void update(float t) override { setShapePosition(start_ + difference_ * t, shape_, follow_, ground_); }

protected:
    void aim(engine::Point end, ActionShape* shape, bool follow, float ground);

    ActionShape* shape_ = nullptr;
    bool follow_ = false;
    float ground_ = 0;
};

// The figure looks where it goes.
class MoveUnitActionAutoChangeFace : public GameAction<MoveUnitActionAutoChangeFace, MoveUnitAction> {
public:
    static MoveUnitActionAutoChangeFace* create(float seconds, engine::Point end, ActionShape* shape,
                                                bool follow, float ground);
    void update(float t) override;
};

struct MoveLeadPlayerAction {
    static MoveUnitAction* create(float seconds, engine::Point end, ActionShape* shape) {
        return MoveUnitAction::create(seconds, end, shape, true, 0);
    }
};

// The figure shrinks towards the back of the battlefield.
class MoveBuddyAction : public GameAction<MoveBuddyAction, MoveUnitAction> {
public:
    static MoveBuddyAction* create(float seconds, engine::Point end, ActionShape* shape);
    void update(float t) override;
};

// Along a curve whose points count from where the sprite is.
class BezierUnitAction : public GameAction<BezierUnitAction, MoveUnitAction> {
public:
    static BezierUnitAction* create(float seconds, const engine::Cubic& curve, ActionShape* shape,
                                    bool follow, float ground);
    void update(float t) override { setShapePosition(start_ + curve_.at(t), shape_, follow_, ground_); }

private:
    engine::Cubic curve_;
};

// A beaten unit flies backwards in an arc.
class UnitDeadAction : public TimedGameAction<UnitDeadAction> {
public:
    static UnitDeadAction* create(float seconds, stl::weak_ptr<QXBattleUnit> unit);  // null without a sprite
    void update(float t) override;

private:
    stl::weak_ptr<QXBattleUnit> unit_;
    engine::Point start_;
    float ground_ = 0;
    bool leftwards_ = false, floats_ = false;
};

}  // namespace Tarnhold
