// The steps of a skill that move its caster or its target.
#include <optional>

#include "Classes/map/action_shape.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/rules/skill_actions.h"
#include "Classes/unit/qx_battleunit.h"

using engine::Point;

namespace Tarnhold {
namespace {

constexpr int kTumbleDistance = 96, kTumbleHeight = 160;
constexpr int kSinkSpeed = 128, kFallSpeed = 256;  // points a second

Point moved(Point from, bool left, int distance) {
    return {from.x + towards(left, float(distance)), from.y};
}

// The end of that way or, cell by cell back from there, the first ground that the unit can stand on.
std::optional<Point> freeSpot(const QXBattleUnit& unit, Point from, bool left, int distance) {
    return unit.battleMove.FindEndOfPush(from, towards(left, float(distance)));
}

// What is left of a time when a part of its way is not to be made.
float shortened(float seconds, float leftOut, float way) {
    return way == 0 ? seconds : seconds * (1 - std::abs(leftOut / way));
}

// The target, unless it stands firm, or has died of the blow meanwhile and falls by itself.
QXBattleUnit* thrownAbout(QXBattleUnit* target) {
    if (!target || !target->hitStunned || target->IsDead()) return nullptr;
    target->wasThrown = true;
    return target;
}

}  // namespace

// ---- dashes and knocks

void SkillActionAtt_Move::GetTrueGoal(Point& wanted, Point& goal, Point standing, Point figure,
                                      const QXBattleUnit* unit, bool faceLeft, float x, float y) const {
    const auto go = [&](Point from, bool left, int way, int up) {
        wanted = moved(from, left, way);
        goal = unit ? freeSpot(*unit, from, left, way).value_or(from) : from;
        goal.y += float(up);
    };
    switch (mode) {
        case Mode::leap:
            return go(figure, faceLeft, distance, rise);
        case Mode::forward:
            return go(figure, faceLeft, distance, 0);
        case Mode::back:
            return go(figure, !faceLeft, distance, 0);
        case Mode::lift:
            return go(standing, !faceLeft, distance, rise);
        case Mode::tumble:
            return go(standing, !faceLeft, kTumbleDistance, kTumbleHeight);
        case Mode::toPoint:
            wanted = goal = {x, y};
            return;
    }
    wanted = goal = standing;
}

void SkillActionAtt_Move::MoveUnit(QXBattleUnit* unit, float x, float y) const {
    FigureFlight flight(unit);
    if (!flight) return;
    const Point standing = unit->get_Location(), figure{standing.x, flight.figureAt().y};
    Point wanted, goal;
    GetTrueGoal(wanted, goal, standing, figure, unit, unit->IsFaceLeft(), x, y);
    Point landing{goal.x, standing.y};

    const float whole = secondsOf(duration);
    const auto moveTo = [&](Point end, float seconds) {
        duration ? flight.addLeg(seconds, end) : flight.jumpTo(end);
    };
    switch (mode) {
        case Mode::leap:
        case Mode::forward:
        case Mode::back:
            if (IsTargeterAction()) goal.y = std::max(goal.y, standing.y);  // not into the ground
            moveTo(goal, shortened(whole, wanted.x - goal.x, float(distance)));
            // He may have been falling, which this has ended. From a leap he comes down by a step of his own.
            if (mode == Mode::leap && !IsTargeterAction()) unit->wasThrown = false;
            if (unit->wasThrown && goal.y > standing.y)
                flight.addLeg((goal.y - standing.y) / kFallSpeed, landing);
            break;
        case Mode::toPoint:
            flight.takeShadowAlong();
            moveTo(landing = goal, whole);
            break;
        case Mode::lift:
            moveTo(goal, shortened(whole, figure.y - standing.y, float(rise)));
            flight.addLeg(float(rise / kSinkSpeed), landing);  // in whole seconds
            break;
        case Mode::tumble:
            flight.takeShadowAlong();
            for (Point end : {goal, landing})
                moveTo(end, shortened(whole, wanted.x - goal.x, kTumbleDistance));
            break;
        default:
            return;
    }
    flight.start();
    unit->set_Location(landing, false, false);
}

// It turns to where the blow came from, so that "back" is away from the attacker.
void SkillActionAtt_InjuredMove::OnDamage(QXBattleUnit* target, int, int, int flags, float x, float y) const {
    if (!thrownAbout(target) || !target->GetActionShape()) return;
    target->GetActionShape()->SetFaceLeftOrRight(!pushesLeft(flags));
    MoveUnit(target, x, y);
}

// ---- through the air

void SkillActionAtt_FlashFloat::OnDamage(QXBattleUnit* target, int, int, int, float, float) const {
    FigureFlight flight(thrownAbout(target));
    if (!flight || hops == 0) return;
    const Point standing = target->get_Location(), top = standing + Point{0, float(height)};
    const Point dip = top - Point{0, std::min(secondsOf(sinkTime) * kSinkSpeed, float(height))};
    for (uint32_t hop = 1; hop <= hops; ++hop) {
        flight.addLeg(secondsOf(riseTime), top);
        if (hop < hops) flight.addLeg(secondsOf(sinkTime), dip);
    }
    const float heightBeforeTheBlow = flight.figureAt().y - standing.y;
    flight.addLeg(heightBeforeTheBlow / kFallSpeed, standing);
    flight.start();
}

void SkillActionAtt_ForceFlashFloat::OnDamage(QXBattleUnit* target, int, int, int flags, float, float) const {
    FigureFlight flight(thrownAbout(target));
    if (!flight || hops == 0) return;
    const Point standing = target->get_Location();
    const float ground = standing.y;
    Point at{standing.x, flight.figureAt().y};  // his figure may yet have to follow him there
    for (uint32_t hop = 1; hop <= hops; ++hop) {
        if (riseX) at = freeSpot(*target, at, pushesLeft(flags), int(riseX)).value_or(at);
        at.y += float(riseY);
        flight.addLeg(secondsOf(riseTime), at);
        if (hop == hops) break;
        at.y = std::max(at.y - float(dropY), ground);
        flight.addLeg(secondsOf(dropTime), at);
    }
    flight.addLeg((at.y - ground) / kFallSpeed, {at.x, ground});
    flight.start();
    if (riseX) target->set_Location({at.x, ground}, false, false);
}

void SkillActionAtt_FlyAwary::OnDamage(QXBattleUnit* target, int, int, int flags, float, float) const {
    FigureFlight flight(thrownAbout(target));
    if (!flight) return;
    const bool left = pushesLeft(flags);
    const Point standing = target->get_Location();
    const Point belowTop =
        freeSpot(*target, standing, left, int(riseX)).value_or(moved(standing, left, int(riseX)));
    const Point landing = freeSpot(*target, belowTop, left, int(fallX)).value_or(belowTop);

    const float risen = flight.figureAt().y - standing.y;
    const float rising =
        shortened(secondsOf(riseTime), risen > 0 && risen < float(riseY) ? risen : 0, float(riseY));
    flight.addLeg(rising, belowTop + Point{0, float(riseY)});
    flight.addLeg(secondsOf(fallTime), landing);
    flight.start();
    target->set_Location(landing, false, false);
    target->GetActionShape()->set_ActName(Act::Die, int(fallTime + std::lround(rising * 1000)), 0);
}

}  // namespace Tarnhold
