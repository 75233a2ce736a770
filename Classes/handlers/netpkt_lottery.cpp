// The results of the two lotteries, and who else has won.
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"

namespace Tarnhold {

// ---- The luxury lottery

void ProcessPacket_ShootSun_ReturnInfo(TcpClient*, NetPacket_IntInt& packet) {
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    if (!lottery) return;
    lottery->freeShots = uint32_t(packet.value);
    lottery->points = uint32_t(packet.value2);
    lottery->firstDrawLottery = 1;
    screens<LotteryScreens>().luxury.drawn();
}

void ProcessPacket_ShootSun_AwardGift(TcpClient*, NetPacket_Int& packet) {
    if (auto lottery = leadSubject(&HeroParts::shootSunSubject)) lottery->giftsTaken = packet.value;
}

void ProcessPacket_ShootSun_Info(TcpClient*, NetPacket_ShootSunInfo& packet) {
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    if (!lottery || !game().getHudNode()) return;
    lottery->OnSynchInfo(packet);
    screens<LotteryScreens>().luxury.infoCame();
}

void ProcessPacket_ShootSun_AllRecord(TcpClient*, NetPacket_ShootSunRecords& packet) {
    screens<LotteryScreens>().luxury.records(packet);
}

void ProcessPacket_ShootSun_SingleRecord(TcpClient*, NetPacket_IntString& packet) {
    screens<LotteryScreens>().luxury.recordAdded(packet.text, packet.value);
}

void ProcessPacket_ShootSun_TopList(TcpClient*, NetPacket_ShootSunRecords& packet) {
    screens<LotteryScreens>().bestArchers(packet);
}

void ProcessPacket_ShootSun_RedeemItem(TcpClient*, NetPacket_IntInt& packet) {
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    if (!lottery) return;
    lottery->itemsRedeemed = packet.value;
    lottery->points = uint32_t(packet.value2);
    screens<LotteryScreens>().redeemed();
}

// ---- The lucky wheel

void ProcessPacket_LotteryDraw_ReturnInfo(TcpClient*, NetPacket_IntIntInt& packet) {
    const auto wheel = leadSubject(&HeroParts::lotteryDrawSubject);
    if (!wheel) return;
    wheel->freeSpins = uint32_t(packet.value);
    wheel->spinsToday = uint32_t(packet.value2);
    wheel->cooldown = cooldownEnd(packet.value3);
    screens<LotteryScreens>().normal.drawn();
}

void ProcessPacket_LotteryDraw_Info(TcpClient*, NetPacket_LotteryDrawInfo& packet) {
    const auto wheel = leadSubject(&HeroParts::lotteryDrawSubject);
    if (!wheel || !game().getHudNode()) return;
    wheel->OnSynchInfo(packet);
    screens<LotteryScreens>().normal.infoCame();
}

void ProcessPacket_LotteryDraw_AllRecord(TcpClient*, NetPacket_ShootSunRecords& packet) {
    screens<LotteryScreens>().normal.records(packet);
}

void ProcessPacket_LotteryDraw_SingleRecord(TcpClient*, NetPacket_IntString& packet) {
    screens<LotteryScreens>().normal.recordAdded(packet.text, packet.value);
}

void ProcessPacket_LotteryDraw_Open(TcpClient*, NetPacket_Int& packet) {
    if (auto wheel = leadSubject(&HeroParts::lotteryDrawSubject)) wheel->SetActivityOpen(packet.value);
}

}  // namespace Tarnhold
