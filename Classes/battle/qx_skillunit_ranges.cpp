// Whom a skill reaches, and from where it would.
#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using CellPoint = TPoint<int32_t>;

namespace {

constexpr int kCell = int(QXBattleUnit::kCellSize);

CellPoint bodyOf(const QXBattleUnit& unit) {
    const auto* record = dynamic_cast<const BattleAttribute*>(unit.role.get());
    return record ? CellPoint{int(record->bodyWidth), int(record->bodyHeight)} : CellPoint();
}

CellPoint rangeOf(const SkillSegmentAttribute& segment) {
    return {int(segment.rangeWidth), int(segment.rangeHeight)};
}

}  // namespace

// The area lies around its centre; a body stands on its cell.
bool QXSkillUnit::TestInRangeByPos_SR(CellPoint centre, CellPoint target, CellPoint body, CellPoint range) {
    const auto reaches = [](int64_t distance, int64_t sizes) { return 2 * std::abs(distance) <= sizes; };
    return reaches(int64_t(target.x) - centre.x, int64_t(body.x) + range.x) &&
           reaches(int64_t(target.y) + body.y / 2 - centre.y, int64_t(body.y) + range.y);
}

bool QXSkillUnit::TestInAttackRange(const SkillSegmentAttribute* segment, CellPoint at,
                                    const QXBattleUnit* target) {
    return segment && target && TestInRangeByPos_SR(at, target->cell, bodyOf(*target), rangeOf(*segment));
}

// From where its projectile sets off, on either side.
bool QXSkillUnit::TestInSpriteCastRange(const SkillSegmentAttribute* segment, CellPoint at,
                                        const QXBattleUnit* target) {
    if (!segment || !target) return false;
    CellPoint range = rangeOf(*segment);
    if (segment->trail == SkillTrail_Line) {
        range.x += segment->spriteDistance / kCell;
    } else if (segment->trail == SkillTrail_Circle) {
        const int diameter = segment->spriteRadius / (kCell / 2);
        range = {range.x + diameter, range.y + diameter};
    }
    return TestInRangeByPos_SR(at, target->cell, bodyOf(*target), range);
}

// On the near side of the target, if that lies on the map.
bool QXSkillUnit::GetMovePosBySkill(const SkillSegmentAttribute* segment, CellPoint me, CellPoint target,
                                    engine::Point& way) {
    if (!segment) return false;
    const auto ahead = int(segment->origin);
    const int left = target.x - ahead, right = target.x + ahead;
    const bool standsRight = target.x < me.x ? right < int(game().getBattleSceneCellWith()) : left <= 0;
    const int x = standsRight ? right : left;
    way = engine::Point{float(x - me.x), float(target.y - int(segment->originHeight) - me.y)} *
          QXBattleUnit::kCellSize;
    return true;
}

}  // namespace Tarnhold
