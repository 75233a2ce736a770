// How a unit walks over the battle map, and where it can stand.
#include "Classes/battle/unit_move_in_battle.h"

#include <algorithm>
#include <ranges>

#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/ground.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "foundation/log.h"

using engine::Point;

namespace Tarnhold {
namespace {

constexpr int kSearchBudget = 64, kSmoothingPasses = 3;
constexpr int64_t kReportInterval = 50;  // ms

bool fightsDuel(const QXBattleUnit& unit) {
    const auto battle =
        unit.unitType == UnitType::Hero && unit.battleManager ? unit.battleManager->get_Battle() : nullptr;
    return battle && battle->kind == BattleKind::duel;
}

// In points a second. Slowed by more than its speed it stands: backwards it would walk through any wall.
int speedOf(const QXBattleUnit& unit) {
    const int speed = unit.GetBattleDataWithBuff(BattleDataExClassify::MoveSpeed);
    return speed ? std::max(speed, 0) : UnitMove::sn_Speed[0];
}

float stepOf(const QXBattleUnit& unit, const ActionShape& figure, float dt) {
    return figure.get_Scale() * float(speedOf(unit)) * dt;
}

// Who walks straight up or down keeps his side, whatever his place has been rounded to.
void lookAlong(ActionShape& figure, float way) {
    if (std::abs(way) >= 1) figure.SetFaceLeftOrRight(way < 0);
}

}  // namespace

bool UnitMoveInBattle::Init(bool cameraFollows) {
    ActionShape* figure = unit_.scene ? unit_.GetActionShape() : nullptr;
    if (!figure) return false;
    cameraFollows_ = cameraFollows;
    automatic_ = false;
    lastReport_ = 0;
    figure->set_ActName(Act::Idle, true, true, 0);
    UpdateCellPos(figure->get_Location());
    return true;
}

void UnitMoveInBattle::Stop() {
    unit_.moving = false;
    runsOn_ = -1;
}

bool UnitMoveInBattle::CanStep() const {
    return speedOf(unit_) > 0;
}

Point UnitMoveInBattle::get_Destination() const {
    return unit_.moving && automatic_ && !waypoints_.empty() ? waypoints_.back() : unit_.get_Location();
}

void UnitMoveInBattle::update(float dt) {
    const bool duel = fightsDuel(unit_);
    if (duel && wasMoving_ && !unit_.moving) SynPos(true);
    wasMoving_ = unit_.moving;
    if (runsOn_ >= 0 && (runsOn_ -= dt) < 0) rest();
    if (!unit_.moving || !unit_.canMove || unit_.IsDead()) return;
    automatic_ ? updateAutoMove(dt) : updateManualMove(dt);
    if (duel) SynPos(false);
}

// ---- by the stick

void UnitMoveInBattle::SetMoveAngle(float angle) {
    angle_ = angle;
    automatic_ = false;
    runsOn_ = -1;  // it would end in a rest on the way
}

// The keys for up and down lead a hair to the side, and turn nobody round.
void UnitMoveInBattle::updateManualMove(float dt) {
    constexpr float kStraight = 0.02f;  // of a step
    ActionShape* figure = unit_.GetActionShape();
    const float step = figure ? stepOf(unit_, *figure, dt) : 0;
    const auto goal = figure ? findStep(step) : std::nullopt;
    if (!goal) return;
    const float way = goal->x - unit_.get_Location().x;
    unit_.set_Location(*goal, true, true);
    if (std::abs(way) > kStraight * step) figure->SetFaceLeftOrRight(way < 0);
}

// Along a wall that is in the way. Nothing when the unit is pushed squarely against it.
std::optional<Point> UnitMoveInBattle::findStep(float length) const {
    constexpr float kSquarely = 0.3f;
    const Ground ground(unit_.scene);
    if (!ground) return std::nullopt;
    const Point from = unit_.get_Location(), way = Point{std::cos(angle_), std::sin(angle_)} * length;
    const NavigateMeth::Location own = ground.locate(from);
    const auto isFree = [&](Point step) { return ground.graph->TestGroup(ground.locate(from + step), own); };

    if (isFree(way)) return from + way;
    if (std::abs(way.y) < kSquarely * length && !isFree({way.x, 0})) return std::nullopt;
    if (std::abs(way.x) < kSquarely * length && !isFree({0, way.y})) return std::nullopt;
    for (const Point aside :
         {Point{way.x > 0 ? length : -length, 0}, Point{0, way.y > 0 ? length : -length}}) {
        if (isFree(aside)) return from + aside;
    }
    return std::nullopt;
}

// ---- along a path

void UnitMoveInBattle::SetMoveTargetPos(Point target) {
    if (!findWay(target)) endWalk(true);
}

bool UnitMoveInBattle::findWay(Point target) {
    waypoints_.clear();
    runsOn_ = -1;
    ActionShape* figure = unit_.scene ? unit_.GetActionShape() : nullptr;
    if (!figure) return false;
    automatic_ = true;
    const Ground ground(unit_.scene);
    if (!ground) return false;
    if (!ground.graph->FindPath(ground.locate(unit_.get_Location()), ground.locate(target), kSearchBudget)) {
        logLine("Cannot find path");
        return false;
    }
    ground.graph->BeautifyPath(kSmoothingPasses);
    for (const auto& step : ground.graph->get_Path() | std::views::reverse)
        waypoints_.push_back(ground.pointOf(step));
    nextWaypoint_ = 1;
    lookAlong(*figure, waypoints_[1].x - waypoints_[0].x);
    figure->set_ActName(Act::Run, true, true, 0);
    return true;
}

// A frame may be long enough for several waypoints.
void UnitMoveInBattle::updateAutoMove(float dt) {
    ActionShape* figure = unit_.GetActionShape();
    if (figure && nextWaypoint_ < waypoints_.size()) {
        float step = stepOf(unit_, *figure, dt);
        Point at = unit_.get_Location(), way;
        while (nextWaypoint_ < waypoints_.size()) {
            way = waypoints_[nextWaypoint_] - at;
            const float length = way.length();
            if (step <= length && length > 0) {
                at = at + way * (step / length);
                break;
            }
            at = waypoints_[nextWaypoint_++];
            step -= length;
        }
        unit_.set_Location(at, true, true);
        lookAlong(*figure, way.x);
        if (nextWaypoint_ < waypoints_.size()) return;
    }
    endWalk(false);
}

// Whom another player steers, step by step, runs until the next step has come over the line.
void UnitMoveInBattle::endWalk(bool stopped) {
    constexpr float kToNextStep = 0.1f;
    Stop();
    const auto controller = unit_.battleManager;
    if (controller && !controller->autoFight && !stopped) {
        runsOn_ = kToNextStep;
    } else {
        rest();
    }
    if (controller) controller->OnMoveEnd(stopped);
}

void UnitMoveInBattle::rest() {
    if (ActionShape* figure = unit_.GetActionShape()) figure->set_ActName(Act::Idle, true, true, 0);
}

// ---- who follows it: the camera, and in a duel the server

void UnitMoveInBattle::UpdateCameraPos() {
    Camera* camera = cameraFollows_ && unit_.scene ? unit_.scene->get_Camera() : nullptr;
    if (!camera) return;
    const ActionShape* figure = unit_.GetActionShape();
    camera->point = figure ? figure->get_Location() + Point{0, figure->GetHitY()} : unit_.get_Location();
    unit_.scene->UpdateCamera();
}

void UnitMoveInBattle::SynPos(bool forced) {
    const int64_t now = ShapeFunction::GetTime();
    const Point at = unit_.get_Location();
    if (lastReport_ == 0) {
        lastReport_ = now;
        reported_ = at;
    }
    if (!forced && std::abs(now - lastReport_) < kReportInterval) return;
    const Point way = at - reported_;
    if (std::abs(way.x) > 1 || std::abs(way.y) > 1) game().netSend(kReportPosition(int(at.x), int(at.y)));
    lastReport_ = now;
    reported_ = at;
}

// ---- the ground

void UnitMoveInBattle::UpdateCellPos(Point point) {
    const Ground ground(unit_.scene);
    if (!ground) return;
    unit_.navigationCell = ground.locate(point).cell;
    unit_.scene->GetCellXY(unit_.navigationCell, unit_.cell.x, unit_.cell.y);
}

bool UnitMoveInBattle::IsImmobile() const {
    const Ground ground(unit_.scene);
    return ground && !ground.graph->TestCell(unit_.navigationCell);
}

bool UnitMoveInBattle::IsValidPos(Point point) const {
    const Ground ground(unit_.scene);
    return ground && ground.graph->TestCell(ground.locate(point).cell);
}

bool UnitMoveInBattle::TestPosMovable(Point point) const {
    const Ground ground(unit_.scene);
    return ground && ground.graph->TestGroup(unit_.navigationCell, ground.locate(point));
}

bool UnitMoveInBattle::FindValidPosInDirection(Point start, int cells, Point& out) const {
    const Ground ground(unit_.scene);
    if (!ground) return false;
    const NavigateMeth::Location own = ground.locate(unit_.get_Location());
    for (out = start; !ground.graph->TestGroup(own, ground.locate(out)); cells += cells < 0 ? 1 : -1) {
        if (cells == 0) return false;
        out.x += cells < 0 ? QXBattleUnit::kCellSize : -QXBattleUnit::kCellSize;
    }
    return true;
}

std::optional<Point> UnitMoveInBattle::FindEndOfPush(Point start, float distance) const {
    const auto cells = int(std::ceil(std::abs(distance) / QXBattleUnit::kCellSize));
    Point ground;
    if (!FindValidPosInDirection({start.x + distance, start.y}, distance < 0 ? -cells : cells, ground))
        return std::nullopt;
    return ground;
}

}  // namespace Tarnhold
