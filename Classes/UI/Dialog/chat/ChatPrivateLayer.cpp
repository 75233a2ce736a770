// The private chat; its layout is ui_config_chat_private.xml.
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/rows/MsgUnitCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/chat/chat_rows.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/player_name.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

enum Tag {
    kPartnerTag = 13751,
    kTalkedListTag = 13760,
    kFieldTag = 13761,
    kListTag = 13762,
    kNothingSaidTag = 13763,
    kFirstTalkedTag = 13770,  // and five more
};

constexpr size_t kMostTalkedNames = 6;
constexpr engine::Rgb kPartnersColour{244, 233, 210};

}  // namespace

const CallbackTable<ChatPrivateLayer> ChatPrivateLayer::callbacks = {
    {"btnSent", &ChatPrivateLayer::btnSent},
    {"btnFriend", &ChatPrivateLayer::btnFriend},
    {"btnDetail", &ChatPrivateLayer::btnDetail},
    {"btnBlackList", &ChatPrivateLayer::btnBlackList},
    {"btnTalkedName", &ChatPrivateLayer::btnTalkedName},
    {"btnClose", &ChatPrivateLayer::btnClose},
};

bool ChatPrivateLayer::initAfterCreate() {
    findOrMake(list_, kListTag);
    field_ = find<CTextField>(kFieldTag);
    talkedList_ = find<CommonGrid>(kTalkedListTag);
    showTalkedNames();
    const auto hero = leadUnit();
    if (const auto chat = hero ? hero->chat->get_Chat(Chat_Private) : nullptr) {
        chatChanged_ = chat->event.subscribe([this, source = chat.get()](ChatEvent event, const auto&...) {
            if (event == ChatEvent::LineAdded) onChatChanged(source->lines.back());
        });
    }
    return true;
}

void ChatPrivateLayer::backKeyPressed() {
    gameApp().popTopmostUI(this);
}

// ---- The partner

void ChatPrivateLayer::setTargetName(XString name) {
    if (isSameName(name, partner_)) return;
    partner_ = name;
    partnersVip_ = 0;
    eraseByName(talkedNames_, name);
    talkedNames_.insert(talkedNames_.begin(), name);
    if (talkedNames_.size() > kMostTalkedNames) talkedNames_.pop_back();
    showTalkedNames();
    setPartText(this, kPartnerTag, name);
    updateContent();
    stopChatAnimate(name);
}

// A layout has a list for them, or six buttons.
void ChatPrivateLayer::showTalkedNames() {
    for (size_t i = 0; i < kMostTalkedNames; ++i) {
        const int button = kFirstTalkedTag + int(i);
        showPart(this, button, i < talkedNames_.size());
        if (i < talkedNames_.size()) setPartText(this, button, talkedNames_[i]);
    }
    if (!talkedList_) return;
    talkedList_->clear();
    for (int i = 0; i < std::ssize(talkedNames_); ++i) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<ChatPrivateListUnit>("chat_list_unit");
        if (!row) break;
        row->setString(talkedNames_[size_t(i)]);
        row->setListener(this, &ChatPrivateLayer::onListNameClicked);
        talkedList_->addUnit(row, i, i, false);
    }
    talkedList_->placeUnits(false);
}

void ChatPrivateLayer::onListNameClicked(engine::Node* row) {
    talkAgainWith(row->getTag());
}

void ChatPrivateLayer::btnTalkedName(engine::Object* button) {
    talkAgainWith(button->asNode()->getTag() - kFirstTalkedTag);
}

void ChatPrivateLayer::talkAgainWith(int index) {
    if (const XString* name = rowOrNothing(talkedNames_, index)) setTargetName(*name);
}

// ---- The talk

void ChatPrivateLayer::onChatChanged(const QXBaseChat::PrivateMsgUnit& line) {
    if (!isSameName(line.name, partner_)) return;
    if (!line.isSelf) partnersVip_ = line.vipLevel;
    updateContent();
}

void ChatPrivateLayer::updateContent() {
    list_->clear();
    const auto hero = leadUnit();
    if (!hero || !field_) return;
    const engine::TextStyle style = styleTypedIn(field_);
    for (auto& line : QXPrivateChat::history(*hero, partner_)) {
        line.vipLevel = partnersVip_;
        ChatLook look = lookOfChatLine(Chat_Private, line, style);
        if (!line.isSelf) look.colour = kPartnersColour;
        for (MsgUnitCtl* row : makeChatRows(look, style, list_->getViewSize().width))
            list_->addUnit(row, CommonPageScroll::kAppend, false, false);
    }
    list_->placePages(true, true, CommonPageScroll::kLastPage);
    showPart(this, kNothingSaidTag, list_->getUnitCounts() == 0);
}

void ChatPrivateLayer::btnSent(engine::Object*) {
    if (!field_ || partner_.IsEmpty()) return;
    if (isHeroToTheLetter(partner_)) return toast("不能与自己私聊");
    sayTypedLine(*field_, Chat_Private, partner_);
}

// ---- What else can be done with the partner

void ChatPrivateLayer::btnFriend(engine::Object*) {
    askForFriendship(partner_);
}

void ChatPrivateLayer::btnDetail(engine::Object*) {
    viewPlayer(partner_);
}

void ChatPrivateLayer::btnBlackList(engine::Object*) {
    sendRequest(kBlockPlayer(partner_));
}

}  // namespace Tarnhold
