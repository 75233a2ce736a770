// Gold for real money; the layout is ui_config_chargemain.xml.
#include "Classes/UI/Dialog/shops/ChargeMainLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/shops/over_scene.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/vip_level.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/toast.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/sprite.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kScrollTag = 32001, kRowsTag = 32003, kBarTag = 1051, kTotalTag = 1052, kMissingTag = 1053 };
enum ButtonTag { kVipTag = 13702, kStoreTag };
enum BadgeTag { kLevelBadgeTag = 11805, kNextBadgeTag = 11806 };
enum RowTag {
    kTitleTag = 11800,
    kTextTag = 11801,
    kPriceTag = 11802,
    kIconTag = 2222,
    kHotTag = 11805,
    kHotTextTag = 11807
};

constexpr char kChannel[] = "vq";  // of payment, whose records tell which bonus he has had

bool stillHasBonus(const IAPSaleAttribute& offer) {
    const auto hero = leadHero();
    if (!offer.hasBonus || !hero) return false;
    const auto records = hero->chargeRecords.find(kChannel);
    return records == hero->chargeRecords.end() || !records->second.contains(offer.bonusRecordId);
}

void showBadge(const engine::Node* dialog, int tag, int level) {
    constexpr int kPictureTag = 100;
    engine::Node* anchor = findControl(dialog, tag);
    if (!anchor) return;
    anchor->removeChildByTag(kPictureTag);
    XString path;
    path.Format("ui/image/function/vip/vip%d.png", level);
    if (auto* picture = engine::Sprite::create(path)) anchor->addChild(picture, 12, kPictureTag);
}

}  // namespace

const CallbackTable<ChargeMainLayer> ChargeMainLayer::callbacks = {
    {"btnCallback", &ChargeMainLayer::btnCallback},
    {"ChargeOpenVIP", &ChargeMainLayer::btnVIPCallBack},
    {"ChargeOpenStore", &ChargeMainLayer::btnOpenShop},
};

ChargeMainLayer::ChargeMainLayer() = default;
ChargeMainLayer::~ChargeMainLayer() = default;

void ChargeMainLayer::openOver(engine::Node& scene) {
    auto* dialog = Tarnhold::openOver<ChargeMainLayer>(scene, "ui/config/ui_config_chargemain.xml");
    for (const int tag : {kVipTag, kStoreTag})
        showPart(dialog, tag, false);
}

bool ChargeMainLayer::initAfterCreate() {
    bar_ = find<CProgressTimer>(kBarTag);
    events_.listen(screens<HudScreens>().redrawChargeMain, [this] { renewInPlace(); });
    events_.listen(screens<HeroScreens>().totalGoldChanged, [this] { renewInPlace(); });
    events_.listen(screens<HeroScreens>().vipLevelChanged, [this] { renewInPlace(); });
    findOrMake(scroll_, kScrollTag);
    findOrMake(rows_, kRowsTag);
    return true;
}

void ChargeMainLayer::renew() {
    gameApp().store->ReSetStoreVersion();  // its offers may change with the gold
    refreshChargeGoods();
    updateHeroVip();
}

// ---- The offers

void ChargeMainLayer::refreshChargeGoods() {
    source_ = gameApp().chargeGoodsInfo;
    // His finger may be on a row as his last recharge is told: it stays.
    if (!source_ || source_->getCount() != rows_->getUnits().size()) {
        rowEvents_.clear();
        rows_->clear();
    }
    IAPSaleAttribute offer;
    for (unsigned i = 0; source_ && i < source_->getCount(); ++i) {
        if (!source_->getGoods(i, offer)) continue;
        auto* row = static_cast<StoreGoodsInfoCtl*>(rows_->getUnit(int(i)));
        if (!row) row = addRow(i);
        if (row) fillRow(*row, offer);
    }
    rows_->placeUnits(true);
    scroll_->setContentSize(rows_->getContentSize());
}

StoreGoodsInfoCtl* ChargeMainLayer::addRow(unsigned index) {
    auto* row = UIXMLMgr::createNodeFromCommonCtlName<StoreGoodsInfoCtl>("ChargeGoodsCtrl");
    if (!row) return nullptr;
    row->goodsId = index;
    rowEvents_.listen(row->clickEvent, [this](int, unsigned goods, bool) { OnStoreGoodsClicked(goods); });
    mark(row->getChildByTag(0), kCostly);  // all of it a button
    rows_->addUnit(row, int(index), int(index), false);
    return row;
}

void ChargeMainLayer::fillRow(StoreGoodsInfoCtl& row, const IAPSaleAttribute& offer) {
    setPartText(&row, kTitleTag, offer.title);
    setPartText(&row, kTextTag, stillHasBonus(offer) ? offer.bonusText : offer.description);
    setPartPrice(&row, kPriceTag, offer.price);
    showPartPicture(&row, kIconTag, offer.icon);
    showPart(&row, kHotTag, offer.hot == 1);
    showPart(&row, kHotTextTag, offer.hot == 1);
}

void ChargeMainLayer::OnStoreGoodsClicked(unsigned row) {
    if (QuarrymoorTouchDispatcher::isHurrying()) return;
    if (source_) source_->buyGoods(row);
    toast("正在加载中，请稍等。");
}

// ---- The way to the next VIP level

void ChargeMainLayer::updateHeroVip() {
    const auto hero = leadHero();
    if (!hero || !bar_) return;
    const int level = hero->get_VipLevel(), total = shownGold(hero->GetSingleValue(SingleValue_TotalGold));
    const VipCapability* next = rowOrNothing(vipTables().vipLevels, level + 1);
    const int goal = next ? next->rechargeNeeded : total;
    const float reached = goal > 0 ? 100 * float(total) / float(goal) : 100;
    bar_->stopAllActions();
    bar_->runAction(engine::ProgressTo::create(1, std::min(reached, 100.f)));
    setPartText(this, kTotalTag, translateFormat("%d/%d", total, goal));
    setPartText(
        this, kMissingTag,
        next ? translateFormat("再充%d元宝即可成为", goal - total) : XString(translate("已经是最高VIP等级")));
    showBadge(this, kLevelBadgeTag, level);
    showBadge(this, kNextBadgeTag, level + 1);  // which has no picture above the highest one
}

// ---- The buttons

void ChargeMainLayer::btnCallback(engine::Object*) {
    if (!closeOverScene(*this)) gameApp().popTopmostUI(this);
}

void ChargeMainLayer::btnVIPCallBack(engine::Object*) {
    openVIPDialog();
}

void ChargeMainLayer::btnOpenShop(engine::Object*) {
    requestStoreDialog();
}

}  // namespace Tarnhold
