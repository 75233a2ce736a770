// What the servers say before there is a hero: their list, their version, and what became of the account.
#include "Classes/common/java_calls.h"
#include "Classes/common/login_progress.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

XString _to_version(int version) {
    return translateFormat("%d.%d.%d", version / 10000, version % 10000 / 100, version % 100);
}

// That is all that the login brings: the account has no hero yet.
void endLoginWithoutHero() {
    loginProgress().end();
    loginProgress().lacksHero = true;
}

}  // namespace

void ProcessPacket_ListServer(TcpClient*, NetPacket_ListGameServer& packet) {
    Game& app = game();
    // That server may close now, and the list must stay on the screen.
    app.svrlistClient.endsWithPeer = false;
    closeToast();
    if (packet.servers.empty()) return tellAndReturnToLogin("未获得有效的服务器列表", 3);
    app.serverList.clear();
    for (const auto& server : packet.servers) {
        if (server.channels.contains(app.platformWord()) || server.channels.contains(translate("all"))) {
            app.serverList.push_back({server.name, server.host, int(server.port), server.state});
        }
    }
    app.updateServerList(packet.defaultIndex);
    if (app.serverList.empty()) tellAndReturnToLogin("未获得有效的服务器列表", 3);
}

// Only the protocol must agree; the client version that the server wants is merely shown.
void ProcessPacket_VerifyVersion(TcpClient*, NetPacket_IntInt& packet) {
    if (packet.value2 == kClientVersion) return;
    game().gameClient.Close();
    const XString own = _to_version(kClientVersion);
    tellWith(translateFormat("当前 客户端版本 %s\n网络协议版本 %s\n需求 客户端版本: %s\n网络协议版本 %s",
                             own.c_str(), own.c_str(), _to_version(packet.value).c_str(),
                             _to_version(packet.value2).c_str()),
             translate("版本错误"));
}

void ProcessPacket_QueryAuthInfo(TcpClient*, NetPacket_StringString& packet) {
    game().PostAuthResult(packet.text, packet.text2);
}

void ProcessPacket_UpdateAuthToken(TcpClient*, NetPacket_StringString& packet) {
    UpdateToken(packet.text, packet.text2);
    game().authToken = packet.text;
}

void ProcessPacket_NewHero(TcpClient*, NetPacket_Null&) {
    endLoginWithoutHero();
    game().SwitchTo_RoleCreationScene();
}

void ProcessPacket_NewbieComic(TcpClient*, NetPacket_Null&) {
    endLoginWithoutHero();
    game().SwitchTo_NewbieComicScene();
}

void ProcessPacket_ReportBug(TcpClient*, NetPacket_String& packet) {
    if (!packet.text.IsEmpty()) ShowAppBBS(packet.text);
}

}  // namespace Tarnhold
