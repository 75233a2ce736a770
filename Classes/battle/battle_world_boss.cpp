// What is special about the fight against the world boss: whoever comes, and whoever falls, is a ghost for a
// while.
#include "Classes/battle/battle_world_boss.h"

#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager_worldboss.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr int kGhost = 15000;  // ms

bool isFightOn() {
    const auto boss = leadSubject<QXGlobalBossSubject>();
    return boss && boss->isInField();
}

}  // namespace

void BattleUnitsManager_WorldBoss::OnEnterScene() {
    sendRequest(kBossFightEntered(0));
    const auto hero = get_HeroOwner();
    const auto controller =
        hero ? std::dynamic_pointer_cast<HeroBattleManager>(hero->battleManager) : nullptr;
    if (controller && isFightOn()) controller->haunt(kGhost);
}

void BattleUnitsManager_WorldBoss::LeaveBattle() {
    isFightOn() ? ask("战斗尚未结束，再进时将从幽灵状态开始计时，确定要离开吗？", leave) : leave();
}

// ---- the boss: no player on the map is out of his reach, and only shells save them

void BattleManager_WorldBoss::SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill) {
    constexpr int kDamage = 9999999;
    const SkillSegmentAttribute* segment = skill ? skill->GetCurSegment() : nullptr;
    const auto battle = get_Battle();
    if (!segment || !battle) return;
    skill->Attack();
    const SkillDamageAttribute damage{kDamage, 0, int64_t(segment->hitTimes) * kDamage};
    for (const auto& player : BattleUnitsManager::Party(battle->getEnemyBattleRoleMap(owner_->party))) {
        const auto controller = player->battleManager;
        if (controller && controller->TestBeAtkBySkill(skill->skill))
            controller->BeAttack(skill->skill, segment, damage, owner_, owner_->IsFaceLeft(), -1);
    }
    owner_->Show_AddAttackUnit(segment, true);
}

void countShells(QXBattleUnit& hero, unsigned count) {
    constexpr unsigned kShellBuff = 99, kShellRecord = 77;
    const auto controller = hero.battleManager;
    if (!controller) return;
    if (controller->HasBuff(kShellBuff)) return controller->BuffCount(kShellBuff, count);
    if (count == 0) return;
    NetPacket_BattleBuffAdd buff;
    buff.key = kShellBuff;
    buff.buffId = kShellRecord;
    buff.count = count;
    controller->AddBuff(buff);
}

// ---- the hero

bool HeroBattleManager_Boss::TestBeAtkBySkill(const SkillAttribute* skill) const {
    return !IsSuperMan() && HeroBattleManager::TestBeAtkBySkill(skill);
}

void HeroBattleManager_Boss::OnDead() {
    HeroBattleManager::OnDead();
    screens<WorldBossScreens>().heroDied(kGhost);
    if (const auto boss = hero_->QuerySubject<QXGlobalBossSubject>()) boss->reviveReady = false;
}

void HeroBattleManager_Boss::OnRevive() {
    HeroBattleManager::OnRevive();
    screens<WorldBossScreens>().heroRevived();
}

void HeroBattleManager_Boss::Revive() {
    if (!isGhost()) return toast("你已经进入战斗了", 5);
    const auto boss = hero_->QuerySubject<QXGlobalBossSubject>();
    if (!boss) return;
    if (boss->reviveReady) return askForRevival();
    const int price = GetReviveGold();
    XString question;
    question.Format(translate("是否花费%d元宝立即进入战斗?"), price);
    const stl::weak_ptr<QXHeroUnit> hero = leadUnit();
    askForGoldWith(question, unsigned(price), "Affirm/globalBoss/Revive", [hero, price] {
        const auto held = hero.lock();
        const auto controller = held ? held->battleManager : nullptr;
        if (!controller) return;
        // His wait may have ended while he was asked.
        if (!controller->HasBattleState(BattleBuffState_Untouchable)) return toast("你已经进入战斗了", 5);
        if (held->TestChgCurrency(Money_Gold, -price)) return askForRevival();
        refuseForGold();
    });
}

}  // namespace Tarnhold
