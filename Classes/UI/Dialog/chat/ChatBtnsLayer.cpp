// The buttons on a chat line; their layout is ui_config_chat_btns.xml.
#include "Classes/UI/Dialog/chat/ChatBtnsLayer.h"

#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/app/GameApp.h"
#include "engine/actions.h"

namespace Tarnhold {

namespace {

constexpr int kFirstButtonTag = 13706, kButtons = 4;

}  // namespace

const CallbackTable<ChatBtnsLayer> ChatBtnsLayer::callbacks = {
    {"btnDetail", &ChatBtnsLayer::btnDetailCallback},
    {"btnChat", &ChatBtnsLayer::btnChatCallback},
    {"btnFriend", &ChatBtnsLayer::btnFriendCallback},
    {"btnPK", &ChatBtnsLayer::btnPKCallback},
};

void ChatBtnsLayer::setVisible(bool visible) {
    using namespace engine;
    CommonLayer::setVisible(visible);
    for (int i = 0; visible && i < kButtons; ++i) {
        Node* button = find(kFirstButtonTag + i);
        if (!button) continue;
        button->setVisible(false);
        button->setScale(1.5f);
        button->runAction(
            Sequence::create(Delay::create(0.05f * i), Show::create(), ScaleTo::create(0.2f, 1)));
    }
}

void ChatBtnsLayer::btnDetailCallback(engine::Object*) {
    viewPlayer(targetName);
}

void ChatBtnsLayer::btnChatCallback(engine::Object*) {
    if (gameApp().mainLayer) gameApp().mainLayer->openPrivateChatDialog(targetName);
}

void ChatBtnsLayer::btnFriendCallback(engine::Object*) {
    askForFriendship(targetName);
}

void ChatBtnsLayer::btnPKCallback(engine::Object*) {
    if (gameApp().mainLayer) gameApp().mainLayer->openPKApplyDialog(targetName);
}

}  // namespace Tarnhold
