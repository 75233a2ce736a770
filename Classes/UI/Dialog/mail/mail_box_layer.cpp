// The mailbox; its layout is ui_config_mailbox.xml.
#include "Classes/UI/Dialog/mail/mail_box_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/mail/mail_attachments.h"
#include "Classes/UI/Dialog/mail/mail_unit.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_tipinfo.h"

namespace Tarnhold {

namespace {

enum Tag {
    kRowsScrollTag = 32001,
    kRowsTag = 32003,
    kMailTag = 32010,  // all that is told of the chosen mail
    kTitleTag = 32012,
    kTextTag = 32013,
    kAttachmentsScrollTag = 32014,
    kAttachmentsTag = 32016,
    kWithAttachmentsTag = 32017,
    kWithoutAttachmentsTag = 32018,
    kTextScrollTag = 32019,
    kEmptyTag = 32020,
};

}  // namespace

const CallbackTable<CMailBoxLayer> CMailBoxLayer::callbacks = {
    {"btnAward", &CMailBoxLayer::btnAwardCallback},
};

bool CMailBoxLayer::initAfterCreate() {
    findOrMake(rowsScroll_, kRowsScrollTag);
    findOrMake(rows_, kRowsTag);
    findOrMake(text_, kTextTag);
    findOrMake(attachmentsScroll_, kAttachmentsScrollTag);
    findOrMake(attachments_, kAttachmentsTag);
    textScroll_ = find<CommonScrollLayer>(kTextScrollTag);
    if (textScroll_) WaitingNote::attachWhile([this] { return waits_; }, *this, *textScroll_);
    return true;
}

void CMailBoxLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    changes_.clear();
    if (!visible) return;
    listen();
    showPart(this, kMailTag, false);
    if (rows_->getUnitCount() > 0) return updateLists();
    sendUntilAnswered(kAskForMailList(1));
    WaitingNote::awaitAnswers(*this, rowsScroll_);
}

// A listing brings its mails one by one: the rows are made once, before the next frame.
void CMailBoxLayer::listen() {
    changes_.listen(screens<MailScreens>().listingComplete, [this] { updateLists(); });
    const auto hero = leadHero();
    if (!hero) return;
    changes_.listen(hero->mail->tipinfo->event, [this](TipInfoEvent event, long long id, const XString&) {
        if (id == chosenId_) waits_ = false;
        // Some servers never mark their listing's end. The mails that he has are only told again by it.
        if (event != TipInfoEvent::Changed || rows_->getUnitCount() == 0) listIsStale_ = true;
        if (event == TipInfoEvent::Changed && id == chosenId_) updateMailDescLayer();
    });
}

void CMailBoxLayer::visit() {
    if (listIsStale_) updateLists();
    if (waits_ && !unansweredRequests().awaitsAnswerTo(question_)) {  // it was refused, or nothing will come
        waits_ = false;
        updateMailDescLayer();
    }
    CommonFullScreenFuncLayer::visit();
}

// ---- The list

void CMailBoxLayer::updateLists() {
    listIsStale_ = false;
    const auto hero = leadHero();
    if (!hero) return;
    int64_t chosen = hero->mail->tipinfo->FindTipinfo(chosenId_) ? chosenId_ : 0;
    int count = 0;
    for (const auto& [id, mail] : hero->mail->tipinfo->entries) {
        if (mail->type.Left(1) == "_") continue;
        MailUnitCtl* row = rowAt(count);
        if (!row) break;
        row->SetMail(*mail);
        if (!chosen) chosen = id;
        ++count;
    }
    while (rows_->getUnitCount() > count)
        rows_->removeUnit(rows_->getUnitCount() - 1);
    const float fromTop = rowsScroll_->getContentOffset().y - rowsScroll_->getLowestOffset().y;
    rows_->Resize();
    rows_->placeUnits(false);
    rowsScroll_->setContentSize(rows_->getContentSize());
    if (chosen == chosenId_)  // he goes on reading where he is
        rowsScroll_->setContentOffset({0, rowsScroll_->getLowestOffset().y + fromTop});
    showPart(this, kEmptyTag, count == 0);
    SetChoosedId(chosen);
}

MailUnitCtl* CMailBoxLayer::rowAt(int index) {
    if (auto* row = static_cast<MailUnitCtl*>(rows_->getUnit(index))) return row;
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<MailUnitCtl>("mail_unit");
    if (!row) return nullptr;
    row->setListener(this, &CMailBoxLayer::onMailListUnitClicked);
    rows_->addUnit(row, index, index, false);
    return row;
}

void CMailBoxLayer::onMailListUnitClicked(engine::Node* row) {
    askedId_ = 0;
    SetChoosedId(static_cast<MailUnitCtl*>(row)->getMailId());
}

void CMailBoxLayer::SetChoosedId(int64_t mailId) {
    chosenId_ = mailId;
    updateMailDescLayer();
}

// ---- The chosen mail

void CMailBoxLayer::updateMailDescLayer() {
    const auto hero = leadHero();
    if (!hero) return;
    const TipinfoPtr mail = hero->mail->tipinfo->FindTipinfo(chosenId_);
    showPart(this, kMailTag, mail != nullptr);
    waits_ &= mail && askedId_ == mail->id;
    if (!mail) return;
    for (int i = 0; i < rows_->getUnitCount(); ++i) {
        auto* row = static_cast<MailUnitCtl*>(rows_->getUnit(i));
        row->SetChoosed(row->getMailId() == chosenId_);
        if (row->getMailId() == chosenId_) row->SetMail(*mail);  // its attachments may have just come
    }
    askForText(*mail);
    setPartText(this, kTitleTag, mail->title);
    showText(mail->content);
    showAttachments(mail->attachments);
}

// Once: a mail without any text would be asked for again and again.
void CMailBoxLayer::askForText(const QXTipinfoEntry& mail) {
    if (!mail.content.IsEmpty() || askedId_ == mail.id) return;
    askedId_ = mail.id;
    waits_ = true;
    sendUntilAnswered(kAskForMail(mail.id));
    question_ = unansweredRequests().latest();
}

void CMailBoxLayer::showText(const XString& text) {
    text_->setString(text);
    if (!textScroll_) return;
    const engine::Size window = textScroll_->getViewSize();
    const float height = std::max(window.height, text_->getContentSize().height);
    text_->setPosition({0, height - text_->getContentSize().height});
    textScroll_->setContentSize({window.width, height});
}

// They stand in one line, which slides when it is longer than its window.
void CMailBoxLayer::showAttachments(const XString& params) {
    std::vector<std::pair<_GUID, int>> items;
    const bool any = serializeTipParam(params, items);
    showPart(this, kWithAttachmentsTag, any);
    showPart(this, kWithoutAttachmentsTag, !any && !waits_);
    attachmentsScroll_->setVisible(any);
    attachments_->clear();
    for (int i = 0; i < std::ssize(items); ++i) {
        auto* cell =
            UIXMLMgr::createNodeFromCommonCtlName<ShootSunSingleItemCtl>("common_shootday_single_item_unit");
        if (!cell) break;
        cell->SetUnit(items[size_t(i)], this);
        attachments_->addUnit(cell, i, i, false);
    }
    attachments_->placeUnits(true);
    const engine::Size line = attachments_->getContentSize();
    attachmentsScroll_->setContentSize(
        {std::max(line.width, attachmentsScroll_->getViewSize().width), line.height});
}

void CMailBoxLayer::btnAwardCallback(engine::Object*) {
    if (const auto hero = leadHero()) hero->mail->ExecuteTipinfo(chosenId_);
}

}  // namespace Tarnhold
