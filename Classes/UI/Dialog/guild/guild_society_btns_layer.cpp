#include "Classes/UI/Dialog/guild/guild_society_btns_layer.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr int kPlateTag = 7000, kFirstButtonTag = 26051, kButtons = 4, kExpelTag = 26054;

}  // namespace

const CallbackTable<GuildSocietyBtnsLayer> GuildSocietyBtnsLayer::callbacks = {
    {"btnDetail", &GuildSocietyBtnsLayer::btnDetail},
    {"btnChat", &GuildSocietyBtnsLayer::btnChat},
    {"btnFriend", &GuildSocietyBtnsLayer::btnFriend},
    {"btnExpel", &GuildSocietyBtnsLayer::btnExpel},
};

bool GuildSocietyBtnsLayer::initAfterCreate() {
    if (const engine::Node* plate = find(kPlateTag)) fullWidth_ = plate->getContentSize().width;
    return true;
}

void GuildSocietyBtnsLayer::openOver(const engine::Node& row, const XString& name) {
    setVisible(false);
    if (name.IsEmpty()) return;
    if (isHeroHimself(name)) return toast("这是我自己");
    player_ = name;
    placeOver(*this, row);
    open();
}

void GuildSocietyBtnsLayer::setVisible(bool visible) {
    AnchoredPopup::setVisible(visible);
    if (visible) popInButtons(*this, kFirstButtonTag, kButtons);
}

// The plate is as wide as the buttons that it holds.
void GuildSocietyBtnsLayer::setExpelBtnVisible(bool visible) {
    engine::Node *plate = find(kPlateTag), *button = find(kExpelTag);
    if (!plate || !button) return;
    button->stopAllActions();  // it may be about to pop in
    button->setScale(1);
    button->setVisible(visible);
    const float width = fullWidth_ - (visible ? 0 : button->getContentSize().width);
    NodeUtil::resizeWithBackground(plate, {width, plate->getContentSize().height});
}

void GuildSocietyBtnsLayer::btnDetail(engine::Object*) {
    viewPlayer(player_);
}

void GuildSocietyBtnsLayer::btnChat(engine::Object*) {
    openPrivateChatDialog(player_);
}

void GuildSocietyBtnsLayer::btnFriend(engine::Object*) {
    askForFriendship(player_);
}

void GuildSocietyBtnsLayer::btnExpel(engine::Object*) {
    listener_(this);
    setVisible(false);
}

}  // namespace Tarnhold
