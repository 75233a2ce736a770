// The chat dialog's channels, and the line that the player types; its layout is ui_config_chat.xml.
#include "Classes/UI/Dialog/chat/ChatLayer.h"

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/RecordButton.h"
#include "Classes/UI/Dialog/chat/chat_rows.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/toast.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag { kCloseTag = 13701, kSendTag, kFieldTag, kListTag, kTabsTag = 13706, kPrivatePanelTag = 13708 };

constexpr int kWorldChatLevel = 10;

}  // namespace

const CallbackTable<ChatLayer> ChatLayer::callbacks = {
    {"btnCallback", &ChatLayer::btnCallback},
    {"worldCallback", &ChatLayer::tabCallback<Chat_World>},
    {"privateCallback", &ChatLayer::tabCallback<Chat_Private>},
    {"gangCallback", &ChatLayer::tabCallback<Chat_Guild>},
    {"systemCallback", &ChatLayer::tabCallback<Chat_System>},
};

// A layout may leave out all but the list.
bool ChatLayer::initAfterCreate() {
    if (!need(list_, kListTag)) return false;
    tabs_ = find<CTabControlButton>(kTabsTag);
    field_ = find<CTextField>(kFieldTag);
    sendButton_ = find(kSendTag);
    privatePanel_ = find(kPrivatePanelTag);
    initVoice();
    showChannelControls();

    subscriptions_.listen(list_->pageEvent, [this](CommonPageScroll*, int page) {
        if (page == CommonPageScroll::kTouched) closeNameButtons();
    });
    const auto hero = leadHero();
    for (int channel = 0; const auto chat = hero ? hero->chat->get_Chat(channel) : nullptr; ++channel) {
        subscriptions_.listen(chat->event, [this, source = chat.get()](ChatEvent event, const auto&...) {
            onChatChanged(event, *source);
        });
    }
    return true;
}

void ChatLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!list_) return;
    if (!visible) {
        StopRecord(false);
        return closeNameButtons();
    }
    CLeadInfoLayer::Close(nullptr);  // the guide would lie over the lines, and point at a hidden button
    showChannelControls();           // he may have joined or left a guild
    if (listIsStale_) updateContentShow();
}

void ChatLayer::backKeyPressed() {
    gameApp().popTopmostUI(this);
}

void ChatLayer::setChannel(ChatType channel) {
    if (tabs_) tabs_->activateBtn(channel, true);
}

template <ChatType channel>
void ChatLayer::tabCallback(engine::Object*) {
    changeChannel(channel);
    if (channel == Chat_Private) stopChatAnimate({});
}

void ChatLayer::changeChannel(ChatType channel) {
    StopRecord(true);  // he has spoken to those whom he saw
    channel_ = channel;
    if (field_) field_->setString("");
    updateContentShow();
    showChannelControls();
}

void ChatLayer::showChannelControls() {
    auto show = [](engine::Node* control, bool shown) {
        if (control) control->setVisible(shown);
    };
    const auto guild = leadSubject(&HeroParts::guildSubject);
    const bool isWorld = channel_ == Chat_World, isGuild = channel_ == Chat_Guild;
    show(field_, isWorld || isGuild);
    show(sendButton_, isWorld || isGuild);
    show(recordButton_, isWorld || (isGuild && guild && guild->HasGuild()));
    show(privatePanel_, channel_ == Chat_Private);
}

void ChatLayer::btnCallback(engine::Object* sender) {
    const engine::Node* button = sender ? sender->asNode() : nullptr;
    if (button && button->getTag() == kCloseTag) backKeyPressed();
    if (button && button->getTag() == kSendTag) sendTypedLine();
}

void ChatLayer::sendTypedLine() {
    const auto hero = leadHero();
    if (!hero || !field_) return;
    if (channel_ == Chat_World && hero->get_Level() < kWorldChatLevel)
        return toast("10级以上开启世界聊天频道");
    sayTypedLine(*field_, channel_);
}

}  // namespace Tarnhold
