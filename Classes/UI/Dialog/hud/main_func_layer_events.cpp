// Which of the hero's gains the overlay shows.
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr int kCurrencies = 8;
constexpr int kStatBonus = 26, kLastStat = 14;  // an event of the home

void onMoneyChanged(CMainGameFuncLayer& overlay, MoneyClassify kind, int amount, int change) {
    if (int(kind) >= kCurrencies || amount <= 0 || change <= 0) return;
    overlay.addValueCtlData(ValueIconShow(kind), change);
    playConfiguredSound("Sound/AwardMoney");
}

void OnHeroValueChanged(CMainGameFuncLayer& overlay, SingleValueClassify kind, int value, int change) {
    constexpr struct {
        SingleValueClassify kind;
        ValueIconShow icon;
        int least;
    } kGains[] = {
        {SingleValue_Stamina, ValueIcon_Stamina, 2},  // a single point only comes with time
        {SingleValue_Drug, ValueIcon_TrainingPills, 1},
        {SingleValue_Proficiency, ValueIcon_Potential, 1},
    };
    if (kind == SingleValue_Combat) overlay.addValueCtlData(ValueIcon_CombatPower, value, change);
    for (const auto& gain : kGains) {
        if (gain.kind == kind && change >= gain.least) overlay.addValueCtlData(gain.icon, change);
    }
}

void onHomeFuncChanged(CMainGameFuncLayer& overlay, HomeFuncEvent event, int stat, int amount) {
    if (event != kStatBonus || stat == 0 || stat > kLastStat) return;
    XString text;
    text.Format(amount != 0 ? "%s %+d" : "%s %+d%%", BattleDataTitle(stat, false), amount);
    overlay.setValueCtlData(ValueIcon_None, text, amount >= 0);
}

void OnGoodsChanged(CMainGameFuncLayer& overlay, WalletEvent event, unsigned code) {
    if (event == WalletEvent::StackChanged && (code & 0xFF)) overlay.awardItem(code >> 8, code & 0xFF);
}

void OnGuildChanged(CMainGameFuncLayer& overlay, GuildEvent event, int value) {
    if (event == GuildEvent::SpendableChanged && value != 0)
        overlay.addValueCtlData(ValueIcon_Contribution, value);
    // Money from the lottery must not be told before its wheel stands still.
    if (const auto prize = ValueIconShow(value & 0xF);
        event == GuildEvent::LotteryState && prize <= ValueIcon_Gold)
        overlay.setValueIconShow(prize);
}

}  // namespace

void CMainGameFuncLayer::onEnter() {
    CommonLayer::onEnter();
    hearHero(true);
}

void CMainGameFuncLayer::onExit() {
    CommonLayer::onExit();
    hearHero(false);
}

void CMainGameFuncLayer::hearHero(bool hears) {
    if (std::exchange(hears_, hears) == hears) return;
    heroSubscriptions_.clear();
    if (const auto hero = leadHero(); hero && hears) subscribeToHero(*hero);
}

// With a new level it begins anew, so he has gained more than the change of what he has. The server tells the
// two one after the other, in either order: until both are here it may seem that he has lost some.
void CMainGameFuncLayer::tellExperience() {
    const auto hero = leadHero();
    const int total = hero ? hero->GetTotalExp() : 0;
    if (total <= totalExperience_) return;
    addValueCtlData(ValueIcon_Experience, int(int64_t(total) - totalExperience_));
    totalExperience_ = total;
}

void CMainGameFuncLayer::onExperienceChanged(SingleValueClassify part) {
    constexpr float kUntilBothAreHere = 0.5f;  // at most, on a slow line
    runAction(callAfter(part == SingleValue_Level ? kUntilBothAreHere : 0, [this] { tellExperience(); }));
}

void CMainGameFuncLayer::subscribeToHero(HeroParts& hero) {
    totalExperience_ = hero.GetTotalExp();
    heroSubscriptions_.listen(hero.moneyEvent, [this](auto... news) { onMoneyChanged(*this, news...); });
    heroSubscriptions_.listen(hero.singleValueEvent, [this](SingleValueClassify kind, int value, int change) {
        if (kind == SingleValue_Exp || kind == SingleValue_Level) return onExperienceChanged(kind);
        OnHeroValueChanged(*this, kind, value, change);
    });
    for (WalletClassify kind : {WalletClassify::Backpack, WalletClassify::Gems}) {
        if (QXWallet* wallet = hero.get_Wallet(kind))
            heroSubscriptions_.listen(wallet->event, [this](auto, auto event, int code) {
                OnGoodsChanged(*this, event, unsigned(code));
            });
    }
    if (hero.homeSubject) {
        heroSubscriptions_.listen(hero.homeSubject->homeEvent,
                                  [this](auto event, int stat, int amount, auto&) {
                                      onHomeFuncChanged(*this, event, stat, amount);
                                  });
    }
    if (hero.guildSubject)
        heroSubscriptions_.listen(hero.guildSubject->event, [this](auto event, int value, auto&) {
            OnGuildChanged(*this, event, value);
        });
}

// What comes during a battle is shown when the town is back.
void CMainGameFuncLayer::subscribeToNews() {
    newsSubscriptions_.listen(screens<GoodsScreens>().awardInTown,
                              [this](GoodsScreens::Items items) { awardItem(items); });
    newsSubscriptions_.listen(screens<MissionScreens>().showEffect, [this](unsigned entry) {
        // A dialog shows in its own list what becomes of a mission.
        if (entry > kMissionCompletedEffect || hasRoomForEffects()) showEffect(uiXml().ImgPath[entry], 1);
    });
    newsSubscriptions_.listen(screens<HudScreens>().hideMaterials, [this] { setMaterialVisible(false); });
    // The bowl counts it itself, while he looks at it.
    newsSubscriptions_.listen(screens<NewbieScreens>().chargeReturned, [this](int) {
        const CMainGameLayer* hud = gameApp().mainLayer.get();
        if (hud && hud->showsDialog("NewbieActivityTreasureBowlLayer")) setValueIconShow(ValueIcon_Gold);
    });
}

}  // namespace Tarnhold
