// The server's news of the world boss: the activity's course, the fight and the ranking by damage.
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/battle_world_boss.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/save_data.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/activities/activity_glow.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/shells.h"
#include "Classes/world/game.h"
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

// Null outside of the fight against the boss.
stl::shared_ptr<BattleUnitsManager> bossFight() {
    const auto battle = game().get_Battle();
    return battle && battle->kind == BattleKind::worldBoss ? battle : nullptr;
}

stl::shared_ptr<QXBattleUnit> bossUnit(const stl::shared_ptr<BattleUnitsManager>& battle) {
    return battle ? battle->FindBattleUnit(1, BattleUnitsManager::kMonsters) : nullptr;
}

stl::shared_ptr<QXBattleUnit> fellowPlayer(int battleId) {
    const auto fight = bossFight();
    return fight ? fight->FindBattleUnit(unsigned(battleId), BattleUnitsManager::kPlayers) : nullptr;
}

// The hero need not wait for his revival any more.
void endFight(bool won) {
    const auto fight = bossFight();
    if (!fight) return;
    const auto hero = leadUnit();
    if (const auto controller = hero ? hero->battleManager : nullptr) controller->OnRevive();
    fight->set_DoorOpenOrClose(won, true);
}

void setReviveReady(Boss& boss, bool ready) {
    boss.reviveReady = ready;
    if (ready) screens<WorldBossScreens>().reviveReady();
}

}  // namespace

void ProcessPacket_GlobalBossStart(TcpClient*, NetPacket_Int& packet) {
    const auto boss = leadSubject<Boss>();
    if (!boss) return;
    const bool comesAgain = SaveData::comesAgain(SaveData::WorldBoss, packet.value == boss->status);
    const char* announcement = comesAgain ? nullptr : announcementOf(packet.value, boss->status);
    boss->SetStatus(packet.value);
    boss->isInField() ? lightActivityButtons() : dimActivityButtonsIfIdle();
    screens<GameActivityScreens>().everyDayChanged();
    if (!announcement) return;
    if (const auto unit = bossUnit(bossFight()); unit && boss->isInField()) unit->setVisible(true);
    if (packet.value == Boss::Survived || packet.value == Boss::Beaten) {
        endFight(packet.value == Boss::Beaten);
        screens<WorldBossScreens>().ended(kMillisecondsToLeave);
    }
    if (auto hero = leadUnit()) hero->chat->Chat_receivedMoudleNewMsg(Chat_System, announcement, {}, {}, 0);
}

void ProcessPacket_GlobalBossInfo(TcpClient*, NetPacket_GlobalBoss_Info& packet) {
    const auto boss = leadSubject<Boss>();
    if (!boss) return;
    boss->FlushInfo(packet);
    if (const auto unit = bossUnit(bossFight())) {
        auto& most = (*unit->battleData)[BattleDataExClassify::MaxLife];
        most = {int(packet.maxLife), int(packet.maxLife) >> 16};
        unit->SetLife(packet.life);
        unit->setVisible(boss->isInField());
    }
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

// ---- The fight

void ProcessPacket_GlobalBossLife(TcpClient*, NetPacket_Int& packet) {
    if (const auto boss = bossUnit(bossFight())) boss->SetLife(unsigned(packet.value));
}

void ProcessPacket_GlobalBossVisible(TcpClient*, NetPacket_Int& packet) {
    if (const auto boss = bossUnit(bossFight())) boss->setVisible(packet.value != 0);
}

// The others' blows are only numbers: the boss's life comes by itself.
void ProcessPacket_GlobalBossDamages(TcpClient*, NetPacket_GlobalBoss_Damages& packet) {
    const auto boss = bossUnit(bossFight());
    if (!boss) return;
    for (uint32_t damage : packet.damages) {
        const int hits = 1 + int(lrand48() % 9), ms = 200 + int(lrand48() % 800);
        boss->battlePresenter.ShowDamages(int(damage), 0, hits, ms, !boss->IsFaceLeft(), 0);
    }
}

void ProcessPacket_GlobalBoss_PlayerLeave(TcpClient*, NetPacket_Int& packet) {
    screens<BattleSceneScreens>().DelPlayer(unsigned(packet.value));
}

void ProcessPacket_GlobalBossOtherRevive(TcpClient*, NetPacket_Int& packet) {
    const auto player = fellowPlayer(packet.value);
    if (!player) return;
    player->SetLife(1);
    if (ActionShape* figure = player->GetActionShape()) figure->SetGray(false);
}

void ProcessPacket_GlobalBoss_Shell(TcpClient*, NetPacket_IntInt& packet) {
    const auto player = fellowPlayer(packet.value);
    if (!player) return;
    const auto count = unsigned(packet.value2);
    if (player == leadUnit()) {
        if (const auto boss = leadSubject<Boss>()) boss->SetShellCount(count);
        countShells(*player, count);
    }
    showShells(*player, count != 0);
}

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
