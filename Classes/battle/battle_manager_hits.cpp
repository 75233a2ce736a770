// Blows: whom they reach, what they cost him, what the server is told of them, and how a unit dies. A blow
// never takes the last point of life: deaths come from the server.
#include <algorithm>

#include "Classes/att/buff_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/damage.h"
#include "Classes/battle/push.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillspriteunit.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/map/figure_actions.h"
#include "Classes/map/shape_function.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/rules/figure_flight.h"
#include "Classes/rules/skill_actions.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"
#include "engine/composites.h"

namespace Tarnhold {

using enum BattleDataExClassify;

// A segment of a skill that lands now: around its caster, or where its projectile is.
struct BattleManager::Blow {
    const SkillAttribute& skill;
    const SkillSegmentAttribute& segment;
    bool faceLeft;
    TPoint<int32_t> centre;
    std::optional<Rolls> rolls;               // drawn for the first target if not before
    QXSkillSpriteUnit* projectile = nullptr;  // null without one

    bool reaches(const QXBattleUnit& target) const {
        return projectile ? projectile->TestInSpriteAttackRange(target, centre)
                          : QXSkillUnit::TestInAttackRange(&segment, centre, &target);
    }
};

namespace {

constexpr int kEndsAtFirstHit = 2;  // of a segment's spriteHit

bool touchesEnemies(const SkillAttribute& skill) {
    return skill.damageMultiplier != 0 ||
           (skill.effector && skill.effector->target == BattleBuffTarget_Struck);
}

// Where those steps that move the attacker leave him; 0 when there are none.
int endOfMoves(const std::vector<SkillSegmentAction>& steps, const QXBattleUnit& unit, engine::Point from,
               bool faceLeft) {
    float end = 0;
    for (const SkillSegmentAction& holder : steps) {
        const auto* move = dynamic_cast<const SkillActionAtt_AttackerMove*>(holder.action.get());
        if (!move) continue;
        engine::Point wanted, goal;
        move->GetTrueGoal(wanted, goal, from, from, &unit, faceLeft, 0, 0);
        from = goal;
        end = goal.x;
    }
    return int(end);
}

// The same for the whole segment, whose projectile may drag him along.
int endOfSegment(const SkillSegmentAttribute& segment, const QXBattleUnit& unit, bool faceLeft) {
    const engine::Point from = unit.get_Location();
    if (const int end = endOfMoves(segment.actions, unit, from, faceLeft)) return end;
    if (segment.trail == SkillTrail_Circle || !segment.spriteDragsCaster || segment.spriteDistance == 0)
        return 0;
    const auto ground = unit.battleMove.FindEndOfPush(from, towards(faceLeft, float(segment.spriteDistance)));
    return ground ? int(ground->x) : 0;
}

}  // namespace

// ---- striking

bool BattleManager::isDuel() const {
    const auto battle = get_Battle();
    return battle && battle->kind == BattleKind::duel;
}

// In a duel both sides draw the same numbers.
BattleManager::Rolls BattleManager::drawRolls() const {
    Rolls rolls = kRollLater;
    if (isDuel()) std::ranges::generate(rolls, [this] { return owner_->rand.Rand1000(); });
    return rolls;
}

NetPacket_SkillAttack BattleManager::beginReport(const SkillAttribute& skill, TPoint<int32_t> origin,
                                                 bool faceLeft) const {
    NetPacket_SkillAttack report;
    if (const auto battle = get_Battle()) report.instance = battle->instanceId;
    report.unit = owner_->battleId;
    report.origin = origin;
    report.skillId = skill.ID;
    report.cell = owner_->cell;
    report.cooldown = skill.cooldown;
    report.faceLeft = faceLeft;
    return report;
}

// In a duel each side tells of its own hero only.
void BattleManager::sendReport(const NetPacket_SkillAttack& report) const {
    if (!isDuel() || owner_->unitType == UnitType::Hero) game().netSend(report);
}

void BattleManager::SkillAttack(const stl::shared_ptr<QXSkillUnit>& unit) {
    if (!unit || !owner_ || !unit->skill || !unit->segmentSource) return;
    const SkillAttribute& skill = *unit->skill;
    const SkillSegmentAttribute* segment = unit->GetCurSegment();
    if (!segment && !skill.effector) return;
    const bool first = unit->segmentIndex == 0, faceLeft = owner_->IsFaceLeft();
    strikeWith(*unit);

    NetPacket_SkillAttack report = beginReport(skill, owner_->cell, faceLeft);
    if (segment) report.moveX = endOfSegment(*segment, *owner_, faceLeft);
    if (report.moveX == 0 && first)
        report.moveX = endOfMoves(unit->segmentSource->castActions, *owner_, castPoint_, faceLeft);
    if (skill.effector && skill.effector->target == BattleBuffTarget_Caster)
        skill.effector->DoEffector(owner_, owner_, &skill, get_Battle());

    const Rolls rolls = drawRolls();
    if (segment && segment->trail) {
        AddSkillSprite(unit);
    } else if (segment) {
        owner_->battlePresenter.ShowSkillRange(segment);
        const auto centre = strikeOrigin(owner_->cell, faceLeft, *segment);
        if (touchesEnemies(skill)) hitEnemies({skill, *segment, faceLeft, centre, rolls}, report);
    }
    sendReport(report);
    const auto hits = unsigned(report.hits.size());
    owner_->Show_AddAttackUnit(segment, hits > 0);
    if (hits) CountContinuous(hits);
}

// From its first blow on nothing interrupts the skill.
void BattleManager::strikeWith(QXSkillUnit& unit) {
    const SkillAttribute& source = *unit.segmentSource;
    const bool first = unit.segmentIndex == 0;
    unit.Attack();
    if (first && source.duration > source.castTime)
        AddBattleState(BattleBuffState_SuperArmour, int(source.duration - source.castTime), unit.skill);
}

void BattleManager::hitEnemies(Blow blow, NetPacket_SkillAttack& report) {
    const auto battle = get_Battle();
    if (!battle) return;
    const bool isHero = owner_->unitType == UnitType::Hero;
    const int display = int(blow.faceLeft) + (isHero ? 2 * (owner_->role->profession & 15) : 0);
    for (const auto& enemy : BattleUnitsManager::Party(battle->getEnemyBattleRoleMap(owner_->party))) {
        const auto controller = enemy->battleManager;
        if (!controller || !controller->TestBeAtkBySkill(&blow.skill)) continue;
        if (!(strikesEverywhere() && !blow.projectile) && !blow.reaches(*enemy)) continue;
        const bool onlyOnce = blow.projectile && blow.segment.spriteHit == 0;
        if (onlyOnce && !blow.projectile->hitUnits.insert(enemy->battleId).second) continue;

        if (!blow.rolls) blow.rolls = drawRolls();
        report.hits.push_back({enemy->battleId, enemy->cell});
        const engine::Point before = enemy->get_Location();  // the blow may move it at once
        if (!controller->IsSuperMan())
            AttackTarget(&blow.skill, &blow.segment, enemy.get(), blow.segment.hitTimes, *blow.rolls,
                         display);
        if (enemy->hitStunned) {
            if (const auto x = displace(blow, enemy, before))
                report.displaced.push_back({enemy->battleId, *x, enemy->superArmour});
        }
        if (report.hits.size() == NetPacket_SkillAttack::kMostHits) return;
    }
}

std::optional<int> BattleManager::displace(const Blow& blow, const stl::shared_ptr<QXBattleUnit>& enemy,
                                           engine::Point from) const {
    if (blow.projectile && blow.segment.trail == SkillTrail_CarryingLine) {
        const int x = blow.projectile->PasteEnemy(enemy);
        return x > 0 ? std::optional(x) : std::nullopt;
    }
    const auto push = towards(blow.faceLeft, float(pushOf(blow.segment)));
    const auto ground = enemy->battleMove.FindEndOfPush(from, push);
    return ground ? std::optional(int(ground->x)) : std::nullopt;
}

// ---- projectiles

bool BattleManager::AddSkillSprite(const stl::shared_ptr<QXSkillUnit>& skill) {
    const auto projectile = QXSkillSpriteUnit::create(skill);
    if (!projectile) return false;
    projectiles_.push_back(projectile);
    const SkillSegmentAttribute& segment = *projectile->segment;
    if (segment.trail == SkillTrail_WithAttacker)
        AddBattleState(BattleBuffState_Silenced, segment.spriteTime, skill->skill);
    if (segment.trail == SkillTrail_FollowTarget) projectile->SetTarget(FindEnemy());
    return true;
}

void BattleManager::update_Sprite(float dt) {
    for (size_t i = 0; i < projectiles_.size(); ++i) {
        const auto projectile = projectiles_[i];
        projectile->update(dt);
        if (!projectile->IsOver() && !projectile->IsFrozen() && projectile->IsEffectValid())
            SkillSpriteAttack(projectile);
    }
    std::erase_if(projectiles_, [](const auto& projectile) { return projectile->IsOver(); });
}

void BattleManager::SkillSpriteAttack(const stl::shared_ptr<QXSkillSpriteUnit>& projectile) {
    owner_->battlePresenter.ShowSpriteSkillRange(projectile->segment, projectile->position);
    projectile->DoSkillEffect();
    const unsigned hits = SpriteAttackEffect(projectile);
    if (hits == 0) return;
    if (projectile->segment->spriteHit == kEndsAtFirstHit) projectile->SetHitDead();
    CountContinuous(hits);
}

unsigned BattleManager::SpriteAttackEffect(const stl::shared_ptr<QXSkillSpriteUnit>& projectile) {
    const SkillAttribute* skill = projectile->get_Att();
    if (!skill) return 0;
    NetPacket_SkillAttack report = beginReport(*skill, projectile->cell, projectile->faceLeft);
    report.kind = NetPacket_SkillAttack::projectile;
    hitEnemies({*skill, *projectile->segment, projectile->faceLeft, projectile->cell, {}, projectile.get()},
               report);
    if (report.hits.empty()) return 0;
    sendReport(report);
    projectile->OnHit();
    return unsigned(report.hits.size());
}

// ---- what a blow does

bool BattleManager::AttackTarget(const SkillAttribute* skill, const SkillSegmentAttribute* segment,
                                 QXBattleUnit* target, unsigned hits, const Rolls& rolls, int display) {
    const auto controller = target ? target->battleManager : nullptr;
    if (!skill || !controller) return false;
    const auto battle = get_Battle();
    if (skill->damageMultiplier != 0) {
        const bool pvp = battle && (battle->kind == BattleKind::arena || battle->kind == BattleKind::duel);
        const int each = CountDamage(skill, owner_, target, pvp);
        SkillDamageAttribute damage{each, 0, int64_t(hits) * each};
        if (each != 0 && !skill->useItem) addCriticalHits(damage, hits, rolls);
        if (!controller->BeAttack(skill, segment, damage, owner_, display, rolls[0])) return false;
    }
    if (!skill->effector || skill->effector->target != BattleBuffTarget_Struck) return true;
    return skill->effector->DoEffector(owner_, target, skill, battle);
}

void BattleManager::addCriticalHits(SkillDamageAttribute& damage, unsigned hits, const Rolls& rolls) const {
    const int chance = criticalChance(owner_->GetBattleDataWithBuff(Critical));
    for (unsigned i = 0; i < hits; ++i) {
        const bool critical =
            rolls[0] < 0 ? BattleUnitsManager::GetRandSucseed(chance) : rolls[i % kRollCount] < chance;
        if (!critical) continue;
        damage.criticalMask |= 1u << std::min(i, 31u);
        damage.total += damage.damage / 2;
    }
}

int BattleManager::CountDamage(const SkillAttribute* skill, const QXBattleUnit* attacker,
                               const QXBattleUnit* target, bool pvp) const {
    if (!skill || !attacker || !target) return 0;
    const auto battle = get_Battle();
    if (skill->classify == SkillClassify_Item && battle && battle->kind == BattleKind::worldBoss)
        return skill->damage;
    return damageOfHit(*skill, attacker->GetBattleDataWithBuff(skill->physical ? PhysicDamage : MagicDamage),
                       target->GetBattleDataWithBuff(skill->physical ? PhysicDefence : MagicDefence), pvp);
}

bool BattleManager::BeAttack(const SkillAttribute* skill, const SkillSegmentAttribute* segment,
                             const SkillDamageAttribute& damage, const QXBattleUnit* attacker, int display,
                             int roll) {
    if (!attacker || !owner_) return false;
    owner_->AddLife(-std::min(int64_t(damage.total), int64_t(owner_->life) - 1));
    const bool interrupted = isInterruptedBy(skill, *attacker, roll);
    if (interrupted) interrupt(segment);
    owner_->Show_AddDamageUnit(segment, damage.damage, int(damage.criticalMask), attacker, display);
    if (interrupted) owner_->battlePresenter.StopSkill();
    return true;
}

bool BattleManager::isInterruptedBy(const SkillAttribute* skill, const QXBattleUnit& attacker,
                                    int roll) const {
    constexpr int kImmune = 999999;
    if (!skill || !owner_->battleData || (*owner_->battleData)[Stiff].x >= kImmune || owner_->superArmour)
        return false;
    const int power =
        attacker.GetSecialBattleDataWithBuff(BattleDataExClassify(BuffEffect_SkillStiff), skill->stiff);
    const int resistance = owner_->GetBattleDataWithBuff(Stiff);
    if (power >= resistance) return true;
    if (power == 0) return false;
    const int chance = int(float(power) * 1000 / (float(power) + 0.2f * float(resistance)));
    return (roll >= 0 ? roll : int(lrand48() % 1000)) < chance;
}

void BattleManager::interrupt(const SkillSegmentAttribute* segment) {
    for (const auto& running : runningSkills_) {
        const auto skill = running.lock();
        if (!skill || !skill->IsCasting()) continue;
        skill->Reset(false);
        skill->ResetContinueSkill();
    }
    aiState_ = AIState::pick;
    owner_->DropActionShow();
    owner_->battleMove.Stop();
    ChangeActionState(ActionState::idle, {}, true, true, 0);
    if (const int stun = segment ? int(segment->stunTime) : 0) {
        AddBattleState(BattleBuffState_Locked, stun);
        AddBattleState(BattleBuffState_Pushable, stun);
        if (ActionShape* figure = owner_->GetActionShape()) figure->set_ActName(Act::Hit, stun, 0);
    }
    OnMoveEnd(true);  // who would set off again at once must be held by then
}

bool BattleManager::TestBeAtkBySkill(const SkillAttribute*) const {
    return !owner_->IsDead() && owner_->isVisible() && owner_->attackable &&
           !HasBattleState(BattleBuffState_Untouchable);
}

// ---- death

bool BattleManager::die() {
    const bool alive = !owner_->IsDead();
    if (alive && owner_->role && !owner_->role->sound.IsEmpty()) game().PlaySound(owner_->role->sound, false);
    owner_->SetDead();
    setFree();  // a ghost may have life before he rises, and would go on with his blow
    return alive;
}

void BattleManager::OnDead() {
    if (!die()) return OnDeadActionComplete(true);
    ActionShape* figure = owner_->GetActionShape();
    const stl::weak_ptr<QXBattleUnit> unit = owner_->get_BattleUnitMaster();
    UnitDeadAction* fall = figure ? UnitDeadAction::create(0.5f, unit) : nullptr;
    if (!fall) return OnDeadActionComplete(false);
    owner_->ClearAllEffect();  // the ring of his armour lies on the ground
    figure->set_ActName(Act::Hit, 500, 0);
    figure->get_Sprite()->stopActionByTag(FigureFlight::kTag);  // it would have him back after his fall
    const auto end = [unit] {
        const auto dead = unit.lock();
        if (const auto controller = dead ? dead->battleManager : nullptr)
            controller->OnDeadActionComplete(true);
    };
    figure->get_Sprite()->runAction(engine::Sequence::create(fall, callAfter(0.1f, end)));
}

void BattleManager::OnDeadActionComplete(bool showEffect) {
    if (ActionShape* figure = owner_->GetActionShape()) figure->FadeOut();
    if (showEffect) {
        const REF smoke(new SkillActionAtt_ShowEffect);
        smoke->effect.file = game().configDoc.FindAttribValueEx("BattleEffect/Dead");
        smoke->effect.repeats = 1;
        smoke->OnCast(owner_, nullptr);
    }
    finished = true;
}

// Heroes stay, as ghosts.
void BattleManager::becomeGhost(bool showEffect) {
    ChangeActionState(ActionState::floating);
    ActionShape* figure = owner_->GetActionShape();
    if (showEffect && figure && figure->get_Sprite())
        ShapeFunction::AddDelayRemoveShape(figure->get_Sprite(), "fx/role/mingyan/yunshihungzha2.tpxml", {},
                                           0, 0.5f, false);
}

}  // namespace Tarnhold
