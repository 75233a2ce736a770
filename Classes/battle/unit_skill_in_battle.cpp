// The effects of a unit's skills and death, how a projectile carries it off, and the frames that show ranges.
#include "Classes/battle/unit_skill_in_battle.h"

#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/layout_parts.h"
#include "Classes/map/effect_actions.h"
#include "Classes/map/layer.h"
#include "Classes/map/shape_function.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/rules/step_parts.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "engine/actions.h"

using engine::Point;

namespace Tarnhold {

namespace {

// What ShowEffect's modes mean.
enum Mode : int { kInFront = 0, kBehind = 1, kUnderAll = 2, kOverAll = 3 };

constexpr int kOverAllZ = 9999999;

engine::Size sizeOfCells(uint32_t width, uint32_t height) {
    return engine::Size{float(width), float(height)} * QXBattleUnit::kCellSize;
}

}  // namespace

void UnitSkillInBattle::Init(Layer* layer) {
    canvas_ = layer ? layer->get_Node() : nullptr;
    showsRanges_ = game().configDoc.FindAttribValueEx("Battle/ShowSkillRange") == "1";
}

// ---- effects

void UnitSkillInBattle::ShowEffect(engine::Node* node, bool attached, unsigned ms, int mode) {
    const ActionShape* figure = unit_.GetActionShape();
    if (!node || !figure) return;
    auto* wait = engine::Delay::create(secondsOf(ms));
    if (attached) {
        node->runAction(engine::Sequence::create(
            wait, RemoveSkillEffectAction::create(node, unit_.get_BattleUnitMaster())));
        return unit_.AddBattleEffect(node, mode == kBehind);
    }
    const bool nextToFigure = mode == kInFront || mode == kBehind;
    engine::Node* map = mode == kUnderAll || mode == kOverAll ? figure->get_OwnerNode() : canvas_.get();
    if (!map) return;
    node->runAction(engine::Sequence::create(wait, engine::Remove::create()));
    map->addChild(node, nextToFigure       ? unit_.GetShapeZOrder() - (mode == kBehind)
                        : mode == kOverAll ? kOverAllZ
                                           : 0);
}

void UnitSkillInBattle::ShowDead() {
    const ActionShape* figure = unit_.GetActionShape();
    if (figure)
        ShapeFunction::AddDelayRemoveShape(figure->get_Sprite(), "fx/role/common/yunshihungzha2.tpxml", {}, 0,
                                           0.5f, false);
}

// ---- carried off

// Who is still ahead of the projectile waits for it. The unit counts as standing at the end from now on.
void UnitSkillInBattle::PastedSkill(Point front, float distance, float seconds, bool toLeft) {
    const Point caught{front.x, unit_.get_Location().y};
    const float ahead = towards(toLeft, unit_.get_Location().x - front.x);
    float wait = 0;
    if (ahead > 0) {
        wait = distance > 0 ? std::min(seconds * ahead / distance, seconds) : 0;
    } else if (unit_.battleMove.IsValidPos(caught)) {
        unit_.set_Location(caught, true, false);
    }
    const Point end =
        unit_.battleMove.FindEndOfPush(caught, towards(toLeft, distance)).value_or(unit_.get_Location());
    if (FigureFlight flight(&unit_); flight) {
        flight.addLeg(wait, flight.figureAt());
        flight.addLeg(seconds - wait, end);
        flight.start();
    }
    unit_.set_Location(end, false, false);
}

// ---- ranges, for those who make the data

void UnitSkillInBattle::StopSkill() {
    if (skillRange_) skillRange_->removeFromParent();
}

void UnitSkillInBattle::ShowSkillRange(const SkillSegmentAttribute* segment) {
    Point at = unit_.get_Location();
    unit_.GetSkillHitPos(segment, at);
    showRange(segment, at, segment ? secondsOf(segment->delay) : 0);
}

void UnitSkillInBattle::ShowSpriteSkillRange(const SkillSegmentAttribute* segment, Point at) {
    showRange(segment, at, 0.5f);
}

void UnitSkillInBattle::showRange(const SkillSegmentAttribute* segment, Point at, float seconds) {
    if (!showsRanges_ || !segment || !canvas_) return;
    if (!skillRange_) skillRange_ = createCommonControl("range_frame");
    if (!skillRange_) return;
    skillRange_->removeFromParent();
    resizeControl(skillRange_,
                  sizeOfCells(std::max(segment->rangeWidth, 1u), std::max(segment->rangeHeight, 1u)));
    skillRange_->setPosition(at);
    canvas_->addChild(skillRange_);
    skillRange_->runAction(
        engine::Sequence::create(engine::Delay::create(seconds), engine::Remove::create()));
}

// It keeps its size, whatever the figure's scale.
void UnitSkillInBattle::SetShowRoleRange(bool show) {
    if (!show) {
        if (bodyRange_) bodyRange_->setVisible(false);
        return;
    }
    const ActionShape* figure = unit_.GetActionShape();
    engine::Node* body = figure ? figure->get_Sprite() : nullptr;
    const auto* record = dynamic_cast<const BattleAttribute*>(unit_.role.get());
    if (!body || !record) return;
    if (!bodyRange_) bodyRange_ = createCommonControl("range_frame2");
    if (!bodyRange_) return;
    bodyRange_->removeFromParent();
    body->addChild(bodyRange_);
    bodyRange_->setScale(1 / body->getScaleX(), 1 / body->getScaleY());
    bodyRange_->setPosition(body->getAnchorInPoints());
    bodyRange_->setVisible(true);
    resizeControl(bodyRange_, sizeOfCells(uint32_t(record->bodyWidth), uint32_t(record->bodyHeight)));
}

}  // namespace Tarnhold
