// The steps of a skill that move nobody, and the numbers by which the data knows all steps.
#include "Classes/rules/skill_actions.h"

#include "Classes/att/rule_families.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_skillspriteunit.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/unit/qx_battleunit.h"

namespace Tarnhold {

// ---- acts

void SkillActionAtt_ChgAct::OnCast(QXBattleUnit* caster, const SkillAttribute*) const {
    // The act is played on the caster's own figure; the skill itself is not consulted.
    if (caster) act.playOn(caster->GetActionShape());
}

// Here the projectile's shape plays the act, not its owner's, and the result of playOn is passed
// back. Without a projectile the result is 0.
float SkillActionAtt_ChgAct::OnSpriteDead(QXSkillSpriteUnit* projectile) const {
    return projectile ? act.playOn(projectile->shape.get()) : 0;
}

// ---- effects

void SkillActionAtt_ShowEffect::OnCast(QXBattleUnit* caster, const SkillAttribute*) const {
    if (caster) show(*caster, effect.placingAt(*caster));
}

// After a delay the caster may have moved or turned: the effect stays with the blow.
void SkillActionAtt_ShowEffect::OnAttack(QXBattleUnit* caster, const SkillSegmentAttribute* segment,
                                         engine::Point position, bool faceLeft) const {
    if (!caster || !segment) return;
    // Starts from the caster as it stands now; the lines below replace the parts that must come
    // from the blow. An attached effect keeps the caster's position.
    StepEffect::Placing placing = effect.placingAt(*caster);
    if (!effect.attached) placing.at = position;
    // Has to follow the line above, because a hit position written here must win over the position
    // of the blow.
    if (anchor == kAtHit) caster->GetSkillHitPos(segment, placing.at);
    // The facing comes from the blow even for an attached effect.
    placing.leftwards = faceLeft;
    show(*caster, placing);
}

// Both the cast and the attack end here. The placing is a copy, so it can be changed freely.
void SkillActionAtt_ShowEffect::show(QXBattleUnit& caster, StepEffect::Placing placing) const {
    // An effect placed by the view ignores where the caster is. With the caster at (800, 200) and
    // a scene offset of (300, 0), it appears at (300, 0), unmirrored. Without a scene there is no
    // view to place it by, so nothing is shown. Attached effects skip this and stay with the
    // caster.
    if (anchor == kAtView && !effect.attached) {
        if (!caster.scene) return;
        placing.at = caster.scene->get_Offset();
        placing.mirrored = false;
    }
    placing.order = order;
    effect.show(caster, placing);
}

float SkillActionAtt_ShowEffect::OnSpriteDead(QXSkillSpriteUnit* projectile) const {
    // The projectile holds its owner weakly, so the owner may be gone by now; then no effect
    // appears and the result is 0.
    const auto owner = projectile ? projectile->owner.lock() : nullptr;
    if (!owner) return 0;
    // Bypasses show, so the anchor has no say: the effect appears where the projectile is, and the
    // order must be set here.
    return effect.show(*owner,
                       {.at = projectile->position, .leftwards = projectile->faceLeft, .order = order});
}

void SkillActionAtt_ShowEffect::fields(XmlFields& x) {
    effect.fileFields(x("D", delay));
    effect.placeFields(x("Pos", anchor)("ZOrder", order));
}

// ---- sounds, freezes and numbers

float SkillActionAtt_Sound::OnSpriteDead(QXSkillSpriteUnit*) const {
    // The sound adds no time of its own, hence the 0.
    sound.play();
    return 0;
}

void SkillActionAtt_AttackPhase::OnAttack(QXBattleUnit* caster, const SkillSegmentAttribute*, engine::Point,
                                          bool) const {
    // Set on the battle manager, not on the caster; a caster outside a battle changes nothing.
    if (caster && caster->battleManager) caster->battleManager->SetAttackPhase(secondsOf(duration));
}

// Sets the phase on this projectile alone, where OnAttack sets it on the battle manager, and
// returns the same time in seconds to the caller. A projectile without a shape is left as it is
// and gives 0.
float SkillActionAtt_AttackPhase::OnSpriteHit(QXSkillSpriteUnit* projectile) const {
    if (!projectile || !projectile->shape) return 0;
    projectile->SetAttackPhase(secondsOf(duration));
    return secondsOf(duration);
}

void SkillActionAtt_Injured::OnDamage(QXBattleUnit* target, int damage, int criticalMask, int flags, float,
                                      float) const {
    if (!target) return;
    // The count and spread come from this step's data, while the push direction and the look are
    // worked out from the flags of the hit. The two trailing floats are not used.
    target->battlePresenter.ShowDamages(damage, criticalMask, count, spread, pushesLeft(flags),
                                        lookOf(flags));
}

// The number is the link between stored data and class, so changing one cuts off the data that
// uses it. A new step class needs its own line here before data can name it.
void registerSkillActions() {
    auto& factory = SkillActionAtt::Factory::GetInstance();
    factory.Register<SkillActionAtt_ChgAct>(0x7F85CCCE531E8E40, "攻击者。动作");
    factory.Register<SkillActionAtt_ShowEffect>(0x626D4741531E9006, "特效");
    factory.Register<SkillActionAtt_AttackerMove>(0xC56530EE531E9037, "攻击者。位移");
    factory.Register<SkillActionAtt_Injured>(0x76365D1B531EB5CC, "被击者。受伤");
    factory.Register<SkillActionAtt_InjuredMove>(0x90351732531EB7A5, "被击者。位移");
    factory.Register<SkillActionAtt_FlashFloat>(0x63BC05AF53327BAF, "被击者。浮空刷新");
    factory.Register<SkillActionAtt_ForceFlashFloat>(0x8481615D534F8893, "被击者。指定浮空刷新");
    factory.Register<SkillActionAtt_FlyAwary>(0xF83405CD534FA217, "被击者。击飞");
    factory.Register<SkillActionAtt_Shake>(0x1E57B6FF531EB9F5, "震屏");
    factory.Register<SkillActionAtt_Sound>(0x1943B3FE53672ED5, "攻击者。音效");
    factory.Register<SkillActionAtt_AttackPhase>(0xF276649E5386E9BF, "主角。卡顿");
}

}  // namespace Tarnhold
