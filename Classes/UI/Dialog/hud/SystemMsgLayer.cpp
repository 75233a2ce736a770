// The notice strips; their layouts are ui_config_chat_system.xml and ui_config_chat_system_module.xml.
#include "Classes/UI/Dialog/hud/SystemMsgLayer.h"

#include "Classes/UI/Controller/controls/CRollLabel.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Dialog/chat/chat_look.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr int kBackgroundTag = 4700, kMarqueeTag = 4701, kNoticeTag = 13801;
constexpr size_t kMostWaitingLines = 50, kMostWaitingNotices = 20;

// Hands the strip the text of each such event of the system channel.
Tovic::Subscription feed(auto* strip, ChatEvent wanted) {
    const auto hero = leadHero();
    const auto chat = hero ? hero->chat->get_Chat(Chat_System) : nullptr;
    if (!chat) return {};
    return chat->event.subscribe([=](ChatEvent event, ChatType, int, const XString& text, const auto&...) {
        if (event == wanted) strip->addMsg(text);
    });
}

void enqueue(std::deque<XString>& waiting, const XString& text, size_t most) {
    if (waiting.size() >= most) waiting.pop_front();
    waiting.push_back(text);
}

}  // namespace

// ---- The system's lines

bool SystemMsgLayer::initAfterCreate() {
    if (!need(marquee_, kMarqueeTag)) return false;
    marquee_->setAnchorPoint({0.5f, 0.5f});
    background_ = find(kBackgroundTag);
    subscription_ = feed(this, ChatEvent::LineAdded);
    schedule(&SystemMsgLayer::update, 0.5f);
    return true;
}

void SystemMsgLayer::addMsg(const XString& text) {
    enqueue(waiting_, asOneLine(text), kMostWaitingLines);
    CheckShowNextMsg();
}

void SystemMsgLayer::CheckShowNextMsg() {
    if (marquee_->isVisible()) return;  // it hides when its text has passed
    if (background_) background_->setVisible(!waiting_.empty());
    if (waiting_.empty()) return;
    marquee_->setString(waiting_.front());
    waiting_.pop_front();
}

// ---- The features' notices

bool SystemModuleMsgLayer::initAfterCreate() {
    if (!need(notice_, kNoticeTag)) return false;
    notice_->setVisible(false);
    subscription_ = feed(this, ChatEvent::ModuleNotice);
    return true;
}

void SystemModuleMsgLayer::addMsg(const XString& text) {
    enqueue(waiting_, text, kMostWaitingNotices);
    CheckShowNextMsg();
}

void SystemModuleMsgLayer::CheckShowNextMsg() {
    if (notice_->isVisible()) return;
    if (systemStrip) systemStrip->setVisible(waiting_.empty());
    if (waiting_.empty()) return;
    ShowMsg(waiting_.front());
    waiting_.pop_front();
}

void SystemModuleMsgLayer::ShowMsg(const XString& text) {
    notice_->setString(text);
    notice_->setOpacity(255);
    notice_->setVisible(true);
    notice_->runAction(Sequence::create(Delay::create(5), FadeTo::create(1, 0), Hide::create(),
                                        Call::create(this, &SystemModuleMsgLayer::CheckShowNextMsg)));
}

}  // namespace Tarnhold
