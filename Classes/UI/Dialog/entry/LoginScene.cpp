// The login screen's part in the two connections.
#include "Classes/UI/Dialog/entry/LoginScene.h"

#include "Classes/UI/Dialog/entry/way_in.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/toast.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool LoginScene::init() {
    loginLayer = createOnWayIn<CLoginLayer>(kLayout, this);
    if (loginLayer) loginLayer->reportKeys(true);
    return loginLayer != nullptr;
}

void LoginScene::onNetEvent(int link, int event) {
    constexpr unsigned kToastSeconds = 20;
    if (link == kServerListLink && event == kConnected) {
        toast("正在获取服务器列表", kToastSeconds);
        gameApp().getServerList();
    }
    if (link != kGameLink) return;

    const auto parked = std::exchange(gameApp().LoginFlowPendingAction, nullptr);
    if (event < kConnected) return offerServerList();
    if (event > kConnected) return toast("与游戏服务器的连接已断开", kToastSeconds);
    if (parked) parked();
}

void LoginScene::offerServerList() {
    MessageLayer* box = MessageLayer::create(translate("连接游戏服务器失败。\n确保您的网络连接有效，或者是您"
                                                       "上次进入的服务器已关闭\n需要重新选择服务器吗？"),
                                             MessageLayer::kBothButtons);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("选择服务器"), 30)
        ->setBtnText(MessageLayer::kButton2, translate("取 消"))
        ->setMessageCallback(&onGotoSelectServerCallback);
}

void LoginScene::onGotoSelectServerCallback(unsigned answer) {
    if (answer & MessageLayer::kButton1) gameApp().SwitchTo_ServerSelectScene(false);
}

}  // namespace Tarnhold
