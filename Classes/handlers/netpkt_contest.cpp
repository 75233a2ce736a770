// The server's news of the arena, the time prison, the rankings, and of the day's duels, battles and raids.
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/handlers.h"
#include "Classes/map/town_errand.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_battle_activity.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"

namespace Tarnhold {

// ---- The arena

void ProcessPacket_AthleticsRecord(TcpClient*, NetPacket_AthleticsRecord& packet) {
    if (auto arena = leadSubject<QXAthleticsSubject>()) arena->FlushRecord(packet);
}

void ProcessPacket_AthleticsForward(TcpClient*, NetPacket_AthleticsForward& packet) {
    if (auto arena = leadSubject<QXAthleticsSubject>()) arena->FlushForward(packet);
}

void ProcessPacket_AthleticsHistory(TcpClient*, NetPacket_AthleticsHistory& packet) {
    if (auto arena = leadSubject<QXAthleticsSubject>()) arena->FlushHistory(packet);
}

void ProcessPacket_AthleticsAward(TcpClient*, NetPacket_AthleticsAward&) {}

void ProcessPacket_AthleticsTopList(TcpClient*, NetPacket_AthleticsTopList& packet) {
    screens<ArenaScreens>().topList(packet);
}

void ProcessPacket_AthleticsTopListAward(TcpClient*, NetPacket_IntInt& packet) {
    const auto arena = leadSubject<QXAthleticsSubject>();
    if (!arena) return;
    arena->awardsTaken = packet.value2;
    screens<ArenaScreens>().awardReceived(packet.value);
}

// ---- The time prison

void ProcessPacket_TimePrision_Reset(TcpClient*, NetPacket_Int& packet) {
    if (auto prison = leadSubject(&HeroParts::timePrisionSubject)) prison->OnReset(packet.value == 0);
}

void ProcessPacket_TimePrision_HistoryHighest(TcpClient*, NetPacket_Int& packet) {
    if (auto prison = leadSubject(&HeroParts::timePrisionSubject))
        prison->HighestChanged(false, packet.value);
}

void ProcessPacket_TimePrision_DayHighest(TcpClient*, NetPacket_Int& packet) {
    if (auto prison = leadSubject(&HeroParts::timePrisionSubject)) prison->HighestChanged(true, packet.value);
}

void ProcessPacket_TimePrision_CompleteFloor(TcpClient*, NetPacket_Int& packet) {
    if (auto prison = leadSubject(&HeroParts::timePrisionSubject)) prison->CompleteFloor(packet.value, ~0u);
}

void ProcessPacket_TimePrision_ExtraBuff(TcpClient*, NetPacket_IntInt& packet) {
    if (auto prison = leadSubject(&HeroParts::timePrisionSubject))
        prison->OnAddExtraBuff(packet.value, packet.value2);
}

// ---- Rankings

void ProcessPacket_TopList(TcpClient*, NetPacket_TopList&) {}

void ProcessPacket_TimePrision_TopList(TcpClient*, NetPacket_TimePrisionTopList& packet) {
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!prison) return;
    prison->topListFloor = packet.ownRank;
    screens<RankingScreens>().timePrison(packet);
}

void ProcessPacket_Pet_TopList(TcpClient*, NetPacket_PetSoltTopList& packet) {
    screens<RankingScreens>().pets(packet);
}

void ProcessPacket_Common_TopList(TcpClient*, NetPacket_SoltTopList& packet) {
    const auto boards = leadSubject(&HeroParts::timePrisionSubject);
    if (!game().getHudNode() || !boards) return;
    if (unansweredRequests().opens(boards->opensRankings, kAskForRanking.id))
        screens<HudScreens>().openCombatSortDialg();
    screens<RankingScreens>().common(packet);
}

// ---- Duels and the activities' battles

void ProcessPacket_PK_SynInfo(TcpClient*, NetPacket_IntInt& packet) {
    if (auto duels = leadSubject<QXPKActivitySubject>()) duels->FlushRecord(packet);
}

void ProcessPacket_BattleActivityNum(TcpClient*, NetPacket_IntInt& packet) {
    const auto battles = leadSubject<QXBattleActivitySubject>();
    if (!battles) return;
    battles->SynBattleActivityNum(packet.value, packet.value2);
    screens<BattleActivityScreens>().countsChanged();
}

void ProcessPacket_SynchNextDayBattleActivityInfo(TcpClient*, NetPacket_Int& packet) {
    const auto battles = leadSubject<QXBattleActivitySubject>();
    if (!battles) return;
    battles->OnNextDayUpdateSubject();
    battles->practiceRoomCount = packet.value;
    screens<BattleActivityScreens>().countsChanged();
}

// ---- Tomb raiding

void ProcessPacket_MoJin(TcpClient*, NetPacket_Int& packet) {
    if (!game().getHudNode()) return;
    if (auto tombs = leadSubject<QXMoJinSubject>()) tombs->cooldown = cooldownEnd(packet.value);
    if (TownErrand* errand = game().getErrand()) errand->m_nPendingActivityId = 0;
    screens<MoJinScreens>().raided();
}

void ProcessPacket_MoJinSynchInfo(TcpClient*, NetPacket_Int& packet) {
    const auto tombs = leadSubject<QXMoJinSubject>();
    if (!tombs) return;
    tombs->cooldown = cooldownEnd(packet.value);
    screens<HudScreens>().openMoJinDialog();
}

// ---- Soul robbing, in which this client takes no part

void ProcessPacket_RobSoulFlushList(TcpClient*, NetPacket_RobSoulFlushList&) {}
void ProcessPacket_RobSoulFight(TcpClient*, NetPacket_RobSoulAward&) {}
void ProcessPacket_RobSoulFlushInfo(TcpClient*, NetPacket_RobSoulFlushInfo&) {}
void ProcessPacket_RobSoulAdd(TcpClient*, NetPacket_Int&) {}
void ProcessPacket_RobSoulFightFail(TcpClient*, NetPacket_IntString&) {}
void ProcessPacket_RobSoulStart(TcpClient*, NetPacket_Int&) {}
void ProcessPacket_RobSoulAward(TcpClient*, NetPacket_RobSoulCircleAward&) {}
void ProcessPacket_FlushChallenge(TcpClient*, NetPacket_RobSoulFlushChallenge&) {}
void ProcessPacket_FlushFight(TcpClient*, NetPacket_IntInt&) {}

}  // namespace Tarnhold
