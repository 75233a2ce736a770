// The steps that show a skill. Those that move a figure are in skill_actions_move.cpp.
#pragma once

#include "Classes/att/skill_action.h"
#include "Classes/rules/step_parts.h"

namespace Tarnhold {

// ---- on the side of the attacker

class SkillActionAtt_ChgAct : public Cloneable<SkillActionAtt_ChgAct, SkillActionAtt> {
public:
    StepAct act;

    float GetDuration() const override { return secondsOf(delay) + secondsOf(act.duration); }
    bool IsAttackerAction() const override { return true; }
    void OnCast(QXBattleUnit* caster, const SkillAttribute*) const override;
    void OnAttack(QXBattleUnit* caster, const SkillSegmentAttribute*, engine::Point, bool) const override {
        OnCast(caster, nullptr);
    }
    float OnSpriteDead(QXSkillSpriteUnit* projectile) const override;
    float OnSpriteHit(QXSkillSpriteUnit* projectile) const override { return OnSpriteDead(projectile); }
    void fields(XmlFields& x) override { act.fields(x("Delay", delay)); }
};

class SkillActionAtt_ShowEffect : public Cloneable<SkillActionAtt_ShowEffect, SkillActionAtt> {
public:
    enum Anchor : int32_t { kAtCaster = 0, kAtHit = 1, kAtView = 2 };  // the view's bottom left corner

    StepEffect effect;
    int32_t anchor = kAtCaster;
    int32_t order = 0;  // the mode of UnitSkillInBattle::ShowEffect

    float GetDuration() const override { return secondsOf(delay) + secondsOf(effect.duration); }
    bool IsAttackerAction() const override { return true; }
    void OnCast(QXBattleUnit* caster, const SkillAttribute*) const override;
    void OnAttack(QXBattleUnit* caster, const SkillSegmentAttribute* segment, engine::Point position,
                  bool faceLeft) const override;
    float OnSpriteDead(QXSkillSpriteUnit* projectile) const override;
    float OnSpriteHit(QXSkillSpriteUnit* projectile) const override { return OnSpriteDead(projectile); }
    void fields(XmlFields& x) override;

private:
    void show(QXBattleUnit& caster, StepEffect::Placing placing) const;
};

class SkillActionAtt_Shake : public Cloneable<SkillActionAtt_Shake, SkillActionAtt> {
public:
    StepShake shake;

    float GetDuration() const override { return secondsOf(delay) + secondsOf(shake.duration); }
    bool IsAttackerAction() const override { return true; }
    void OnCast(QXBattleUnit*, const SkillAttribute*) const override { shake.play(); }
    void OnAttack(QXBattleUnit*, const SkillSegmentAttribute*, engine::Point, bool) const override {
        shake.play();
    }
    void fields(XmlFields& x) override { shake.fields(x("Delay", delay)); }
};

class SkillActionAtt_Sound : public Cloneable<SkillActionAtt_Sound, SkillActionAtt> {
public:
    StepSound sound;

    float GetDuration() const override { return secondsOf(delay) + secondsOf(sound.duration); }
    bool IsAttackerAction() const override { return true; }
    void OnCast(QXBattleUnit*, const SkillAttribute*) const override { sound.play(); }
    void OnAttack(QXBattleUnit*, const SkillSegmentAttribute*, engine::Point, bool) const override {
        sound.play();
    }
    float OnSpriteDead(QXSkillSpriteUnit*) const override;
    float OnSpriteHit(QXSkillSpriteUnit* projectile) const override { return OnSpriteDead(projectile); }
    void fields(XmlFields& x) override { sound.fields(x("Delay", delay)); }
};

// Whoever lands a blow stands still for a moment, which gives it weight.
class SkillActionAtt_AttackPhase : public Cloneable<SkillActionAtt_AttackPhase, SkillActionAtt> {
public:
    uint32_t duration = 0;  // ms

    float GetDuration() const override { return secondsOf(delay) + secondsOf(duration); }
    bool IsAttackerAction() const override { return true; }
    bool IsAttackedTarget() const override { return true; }
    void OnAttack(QXBattleUnit* caster, const SkillSegmentAttribute*, engine::Point, bool) const override;
    float OnSpriteHit(QXSkillSpriteUnit* projectile) const override;
    void fields(XmlFields& x) override { x("Delay", delay)("MSecs", duration); }
};

// ---- on either side

class SkillActionAtt_Move : public SkillActionAtt {
public:
    // Forward is where the unit looks. A move ends early where the ground does.
    enum class Mode : int32_t {
        leap = 0,  // forward and up, where a caster stays
        forward = 1,
        back = 2,
        toPoint = 3,
        lift = 4,    // back and up, then slowly down
        tumble = 5,  // back in an arc of a fixed size
    };

    Mode mode = Mode::leap;
    uint32_t duration = 0;           // ms of the whole way; 0: at once
    int32_t distance = 0, rise = 0;  // points

    // Where the move would end on open ground, and where it does, for a unit that stands at `standing` while
    // its figure is at `figure`.
    void GetTrueGoal(engine::Point& wanted, engine::Point& goal, engine::Point standing, engine::Point figure,
                     const QXBattleUnit* unit, bool faceLeft, float x, float y) const;
    void MoveUnit(QXBattleUnit* unit, float x, float y) const;  // x and y are the point of Mode::toPoint

    void fields(XmlFields& x) override {
        x("Delay", delay)("Move", mode)("MSecs", duration)("x", distance)("y", rise);
    }
};

class SkillActionAtt_AttackerMove : public Cloneable<SkillActionAtt_AttackerMove, SkillActionAtt_Move> {
public:
    float GetDuration() const override { return secondsOf(delay) + secondsOf(duration); }
    bool IsAttackerAction() const override { return true; }
    int GetAdvance() const override { return mode == Mode::forward ? distance : 0; }
    void OnCast(QXBattleUnit* caster, const SkillAttribute*) const override { MoveUnit(caster, 0, 0); }
    void OnAttack(QXBattleUnit* caster, const SkillSegmentAttribute*, engine::Point, bool) const override {
        MoveUnit(caster, 0, 0);
    }
};

// ---- on the side of the target, which only a blow that has stunned it can move

// What the flags of a blow say.
constexpr bool pushesLeft(int flags) {
    return flags & 1;
}
constexpr int lookOf(int flags) {
    return flags >> 1 & 0xF;
}

class SkillActionAtt_Injured : public Cloneable<SkillActionAtt_Injured, SkillActionAtt> {
public:
    uint32_t count = 0;   // of the numbers that rise from it
    uint32_t spread = 0;  // ms for all of them

    bool IsTargeterAction() const override { return true; }
    void OnDamage(QXBattleUnit* target, int damage, int criticalMask, int flags, float, float) const override;
    void fields(XmlFields& x) override { x("Delay", delay)("Times", count)("MSecs", spread); }
};

class SkillActionAtt_InjuredMove : public Cloneable<SkillActionAtt_InjuredMove, SkillActionAtt_Move> {
public:
    bool IsTargeterAction() const override { return true; }
    bool knocksToPoint() const override { return mode == Mode::toPoint; }
    int GetPush() const override { return mode == Mode::forward ? -distance : distance; }
    void OnDamage(QXBattleUnit* target, int, int, int flags, float x, float y) const override;
};

// Keeps it in the air, over the spot where it stands.
class SkillActionAtt_FlashFloat : public Cloneable<SkillActionAtt_FlashFloat, SkillActionAtt> {
public:
    uint32_t hops = 0, height = 0;
    uint32_t riseTime = 0, sinkTime = 0;  // ms; it sinks between two hops

    bool IsTargeterAction() const override { return true; }
    void OnDamage(QXBattleUnit* target, int, int, int, float, float) const override;
    void fields(XmlFields& x) override {
        x("Delay", delay)("Times", hops)("MSecs", riseTime)("Heigth", height)("Interval", sinkTime);
    }
};

// Drives it up and away, each hop from where the last one left it.
class SkillActionAtt_ForceFlashFloat : public Cloneable<SkillActionAtt_ForceFlashFloat, SkillActionAtt> {
public:
    uint32_t hops = 0;
    uint32_t riseX = 0, riseY = 0, riseTime = 0;  // points and ms
    uint32_t dropY = 0, dropTime = 0;             // between two hops

    bool IsTargeterAction() const override { return true; }
    int GetPush() const override { return int(riseX); }
    void OnDamage(QXBattleUnit* target, int, int, int flags, float, float) const override;
    void fields(XmlFields& x) override {
        x("Delay", delay)("Times", hops)("UX", riseX)("UY", riseY)("USecs", riseTime);
        x("DY", dropY)("DSecs", dropTime);
    }
};

// Flings it away, sprawling.
class SkillActionAtt_FlyAwary : public Cloneable<SkillActionAtt_FlyAwary, SkillActionAtt> {
public:
    uint32_t riseX = 0, riseY = 0, riseTime = 0;  // points and ms
    uint32_t fallX = 0, fallTime = 0;

    bool IsTargeterAction() const override { return true; }
    int GetPush() const override { return int(riseX + fallX); }
    void OnDamage(QXBattleUnit* target, int, int, int flags, float, float) const override;
    void fields(XmlFields& x) override {
        x("Delay", delay)("UX", riseX)("UY", riseY)("USecs", riseTime)("DX", fallX)("DSecs", fallTime);
    }
};

}  // namespace Tarnhold
