// How a unit walks over the battle map, and where it can stand.
#include "Classes/battle/unit_move_in_battle.h"

#include "Classes/map/navigate_meth.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

bool UnitMoveInBattle::Init(bool cameraFollows) {
    cameraFollows_ = cameraFollows;
    return true;
}

void UnitMoveInBattle::update(float) {}

void UnitMoveInBattle::SetMoveAngle(float angle) {
    angle_ = angle;
}

void UnitMoveInBattle::SetMoveTargetPos(engine::Point) {}

void UnitMoveInBattle::Stop() {
    unit_.moving = false;
}

void UnitMoveInBattle::UpdateCellPos(engine::Point) {}
void UnitMoveInBattle::UpdateCameraPos() {}

// ---- the ground

bool UnitMoveInBattle::IsImmobile() const {
    return false;
}

bool UnitMoveInBattle::IsValidPos(engine::Point) const {
    return false;
}

bool UnitMoveInBattle::TestPosMovable(engine::Point) const {
    return false;
}

bool UnitMoveInBattle::FindValidPosInDirection(engine::Point start, int cells, engine::Point& out) const {
    const Tarnhold::Layer* ground = unit_.scene ? unit_.scene->get_Layer(Layer_Ground) : nullptr;
    const NavigateMeth* graph = ground ? ground->get_Navigate() : nullptr;
    if (!graph) return false;
    const auto pick = [&](engine::Point point) {
        QMVector2 tile;
        NavigateMeth::Location location;
        ground->LayerToTile(point, tile.x, tile.y);
        graph->Pick(tile, location);
        return location;
    };
    const NavigateMeth::Location own = pick(unit_.get_Location());
    for (out = start; !graph->TestGroup(own, pick(out)); cells += cells < 0 ? 1 : -1) {
        if (cells == 0) return false;
        out.x += cells < 0 ? QXBattleUnit::kCellSize : -QXBattleUnit::kCellSize;
    }
    return true;
}

std::optional<engine::Point> UnitMoveInBattle::FindEndOfPush(engine::Point start, float distance) const {
    const auto cells = int(std::ceil(std::abs(distance) / QXBattleUnit::kCellSize));
    engine::Point ground;
    if (!FindValidPosInDirection({start.x + distance, start.y}, distance < 0 ? -cells : cells, ground))
        return std::nullopt;
    return ground;
}

}  // namespace Tarnhold
