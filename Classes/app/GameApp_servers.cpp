// The list of servers, and the one that the player has chosen.
#include <algorithm>

#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/requests/connection.h"
#include "engine/director.h"

namespace Tarnhold {

// The scene asks again when it hears that the connection is up.
void GameApp::getServerList() {
    if (!svrlistClient.isConnected()) {
        connectToSvrlist();
        return;
    }
    Bytes frame = kAskForServers(0x20000, kClientVersion, platformWord()).frame();
    svrlistClient.SendBuffer(frame.data(), int(frame.size()));
}

// A remembered server stays the chosen one, even when the list has lost it.
void GameApp::updateServerList(unsigned defaultIndex) {
    if (!lastServer.name.IsEmpty()) {
        auto listed = std::ranges::find(serverList, lastServer.name, &ServerInfo::name);
        lastServer.flag = listed != serverList.end() ? listed->flag : 0;
    } else if (!serverList.empty()) {
        lastServer = serverList[defaultIndex < serverList.size() ? defaultIndex : 0];
    }
    if (auto* scene = dynamic_cast<ServerConnectionScene*>(engine::director().getRunningScene())) {
        scene->updateServerList();
    }
    updateLoginLayerState();
}

// Without a server to show, the login screen would ask again at once, and never stop.
void GameApp::updateLoginLayerState() {
    if (lastServer.name.IsEmpty()) return;
    auto* scene = dynamic_cast<LoginScene*>(engine::director().getRunningScene());
    if (scene && scene->loginLayer) scene->loginLayer->updateData();
}

// Of several servers with one name the last counts.
void GameApp::chooseServer(const XString& name) {
    if (name.IsEmpty()) return;
    for (const ServerInfo& server : serverList) {
        if (server.name != name) continue;
        lastServer = server;
        saveProfile();
        connectToServer(nullptr);
        SwitchTo_LoginScene(true);
    }
}

}  // namespace Tarnhold
