// A projectile: a skill's segment on its way over the battlefield. It moves itself and says when it may hit;
// whom it hits is the controller's business.
#pragma once

#include <set>

#include "Classes/att/text_forms.h"
#include "Classes/map/action_shape.h"

namespace Tarnhold {

class QXBattleUnit;
class QXSkillUnit;
class SkillAttribute;
struct SkillSegmentAttribute;

class QXSkillSpriteUnit {
public:
    // Of the skill's present segment; null when that launches none.
    static stl::shared_ptr<QXSkillSpriteUnit> create(const stl::shared_ptr<QXSkillUnit>& skill);
    QXSkillSpriteUnit() = default;
    QXSkillSpriteUnit(const QXSkillSpriteUnit&) = delete;
    virtual ~QXSkillSpriteUnit();  // takes its shape off the map

    virtual void update(float dt);
    void SetAttackPhase(float seconds);  // it stands still for that long
    bool IsFrozen() const { return freezeTimer >= 0; }
    bool IsEffectValid() const { return effective_; }  // it may hit now
    void DoSkillEffect() { effective_ = false; }       // that moment is used up
    bool IsOver() const { return linger_ < 0; }

    const SkillAttribute* get_Att() const;  // null when the skill is gone
    bool TestInSpriteAttackRange(const QXBattleUnit& target, TPoint<int32_t> cell) const;
    virtual bool SetTarget(const stl::shared_ptr<QXBattleUnit>&) { return false; }
    // Carries a target along that can't act; the x at which that stands now, or 0.
    virtual int PasteEnemy(const stl::shared_ptr<QXBattleUnit>&) { return 0; }

    void OnHit();  // shows it
    void SetDead();
    void SetHitDead();  // the blow has used it up

    stl::weak_ptr<QXSkillUnit> skill;
    const SkillSegmentAttribute* segment = nullptr;
    stl::weak_ptr<QXBattleUnit> owner;
    std::set<unsigned> hitUnits;  // by battle id, for one that hits each only once
    REF<ActionShape> shape;       // null for one that can't be seen
    engine::Point position;
    TPoint<int32_t> cell;  // under it
    bool faceLeft = false;
    float freezeTimer = -1;  // seconds

protected:
    // At the caster's place; false when it can't set off.
    virtual bool init(const stl::shared_ptr<QXSkillUnit>& skill);
    bool thaw(float dt);  // whether it is frozen still
    void becomeEffective();
    // The ground line, a y, says behind whom it flies.
    void moveTo(engine::Point point, float ground);
    stl::shared_ptr<QXBattleUnit> livingCaster() const;
    float progress() const { return flightTime_ > 0 ? elapsed_ / flightTime_ : 0; }  // 1 at its end

    float elapsed_ = 0, flightTime_ = 0;  // seconds
    float hitTimer_ = 0, interval_ = 0;   // until it is effective again
    bool effective_ = false;
    bool dying_ = false;
    float linger_ = 2;  // seconds for which it stays after its death

private:
    void makeShape(const QXBattleUnit& caster);
};

}  // namespace Tarnhold
