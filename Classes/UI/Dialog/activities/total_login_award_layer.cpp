// The gifts for coming; the layout is ui_config_total_login_award.xml.
#include "Classes/UI/Dialog/activities/total_login_award_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/subject/activities/activity_glow.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "engine/sprite.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kPictureTag = 1,
    kButtonTag = 2,
    kCountTag = 3,
    kDaysTag = 4,
    kTakenTag = 5,
    kTotalTag = 1000,
    kScrollTag = 2000,
    kGridTag = 2002,
};

constexpr size_t kMostGifts = 64;  // a bit each

}  // namespace

// ---- A gift

const CallbackTable<TotalLoginAwardUnit> TotalLoginAwardUnit::callbacks = {
    {"btnAward", &TotalLoginAwardUnit::btnAwardCallBack},
};

void TotalLoginAwardUnit::initData(const TotalLoginGiftAtt& gift, engine::Node* descParent) {
    constexpr int kIconZ = -3, kIconTag = -2;
    descParent_ = descParent;
    item_ = ItemRef(gift.prize.item).record;
    if (!item_) return;
    if (!item_->icon.IsEmpty()) NodeUtil::createBgImage(find(kButtonTag), item_->icon, {}, kIconZ, kIconTag);
    setPartText(this, kCountTag, "x" + numberText(gift.prize.count));
    setPartText(this, kDaysTag, numberText(gift.days));
}

void TotalLoginAwardUnit::setUnitState(State state) {
    state_ = state;
    const XString picture = formatPath(PathFormat::LoginGift, state);
    auto* sprite = find<engine::Sprite>(kPictureTag);
    if (sprite && !picture.IsEmpty()) sprite->init(picture);
    showPart(this, kTakenTag, state == Taken);
}

void TotalLoginAwardUnit::btnAwardCallBack(engine::Object*) {
    const auto hero = leadHero();
    if (!hero) return;
    state_ == Open ? void(hero->gifts->AwardTotalLoginGift(unsigned(getTag()))) : openItemDesc();
}

void TotalLoginAwardUnit::openItemDesc() {
    describeItem(item_, this, descParent_);
}

// ---- The dialog

bool CTotalLoginAwardLayer::initAfterCreate() {
    engine::Node* total = nullptr;
    const auto hero = leadHero();
    if (!need(scroll_, kScrollTag) || !need(grid_, kGridTag) || !need(total, kTotalTag) || !hero) return true;
    giftTaken_ = hero->uint64ValueEvent.subscribe([this](SingleValueUint64Classify kind, auto...) {
        if (kind == SingleValueUint64_TotalLoginAward) updateShow();
    });
    return true;
}

void CTotalLoginAwardLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    dayCame_ = {};
    const auto hero = leadHero();
    if (!visible || !hero) return;
    updateShow();
    dayCame_ = hero->singleValueEvent.subscribe([this](SingleValueClassify kind, auto...) {
        if (kind == SingleValue_LoginDays) updateShow();
        if (leadHero()->gifts->TestGetAwardGoods()) lightActivityButtons();
    });
}

// The list begins with the line of the last gift that he has taken.
void CTotalLoginAwardLayer::updateShow() {
    constexpr int kInALine = 5, kLineHeight = 80;
    const auto hero = leadHero();
    const std::vector<TotalLoginGiftAtt>& gifts = activityTables().totalLoginGifts;
    if (!hero || !grid_ || !scroll_ || gifts.empty()) return;
    const unsigned days = hero->GetSingleValue(SingleValue_LoginDays);
    const uint64_t taken = hero->GetSingleValueUint64(SingleValueUint64_TotalLoginAward);
    setPartText(this, kTotalTag, translateFormat("目前累计登录 %d 天", int(days)));

    int passed = 0;
    for (int row = 0; row < int(std::min(gifts.size(), kMostGifts)); ++row) {
        const TotalLoginGiftAtt& gift = gifts[size_t(row)];
        auto* cell = static_cast<TotalLoginAwardUnit*>(grid_->getUnit(row));
        if (!cell) {
            cell = UIXMLMgr::createNodeFromCommonCtlName<TotalLoginAwardUnit>("total_login_award_ctl");
            if (!cell) break;
            cell->initData(gift, this);
            grid_->addUnit(cell, row, row, false);
        }
        const bool isTaken = hasBit(taken, row), isOpen = int(days) >= gift.days;
        if (isOpen && isTaken) passed = row + 1;
        cell->setUnitState(!isOpen   ? TotalLoginAwardUnit::Locked
                           : isTaken ? TotalLoginAwardUnit::Taken
                                     : TotalLoginAwardUnit::Open);
    }
    grid_->placeUnits(true);
    scroll_->setContentSize(grid_->getContentSize());
    const float top = scroll_->getContentOffset().y;
    scroll_->setContentOffset({0, top + float(passed / kInALine * kLineHeight)});
}

}  // namespace Tarnhold
