// What the HUD hears of the hero and of the fight.
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

void CBattleMainLayer::listenToHero() {
    const auto hero = leadHero();
    if (!hero) return;
    subscriptions_.listen(hero->singleValueEvent, [this](auto... news) { OnHeroValueChanged(news...); });
    subscriptions_.listen(hero->moneyEvent, [this](auto...) { keys->dimKeys(); });
    subscriptions_.listen(hero->unit().event, [this](auto*, BattleUnitEvent event, auto) {
        if (event == BattleUnitEvent::Life) updateHeroHp();
        if (event == BattleUnitEvent::Mana) updateHeroMp();
    });
    if (hero->skillSubject)
        subscriptions_.listen(hero->skillSubject->skillEvent,
                              [this](auto... news) { keys->OnSkillChanged(news...); });
    if (hero->unit().battleManager)
        subscriptions_.listen(hero->unit().battleManager->event,
                              [this](auto... news) { onBattleChanged(news...); });
}

void CBattleMainLayer::OnHeroValueChanged(SingleValueClassify kind, int, int change) {
    if (kind == SingleValue_Exp) bars->updateHeroExp();
    if (kind == SingleValue_Level) bars->updateHeroLevel();
    if (kind == SingleValue_VipLevel) bars->updateHeroVIP();
    if (kind != SingleValue_XP) return;
    if (change > 0) bars->flyRagePoint();
    bars->updateHeroXp();
}

void CBattleMainLayer::onBattleChanged(BattleEvent event, int value) {
    switch (event) {
        case BattleEvent::combo:
            return combo->updateContinueCount(value);
        case BattleEvent::bestCombo:
            combo->best = value;
            return;
        case BattleEvent::stopped:
            return stick->releaseStick();
        case BattleEvent::buffs:
            return buffs->flushBattleBuffGrid();
        case BattleEvent::xpBurst:
            return strokes->setBurstMode(value);
        case BattleEvent::famousSkill:
            return showFamousPerson(unsigned(value));
        case BattleEvent::canActAgain:
            return keys->grantWish();
        case BattleEvent::autoFight:
            return showPart(this, 1112, value == 1);
        default:
            return;
    }
}

// A battle's scene is built before the one before it has gone: only the HUD on stage answers.
void CBattleMainLayer::listenToFight() {
    auto joinAs = [this](auto& event, auto* part, auto operation) {
        subscriptions_.listen(event, [this, part, operation](auto... news) {
            if (isOnStage()) (part->*operation)(news...);
        });
    };
    auto join = [&](auto& event, auto operation) { joinAs(event, this, operation); };
    auto& fight = screens<BattleHudScreens>();
    join(fight.OnHeroDead, &CBattleMainLayer::OnHeroDead);
    join(fight.OnHeroTimePrisonDead, &CBattleMainLayer::OnHeroTimePrisonDead);
    join(fight.OnRevie, &CBattleMainLayer::OnRevie);
    joinAs(fight.updateHpRegain, keys, &BattleKeys::updateHpRegain);
    joinAs(fight.updateHpRegainGold, keys, &BattleKeys::updateHpRegainGold);
    join(fight.potionDrunk, &CBattleMainLayer::tellOfPotion);
    join(fight.updateHeroHp, &CBattleMainLayer::updateHeroHp);
    joinAs(fight.petBuffEnded, buffs, &BattleBuffs::callbackPetDisappeared);
    subscriptions_.listen(screens<GoodsScreens>().awardInBattle, [this](GoodsScreens::Items items) {
        if (isOnStage()) awardItem(items);
    });
}

CMainGameFuncLayer* CBattleMainLayer::getOverlay() const {
    const auto* scene = dynamic_cast<const CommonScene*>(getParent());
    return scene ? dynamic_cast<CMainGameFuncLayer*>(scene->getLayer(SceneLayer_Function)) : nullptr;
}

void CBattleMainLayer::tellOfPotion(int life, int mana) {
    CMainGameFuncLayer* notices = getOverlay();
    if (!notices) return;
    notices->setValueCtlData(ValueIcon_None, translateFormat("生命+%d", life), true, engine::Rgb{255, 0, 0});
    notices->setValueCtlData(ValueIcon_None, translateFormat("法力+%d", mana), true, engine::Rgb{0, 0, 255});
}

}  // namespace Tarnhold
