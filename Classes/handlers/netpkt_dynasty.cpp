// The server's news of the dynasty war.
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/dynasty_screens.h"
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/handlers.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/activities/activity_glow.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

const char* announcementOf(int stage) {
    switch (stage) {
        case kWarIsPrepared:
            return translate("朝代大战已经准备完毕，请大家踊跃报名！");
        case kWarRuns:
            return translate("朝代大战活动开始了！");
        case kWarIsOver:
            return translate("朝代大战活动结束了！");
        default:
            return nullptr;
    }
}

// The dialog keeps what the server tells, from the first news on.
DynastyScreens& dialog() {
    screens<HudScreens>().prepareDynastyFightDialog();
    return screens<DynastyScreens>();
}

}  // namespace

void ProcessPacket_DynastyFightStart(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    lightActivityButtons(packet.value != kWarIsOver);
    const bool isKnown = std::exchange(game().dynastyFightState, packet.value) == packet.value;
    screens<GameActivityScreens>().everyDayChanged();
    if (SaveData::comesAgain(SaveData::DynastyWar, isKnown)) return;
    if (const char* text = announcementOf(packet.value))
        hero->chat->Chat_receivedMoudleNewMsg(Chat_System, text, {}, {}, 0);
}

// ---- For the dialog

void ProcessPacket_DynastyOpenDialog(TcpClient*, NetPacket_Null&) {
    screens<HudScreens>().openDynastyFightDialog();
}

void ProcessPacket_DynastyLeave(TcpClient*, NetPacket_Null&) {
    screens<DynastyScreens>().left();
}

void ProcessPacket_DynastyFightRankList(TcpClient*, NetPacket_Dynasty_RankList& packet) {
    dialog().best(packet);
}

void ProcessPacket_DynastyFightTotalPoint(TcpClient*, NetPacket_IntInt& packet) {
    dialog().totals(packet.value, packet.value2);
}

void ProcessPacket_DynastySelFightInfo(TcpClient*, NetPacket_SelfInfo& packet) {
    dialog().ownRecord(packet);
}

void ProcessPacket_DynastyStrMessage(TcpClient*, NetPacket_IntString& packet) {
    dialog().report(packet.value, packet.text);
}

void ProcessPacket_DynastyReadyTime(TcpClient*, NetPacket_Int& packet) {
    dialog().untilFight(packet.value);
}

void ProcessPacket_DynastyTotalReadyTime(TcpClient*, NetPacket_Int& packet) {
    dialog().untilStart(packet.value);
}

void ProcessPacket_DynastyEndTime(TcpClient*, NetPacket_Int& packet) {
    dialog().untilEnd(packet.value);
}

// ---- For a battle

void ProcessPacket_DynastyUpdataBuff(TcpClient*, NetPacket_Enter_Dynasty_UpdataBuff& packet) {
    if (const auto battle = game().get_Battle()) battle->UpdataBuff(packet);
    const auto hero = leadHero();
    if (!hero || !game().getBattleNode()) return;
    hero->unit().life = int(packet.life);
    screens<BattleHudScreens>().updateHeroHp();
}

}  // namespace Tarnhold
