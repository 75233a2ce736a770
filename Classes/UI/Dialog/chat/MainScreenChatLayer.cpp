// The chat box of the HUD; its layout is ui_config_chat_mainscreen.xml.
#include "Classes/UI/Dialog/chat/MainScreenChatLayer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr int kGridTag = 13791;
constexpr float kSecondsUntilALineLeaves = 30;

}  // namespace

bool MainScreenChatLayer::initAfterCreate() {
    if (!need(grid_, kGridTag)) return false;
    for (int row = 0; row < grid_->getShape().rows; ++row) {
        auto* label = UIXMLMgr::createNodeFromCommonCtlName<CTTFLabel>("chat_label");
        if (!label) return false;
        Sprite* badge = Sprite::create();
        badge->setAnchorPoint({});
        label->addChild(badge, ChatLook::kBadgeZ, ChatLook::kBadgeTag);
        label->setVisible(false);
        grid_->addUnit(label, row, row, false);
        rows_.push_back({label, badge});
    }
    grid_->placeUnits(false);

    const auto hero = leadHero();
    for (int channel = 0; const auto chat = hero ? hero->chat->get_Chat(channel) : nullptr; ++channel) {
        subscriptions_.push_back(
            chat->event.subscribe([this, source = chat.get()](ChatEvent event, const auto&...) {
                if (event == ChatEvent::LineAdded) addMsg(source->type, source->lines.back());
            }));
    }
    return true;
}

void MainScreenChatLayer::addMsg(ChatType channel, const QXBaseChat::PrivateMsgUnit& line) {
    if (rowsInUse_ == rows_.size()) dropOldest();
    const Row& row = rows_[rowsInUse_++];
    const TextStyle& style = row.label->getStyle();
    ChatLook look = lookOfChatLine(channel, line, style);
    if (line.isVoice) look.text = translateFormat("%s [语音]", look.text.c_str());
    look.text = fitText(look.text, style.font, style.size, grid_->getContentSize().width).head;
    row.show(look);
    restartWait();
}

void MainScreenChatLayer::onMsgDisappeared() {
    dropOldest();
    if (rowsInUse_ > 0) restartWait();
}

void MainScreenChatLayer::dropOldest() {
    --rowsInUse_;
    for (size_t row = 0; row < rowsInUse_; ++row)
        rows_[row].show(rows_[row + 1].look());
    rows_[rowsInUse_].label->setVisible(false);
}

void MainScreenChatLayer::restartWait() {
    grid_->stopAllActions();
    grid_->runAction(Sequence::create(Delay::create(kSecondsUntilALineLeaves),
                                      Call::create(this, &MainScreenChatLayer::onMsgDisappeared)));
}

void MainScreenChatLayer::Row::show(const ChatLook& look) const {
    label->setString(look.text);
    label->setColor(look.colour);
    label->setVisible(true);
    badge->setTexture(look.badge);
    badge->setVisible(look.badge != nullptr);
    badge->setPosition({look.badgeX, 0});
}

ChatLook MainScreenChatLayer::Row::look() const {
    return {label->getString(), label->getColor(), badge->getTexture(), badge->getPosition().x};
}

}  // namespace Tarnhold
