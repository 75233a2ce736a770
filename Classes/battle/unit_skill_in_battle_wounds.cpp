// The numbers that leap from a wound, its spark, and the flush of the figure.
#include <optional>

#include "Classes/battle/number_places.h"
#include "Classes/battle/unit_skill_in_battle.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "engine/actions.h"
#include "engine/label.h"
#include "foundation/log.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Of the battle's labels.
enum class Number : int { healing = 0, enemy = 1, hero = 2, criticalEnemy = 3 };

constexpr int kSparkZ = 0x200000;  // before all figures

// Where a number that is to stand there can be read, or nothing. Others may have come since the wound.
std::optional<Point> findRoom(Node& number, Point wished, float scale, bool isOwn, float gap) {
    const Size text = number.getContentSize() * scale, size{text.width + gap, text.height};
    const Point half{size.width / 2, 0};
    const Rect place = placeForNumber(number, {wished - half, size}, isOwn);
    if (place.isEmpty()) return {};
    return place.origin() + half;
}

// How each kind of number leaves. Sideways is -1 to the left and 1 to the right.

Action* rise() {
    return Sequence::create(MoveBy::create(0.7f, {0, 200}), FadeOut::create(0.2f));
}

// In an arc over his head, which it leaves fast: the next one may follow at once.
Action* leapFromHero(Node& number, Point head, bool critical, float sideways) {
    const float width = float(lrand48() % 200 + 100) * 0.8f, scale = critical ? 2.5f : 1.5f;
    const Point drop{sideways * 50, -50}, wished = head + Point{sideways * width, 0} + drop;
    const Point end = findRoom(number, wished, scale, true, 24).value_or(wished);
    const Cubic arc{head, end - drop, end};
    return Sequence::create(Group::create(Ease::sineIn(ScaleTo::create(0.1f, scale)),
                                          Ease::out(CubicMoveTo::create(0.7f, arc), 3)),
                            FadeOut::create(0.2f));
}

Action* leapFromEnemy(Node& number, Point head, bool critical, float sideways, bool isOwn) {
    constexpr float kStandingScale = 1.5f;
    const float settling = critical ? 0.1f : 0.05f, leaving = critical ? 0.2f : 0.1f;
    const Point climb{0, critical ? 100.0f : -20.0f};
    const auto place = findRoom(number, head + climb, kStandingScale, isOwn, 12);
    if (!place) return nullptr;
    number.setPosition(*place - climb);
    return Sequence::create(
        ScaleTo::create(0.1f, 2),
        Group::create(ScaleTo::create(settling, kStandingScale), MoveBy::create(settling, climb)),
        Delay::create(critical ? 0.3f : 0.2f),
        Group::create(MoveBy::create(leaving, {sideways * (critical ? 20 : 80), 0}),
                      FadeOut::create(leaving)));
}

// A point in the space of the figure's sprite, on the map.
Point onMap(const ActionShape& figure, Point point) {
    return figure.get_Sprite()->getTransform()(point);
}

}  // namespace

void UnitSkillInBattle::ShowDamages(int value, int criticalBits, unsigned count, unsigned totalMs,
                                    bool toLeft, int effect) {
    const float gap = totalMs ? float(totalMs) / 1000 / float(count) : 0.1f;
    for (unsigned i = 0; i < count; ++i)
        ShowSingleDamage(-std::max(value, -INT_MAX), criticalBits >> std::min(i, 31u) & 1, float(i) * gap,
                         toLeft, effect);
}

void UnitSkillInBattle::ShowSingleDamage(int value, bool critical, float delay, bool toLeft, int effect) {
    ActionShape* figure = unit_.GetActionShape();
    if (!figure || !figure->get_Sprite() || !canvas_) return;
    const bool heals = value > 0, isHero = unit_.unitType == UnitType::Hero;
    const Number kind = heals      ? Number::healing
                        : isHero   ? Number::hero
                        : critical ? Number::criticalEnemy
                                   : Number::enemy;
    Node* label = game().getValidDamageLabel(int(kind));
    if (!label) return logLine("未显示的伤害");

    int64_t amount = std::abs(int64_t(value));
    if (!heals && critical) amount += amount / 2;
    const auto shown = int(std::min<int64_t>(amount, INT32_MAX));
    if (auto* text = dynamic_cast<Texted*>(label))
        text->setString(kind == Number::criticalEnemy ? translateFormat("暴击%d", shown)
                                                      : XString(std::to_string(shown).c_str()));
    if (auto* tinted = dynamic_cast<Tintable*>(label)) tinted->setOpacity(255);

    Point head;
    unit_.GetNamePos(head);
    head = onMap(*figure, head);
    const bool isEnemy = !heals && !isHero, isOwn = isEnemy && effect > 0;  // others strike without a look
    label->setPosition(figure->get_Location());
    label->setScale(isEnemy ? 0.5f : 1);
    label->setVisible(false);
    canvas_->addChild(label, unit_.GetShapeZOrder() + (isOwn ? 1 : 0));
    const float sideways = toLeft ? -1 : 1;
    const auto leap = [=] {
        Action* way = heals    ? rise()
                      : isHero ? leapFromHero(*label, head, critical, sideways)
                               : leapFromEnemy(*label, head, critical, sideways, isOwn);
        if (!way) return label->removeFromParent();
        label->setVisible(true);
        label->runAction(Sequence::create(way, Hide::create(), Remove::create()));
    };
    label->runAction(callAfter(delay, leap));
    if (heals) return;
    showSpark(*figure, delay, effect);
    figure->Flush(delay);
}

// It begins to play when it comes onto the map.
void UnitSkillInBattle::showSpark(const ActionShape& figure, float delay, int effect) {
    const Held<Node> spark = game().getValidBeAttackEffect(effect);
    if (!spark) return;
    spark->setPosition(onMap(figure, figure.get_HitPoint()));
    spark->setRotation(float(lrand48() % 360));
    const auto show = [canvas = canvas_, spark] {
        if (canvas && !spark->getParent()) canvas->addChild(spark, kSparkZ);
    };
    delay > 0 ? void(canvas_->runAction(callAfter(delay, show))) : show();
}

}  // namespace Tarnhold
