// The cards of the first seven days; the layout is ui_config_activityloginsevenday.xml.
#include "Classes/UI/Dialog/activities/login_seven_day_activity_layer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/screen_events.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kDayTag = 1,
    kItemTag = 2,
    kNameTag = 3,
    kButtonTag = 5,
    kMissedTag = 6,
    kAheadTag = 7,  // today's as well
    kTakenTag = 8,
    kMissedMarkTag = 9,
    kTakenMarkTag = 10,
    kFirstButtonTag = 1000,  // from then on
    kCardsTag = 102100,
};

constexpr int kCardsPerPage = 3;

XString numbered(const char* format, unsigned number) {
    XString path;
    path.Format(format, number);
    return translate(path);
}

}  // namespace

const CallbackTable<CLoginSevenDayActivityLayer> CLoginSevenDayActivityLayer::callbacks = {
    {"leftbtnCallBack", &CLoginSevenDayActivityLayer::leftbtnCallBack},
    {"rightbtnCallBack", &CLoginSevenDayActivityLayer::rightbtnCallBack},
};

bool CLoginSevenDayActivityLayer::initAfterCreate() {
    if (!need(cards_, kCardsTag)) return false;
    for (unsigned day = 0; day < QXLoginSevenDay::kDays; ++day) {
        auto* card = UIXMLMgr::createNodeFromCommonCtlName<CommonNode>("loginsevenday");
        if (!card) continue;
        cards_->addUnit(card, int(day), true, false);
        if (auto* button = card->find<CMenuTTFLabel>(kButtonTag)) {
            button->setTag(kFirstButtonTag + int(day));
            onClick(*button, {this, &CLoginSevenDayActivityLayer::btnCallback});
        }
    }
    cards_->placePages(true, false, 0);
    changed_ = screens<LoginGiftScreens>().sevenDaysChanged.subscribe([this](bool) {
        turnToToday();
        renew();
    });
    return true;
}

void CLoginSevenDayActivityLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) return turnToToday();
    const auto week = leadSubject(&HeroParts::loginSevenSubject);
    screens<MainButtonScreens>().glow(OpenMainBtn_SevenDays, week && week->isGetReward());
}

// ---- The cards

void CLoginSevenDayActivityLayer::InitUnit(unsigned day) {
    const auto week = leadSubject(&HeroParts::loginSevenSubject);
    const engine::Node* card = cards_->getUnitByTag(int(day));
    if (!week || !card) return;
    const QXLoginSevenDay::Gift state = week->isGetFlag(day);
    const bool isTaken = state == week->Taken, isMissed = state == week->Missed;
    for (const int tag : {kTakenTag, kTakenMarkTag})
        showPart(card, tag, isTaken);
    for (const int tag : {kMissedTag, kMissedMarkTag})
        showPart(card, tag, isMissed);
    showPart(card, kAheadTag, !isTaken && !isMissed);
    showPart(card, kFirstButtonTag + int(day), state == week->Waits);

    showPartPicture(card, kDayTag, numbered("ui/image/function/activitysevenday/%u.png", day + 1));
    const SevenDay* gift = rowOrLast(activityTables().sevenDayGifts, day);
    const ItemAttribute* item = gift ? ItemRef(unsigned(gift->itemID)).record : nullptr;
    if (!item) return;
    showPartPicture(card, kItemTag, numbered("icon/other/qitian%u.png", day));
    setPartText(card, kNameTag, item->Name);
}

void CLoginSevenDayActivityLayer::turnToToday() {
    if (const auto week = leadSubject(&HeroParts::loginSevenSubject))
        cards_->setChoosedPageIndex(int(week->today) / kCardsPerPage, false, true);
}

void CLoginSevenDayActivityLayer::renew() {
    for (unsigned day = 0; day < QXLoginSevenDay::kDays; ++day)
        InitUnit(day);
}

// ---- What the player does

void CLoginSevenDayActivityLayer::btnCallback(engine::Object* button) {
    if (const auto week = leadSubject(&HeroParts::loginSevenSubject))
        week->getReward(unsigned(button->asNode()->getTag() - kFirstButtonTag));
}

void CLoginSevenDayActivityLayer::leftbtnCallBack(engine::Object*) {
    const int page = cards_->getChoosedPageIndex();
    cards_->setChoosedPageIndex(page > 0 ? page - 1 : cards_->getPageCount() - 1, false, true);
}

void CLoginSevenDayActivityLayer::rightbtnCallBack(engine::Object*) {
    const int pages = cards_->getPageCount();
    if (pages > 0) cards_->setChoosedPageIndex((cards_->getChoosedPageIndex() + 1) % pages, false, true);
}

}  // namespace Tarnhold
