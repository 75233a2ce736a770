// The server's news of missions, daily missions, achievements and stages.
#include "Classes/common/hud_screens.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

// ---- Missions

// Also brings the progress of a mission that the hero holds.
void ProcessPacket_MissionAccept(TcpClient*, NetPacket_IntInt& packet) {
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!log) return;
    const auto mission = log->AcceptMission(packet.value, true);
    log->ChangeRecode(mission.get(), packet.value2);
}

void ProcessPacket_MissionDelete(TcpClient*, NetPacket_Int& packet) {
    if (auto log = leadSubject(&HeroParts::missionSubject)) log->DeleteMission(packet.value, false);
}

void ProcessPacket_MissionComplete(TcpClient*, NetPacket_Int& packet) {
    if (auto log = leadSubject(&HeroParts::missionSubject)) log->CompleteMission(packet.value, true);
}

// The goods themselves come with the wallet's messages.
void ProcessPacket_MissionAwardGoods(TcpClient*, NetPacket_Int&) {}

// ---- Daily missions

void ProcessPacket_MissionDaily_FlushAll(TcpClient*, NetPacket_MissionDaily_FlushAll& packet) {
    if (auto daily = leadSubject<QXMissionDailySubject>()) daily->FlushAll(packet);
}

void ProcessPacket_MissionDaily_FlushSingle(TcpClient*, NetPacket_IntInt& packet) {
    if (auto daily = leadSubject<QXMissionDailySubject>()) daily->FlushSingle(packet);
}

void ProcessPacket_MissionDaily_FlushAward(TcpClient*, NetPacket_MissionDaily_Award& packet) {
    if (auto daily = leadSubject<QXMissionDailySubject>()) daily->FlushAward(packet);
}

// ---- Achievements

// The client has its own table of them.
void ProcessPacket_Achievement_GetData(TcpClient*, NetPacket_Achievement&) {}

void ProcessPacket_Achievement_Update(TcpClient*, NetPacket_AchievementUpdate& packet) {
    const AchievementProgress& news = packet.progress;
    if (auto achievements = leadSubject(&HeroParts::achievementSubject))
        achievements->UpdateProgress(news.type, news.nParameter, news.bParameter, news.strParameter);
}

void ProcessPacket_Achievement_SyncProgress(TcpClient*, NetPacket_AchievementProgress& packet) {
    if (auto achievements = leadSubject(&HeroParts::achievementSubject))
        achievements->SetProgressData(std::move(packet.progress));
}

void ProcessPacket_Achievement_AwardGift(TcpClient*, NetPacket_AchievementAwardGift& packet) {
    if (packet.result == packet.invalid) toast("无效的成就！");
    if (packet.result == packet.invalidId) toast("无效的成就ID！");
    if (packet.result == packet.takenBefore) toast("成就奖励已经领取过！");
    if (packet.result == packet.notCompleted) toast("成就未完成！");
    const auto achievements = leadSubject(&HeroParts::achievementSubject);
    if (!achievements) return;
    achievements->UpdateAchievementGiftFlag(packet.type, packet.giftFlags);
    screens<AchievementScreens>().giftAnswered(packet.type);
}

// ---- Stages

void ProcessPacket_SynchBattleSchedule(TcpClient*, NetPacket_IntInt& packet) {
    if (auto schedule = leadSubject<QXBattleSchedule>())
        schedule->SetSchedule(packet.value, BattleEvaluation(packet.value2));
}

void ProcessPacket_BattleAward(TcpClient*, NetPacket_BattleAward& packet) {
    if (packet.kind == packet.quickAttack) screens<HudScreens>().addQuickAttackAward(packet);
    if (packet.kind == packet.chest || packet.kind == packet.battle)
        screens<HudScreens>().openFightResultDialog(packet, packet.kind == packet.chest);
}

void ProcessPacket_Sweep(TcpClient*, NetPacket_Sweep& packet) {
    if (const auto schedule = leadSubject<QXBattleSchedule>()) schedule->OnSwept(1);
    tellOnItsPage(packet.found(), screens<SweepScreens>().sweptOnce, packet);
}

void ProcessPacket_SweepTen(TcpClient*, NetPacket_SweepTen& packet) {
    if (const auto schedule = leadSubject<QXBattleSchedule>()) schedule->OnSwept(10);
    tellOnItsPage(packet.found(), screens<SweepScreens>().sweptTenTimes, packet);
}

}  // namespace Tarnhold
