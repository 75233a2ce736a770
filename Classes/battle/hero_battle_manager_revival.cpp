// How the hero dies and rises, and the potions and items that he uses.
#include "Classes/att/battle_tables.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/row_lookup.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/hero_battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/UIDefine.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/rules/skill_actions.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

using enum BattleDataExClassify;

void HeroBattleManager::OnDead() {
    die();
    hero_->battleMove.Stop();
    hero_->actionState = ActionState::idle;
    haunt(GetGhostSecs());
}

void HeroBattleManager::haunt(int ms) {
    if (ActionShape* figure = hero_->GetActionShape()) {
        figure->SetGray(true);
        figure->set_ActName(Act::Idle, true, true, 0);
    }
    AddBattleState(BattleBuffState_Untouchable, ms);
}

void HeroBattleManager::OnDeadActionComplete(bool showEffect) {
    becomeGhost(showEffect);
}

// ---- revival, whose price rises each time

int HeroBattleManager::GetReviveGold() const {
    const int* price = rowOrLast(battleTables().ReviveCost, revivals_);
    return price ? *price : 0;
}

bool HeroBattleManager::testPay(int gold, int copper) const {
    if (!hero_->TestChgCurrency(Money_Gold, -gold)) return refuseForGold();
    return hero_->TestChgCurrency(Money_Copper, -copper) || refuseForCopper();
}

void HeroBattleManager::Revive() {
    const int price = GetReviveGold();
    if (hero_->IsDead() && testPay(std::max(price, 0), std::max(-price, 0))) askForRevival();
}

void HeroBattleManager::askForRevival() {
    sendRequest(kRevive());
}

// He keeps fighting as he did before, and his potions don't get cheaper.
void HeroBattleManager::OnRevive() {
    RemoveBattleState(BattleBuffState_Untouchable);
    ++revivals_;
    ChangeActionState(ActionState::idle, Act::Idle, true, true, 0);
    if (ActionShape* figure = hero_->GetActionShape()) {
        figure->SetGray(false);
        const REF light(new SkillActionAtt_ShowEffect);
        light->effect.file = game().configDoc.FindAttribValueEx("BattleEffect/Revive");
        light->effect.repeats = 1;
        light->OnCast(hero_, nullptr);
    }
    playConfiguredSound("Sound/LevUp");
    const bool foughtByItself = autoFight;
    const int potions = hero_->regainCount;
    RebornInit();
    hero_->regainCount = potions;
    if (foughtByItself) OpenOrCloseAutoFight(true);
}

// ---- what he uses

void HeroBattleManager::OnUseRegain(int life, int mana) {
    hero_->AddLife(life);
    hero_->AddMana(mana);
    ++hero_->regainCount;
    auto& hud = screens<BattleHudScreens>();
    hud.potionDrunk(life, mana);
    if (const int* price = rowOrNothing(battleTables().HpRegainList, hero_->regainCount)) {
        hud.updateHpRegainGold(*price >= 0 ? ValueIcon_Gold : ValueIcon_Copper, *price);
    } else {
        hud.updateHpRegain(false);
    }
}

bool HeroBattleManager::UseItemSkill(const SkillAttribute* skill) {
    if (hero_->IsDead() || isGhost()) return refuse("当前无法执行操作");
    const auto own = skill && hero_->skillSubject ? hero_->skillSubject->LearnItemSkill(skill) : nullptr;
    return own && CastSkill(own) == Cast_Started;
}

void HeroBattleManager::UpdateSpecialBuffBD(const QXBattleBuffUnit& buff) {
    const auto battle = get_Battle();
    if (!battle || battle->kind != BattleKind::timePrison || !buff.HasBuff(BuffEffect_Tower)) return;
    const auto tower = hero_->QuerySubject<QXTimePrisionSubject>();
    if (!tower) return;
    const auto add = [&](int value, auto... stats) {
        ((buffData.stats[stats].y += tower->GetBuffValue(value)), ...);
    };
    add(1, MaxLife);
    add(4, PhysicDamage, MagicDamage);
    add(5, PhysicDefence, MagicDefence);
}

}  // namespace Tarnhold
