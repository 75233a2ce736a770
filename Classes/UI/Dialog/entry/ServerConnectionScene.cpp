#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/rows/ServerListUnitCtl.h"
#include "Classes/UI/Dialog/entry/way_in.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kRememberedTag = 7010, kListTag = 7050;

const char* doingOfList() {
    const TcpClient& server = gameApp().svrlistClient;
    const bool awaited = server.endsWithPeer && server.state() != TcpClient::State::closed;
    return awaited ? "正在获取服务器列表" : nullptr;
}

}  // namespace

bool ServerConnectionScene::init() {
    layer_ = createOnWayIn<ServerConnectionLayer>("ui/config/ui_config_server_connection.xml", this);
    if (!layer_) logLine("ServerConnectionScene::init() failed: failed to create ServerConnectionLayer");
    return layer_ != nullptr;
}

void ServerConnectionScene::onNetEvent(int link, int event) {
    if (link != kServerListLink) return;
    if (event < kConnected) return tellAndReturnToLogin("连接游戏服务器失败。\n确保您的网络连接有效。");
    if (event > kConnected) return tellAndReturnToLogin("与游戏服务器的连接已断开");
    gameApp().getServerList();
}

const CallbackTable<ServerConnectionLayer> ServerConnectionLayer::callbacks = {
    {"btnBack", &ServerConnectionLayer::btnBackCallback},
};

bool ServerConnectionLayer::initAfterCreate() {
    reportKeys(true);
    list_ = find<CommonPageScroll>(kListTag);
    if (list_) WaitingNote::attach(*this, *list_, doingOfList);
    remembered_ = find<ServerListUnitCtl>(kRememberedTag);
    if (!remembered_)
        logLine("ServerConnectionLayer::initAfterCreate faild : cannot find btn by tag[%d]", kRememberedTag);
    return true;
}

void ServerConnectionLayer::onEnter() {
    CommonLayer::onEnter();
    gameApp().connectToSvrlist();
    showRememberedServer();
}

// Who opens the list while he logs in has his town load over it, under a page that lets the key through.
void ServerConnectionLayer::backKeyPressed() {
    if (!LoadingLayer::isShown()) gameApp().SwitchTo_LoginScene(false);
}

void ServerConnectionLayer::updateServerList() {
    if (!list_) return;
    list_->clear();
    if (remembered_) remembered_->setVisible(false);
    const auto& servers = gameApp().serverList;
    if (servers.empty()) return;

    showRememberedServer();
    for (size_t index = 0; index < servers.size(); ++index) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<ServerListUnitCtl>("server_select_unit");
        if (!row) continue;
        row->setData(servers[index].name, servers[index].flag);
        list_->addUnit(row, int(index), false, false);
    }
    list_->placePages(true, false, 0);
}

void ServerConnectionLayer::showRememberedServer() {
    if (!remembered_) return;
    remembered_->setData(gameApp().lastServer.name, gameApp().lastServer.flag);
    remembered_->setVisible(true);
}

}  // namespace Tarnhold
