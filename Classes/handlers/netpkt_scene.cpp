// The way into a town, and who else is there.
#include "Classes/common/login_progress.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/unit/hero/kept_payments.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/town_screens.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

// Where the server wants the hero, and whom.
NetPacket_EnterScene awaitedTown;
stl::weak_ptr<HeroParts> awaitedHero;

}  // namespace

void ProcessPacket_EnterScene(TcpClient*, NetPacket_EnterScene& packet) {
    loginProgress().end();
    awaitedTown = packet;
    awaitedHero = leadHero();
    const auto enter = [pack = packet.pack](const XString&, bool present) {
        // A pack takes its time. Meanwhile the server may have named another town, or a second login begun,
        // which ends with a town of its own.
        if (awaitedTown.pack != pack || awaitedHero.lock() != leadHero()) return;
        // If the connection was lost, a new town could ask for nothing that it has to show.
        const bool isLost = !game().getTownNode() && !game().gameClient.isConnected();
        if (present && !isLost) return game().SwitchTo_GameMainScene(awaitedTown, true);
        game().SwitchTo_LoginScene(false);
        if (isLost) toast("与游戏服务器的连接已断开");
    };
    if (game().CheckAndDownloadAssemble(packet.pack, enter) || game().isAskingToDownload()) return;
    // For the server he is there already. But the pack is still on its way, and its dialog, which would have
    // led him there, has gone with its scene.
    game().SwitchTo_LoginScene(false);
    toast("数据包正在下载，请稍后再试");
}

// Units come page by page, until the server names a negative one.
void ProcessPacket_QueryAllUnit(TcpClient*, NetPacket_Int& packet) {
    if (packet.value >= 0) return game().netSend(kAskForUnits(int32_t(packet.value + 1u)));
    screens<TownScreens>().allUnitsAnnounced();
    releasePayments();
}

void ProcessPacket_LoadPlayer(TcpClient*, NetPacket_LoadPlayer& packet) {
    game().CreatePlayer(packet);
}

void ProcessPacket_LoadPopulace(TcpClient*, NetPacket_LoadPopulace& packet) {
    game().CreatePopulace(packet);
}

void ProcessPacket_DeleteUnit(TcpClient*, NetPacket_Int& packet) {
    game().DeletePlayer(unsigned(packet.value));
}

}  // namespace Tarnhold
