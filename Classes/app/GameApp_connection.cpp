// The two connections: opening them, sending, and telling the running scene what has become of them.
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/login_progress.h"
#include "Classes/files/down_file_manager.h"
#include "Classes/handlers/dispatch.h"
#include "Classes/handlers/netpkt_ping.h"
#include "Classes/handlers/save_data.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/director.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

CommonScene* runningScene() {
    return dynamic_cast<CommonScene*>(engine::director().getRunningScene());
}

// That the old connection ends is no news to the player.
void replaceConnection(TcpClient& client, const XString& host, int port, const TcpClient::Event& onClose) {
    client.closeDelegate = nullptr;
    client.Connect(host, uint16_t(port));
    client.closeDelegate = onClose;
}

}  // namespace

void GameApp::listenToConnections() {
    gameClient.connectDelegate = {this, &GameApp::onNewClientConnect};
    gameClient.closeDelegate = {this, &GameApp::onCloseClientConnect};
    gameClient.receiveDelegate = dispatchGameMessage;
    svrlistClient.connectDelegate = {this, &GameApp::onNewSvrlistConnect};
    svrlistClient.closeDelegate = {this, &GameApp::onCloseSvrlistConnect};
    svrlistClient.receiveDelegate = dispatchServerListMessage;
}

// ---- The server of the list of servers

bool GameApp::connectToSvrlist() {
    svrlistClient.endsWithPeer = true;  // until the list has come
    replaceConnection(svrlistClient, configDoc.FindAttribValueEx("svrlist_net/address"),
                      atoi(configDoc.FindAttribValueEx("svrlist_net/port")),
                      {this, &GameApp::onCloseSvrlistConnect});
    return true;
}

void GameApp::onNewSvrlistConnect(TcpClient*, void*, int connected) {
    TipInfoLayer::closeTip();
    if (CommonScene* scene = runningScene()) {
        scene->onNetEvent(CommonScene::kServerListLink,
                          connected ? CommonScene::kConnected : CommonScene::kConnectFailed);
    }
}

void GameApp::onCloseSvrlistConnect(TcpClient*, void*, int wasConnected) {
    TipInfoLayer::closeTip();
    CommonScene* scene = runningScene();
    if (wasConnected && scene) scene->onNetEvent(CommonScene::kServerListLink, CommonScene::kClosed);
}

// ---- The game server

bool GameApp::connectToServer(const Tovic::Delegate<void()>& onceConnected) {
    loginProgress().end();  // its answers would come over the old connection
    initializeGlobalAtt();
    if (lastServer.host.IsEmpty()) {
        TipInfoLayer::create(translate("无法获得服务器信息"), 3, false);
        return false;
    }
    logLine("%s",
            translateFormat("connect server at %s : %d", lastServer.host.c_str(), lastServer.port).c_str());
    replaceConnection(gameClient, lastServer.host, lastServer.port, {this, &GameApp::onCloseClientConnect});
    unansweredRequests().connectionLost();
    LoginFlowPendingAction = onceConnected;
    return true;
}

// It is the scene that runs the pending action, if it still wants it.
void GameApp::onNewClientConnect(TcpClient*, void*, int connected) {
    loginProgress().end();  // until the pending action sends the login
    if (connected) {
        logLine("%s", translate("connect server succeeded!"));
        autoReconnect = false;
        // Their list was cut short with the line, and comes again.
        for (const auto& pet : std::exchange(SaveData::listedPets, {})) {
            if (leadHero) std::erase(leadHero->pets->all, pet);
        }
        const auto membership = leadSubject(&HeroParts::guildSubject);
        if (membership && membership->HasGuild()) membership->guild->outdateMembers();
        leadHero ? SaveData::mayComeAgain.set() : SaveData::mayComeAgain.reset();
        InstallPingServerScheduler();
        netSend(kVerifyVersion(kClientVersion, kClientVersion, configDoc.FindAttribValue("language")));
    }
    TipInfoLayer::closeTip();
    // The login screen may still be on its way in, with a login that waits for the line.
    auto* scene = dynamic_cast<CommonScene*>(engine::director().getTopScene());
    if (scene && connected) {
        logLine("===============onNewClientConnect ok========================");
        scene->onNetEvent(CommonScene::kGameLink, CommonScene::kConnected);
    } else if (scene) {
        CheckAutoReconnect();
        scene->onNetEvent(CommonScene::kGameLink, CommonScene::kConnectFailed);
    }
    LoginFlowPendingAction = nullptr;
}

void GameApp::onCloseClientConnect(TcpClient*, void*, int wasConnected) {
    logLine("%s", translate("connect server closed!"));
    const bool lacksSubjects = mainScene && loginProgress().step() == LoginProgress::Step::loadingHero;
    loginProgress().end();
    downFileManager->ConnectionClosed();
    unansweredRequests().connectionLost();
    UninstallPingServerScheduler();
    TipInfoLayer::closeTip();
    CommonScene* scene = runningScene();
    if (!wasConnected || !scene) return;
    if (lacksSubjects) {  // another login was cut short, and only a new one brings them
        SwitchTo_LoginScene(false);
        return void(TipInfoLayer::create(translate("与游戏服务器的连接已断开")));
    }
    CheckAutoReconnect();
    scene->onNetEvent(CommonScene::kGameLink, CommonScene::kClosed);
}

void GameApp::netSend(const NetPacket& packet) {
    if (!gameClient.isConnected()) return;
    Ping_ClientMsgSend();
    if (packet.id == NetPacket_Ping().id) unansweredRequests().pingSent();
    Bytes frame = packet.frame();
    gameClient.SendBuffer(frame.data(), int(frame.size()));
}

void GameApp::OnServerMsgReturn() {
    loginProgress().heard();
    Ping_ServerMsgReturn();
    if (const auto battle = get_Battle()) battle->keepLives();
}

// The game never tries again by itself: the scene asks the player.
bool GameApp::CheckAutoReconnect() {
    autoReconnect = false;
    logLine("===============Reconnect failed========================");
    return false;
}

void GameApp::DoReconnect() {
    if (autoReconnect && gameClient.state() == TcpClient::State::closed) gameClient.Reconnect();
}

}  // namespace Tarnhold
