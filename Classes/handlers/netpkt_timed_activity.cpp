// Activities open and close by the server's clock.
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/activities/activity_glow.h"
#include "Classes/subject/activities/qx_subject_fixtimeactivity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_thief_hunt.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

bool worldBossIsOver() {
    const auto boss = leadSubject<QXGlobalBossSubject>();
    return boss && boss->status > boss->Fighting;
}

void lightButtonsOfWhatWaits(const HeroParts& hero) {
    if (hero.gifts->TestGetAwardGoods()) lightActivityButtons();
    if (!hero.activitySubject || !hero.activitySubject->IsStartOneActivity()) return;
    screens<MainButtonScreens>().glow(OpenMainBtn_Daily, true);
    screens<MainButtonScreens>().glow(OpenMainBtn_Events, true);
}

void announceThiefHunt(HeroParts& hero, bool starts, int state) {
    const char* notice = translate(starts ? "抓贼活动已经开启" : "本次抓捕逃犯活动结束，谢谢大家做出的贡献");
    const auto hunt = hero.randSceneNpcSubject;
    if (!SaveData::comesAgain(SaveData::ThiefHunt, starts && hunt && hunt->state == state))
        hero.chat->Chat_receivedMoudleNewMsg(Chat_System, notice, {}, {}, 0);
    if (hunt) hunt->state = state;
    if (starts && isRunningState(state)) lightActivityButtons();
    if (!starts && staminaHandoutRests() && worldBossIsOver()) dimActivityButtonsUnlessGiftWaits();
    screens<GameActivityScreens>().everyDayChanged();
}

}  // namespace

void ProcessPacket_GameActivity(TcpClient*, NetPacket_IntInt& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    if (!std::exchange(SaveData::s_heardOfActivities, true)) lightButtonsOfWhatWaits(*hero);

    const auto activities = hero->activitySubject;
    auto& dialogs = screens<GameActivityScreens>();
    const unsigned id = unsigned(packet.value);
    switch (packet.value2) {
        case GameActivity_Started:
            if (activities) activities->ActivityStart(id);
            return dialogs.started(id);
        case GameActivity_Enter:
            return dialogs.entered(id);
        case GameActivity_Finished:
            if (activities) activities->ActivityFinish(id);
            return dialogs.finished(id);
        case GameActivity_Ended:
            if (activities) activities->ActivityEnd(id);
            return dialogs.ended(id);
        case GameActivity_EntryBought:
            if (activities) activities->SynAddGoldNum(id);
            return dialogs.entryBought(id);
        case GameActivity_ThiefHuntStarted:
        case GameActivity_ThiefHuntEnded:
            return announceThiefHunt(*hero, packet.value2 == GameActivity_ThiefHuntStarted, packet.value);
        case GameActivity_Cleared:
            if (activities) activities->ClearGameActivityData();
            return dialogs.entriesCleared();
    }
}

// He is on his way to the thief: the dialogs that led him there close.
void ProcessPacket_RandSceneNpc(TcpClient*, NetPacket_IntInt& packet) {
    if (packet.value != 1 || !leadSubject(&HeroParts::randSceneNpcSubject)) return;
    game().closeTopmostUI();
    game().closeTopmostUI();
}

// ---- The stamina handout

void ProcessPacket_SynStaminaStart(TcpClient*, NetPacket_IntInt& packet) {
    const auto handout = leadSubject(&HeroParts::fixTimeSubject);
    if (!handout) return;
    handout->StartFixTimeActivity(packet.value, packet.value2);
    if (handout->isHandingOut()) {
        lightActivityButtons(!handout->GetRewardFlg());
    } else if (worldBossIsOver()) {
        dimActivityButtonsIfIdle();
    }
    screens<GameActivityScreens>().everyDayChanged();
}

void ProcessPacket_SynGetRewardFlg(TcpClient*, NetPacket_Int& packet) {
    const auto handout = leadSubject(&HeroParts::fixTimeSubject);
    if (!handout || !game().getHudNode()) return;
    handout->SetRewardFlg(packet.value);
    screens<GameActivityScreens>().staminaTaken(packet.value);
}

// ---- The worship

void ProcessPacket_GuiBaiJiTian(TcpClient*, NetPacket_IntInt& packet) {
    if (!game().getHudNode()) return;
    if (auto worship = leadSubject(&HeroParts::expActivitySubject)) {
        worship->usesToday = packet.value;
        worship->cooldown = cooldownEnd(packet.value2);
    }
    screens<GameActivityScreens>().worshipped();
}

void ProcessPacket_GuiBaiJiTianSynchInfo(TcpClient*, NetPacket_IntIntInt& packet) {
    const auto worship = leadSubject(&HeroParts::expActivitySubject);
    if (!worship) return;
    worship->usesToday = packet.value;
    worship->cooldown = cooldownEnd(packet.value2);
    worship->harvestedExp = packet.value3;
    screens<HudScreens>().openGuiBaiDialog();
}

}  // namespace Tarnhold
