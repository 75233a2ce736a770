// The family of rules that say how a skill looks and sounds: each is one step of its presentation.
#pragma once

#include "Classes/att/rule.h"
#include "engine/values.h"

namespace Tarnhold {

class QXBattleUnit;
class QXSkillSpriteUnit;
class SkillAttribute;
struct SkillSegmentAttribute;

// One step serves all who cast the skill, so it keeps nothing between its calls.
class SkillActionAtt : public Rule<SkillActionAtt> {
public:
    uint32_t delay = 0;  // ms

    static REF<SkillActionAtt> Create(uint64_t id) { return CreateEffector(id); }

    virtual float GetDuration() const { return 0; }  // seconds, with the delay

    virtual bool IsAttackerAction() const { return false; }  // a segment calls its OnAttack
    virtual bool IsTargeterAction() const { return false; }  // a segment calls its OnDamage
    virtual bool IsAttackedTarget() const { return false; }  // only when somebody was hit
    // It knocks its target to a point, which the target works out and hands to OnDamage.
    virtual bool knocksToPoint() const { return false; }

    virtual int GetPush() const { return 0; }     // points that it drives its target away from the attacker
    virtual int GetAdvance() const { return 0; }  // points that it carries the attacker forward

    virtual void OnCast(QXBattleUnit* /*caster*/, const SkillAttribute*) const {}
    virtual void OnAttack(QXBattleUnit* /*caster*/, const SkillSegmentAttribute*, engine::Point /*position*/,
                          bool /*faceLeft*/) const {}
    // Bit 0 of the flags: the hit pushes to the left. Bits 1 to 4: the look of the damage numbers.
    virtual void OnDamage(QXBattleUnit* /*target*/, int /*damage*/, int /*criticalMask*/, int /*flags*/,
                          float /*x*/, float /*y*/) const {}

    // Both answer the seconds for which the projectile must stay on the field.
    virtual float OnSpriteDead(QXSkillSpriteUnit*) const { return 0; }
    virtual float OnSpriteHit(QXSkillSpriteUnit*) const { return 0; }

    void fields(XmlFields& x) override { x("Delay", delay); }
};

}  // namespace Tarnhold
