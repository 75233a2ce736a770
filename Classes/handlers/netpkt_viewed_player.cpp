// Another player's details come one message at a time, and each asks for the next: he himself, his buddies,
// his pets and subjects (in the handlers of those), and last what they all wear.
#include "Classes/handlers/netpkt_viewed_player.h"

#include <algorithm>

#include "Classes/att/hero_attribute.h"
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_playerunit.h"

namespace Tarnhold {

namespace {

stl::shared_ptr<QXPlayerUnit> viewedUnit() {
    return leadHero() ? leadHero()->viewedPlayer.unit : nullptr;
}

}  // namespace

void askOnAboutPlayer(const NetPacket& question) {
    if (!unansweredRequests().awaits(kViewPlayer.id)) sendUntilAnswered(question);
}

void ProcessPacket_SynchPlayer(TcpClient*, NetPacket_SynchPlayer& packet) {
    const auto viewer = leadHero();
    const auto player = QXPlayerUnit::make();
    if (!viewer || !player->Initialize(packet.unit, packet.name, packet.profession, packet.level)) return;
    *player->battleData = packet.stats;
    player->guildName = packet.guild;
    player->shownPetId = packet.displayValues[0];
    player->shownFashion = packet.displayValues[1];
    player->role->vipLevel = int(packet.roleValue);
    player->set_ShowName(packet.showName);

    const auto hero = QXHeroUnit::make();
    if (!hero->PrepareLoad(packet.profession)) return;
    hero->role->Name = packet.name;
    hero->role->showName = packet.showName;
    hero->role->level = int(packet.level);

    viewer->viewedPlayer = {player, hero, packet.combat};
    askOnAboutPlayer(kViewBuddy(0, packet.name));
}

void ProcessPacket_SynchBuddiesOfPlayer(TcpClient*, NetPacket_SynchBuddyOfPlayer& packet) {
    const auto player = viewedUnit();
    if (!player) return;
    if (packet.buddyId == 0) return askOnAboutPlayer(kViewPets(player->get_Name()));

    const BuddyAttribute& record = QXBuddyUnit::RecordOrUnknown(packet.buddyId);
    const bool known = std::ranges::any_of(
        player->buddies, [&](const auto& his) { return his->GetBuddyIdentify() == record.Guid; });
    if (const auto buddy = QXBuddyUnit::make(); !known && buddy->Initialize(&record, int(packet.level))) {
        *buddy->battleData = packet.stats;
        player->buddies.push_back(buddy);
    }
    askOnAboutPlayer(kViewBuddy(packet.index + 1, player->get_Name()));
}

void ProcessPacket_SynchItemOfPlayer(TcpClient*, NetPacket_SynchPlayersItems& packet) {
    const auto player = viewedUnit();
    if (!player || packet.unitIndex > std::ssize(player->buddies)) return;
    if (packet.unitIndex < 0) return screens<HudScreens>().openTargetDialog();

    QXEquipableUnit* wearer = player.get();
    if (packet.unitIndex > 0) wearer = player->buddies[size_t(packet.unitIndex) - 1].get();
    // A buddy works out his figures anew with each piece, but the server's are the ones to show.
    const BattleData stats = *wearer->battleData;
    for (const GoodsNetDefine& piece : packet.items) {
        const GoodsPtr goods = QXGoods::make(piece);
        if (goods) wearer->get_Wallet(WalletClassify::Equipment)->PlaceItem(piece.slot, goods);
    }
    *wearer->battleData = stats;
    askOnAboutPlayer(kViewEquipment(packet.unitIndex + 1, player->get_Name()));
}

}  // namespace Tarnhold
