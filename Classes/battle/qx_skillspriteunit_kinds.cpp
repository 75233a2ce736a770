// The kinds of projectiles, and how each of them flies.
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillspriteunit.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/rules/step_parts.h"
#include "Classes/unit/qx_battleunit.h"

using engine::Point;

namespace Tarnhold {

namespace {

constexpr float kCell = QXBattleUnit::kCellSize;

float heightOf(const SkillSegmentAttribute& segment) {
    return float(segment.originHeight) * kCell;
}

// Those that set off before the caster and don't follow him.
class Launched : public QXSkillSpriteUnit {
protected:
    bool init(const stl::shared_ptr<QXSkillUnit>& unit) override {
        QXSkillSpriteUnit::init(unit);
        ground_ = position.y;
        start_ = position + Point{towards(faceLeft, float(segment->origin) * kCell), heightOf(*segment)};
        moveTo(start_);
        return true;
    }
    void moveTo(Point point) { QXSkillSpriteUnit::moveTo(point, ground_); }

    Point start_;
    float ground_ = 0;
};

// Straight on. It may drag its caster along, as far as he could walk, or carry those whom it catches.
class QXSkillSpriteUnit_Line : public Launched {
public:
    void update(float dt) override {
        const bool over = dying_;
        Launched::update(dt);
        if (over) return;
        travelled_ = std::min(progress(), 1.0f) * float(segment->spriteDistance);
        Point front = start_ + Point{towards(faceLeft, travelled_), 0};
        const auto caster = segment->spriteDragsCaster ? livingCaster() : nullptr;
        if (caster) front.x = drag(*caster, front.x);
        moveTo(front);
    }

    int PasteEnemy(const stl::shared_ptr<QXBattleUnit>& target) override {
        const float whole = float(segment->spriteDistance), left = whole - travelled_;
        if (!target->cannotAct || left <= 0 || flightTime_ <= 0) return 0;
        const float step = whole * interval_ / flightTime_;  // until it is effective again
        const float distance = std::min(step, left),
                    seconds = step > left ? interval_ * left / step : interval_;
        const Point front = position + Point{towards(faceLeft, float(segment->rangeWidth) * kCell / 2), 0};
        target->battlePresenter.PastedSkill(front, distance, seconds, faceLeft);
        return int(target->get_Location().x);
    }

protected:
    bool init(const stl::shared_ptr<QXSkillUnit>& unit) override {
        Launched::init(unit);
        return !segment->spriteDragsCaster || owner.lock()->battleMove.IsValidPos({start_.x, ground_});
    }

private:
    // No farther than the whole charge gets: before a wall each frame's own way would end in another place.
    float drag(QXBattleUnit& caster, float front) const {
        const float line = caster.get_Location().y, whole = towards(faceLeft, float(segment->spriteDistance));
        const auto end = caster.battleMove.FindEndOfPush({start_.x, line}, whole);
        const float farthest = end ? end->x : start_.x;
        const Point goal{whole < 0 ? std::max(front, farthest) : std::min(front, farthest), line};
        if (caster.battleMove.TestPosMovable(goal)) caster.set_Location(goal, true, true);
        return caster.get_Location().x;
    }

    float travelled_ = 0;
};

// Up and down again, over the heads of those between.
class QXSkillSpriteUnit_ParaCurve : public Launched {
public:
    void update(float dt) override {
        Launched::update(dt);
        if (dying_ || !livingCaster()) return;
        const float part = progress();
        moveTo(start_ + Point{towards(faceLeft, part * float(segment->spriteDistance)),
                              4 * part * (1 - part) * float(segment->spriteRadius)});
    }

protected:
    bool init(const stl::shared_ptr<QXSkillUnit>& unit) override {
        return Launched::init(unit) && !segment->spriteDragsCaster && segment->spriteDistance != 0;
    }
};

// After its target. Without one it flies straight on.
class QXSkillSpriteUnit_FollowTarget : public Launched {
public:
    bool SetTarget(const stl::shared_ptr<QXBattleUnit>& target) override {
        if (target) target_ = target;
        return bool(target);
    }

    void update(float dt) override {
        thaw(dt);  // only its picture stands still
        if (dying_) {
            linger_ -= dt;
            return;
        }
        elapsed_ += dt;
        hitTimer_ -= dt;
        const auto target = target_.lock();
        const float step = float(segment->spriteRadius) * dt;
        if (target && !target->IsDead()) {
            if (hitTimer_ < 0) chase(target->get_Location(), step);
        } else {
            moveTo(position + Point{towards(faceLeft, step), 0});
            if (hitTimer_ < 0) becomeEffective();
        }
        if (elapsed_ > flightTime_) SetDead();
    }

protected:
    bool init(const stl::shared_ptr<QXSkillUnit>& unit) override {
        return Launched::init(unit) && !segment->spriteDragsCaster;
    }

private:
    void chase(Point goal, float step) {
        const Point way = goal - position;
        const float distance = way.length();
        moveTo(distance > step ? position + way * (step / distance) : goal);
        const Point left = goal - position;
        if (std::abs(left.x) < float(segment->rangeWidth) * kCell / 2 &&
            std::abs(left.y) < float(segment->rangeHeight) * kCell / 2)
            becomeEffective();
    }

    stl::weak_ptr<QXBattleUnit> target_;
};

// Round its caster, from his right side upwards.
class QXSkillSpriteUnit_Circle : public QXSkillSpriteUnit {
public:
    void update(float dt) override {
        QXSkillSpriteUnit::update(dt);
        circle();
    }

protected:
    bool init(const stl::shared_ptr<QXSkillUnit>& unit) override {
        QXSkillSpriteUnit::init(unit);
        circle();
        return true;
    }

private:
    void circle() {
        constexpr float kRadians = 0.0175f;  // a degree
        const auto caster = livingCaster();
        if (!caster) return;
        const float angle = progress() * float(segment->spriteDistance) * kRadians;
        const Point centre = caster->get_Location(), way{std::cos(angle), std::sin(angle)};
        moveTo(centre + way * float(segment->spriteRadius) + Point{0, heightOf(*segment)}, centre.y);
        // A charge counts him as standing at its end while his figure is still on the way there.
        const ActionShape* figure = caster->GetActionShape();
        if (shape && figure) shape->set_Location(position + Point{figure->get_Location().x - centre.x, 0});
    }
};

// Where its caster is.
class QXSkillSpriteUnit_WithAttacker : public QXSkillSpriteUnit {
public:
    void update(float dt) override {
        QXSkillSpriteUnit::update(dt);
        const auto caster = livingCaster();
        if (!caster) return;
        moveTo(caster->get_Location(), caster->get_Location().y);
        if (shape) shape->SetFlip(caster->IsFaceLeft());
    }
};

stl::shared_ptr<QXSkillSpriteUnit> makeKind(int32_t trail) {
    switch (trail) {
        case SkillTrail_Line:
        case SkillTrail_CarryingLine:
            return stl::shared_ptr<QXSkillSpriteUnit_Line>::make();
        case SkillTrail_Circle:
            return stl::shared_ptr<QXSkillSpriteUnit_Circle>::make();
        case SkillTrail_ParaCurve:
            return stl::shared_ptr<QXSkillSpriteUnit_ParaCurve>::make();
        case SkillTrail_FollowTarget:
            return stl::shared_ptr<QXSkillSpriteUnit_FollowTarget>::make();
        case SkillTrail_WithAttacker:
            return stl::shared_ptr<QXSkillSpriteUnit_WithAttacker>::make();
        default:
            return nullptr;
    }
}

}  // namespace

stl::shared_ptr<QXSkillSpriteUnit> QXSkillSpriteUnit::create(const stl::shared_ptr<QXSkillUnit>& skill) {
    const SkillSegmentAttribute* segment = skill && skill->get_Owner() ? skill->GetCurSegment() : nullptr;
    const auto projectile = segment ? makeKind(segment->trail) : nullptr;
    return projectile && projectile->init(skill) ? projectile : nullptr;
}

}  // namespace Tarnhold
