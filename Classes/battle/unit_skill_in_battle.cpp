// What is seen of a unit's skills, wounds and death.
#include "Classes/battle/unit_skill_in_battle.h"

#include "Classes/interim/widgets.h"
#include "Classes/map/action_shape.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/rules/step_parts.h"
#include "Classes/unit/qx_battleunit.h"
#include "engine/actions.h"

using engine::Point;

namespace Tarnhold {

using interim::addText;

void UnitSkillInBattle::Init(Layer* layer) {
    layer_ = layer;
}

void UnitSkillInBattle::ShowEffect(engine::Node* node, bool attached, unsigned ms, int mode) {
    const ActionShape* figure = unit_.GetActionShape();
    if (!node || !figure || !figure->get_OwnerNode()) return;
    node->runAction(
        engine::Sequence::create(engine::Delay::create(float(ms) / 1000), engine::Remove::create()));
    if (attached) return unit_.AddBattleEffect(node, mode == 1);
    const int depth = unit_.GetShapeZOrder();
    figure->get_OwnerNode()->addChild(node, mode == 0   ? depth
                                            : mode == 1 ? depth - 1
                                            : mode == 3 ? 9999999
                                                        : 0);
}

void UnitSkillInBattle::ShowDamages(int value, int criticalBits, unsigned count, unsigned totalMs,
                                    bool toLeft, int effect) {
    for (unsigned i = 0; i < count; ++i) {
        const float gap = totalMs ? float(totalMs) / 1000 / float(count) : 0.1f;
        ShowSingleDamage(-value, criticalBits >> std::min(i, 31u) & 1, float(i) * gap, toLeft, effect);
    }
}

void UnitSkillInBattle::ShowSingleDamage(int value, bool critical, float delay, bool toLeft, int effect) {
    const ActionShape* figure = unit_.GetActionShape();
    if (!figure || !figure->get_OwnerNode()) return;
    const std::string text = std::to_string(value) + (critical ? "!" : "");
    engine::Node* label = addText(figure->get_OwnerNode(), text.c_str(), figure->get_Location());
    label->setTag(effect);
    label->setVisible(false);
    label->runAction(engine::Sequence::create(engine::Delay::create(delay), engine::Show::create(),
                                              engine::MoveBy::create(0.7f, {toLeft ? -80.0f : 80.0f, 160}),
                                              engine::Remove::create()));
}

void UnitSkillInBattle::ShowDead() {}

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

void UnitSkillInBattle::StopSkill(bool) {}
void UnitSkillInBattle::ShowSkillRange(const SkillSegmentAttribute*) {}
void UnitSkillInBattle::ShowSpriteSkillRange(const SkillSegmentAttribute*, engine::Point) {}
void UnitSkillInBattle::SetShowRoleRange(bool) {}

}  // namespace Tarnhold
