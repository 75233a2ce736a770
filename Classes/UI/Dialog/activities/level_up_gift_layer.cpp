// The gifts for levels; the layout is ui_config_level_up_gift.xml.
#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/claim_stamp.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_tables.h"
#include "Classes/common/bits.h"
#include "Classes/common/screen_events.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kLevelTag = 400, kButtonTag, kStampTag, kScrollTag = 2000, kGridTag = 2002 };

}  // namespace

// ---- A gift

const CallbackTable<LevelUpgradeGiftUnit> LevelUpgradeGiftUnit::callbacks = {
    {"btnAward", &LevelUpgradeGiftUnit::btnAwardCallback},
};

void LevelUpgradeGiftUnit::initData(const LevelGiftAtt& gift, engine::Node* dialog) {
    AwardItemsUnit::initData(gift, dialog);
    FormatLabel().show(this, kLevelTag, gift.heroLevel);
}

void LevelUpgradeGiftUnit::setBtnState(State state, engine::Node* audience) {
    const char* text = state == State::Claimable ? "可领取" : state == State::Claimed ? "已领取" : "未开启";
    setPartText(this, kButtonTag, translate(text));
    enablePart(this, kButtonTag, state == State::Claimable);
    showPart(this, kStampTag, state == State::Claimed);
    engine::Node* stamp = findControl(this, kStampTag);
    if (std::exchange(state_, state) != state && state == State::Claimed && audience && stamp)
        stampDown(*stamp, *audience);
}

void LevelUpgradeGiftUnit::btnAwardCallback(engine::Object*) {
    if (const auto hero = leadHero()) hero->gifts->AwardLevelGift(unsigned(getTag()));
    gameApp().WriteOperateLog(Log_LevelGift, getTag(), 0);
}

// ---- All of them

void LevelGiftRows::fill(CommonScrollLayer& scroll, CommonGrid& grid, engine::Node& page) {
    grid_ = &grid;
    page_ = &page;
    const std::vector<LevelGiftAtt>& gifts = activityTables().levelGifts;
    for (int i = 0; i < std::ssize(gifts); ++i) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<LevelUpgradeGiftUnit>("level_gift_ctl");
        if (!row) break;
        row->initData(gifts[size_t(i)], page_);
        grid_->addUnit(row, i, i, false);
    }
    grid_->placeUnits(true);
    scroll.setContentSize(grid_->getContentSize());
    updateShow(false);
    scrollToNext(scroll);
    if (const auto hero = leadHero()) {
        heroChanged_ = hero->singleValueEvent.subscribe([this](SingleValueClassify kind, int, int) {
            if (kind == SingleValue_LevelAward || kind == SingleValue_Level)
                updateShow(kind == SingleValue_LevelAward);
        });
    }
}

void LevelGiftRows::updateShow(bool animate) {
    using State = LevelUpgradeGiftUnit::State;
    const auto hero = leadHero();
    const std::vector<LevelGiftAtt>& gifts = activityTables().levelGifts;
    for (int i = 0; i < grid_->getUnitCount(); ++i) {
        State state = State::NotOpen;
        if (hero && int(hero->get_Level()) >= gifts[size_t(i)].heroLevel) {
            const unsigned claimed = hero->GetSingleValue(SingleValue_LevelAward);
            state = hasBitOrLast(claimed, i) ? State::Claimed : State::Claimable;
        }
        rowAt(i)->setBtnState(state, animate ? page_ : nullptr);
    }
}

// Begins with the first gift that he hasn't taken yet.
void LevelGiftRows::scrollToNext(CommonScrollLayer& scroll) const {
    int next = 0;
    while (next < grid_->getUnitCount() && rowAt(next)->isClaimed())
        ++next;
    const GridAtt& shape = grid_->getShape();
    const float pitch = shape.unitSize.height + float(shape.rowSpacing);
    scroll.setContentOffset({0, scroll.getLowestOffset().y + pitch * float(next)});
}

LevelUpgradeGiftUnit* LevelGiftRows::rowAt(int index) const {
    return static_cast<LevelUpgradeGiftUnit*>(grid_->getUnit(index));
}

// ---- The page and the dialog

bool CActivityLevelGiftLayer::initAfterCreate() {
    constexpr int kPageScrollTag = 100, kPageGridTag = 102;
    CommonScrollLayer* scroll;
    CommonGrid* grid;
    findOrMake(scroll, kPageScrollTag);
    findOrMake(grid, kPageGridTag);
    rows_.fill(*scroll, *grid, *this);
    return true;
}

bool CLevelUpGiftLayer::initAfterCreate() {
    CommonScrollLayer* scroll;
    CommonGrid* grid;
    findOrMake(scroll, kScrollTag);
    findOrMake(grid, kGridTag);
    rows_.fill(*scroll, *grid, *this);
    return true;
}

void CLevelUpGiftLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) return CLeadInfoLayer::Close(nullptr);
    const auto activities = leadSubject(&HeroParts::activitySubject);
    if (activities && !activities->IsStartOneActivity())
        screens<MainButtonScreens>().glow(OpenMainBtn_Daily, false);
    UpdataSortBtnShow();
}

}  // namespace Tarnhold
