// Acts, turns and moves of figures as steps of engine actions.
#include "Classes/map/figure_actions.h"

#include "Classes/map/scene_with_role.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/unit/qx_populace_unit.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr float kCameraHeight = 0.8f;  // of the figure that it follows
constexpr float kArcLength = 250, kArcHeight = 200;

}  // namespace

SetActionShapeActAction* SetActionShapeActAction::create(ActionShape* shape, const XString& act, bool flip,
                                                         bool keepFlip) {
    SetActionShapeActAction* action = blank();
    action->shape_ = shape;
    action->act_ = act;
    action->flip_ = flip;
    action->keepFlip_ = keepFlip;
    return action;
}

void SetActionShapeActAction::update(float) {
    if (!shape_) return;
    shape_->set_ActName(act_, true, true, 0);
    if (!keepFlip_) shape_->SetFlip(flip_);
}

SetActionShapeFaceAction* SetActionShapeFaceAction::create(ActionShape* shape, bool faceLeft) {
    SetActionShapeFaceAction* action = blank();
    action->shape_ = shape;
    action->faceLeft_ = faceLeft;
    return action;
}

void SetActionShapeFaceAction::update(float) {
    if (shape_) shape_->SetFaceLeftOrRight(faceLeft_);
}

PopulaceInteractionAction* PopulaceInteractionAction::create(stl::weak_ptr<QXPopulaceUnit> resident) {
    PopulaceInteractionAction* action = blank();
    action->resident_ = std::move(resident);
    return action;
}

void PopulaceInteractionAction::update(float) {
    if (const auto resident = resident_.lock()) resident->OnInteraction(resident);
}

// ---- moves

MoveUnitAction* MoveUnitAction::create(float seconds, Point end, ActionShape* shape, bool follow,
                                       float ground) {
    MoveUnitAction* action = blank(seconds);
    action->aim(end, shape, follow, ground);
    return action;
}

void MoveUnitAction::aim(Point end, ActionShape* shape, bool follow, float ground) {
    end_ = end;
    shape_ = shape;
    follow_ = follow;
    ground_ = ground;
}

void MoveUnitAction::setShapePosition(Point point, ActionShape* shape, bool follow, float ground) {
    if (!shape) return;
    shape->set_Location(point, std::abs(ground) < 0.001f ? 0 : int(ground - point.y));
    const auto unit = follow ? shape->unit.lock() : nullptr;
    Camera* camera = unit && unit->scene ? unit->scene->get_Camera() : nullptr;
    if (camera && shape->get_Sprite())
        camera->point = point + Point{0, kCameraHeight * shape->get_Sprite()->getContentSize().height};
}

MoveUnitActionAutoChangeFace* MoveUnitActionAutoChangeFace::create(float seconds, Point end,
                                                                   ActionShape* shape, bool follow,
                                                                   float ground) {
    MoveUnitActionAutoChangeFace* action = blank(seconds);
    action->aim(end, shape, follow, ground);
    return action;
}

// The first step takes no time and goes nowhere: it would turn the figure to the right for a frame.
void MoveUnitActionAutoChangeFace::update(float t) {
    if (!shape_) return;
    const float before = shape_->get_Location().x;
    MoveUnitAction::update(t);
    if (t != 0) shape_->SetFaceLeftOrRight(before > shape_->get_Location().x);
}

MoveBuddyAction* MoveBuddyAction::create(float seconds, Point end, ActionShape* shape) {
    MoveBuddyAction* action = blank(seconds);
    action->aim(end, shape, false, 0);
    return action;
}

void MoveBuddyAction::update(float t) {
    if (!shape_) return;
    MoveUnitAction::update(t);
    const float rows = (shape_->get_Location().y - QXBattleUnit::s_nBaseY) / QXBattleUnit::s_nGridHeight;
    shape_->set_Scale(1 - (1 - QXBattleUnit::s_fScale) * rows);
}

BezierUnitAction* BezierUnitAction::create(float seconds, const engine::Cubic& curve, ActionShape* shape,
                                           bool follow, float ground) {
    BezierUnitAction* action = blank(seconds);
    action->aim(curve.end, shape, follow, ground);
    action->curve_ = curve;
    return action;
}

UnitDeadAction* UnitDeadAction::create(float seconds, stl::weak_ptr<QXBattleUnit> unit) {
    const auto beaten = unit.lock();
    const ActionShape* figure = beaten ? beaten->GetActionShape() : nullptr;
    if (!figure || !figure->get_Sprite()) return nullptr;
    UnitDeadAction* action = blank(seconds);
    action->unit_ = std::move(unit);
    action->start_ = figure->get_Location();
    action->ground_ = beaten->get_Location().y;
    action->leftwards_ = !beaten->IsFaceLeft();
    return action;
}

void UnitDeadAction::update(float t) {
    const auto unit = unit_.lock();
    if (!unit) return;
    const float way = t * kArcLength, height = 4 * kArcHeight * t * (1 - t);
    if (!floats_ && kArcHeight - height <= 0.05f && unit->GetActionShape()) {
        floats_ = true;
        unit->GetActionShape()->set_ActName(Act::Float, true, false, 0);
    }
    const Point at = start_ + Point{leftwards_ ? -way : way, height};
    unit->set_Location(at, false, false);
    MoveUnitAction::setShapePosition(at, unit->GetActionShape(), false, ground_);  // its shadow doesn't fly
}

}  // namespace Tarnhold
