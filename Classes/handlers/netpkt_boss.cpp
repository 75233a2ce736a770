// The server's news of the world boss: the activity's course and the ranking by damage.
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/activity_glow.h"
#include "Classes/subject/qx_subject_globalboss.h"
#include "Classes/unit/qx_chat.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

using Boss = QXGlobalBossSubject;

constexpr int kMillisecondsToLeave = 15000;

// Null for a change that is not worth a word. The town asks for the status, and mostly hears that it is over.
const char* announcementOf(int status, int before) {
    switch (status) {
        case Boss::Preparing:
            return translate("世界BOSS活动准备开始，BOSS大人即将来袭");
        case Boss::Fighting:
        case Boss::StillFighting:
            return translate("世界BOSS活动开始了！");
        case Boss::Survived:
            return before == Boss::Fighting ? translate("世界BOSS活动结束,BOSS未被击退") : nullptr;
        case Boss::Beaten:
            return translate("世界BOSS活动已结束，BOSS被众人合力击退了");
        default:
            return nullptr;
    }
}

void setReviveReady(Boss& boss, bool ready) {
    boss.reviveReady = ready;
    if (ready) screens<WorldBossScreens>().reviveReady();
}

}  // namespace

void ProcessPacket_GlobalBossStart(TcpClient*, NetPacket_Int& packet) {
    const auto boss = leadSubject<Boss>();
    if (!boss) return;
    const char* announcement = announcementOf(packet.value, boss->status);
    boss->SetStatus(packet.value);
    boss->isInField() ? lightActivityButtons() : dimActivityButtonsIfIdle();
    if (!announcement) return;
    if (packet.value == Boss::Survived || packet.value == Boss::Beaten)
        screens<WorldBossScreens>().ended(kMillisecondsToLeave);
    if (auto hero = leadHero()) hero->Chat_receivedMoudleNewMsg(Chat_System, announcement, {}, {}, 0);
}

void ProcessPacket_GlobalBossInfo(TcpClient*, NetPacket_GlobalBoss_Info& packet) {
    const auto boss = leadSubject<Boss>();
    if (!boss) return;
    boss->FlushInfo(packet);
    setReviveReady(*boss, packet.freeRevive != 0);
    if (boss->status == Boss::Preparing) toast("战斗即将开始");
}

void ProcessPacket_GlobalBossRevive(TcpClient*, NetPacket_Null&) {
    if (auto boss = leadSubject<Boss>()) setReviveReady(*boss, true);
}

void ProcessPacket_GlobalBossCircle(TcpClient*, NetPacket_IntInt& packet) {
    if (auto boss = leadSubject<Boss>()) boss->FlushCircle(packet);
}

void ProcessPacket_GlobalBossAward(TcpClient*, NetPacket_GlobalBoss_Award&) {}

// ---- The ranking

void ProcessPacket_GlobalBossRankDamage(TcpClient*, NetPacket_GlobalBoss_RankDamage& packet) {
    if (auto boss = leadSubject<Boss>()) boss->OnRankDamageChanged(packet.rank, packet.damage, {});
}

void ProcessPacket_GlobalBossRankName(TcpClient*, NetPacket_GlobalBoss_RankName& packet) {
    if (auto boss = leadSubject<Boss>()) boss->OnRankDamageChanged(packet.rank, 0, packet.name);
}

void ProcessPacket_GlobalBossRankUnit(TcpClient*, NetPacket_GlobalBoss_RankUnit& packet) {
    if (auto boss = leadSubject<Boss>()) boss->SetUnitRank(packet);
}

void ProcessPacket_GlobalBossTopRankUp(TcpClient*, NetPacket_GlobalBoss_TopRankUp& packet) {
    if (auto boss = leadSubject<Boss>()) boss->SetTop10Up(packet.rank, packet.places);
}

void ProcessPacket_GlobalBossMyRankList(TcpClient*, NetPacket_GlobalBoss_MyRankList& packet) {
    if (auto boss = leadSubject<Boss>()) boss->SetMyRankList(packet);
}

void ProcessPacket_GlobalBossTopList(TcpClient*, NetPacket_GlobalBoss_TopList& packet) {
    if (auto boss = leadSubject<Boss>()) boss->SetTopList(packet);
}

}  // namespace Tarnhold
