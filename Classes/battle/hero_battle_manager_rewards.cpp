// What a fight gives the hero: a burst of anger while it lasts, and the chests at its end.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/battle/chest_rules.h"
#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_battleunit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

// ---- the burst: each of its strikes hits every monster, wherever it stands

bool HeroBattleManager::CastXPSkill(bool on, bool fromServer) {
    constexpr unsigned kFullAnger = 1000;
    if (fromServer) {
        inBurst_ = on;
        burstStrikes_ = 0;
        event(BattleEvent::xpBurst, on);
        return true;
    }
    if (inBurst_) return false;
    if (hero_->GetSingleValue(SingleValue_XP) < kFullAnger) return refuse("怒气集满后才能释放爆发技");
    if (!hero_->skillSubject) return false;
    if (!hero_->skillSubject->GetXPSkill()) return refuse("还未学习任何爆发技");
    return sendRequest(kStartBurst());
}

bool HeroBattleManager::XPSkillAttack() {
    constexpr int kMostStrikes = 10;
    const auto battle = get_Battle();
    const auto burst = hero_->skillSubject ? hero_->skillSubject->GetXPSkill() : nullptr;
    if (!battle || !burst || hero_->IsDead() || burstStrikes_ >= kMostStrikes) return false;
    for (const auto& monster :
         BattleUnitsManager::Party(battle->getBattleRoleMap(BattleUnitsManager::kMonsters))) {
        const auto controller = monster->battleManager;
        if (!controller || !controller->TestBeAtkBySkill(burst->skill)) continue;
        const int display = 2 * (hero_->get_Profession() & 15) + !monster->IsFaceLeft();
        AttackTarget(burst->skill, burst->GetCurSegment(), monster.get(), 1, kRollLater, display);
    }
    ++burstStrikes_;
    game().netSend(kBurstBlow());
    return true;
}

// ---- the chests

namespace {

// Each chest opens once, and only so many of them.
bool mayOpen(const BattleUnitsManager::Chests& chests, int chest, unsigned more) {
    return chest >= 0 && chest < std::ssize(chests.opened) && !chests.opened[size_t(chest)] &&
           chests.count <= more;
}

}  // namespace

bool HeroBattleManager::BattleResultAward(int chest, int paid) {
    const auto battle = get_Battle();
    if (!battle) return false;
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(battle->GetBattleStageDLevelId());
    if (!level) return refuse("关卡错误！");
    if (paid) {
        const PaidChests rules = paidChestsOf(*level, hero_->get_VipLevel(), battle->paidChests.count);
        if (!mayOpen(battle->paidChests, chest, unsigned(rules.more)) || !testPay(rules.gold, rules.copper))
            return false;
    } else if (!mayOpen(battle->freeChests, chest, moreFreeChests(*level, hero_->get_Level()))) {
        return false;
    }
    if (!theAtt.table<ItemSetAttribute>().find(paid ? level->goldSet : level->normalSet))
        return refuse("宝箱中没有物品！");
    return openChest(chest, paid != 0);  // the server knows a stage's price itself
}

bool HeroBattleManager::openChest(int chest, int paid) const {
    return sendRequest(kOpenChest(chest, paid));
}

bool HeroBattleManager::openOneOfEach(int chest, int price) {
    const auto battle = get_Battle();
    return battle && mayOpen(price < 1 ? battle->freeChests : battle->paidChests, chest, 0) &&
           openChest(chest, price);
}

}  // namespace Tarnhold
