// The login screen, the list of servers and the story's opening.
#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "Classes/UI/Dialog/Message/TipInfoLayer.h"
#include "Classes/UI/Dialog/Newbie/NewbieScenes.h"
#include "Classes/UI/Dialog/SceneLogin/LoginScene.h"
#include "Classes/UI/Dialog/SceneServerConnection/ServerConnectionScene.h"
#include "Classes/interim/screens.h"
#include "engine/director.h"
#include "engine/scroll_view.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

using namespace interim;

namespace {

constexpr int kServerNameTag = 1113, kEnterTag = 1004;
constexpr Size kList{504, 336}, kRow{504, 56};

void offerServerList() {
    MessageLayer* box = MessageLayer::create(translate("连接游戏服务器失败。\n确保您的网络连接有效，或者是您"
                                                       "上次进入的服务器已关闭\n需要重新选择服务器吗？"),
                                             MessageLayer::kBothButtons);
    if (!box) return;
    box->setBtnText(1, translate("选择服务器"), 30)->setBtnText(2, translate("取 消"));
    box->setMessageCallback([](unsigned answer) {
        if (answer & MessageLayer::kButton1) gameApp().SwitchTo_ServerSelectScene(false);
    });
}

// In place of comic and first fight, which both lead to the making of a hero.
bool addPrologue(Node* scene) {
    addScenery(scene);
    engine::Layer* panel = addPanel(addEntryLayer(scene), translate("序章"), {600, 240});
    addParagraph(panel, translate("序章尚未开放"), {300, 140}, 544);
    addButton(panel, "button_main", {300, 56}, {192, 56}, translate("继续"),
              onClick([] { gameApp().SwitchTo_RoleCreationScene(); }));
    return true;
}

}  // namespace

// ---- what the entry screens share

Node* interim::addEntryLayer(Node* scene) {
    struct EntryLayer : CommonLayer {
        void backKeyPressed() override { gameApp().SwitchTo_LoginScene(false); }
    };
    auto* layer = make<EntryLayer>();
    layer->reportKeys(true);
    scene->addChild(layer);
    return layer;
}

void interim::tellAndLeave(const char* text) {
    MessageLayer* box = MessageLayer::create(text);
    if (!box) return;
    box->setBtnText(1, translate("返回登录"), 5);
    box->setMessageCallback([](unsigned) { gameApp().SwitchTo_LoginScene(false); });
}

// ---- login

bool LoginScene::init() {
    addScenery(this);
    loginLayer = make<CLoginLayer>();
    addChild(loginLayer);
    return true;
}

void LoginScene::onNetEvent(int link, int event) {
    GameApp& app = gameApp();
    if (link == kServerListLink) {
        if (event != kConnected) return;
        TipInfoLayer::create(translate("正在获取服务器列表"), 20);
        return app.getServerList();
    }
    const auto parked = std::exchange(app.LoginFlowPendingAction, nullptr);
    if (event == kConnected && parked) parked();
    if (event == kConnectFailed) offerServerList();
    if (event == kClosed) TipInfoLayer::create(translate("与游戏服务器的连接已断开"), 20);
}

bool CLoginLayer::init() {
    reportKeys(true);
    addGameTitle(this);
    addPart(this, "plate", {440, 176, 400, 72});
    addText(this, translate("无"), {468, 212}, Horizontal::left, {21, colour::gold, true})
        ->setTag(kServerNameTag);
    addButton(this, "button_second", {748, 212}, {160, 48}, translate("选择服务器"),
              onClick([] { gameApp().SwitchTo_ServerSelectScene(false); }));
    auto enter = [] {
        gameApp().WriteOperateLog(2, 0, 0);
        gameApp().quickLoginGameServer();
    };
    addButton(this, "button_main", {640, 116}, {280, 68}, translate("进入游戏"), onClick(enter), kEnterTag);
    addText(this, translateFormat("当前版本: %d.%d.%d", 1, 0, 6),
            {seenArea().right() - kEdge, seenArea().y + 28}, Horizontal::right,
            {17, colour::paper, false, true});
    return true;
}

void CLoginLayer::onEnter() {
    CommonLayer::onEnter();
    updateData();
    gameApp().PlayMusic(gameApp().configDoc.FindAttribValueEx("LoginScene/Music"), true);
}

void CLoginLayer::updateData() {
    const XString& name = gameApp().lastServer.name;
    if (name.IsEmpty()) return void(gameApp().connectToSvrlist());
    setTextWithin(static_cast<TextLabel*>(getChildByTag(kServerNameTag)), name, 188);
}

void CLoginLayer::backKeyPressed() {
    director().requestEnd();
}

// ---- the list of servers

bool ServerConnectionScene::init() {
    addScenery(this);
    engine::Layer* panel = addPanel(addEntryLayer(this), translate("选择服务器"), {560, 440},
                                    onClick([] { gameApp().SwitchTo_LoginScene(false); }));
    list_ = ScrollView::create(kList);
    list_->setDirection(ScrollView::Direction::vertical);
    list_->setPosition({28, 28});
    panel->addChild(list_);
    return true;
}

void ServerConnectionScene::onEnter() {
    CommonScene::onEnter();
    gameApp().connectToSvrlist();
}

void ServerConnectionScene::onNetEvent(int link, int event) {
    if (link != kServerListLink) return;
    if (event == kConnected) gameApp().getServerList();
    if (event == kConnectFailed) tellAndLeave(translate("连接游戏服务器失败。\n确保您的网络连接有效。"));
    if (event == kClosed) tellAndLeave(translate("与游戏服务器的连接已断开"));
}

// The remembered one is green.
void ServerConnectionScene::updateServerList() {
    const auto& servers = gameApp().serverList;
    float top = std::max(kList.height, float(servers.size()) * (kRow.height + 8));
    list_->getContainer()->removeAllChildren();
    list_->setContentSize({kList.width, top});
    list_->setContentOffset({0, kList.height - top});
    for (const GameApp::ServerInfo& server : servers) {
        addButton(list_->getContainer(),
                  server.name == gameApp().lastServer.name ? "button_second" : "button_quiet",
                  {kRow.width / 2, top - kRow.height / 2}, kRow, server.name,
                  onClick([name = server.name] { gameApp().chooseServer(name); }));
        top -= kRow.height + 8;
    }
}

// ---- the opening

bool NewbieComicScene::init() {
    return addPrologue(this);
}

bool NewbieFightScene::init() {
    return addPrologue(this);
}

}  // namespace Tarnhold
