// Plays the acts, effects, shakes and sounds of skills and entrances.
#include "Classes/rules/step_parts.h"

#include "Classes/map/camera_actions.h"
#include "Classes/map/effect_actions.h"
#include "Classes/map/tpxml_animate.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "engine/actions.h"

namespace Tarnhold {
namespace {

engine::Node* battleWithMap() {
    return game().getBattleMap() ? game().getBattleNode() : nullptr;
}

}  // namespace

float StepAct::playOn(ActionShape* figure) const {
    const ActionShapeAnimate* pass =
        figure ? figure->set_ActName(name, int(duration), int(repeats)) : nullptr;
    if (!pass) return 0;
    return repeats ? float(repeats) * pass->getDuration() : secondsOf(duration);
}

StepEffect::Placing StepEffect::placingAt(const QXBattleUnit& unit) const {
    const ActionShape* figure = unit.GetActionShape();
    const bool left = unit.IsFaceLeft();
    return {.at = figure && !attached ? figure->get_Location() : engine::Point(),
            .mirrored = left && !attached,
            .leftwards = left,
            .attached = attached};
}

float StepEffect::show(QXBattleUnit& unit, const Placing& placing) const {
    if (!unit.GetActionShape()) return 0;
    auto* sprite = engine::Sprite::create();
    const TpxmlAnimate* pass = TpxmlAnimate::CreateWithFile(file, sprite, duration, repeats);
    if (!pass) return 0;

    const auto facing = [&](TPoint<int32_t> way) {
        return engine::Point{towards(placing.leftwards, float(way.x)), float(way.y)};
    };
    if (placing.mirrored) sprite->setScaleX(-sprite->getScaleX());
    sprite->setPosition(placing.at + facing(offset));
    if (driftTime) sprite->runAction(engine::MoveBy::create(secondsOf(driftTime), facing(drift)));

    const unsigned life = repeats ? repeats * unsigned(pass->get_Duration()) : duration;
    unit.battlePresenter.ShowEffect(sprite, placing.attached, life, placing.order);
    return secondsOf(life);
}

// The count is also the milliseconds that pass before the first push.
void StepShake::play() const {
    engine::Node* battle = battleWithMap();
    if (!battle) return;
    battle->runAction(
        engine::Sequence::create(engine::Delay::create(secondsOf(count)),
                                 SceneShakeAction::create(secondsOf(duration), battle, game().getBattleMap(),
                                                          amplitude, style, count)));
}

void StepSound::play() const {
    if (duration == 0) {
        game().PlaySound(file, false);
    } else if (engine::Node* battle = battleWithMap()) {
        battle->runAction(PlaySoundAction::create(secondsOf(duration), file));
    }
}

}  // namespace Tarnhold
