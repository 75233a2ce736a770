// The buttons on a chat line; their layout is ui_config_chat_btns.xml.
#include "Classes/UI/Dialog/chat/ChatBtnsLayer.h"

#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"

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
    CommonLayer::setVisible(visible);
    if (visible) popInButtons(*this, kFirstButtonTag, kButtons);
}

void ChatBtnsLayer::btnDetailCallback(engine::Object*) {
    viewPlayer(targetName);
}

void ChatBtnsLayer::btnChatCallback(engine::Object*) {
    openPrivateChatDialog(targetName);
}

void ChatBtnsLayer::btnFriendCallback(engine::Object*) {
    askForFriendship(targetName);
}

void ChatBtnsLayer::btnPKCallback(engine::Object*) {
    openPKApplyDialog(targetName);
}

}  // namespace Tarnhold
