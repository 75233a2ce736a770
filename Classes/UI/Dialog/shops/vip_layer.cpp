// The VIP dialog; its layout is ui_config_vip.xml.
#include "Classes/UI/Dialog/shops/vip_layer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/shops/store_texts.h"
#include "Classes/UI/Dialog/shops/vip_rows.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/vip_level.h"
#include "Classes/att/vip_tables.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/subject/shops/qx_subject_store.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/texture_cache.h"
#include "foundation/checked_format.h"
#include "foundation/text.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kLevelScrollTag = 30001,
    kLevelsTag = 30003,
    kLineScrollTag = 20022,
    kLinesTag = 20024,

    // How far he has come.
    kOwnLevelTag = 20030,
    kBarTag = 20031,
    kNextLevelTag = 20033,
    kGoalTag = 20001,  // the same once more, on the button that leads there
    kTotalTag = 20034,
    kMissingTag = 20050,

    // The chosen level.
    kTitleTag = 20021,
    kLevelTag = 20038,
    kFirstGiftTag = 20040,
    kGiftPriceTag = 20051,
    kBuyTag = 20063,
};
constexpr int kGifts = 4;

constexpr const char* kFailures[] = {
    "购买失败！没有足够的元宝！", "购买失败！VIP等级不足!",   "购买失败！没有购买次数了！",   "购买失败!",
    "购买失败！付费失败！",       "购买失败！背包空间不足！", "购买失败！购买次数已经用尽！",
};

const std::vector<VipCapability>& levelTable() {
    return vipTables().vipLevels;
}

void showPicture(const engine::Node* dialog, int tag, const XString& path) {
    if (auto* sprite = findControl<engine::Sprite>(dialog, tag)) {
        if (engine::Texture* texture = engine::textures().load(path)) sprite->setTexture(texture);
    }
}

}  // namespace

const CallbackTable<CVIPLayer> CVIPLayer::callbacks = {
    {"btnCallback", &CVIPLayer::btnCloseCallback},
    {"btnCharge", &CVIPLayer::btnRechargeCallback},
    {"btnMarket", &CVIPLayer::btnMarketCallback},
    {"btnBuy", &CVIPLayer::btnBuyGiftCallback},
};

bool CVIPLayer::initAfterCreate() {
    findOrMake(levelScroll_, kLevelScrollTag);
    findOrMake(levels_, kLevelsTag);
    findOrMake(lineScroll_, kLineScrollTag);
    findOrMake(lines_, kLinesTag);
    mark(find(kBuyTag), kOnlyItself);
    events_.listen(gameApp().vipStore->event,
                   [this](unsigned level, unsigned result) { OnBuyVIPGift(level, result); });
    if (const auto hero = leadHero()) {
        // After a lost line both are told again, but the bar stays.
        events_.listen(hero->singleValueEvent, [this](SingleValueClassify kind, int value, int) {
            if (!isVisible()) return;
            const bool isNewLevel = kind == SingleValue_VipLevel && value != ownLevel_;
            const bool looksAtOwn = shownLevel_ == std::max(ownLevel_, 1);
            if (isNewLevel || (kind == SingleValue_TotalGold && value != ownTotal_)) initVip();
            if (!isNewLevel || !looksAtOwn) return;
            turnPage(kRead);  // the button sells another bag from now on
            setInfo(ownLevel_);
        });
    }
    return true;
}

void CVIPLayer::setVisible(bool visible) {
    if (visible) {
        if (shownLevel_ == std::max(ownLevel_, 1)) shownLevel_ = 0;  // in the store he may have risen
        initVip();
        setVipBtnList();
    }
    CommonFullScreenFuncLayer::setVisible(visible);
}

// ---- How far he has come

void CVIPLayer::initVip() {
    const auto hero = leadHero();
    const VipCapability* next = hero ? rowOrLast(levelTable(), hero->get_VipLevel() + 1) : nullptr;
    if (!next) return;
    const int level = hero->get_VipLevel(), total = shownGold(hero->GetSingleValue(SingleValue_TotalGold));
    const int goal = next->rechargeNeeded;
    ownLevel_ = level;
    ownTotal_ = int(hero->GetSingleValue(SingleValue_TotalGold));
    if (level > 0) showPicture(this, kOwnLevelTag, vipLabelPath(level - 1));
    showPicture(this, kNextLevelTag, vipLabelPath(level));
    showPartPicture(this, kGoalTag, vipLabelPath(level));
    const bool isHighest = level + 1 >= std::ssize(levelTable());
    showPart(this, kNextLevelTag, !isHighest);
    showPart(this, kGoalTag, level > 0 && !isHighest);
    if (goal < 1) return;

    if (auto* bar = find<CProgressTimer>(kBarTag)) {
        bar->stopAllActions();
        bar->runAction(
            engine::ProgressFromTo::create(1, 0, std::min(100 * float(total) / float(goal), 100.f)));
    }
    setPartText(this, kTotalTag, translateFormat("%d/%d", total, goal));
    auto* missing = find<IconValueCtl>(kMissingTag);
    if (missing && goal >= total) missing->setValue(goal - total);
}

// ---- The levels

void CVIPLayer::setVipBtnList() {
    levels_->clear();
    for (int i = 0; i + 1 < std::ssize(levelTable()); ++i) {
        auto* button = UIXMLMgr::createNodeFromCommonCtlName<VipBtnUnitCtl>("vip_btn_unit");
        if (!button) continue;
        button->SetUnit(i);
        button->setListener(this, &CVIPLayer::btnLevelInfoCallback);
        levels_->addUnit(button, i, i, false);
    }
    levels_->placeUnits(true);
    levelScroll_->setContentSize(levels_->getContentSize());
    setInfo(shownLevel_ > 0 ? shownLevel_ : ownLevel_);
}

void CVIPLayer::btnLevelInfoCallback(engine::Node* button) {
    turnPage(kSeen);  // the button sells another bag from now on
    setInfo(button->getTag() + 1);
}

void CVIPLayer::setInfo(int level) {
    level = std::max(level, 1);
    const VipCapability* vip = rowOrNothing(levelTable(), level);
    if (!vip) return;
    shownLevel_ = level;
    for (engine::Node* button : levels_->getUnits())
        static_cast<VipBtnUnitCtl*>(button)->setChoose(button->getTag() + 1 == level);
    listPrivileges(level);
    setPartText(this, kTitleTag, translateFormat("累计充值%d元宝成为VIP%d", vip->rechargeNeeded, level));
    showPicture(this, kLevelTag, vipLabelPath(level - 1));
    showGifts(*vip);
}

// ---- What a level brings that the one before it didn't

void CVIPLayer::listPrivileges(int level) {
    const VipCapability &now = levelTable()[size_t(level)], &before = levelTable()[size_t(level) - 1];
    const auto& lines = vipTables().vipDescriptions;
    lines_->clear();
    for (size_t i = lines.size(); i-- > 0;) {  // what is altogether new comes first
        const int value = now.GetValueForDesc(lines[i].kind);
        if (value != 0 && before.GetValueForDesc(lines[i].kind) == 0) listNumber(lines[i], value, 0);
    }
    for (const VipCapabilityDesc& line : lines) {
        const int value = now.GetValueForDesc(line.kind), former = before.GetValueForDesc(line.kind);
        listText(line, now.GetStrValueForDesc(line.kind));
        if (value != 0 && former != 0 && value != former) listNumber(line, value, former);
    }
    lines_->placeUnits(true);
    lineScroll_->setContentSize(lines_->getContentSize());
}

// One that is no better than without any VIP level is none.
void CVIPLayer::listNumber(const VipCapabilityDesc& line, int now, int before) {
    if (now == levelTable().front().GetValueForDesc(line.kind)) return;
    VipInfoCtl* row = addVipLine(*lines_, line, vipTextWith(line, now));
    if (!row) return;
    const bool grown = before != 0 && now > before;
    row->setNumber(grown ? now - before : 0);
    row->setNew(!grown);
}

void CVIPLayer::listText(const VipCapabilityDesc& line, const XString& text) {
    const std::vector<XString> pieces = piecesOf(text, "&", false);
    for (const XString& piece : pieces) {
        VipInfoCtl* row =
            piece.IsEmpty() ? nullptr : addVipLine(*lines_, line, formatWithText(line.format, piece));
        if (!row) continue;
        row->setNumber(0);
        row->setNew(true);
    }
}

// ---- The bag of gifts

void CVIPLayer::showGifts(const VipCapability& vip) {
    for (int i = 0; i < kGifts; ++i)
        showPart(this, kFirstGiftTag + i, false);
    const auto* bag = effectorOf<Item_Drop_Effector>(ItemRef(vip.giftBag).record);
    if (!bag) return;
    int shown = 0;
    for (const ItemCountDroprate& gift : bag->drop.items) {
        auto* icon = shown < kGifts ? find<ItemIconCtl>(kFirstGiftTag + shown) : nullptr;
        if (!icon || !icon->setItemAtt(ItemRef(gift.item).record, gift.count > 1 ? int(gift.count) : 0))
            continue;
        icon->setVisible(true);
        ++shown;
    }
    if (auto* price = find<IconValueCtl>(kGiftPriceTag)) price->setValue(vip.giftBagGold);
    renew();
}

void CVIPLayer::renew() {
    const auto bags = leadSubject(&HeroParts::vipStoreSubject);
    setBought(bags && bags->GetBuyTime(unsigned(shownLevel_)) == QXSubjectVIPBag::kBought);
}

void CVIPLayer::setBought(bool bought) {
    auto* button = find<CMenuTTFLabel>(kBuyTag);
    if (!button) return;
    button->setString(translate(bought ? "已购买" : "购 买"));
    button->setEnabled(!bought);
}

void CVIPLayer::btnBuyGiftCallback(engine::Object*) {
    gameApp().vipStore->RequestBuyGoods(unsigned(shownLevel_));
}

void CVIPLayer::OnBuyVIPGift(unsigned level, unsigned result) {
    tellPurchase(result, kFailures);
    if (result == StoreResult_Success && int(level) == shownLevel_) setBought(true);
}

// ---- The ways to other dialogs

void CVIPLayer::btnRechargeCallback(engine::Object*) {
    openChargeInputDialog();
}

void CVIPLayer::btnMarketCallback(engine::Object*) {
    requestStoreDialog();
}

}  // namespace Tarnhold
