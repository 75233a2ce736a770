// A walk from waypoint to waypoint, and a straight run with its trail of dust.
#include "Classes/map/unit_move.h"

#include <ranges>

#include "Classes/att/role_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/ground.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/map/shape_function.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "engine/action.h"
#include "engine/sprite.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr int kSearchBudget = 512, kSmoothingPasses = 3, kUsualSpeed = 450;
constexpr float kSecondsBetweenPuffs = 0.2f;

float speedOf(const QXUnit& unit) {
    const bool listed = unit.role && size_t(unit.role->profession) < UnitMove::sn_Speed.size();
    return float(listed ? UnitMove::sn_Speed[size_t(unit.role->profession)] : kUsualSpeed);
}

// On a battlefield, who stands farther up is smaller.
float depthScale(float y) {
    using Field = QXBattleUnit;
    return (1 - (1 - Field::s_fScale) * (y - Field::s_nBaseY) / Field::s_nGridHeight) *
           Field::s_fBaseRoleScale;
}

}  // namespace

UnitMove::UnitMove() = default;
UnitMove::~UnitMove() = default;

// Ends the present move. Gives the figure, if it is on a map.
ActionShape* UnitMove::restart(QXUnit* unit, bool follow) {
    next_ = -1;
    arrival_ = nullptr;
    waypoints_.clear();
    unit_ = unit;
    follow_ = follow;
    return unit && unit->scene ? unit->GetActionShape() : nullptr;
}

void UnitMove::Init(Point target, engine::Action* arrival, QXUnit* unit, bool follow) {
    ActionShape* figure = restart(unit, follow);
    const Ground ground(figure ? unit->scene : nullptr);
    if (!ground) return;
    // The map may have changed since he last stood there: nobody is caught in a wall.
    const auto start = ground.graph->nearestGround(ground.locate(figure->get_Location()));
    if (!ground.graph->FindPath(start, ground.locate(target), kSearchBudget)) return;

    ground.graph->BeautifyPath(kSmoothingPasses);
    for (const auto& step : ground.graph->get_Path() | std::views::reverse)
        waypoints_.push_back(ground.pointOf(step));
    arrival_ = arrival;
    next_ = 1;
    straight_ = false;
    figure->SetFlip(waypoints_[1].x < waypoints_[0].x);
    figure->set_ActName(Act::Run, true, true, 0);
}

void UnitMove::Init(float x, float y, float duration, QXUnit* unit, bool follow) {
    ActionShape* figure = restart(unit, follow);
    if (!figure || !(duration > 0)) return;
    const Point start = figure->get_Location();
    waypoints_ = {start, {x, y}};
    velocity_ = {(x - start.x) / duration, (y - start.y) / duration};
    next_ = 1;
    straight_ = true;
    stayOnTarget_ = false;
    figure->SetFlip(x < start.x);
    figure->set_ActName(Act::Run, true, false, 0);
}

void UnitMove::Stop() {
    next_ = -1;
    dust_.age = -1;
}

void UnitMove::update(float dt) {
    ActionShape* figure = IsMoving() && unit_->scene ? unit_->GetActionShape() : nullptr;
    if (figure) straight_ ? runStraight(*unit_->scene, *figure, dt) : walk(*unit_->scene, *figure, dt);
}

void UnitMove::walk(Scene& scene, ActionShape& figure, float dt) {
    float step = figure.get_Scale() * dt * speedOf(*unit_);
    Point location = figure.get_Location(), way;
    while (IsMoving()) {
        const Point waypoint = waypoints_[size_t(next_)];
        way = waypoint - location;
        const float length = way.length();
        if (step <= length && length > 0) {
            location = location + way * (step / length);
            break;
        }
        location = waypoint;
        step -= length;
        if (++next_ == std::ssize(waypoints_)) next_ = -1;
    }

    if (!IsMoving()) way = waypoints_.back() - waypoints_.end()[-2];
    figure.SetFlip(way.x < 0);
    figure.set_Location(location);
    if (Camera* camera = follow_ ? scene.get_Camera() : nullptr) {
        camera->point = location + Point{0, figure.GetHitY()};
        scene.UpdateCamera();
    }
    if (IsMoving()) return;
    figure.set_ActName(Act::Idle, true, true, 0);
    if (arrival_ && figure.get_Sprite()) figure.get_Sprite()->runAction(arrival_);
}

void UnitMove::runStraight(Scene& scene, ActionShape& figure, float dt) {
    const Point start = waypoints_[0], target = waypoints_[1];
    auto isPast = [&](Point point) { return velocity_.x * (point.x - target.x) > 0; };
    if (stayOnTarget_ && isPast(figure.get_Location())) {
        figure.set_ActName(Act::BattleIdle, true, true, 0);
        return;
    }

    // He overshoots by the length of the way at most.
    Point location = figure.get_Location() + velocity_ * dt;
    if (isPast(location) && std::abs(location.x - target.x) > std::abs(target.x - start.x))
        location = target * 2 - start;
    const float scale = depthScale(location.y);
    figure.set_Scale(scale);
    figure.set_Location(location);
    raiseDust(scene, location, scale, dt);
}

// A puff rises where he was when the last one did.
void UnitMove::raiseDust(Scene& scene, Point location, float scale, float dt) {
    if (dust_.age < 0) dust_ = {location, scale, 0};
    dust_.age += dt;
    if (dust_.age <= kSecondsBetweenPuffs) return;
    ShapeFunction::AddDelayRemoveShape(scene.get_Layer(Layer_Plants)->get_Node(),
                                       game().configDoc.FindAttribValueEx("fightscene/DustEffect"),
                                       dust_.location, 0, dust_.scale, location.x < dust_.location.x);
    dust_ = {location, scale, 0};
}

}  // namespace Tarnhold
