// The chat dialog's list, which mirrors the lines of its channel, and the buttons that a tap on a line opens.
#include <algorithm>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/rows/MsgUnitCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/chat/ChatBtnsLayer.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/chat/chat_rows.h"
#include "Classes/common/toast.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

using namespace engine;

namespace {

constexpr int kNameButtonsZ = 999, kSilenceTag = 13705;

}  // namespace

void ChatLayer::onChatChanged(ChatEvent event, const QXBaseChat& chat) {
    if (chat.type != channel_ || (event != ChatEvent::LineAdded && event != ChatEvent::OldestDropped)) return;
    listIsStale_ |= !isVisible();
    if (listIsStale_) return;
    if (event == ChatEvent::OldestDropped) removeOldestLine();
    if (event == ChatEvent::LineAdded) showNewLine(chat.lines.back());
    showPart(this, kSilenceTag, !rowAt(0));
    placeNameButtons();
}

void ChatLayer::updateContentShow() {
    closeNameButtons();
    list_->clear();
    listIsStale_ = false;
    const auto hero = leadHero();
    const auto chat = hero ? hero->chat->get_Chat(channel_) : nullptr;
    if (!chat) return;
    for (const Line& line : chat->lines)
        addMsg(line);
    list_->placePages(true, true, CommonPageScroll::kLastPage);
    showPart(this, kSilenceTag, !rowAt(0));
}

// What others write does not move the rows that the player is reading.
void ChatLayer::showNewLine(const Line& line) {
    const int rows = line.isVoice ? addVoiceChatMsg(line) : addMsg(line);
    if (line.isVoice || line.isSelf) return list_->placePages(true, true, CommonPageScroll::kLastPage);
    const float rowPitch = list_->gridAtt.unitSize.height + float(list_->gridAtt.rowSpacing);
    Point offset = list_->getContentOffset();
    offset.y -= rowPitch * float(rows);
    list_->placePages(true, true, 0);
    list_->setContentOffset(offset);
}

// ---- Rows

int ChatLayer::addMsg(const Line& line) {
    if (!field_ && channel_ != Chat_System) return 0;
    const TextStyle style = styleTypedIn(field_);
    const auto rows = makeChatRows(lookOfChatLine(channel_, line, style), style, list_->getViewSize().width);
    const auto hero = leadHero();
    for (MsgUnitCtl* row : rows) {
        addRow(*row, line);
        if (row->continuesLine) continue;
        row->ownerName = line.isSelf && hero ? hero->get_ShowName() : line.name;
        row->setListener(this, &ChatLayer::onMsgUnitClicked);
    }
    return int(rows.size());
}

// A clip that has just come stands out: it has no label and no colour until the list is filled again.
int ChatLayer::addVoiceChatMsg(const Line& line) {
    const TextStyle style = styleTypedIn(field_);
    const float width = list_->getViewSize().width;
    addRow(*makeChatRow(fitText(line.text, style.font, style.size, width), style, width), line);
    return 1;
}

void ChatLayer::addRow(MsgUnitCtl& row, const Line& line) {
    if (line.isVoice) addVoiceWidget(row, line);
    list_->addUnit(&row, CommonPageScroll::kAppend, false, false);
}

void ChatLayer::removeOldestLine() {
    do {
        list_->removeUnit(0);
    } while (rowAt(0) && rowAt(0)->continuesLine);
}

MsgUnitCtl* ChatLayer::rowAt(int index) const {
    return static_cast<MsgUnitCtl*>(list_->getUnit(index));
}

// ---- The buttons on a name

void ChatLayer::onMsgUnitClicked(Node* row) {
    closeNameButtons();
    const XString& owner = static_cast<MsgUnitCtl*>(row)->ownerName;
    if (owner.IsEmpty()) return;
    if (isHeroToTheLetter(owner)) return toast("这是我自己说的话");

    // They lie over the rows, not in one: a finger reaches only what is inside its parent's box.
    nameButtons_ = UIXMLMgr::createLayerWithXmlByPath<ChatBtnsLayer>("ui/config/ui_config_chat_btns.xml",
                                                                     list_->getContainer());
    if (!nameButtons_) return;
    nameButtons_->targetName = owner;
    nameButtons_->setZ(kNameButtonsZ);
    nameButtons_->setVisible(true);
    tappedRow_ = row;
    placeNameButtons();
}

// On the middle of their row; at the edge of the view they move in, so that they are not cut off.
void ChatLayer::placeNameButtons() {
    if (!nameButtons_) return;
    if (!tappedRow_ || !tappedRow_->getParent()) return closeNameButtons();
    const Size row = tappedRow_->getContentSize();
    const Rect box = nameButtons_->getBoundingBox();
    const Point middle = list_->getContainer()->toNode(tappedRow_->toWorld({row.width / 2, row.height / 2}));
    const float bottom = -list_->getContentOffset().y, top = bottom + list_->getViewSize().height;
    if (middle.y + row.height < bottom || middle.y - row.height > top) return closeNameButtons();
    const Point corner{middle.x - box.width / 2,
                       std::max(bottom, std::min(middle.y - box.height / 2, top - box.height))};
    nameButtons_->setPosition(nameButtons_->getPosition() + corner - Point{box.x, box.y});
}

void ChatLayer::closeNameButtons() {
    if (nameButtons_) std::exchange(nameButtons_, nullptr)->removeFromParent();
}

}  // namespace Tarnhold
