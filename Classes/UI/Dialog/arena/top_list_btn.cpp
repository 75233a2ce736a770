#include "Classes/UI/Dialog/arena/top_list_btn.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"

namespace Tarnhold {

const CallbackTable<TopListBtn> TopListBtn::callbacks = {
    {"btnInfo", &TopListBtn::btnInfo},
    {"btnChat", &TopListBtn::btnChat},
    {"btnAddFriend", &TopListBtn::btnAddFriend},
};

TopListBtn* TopListBtn::createHidden(engine::Node* dialog) {
    auto* buttons = UIXMLMgr::createLayerWithXmlByPath<TopListBtn>(kLayout, dialog);
    if (buttons) buttons->setVisible(false);
    return buttons;
}

void TopListBtn::show(const XString& player, const engine::Node& place) {
    constexpr int kButtonsTag = 101;
    player_ = player;
    if (engine::Node* buttons = find(kButtonsTag)) placeOver(*buttons, place);
    setVisible(true);
}

uint32_t TopListBtn::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    if (event & (engine::touch::kPress | engine::touch::kClick)) setVisible(false);
    return CommonLayer::qmOnNativeTouchEvent(point, event, touch);
}

void TopListBtn::btnInfo(engine::Object*) {
    viewPlayer(player_);
    setVisible(false);
}

void TopListBtn::btnChat(engine::Object*) {
    openPrivateChatDialog(player_);
    setVisible(false);
}

void TopListBtn::btnAddFriend(engine::Object*) {
    befriendPlayer(player_);
    setVisible(false);
}

}  // namespace Tarnhold
