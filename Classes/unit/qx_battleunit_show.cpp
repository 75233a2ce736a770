// The steps by which a fighter shows its entrance, its skills and its wounds. They belong to the data tables,
// so they may wait as long as they like.
#include "Classes/att/monster_show_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

namespace {

constexpr int kToTheLeft = 1;  // among the flags of a blow

// The origin of the area that was hit, or the nearest ground from there back towards the attacker.
engine::Point knockBackPoint(const QXBattleUnit& target, const QXBattleUnit& attacker,
                             const SkillSegmentAttribute& segment, int damageFlags) {
    const int direction = damageFlags & kToTheLeft ? -1 : 1;
    engine::Point start = attacker.get_Location(), ground;
    start.x += float(direction) * float(segment.origin) * QXBattleUnit::kCellSize;
    const int cells = direction * int(segment.origin + segment.rangeWidth / 2);
    return target.battleMove.FindValidPosInDirection(start, cells, ground) ? ground : attacker.get_Location();
}

}  // namespace

void QXBattleUnit::ShowQueue::add(unsigned delayMs, Step step) {
    waiting_.push_back({float(delayMs), 0, std::move(step)});
}

void QXBattleUnit::ShowQueue::runOrAdd(unsigned delayMs, Step step) {
    delayMs == 0 ? step() : add(delayMs, std::move(step));
}

// A step may add others or empty the queue: it leaves before it runs.
void QXBattleUnit::ShowQueue::play(float ms) {
    for (size_t i = 0; i < waiting_.size();) {
        if (waiting_[i].elapsedMs < waiting_[i].delayMs) {
            waiting_[i++].elapsedMs += ms;
            continue;
        }
        const Step step = std::move(waiting_[i].step);
        waiting_.erase(waiting_.begin() + ptrdiff_t(i));
        step();
    }
}

void QXBattleUnit::Show_AddCastSkillUnit(const SkillAttribute* skill) {
    if (!skill) return;
    for (const SkillSegmentAction& holder : skill->castActions) {
        if (const SkillActionAtt* step = holder.action.get()) {
            castSteps_.runOrAdd(step->delay, [=, this] { step->OnCast(this, skill); });
        }
    }
}

void QXBattleUnit::Show_AddAttackUnit(const SkillSegmentAttribute* segment, bool hit) {
    if (!segment) return;
    for (const SkillSegmentAction& holder : segment->actions) {
        const SkillActionAtt* step = holder.action.get();
        if (!step || !step->IsAttackerAction() || (!hit && step->IsAttackedTarget())) continue;
        attackSteps_.runOrAdd(step->delay, [=, this, from = location_, faceLeft = IsFaceLeft()] {
            step->OnAttack(this, segment, from, faceLeft);
        });
    }
}

void QXBattleUnit::Show_AddDamageUnit(const SkillSegmentAttribute* segment, int damage, int criticalMask,
                                      const QXBattleUnit* attacker, int damageFlags) {
    if (!segment) return;
    for (const SkillSegmentAction& holder : segment->actions) {
        const SkillActionAtt* step = holder.action.get();
        if (!step || !step->IsTargeterAction()) continue;
        engine::Point to;
        if (step->knocksToPoint())
            to = attacker ? knockBackPoint(*this, *attacker, *segment, damageFlags) : location_;
        damageSteps_.runOrAdd(
            step->delay, [=, this] { step->OnDamage(this, damage, criticalMask, damageFlags, to.x, to.y); });
    }
}

void QXBattleUnit::BattleShow_AddUnit(const MonsterShowAttribute* show) {
    if (!show) return;
    if (!show->visible) setVisible(false);
    for (const MonsterShowAction& holder : show->actions) {
        if (const MonsterShowActionAtt* step = holder.action.get()) {
            entranceSteps_.add(step->delay, [=, this] { step->OnShow(this); });
        }
    }
    showTime_ = float(show->duration) / 1000;
}

void QXBattleUnit::updateActionShow(float dt) {
    if (showTime_ >= 0) updateEntrance(dt);
    castSteps_.play(dt * 1000);
    attackSteps_.play(dt * 1000);
    damageSteps_.play(dt * 1000);
}

void QXBattleUnit::updateEntrance(float dt) {
    showTime_ -= dt;
    const bool over = showTime_ < 0;  // a death in one of the steps ends the show too, but revives nobody
    entranceSteps_.play(dt * 1000);
    if (!over) return;
    entranceSteps_.clear();
    resetAtt();
    setVisible(true);
    if (GetActionShape()) GetActionShape()->set_ActName(Act::Idle, true, true, 0);
    if (battleManager) battleManager->InitBTRule();  // its armour went with the rest
}

}  // namespace Tarnhold
