// The server's news of the gifts for coming, for staying and for being active.
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/goods_drop.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/servers_clock.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

// ---- For logging in

void ProcessPacket_LandReward(TcpClient*, NetPacket_Int&) {
    if (leadHero()) screens<HudScreens>().openLandReward();
}

void ProcessPacket_SynLandRewardNum(TcpClient*, NetPacket_Int& packet) {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    if (!reward || !game().getHudNode()) return;
    reward->SynRewardNum(unsigned(packet.value));
    screens<LoginGiftScreens>().signInChanged();
}

void ProcessPacket_LandRewardSuccess(TcpClient*, NetPacket_Int& packet) {
    if (auto reward = leadSubject(&HeroParts::loginRewardSubject)) reward->SetShowAwardFlg(packet.value != 0);
}

void ProcessPacket_LoginSevenDay(TcpClient*, NetPacket_LoginSevenDay& packet) {
    const auto week = leadSubject(&HeroParts::loginSevenSubject);
    if (!week) return;
    if (packet.operation == packet.currentDay) week->synDay(packet.value);
    if (packet.operation == packet.giftsTaken) week->synGetFlg(uint8_t(packet.value));
    screens<LoginGiftScreens>().sevenDaysChanged(week->isGetReward());
}

// ---- For time in the game

void ProcessPacket_NextOnlineAward(TcpClient*, NetPacket_IntIntInt64& packet) {
    const auto awards = leadSubject<QXOnlineAwardSubject>();
    if (!awards) return;
    awards->countdown = int32_t(packet.value);
    awards->nextAward = uint32_t(packet.value2);
    awards->onlineMark = packet.value3;
    awards->event(awards.get());
}

void ProcessPacket_NextOnlineAwardSynchInfo(TcpClient*, NetPacket_IntInt& packet) {
    const auto awards = leadSubject<QXOnlineAwardSubject>();
    if (!awards) return;
    awards->countdown = packet.value;
    awards->nextAward = uint32_t(packet.value2);
    awards->event(awards.get());
}

// The player has asked too early: he is shown what he waits for.
void ProcessPacket_NextOnlineAwardSynchTime(TcpClient*, NetPacket_Int& packet) {
    const auto awards = leadSubject<QXOnlineAwardSubject>();
    if (!awards) return;
    awards->countdown = packet.value;
    awards->event(awards.get());
    const OnlineAwardAttribute* next = awards->get_NextAward();
    const auto* items = next ? theAtt.table<ItemDropSumListAttribute>().find(next->dropList) : nullptr;
    if (items) screens<HudScreens>().openItemSetListDialog(items);
}

// ---- For activeness

namespace {

// What follows the news counts for the new day already.
void beginDay() {
    const bool isNews = hearOfMidnight();
    const auto hero = leadHero();
    if (!hero) return;
    if (isNews) hero->unit().knownDay = serverDay(serversTime()) - 1;
    hero->unit().update(0);
}

}  // namespace

void ProcessPacket_Active(TcpClient*, NetPacket_Active& packet) {
    if (packet.operation == packet.clear) beginDay();
    const auto activeness = leadSubject(&HeroParts::activeSubject);
    if (!activeness || !game().getHudNode()) return;
    if (packet.operation == packet.count) {
        activeness->SynActiveTypeNum(packet.type, packet.value);
    } else if (packet.operation == packet.goods) {
        activeness->OnBoxesTaken(uint8_t(packet.value));
        screens<LoginGiftScreens>().activenessChanged(1);
    } else if (packet.operation == packet.clear) {
        activeness->Clear();
        screens<LoginGiftScreens>().activenessChanged(0);
    }
}

}  // namespace Tarnhold
