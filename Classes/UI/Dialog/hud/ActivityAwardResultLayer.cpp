// The list of awards, and the row that uses one of them straight from the bag.
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/rules/item_effectors.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

enum Tag { kKnotsTag = 1002, kTopTag, kTextTag, kWellTag, kScrollTag, kBodyTag, kGridTag = 2002 };

using Offer = AwardResultUnitCtl::Offer;

// A purse, a box and the like, which waits in the bag until it is opened.
bool isCollectable(const ItemAttribute& item) {
    if (item.classify == ItemClassify_PetEgg || item.classify == ItemClassify_InternalDan) return false;
    const bool gives = effectorOf<Item_AddValue_Effector>(&item) || effectorOf<Item_Drop_Effector>(&item);
    return gives && !item.effector->IsAutoUse();
}

Offer offerFor(const ItemAttribute& item) {
    if (ItemAttribute::isEquipment(&item)) return Offer::Equip;
    return item.classify != kSkillBook && isCollectable(item) ? Offer::Collect : Offer::Nothing;
}

// The half row at the bottom shows that the list scrolls.
float GetChangeY(int rows) {
    constexpr float kRowHeight = 100, kMostRows = 3.5f;
    return (std::clamp(float(rows), 1.0f, kMostRows) - 1) * kRowHeight;
}

}  // namespace

// ---- A row

const CallbackTable<AwardResultUnitCtl> AwardResultUnitCtl::callbacks = {
    {"btnUse", &AwardResultUnitCtl::btnCallback},
};

void AwardResultUnitCtl::SetUnit(const ItemAttribute& item, unsigned count, ActivityAwardResultLayer& popup) {
    item_ = &item;
    count_ = count;
    popup_ = &popup;
    if (auto* icon = find<ItemIconCtl>(kIconTag)) {
        icon->setItemAtt(&item);
        icon->setDescLayerParent(&popup);
    }
    setPartText(this, kNameTag, item.Name);
    showCount();
    showOffer(offerFor(item));
}

void AwardResultUnitCtl::showOffer(Offer offer) {
    offer_ = offer;
    if (offer == Offer::Nothing) return showPart(this, kButtonTag, false);
    showPartText(this, kButtonTag, translate(offer == Offer::Equip ? "装 备" : "收 取"));
}

void AwardResultUnitCtl::showCount() {
    setPartText(this, kCountTag, "x " + numberText(count_));
}

void AwardResultUnitCtl::btnCallback(engine::Object*) {
    if (count_ == 0 || !useOne()) return;
    if (--count_ > 0) return showCount();
    showOffer(Offer::Nothing);
    popup_->RemoveUsedData(*this);
}

bool AwardResultUnitCtl::useOne() const {
    const auto hero = leadUnit();
    const QXWallet* wallet = hero ? hero->get_Wallet(item_->wallet) : nullptr;
    if (!wallet) return false;
    unsigned position = 0;
    const GoodsPtr goods = wallet->FindNextSlot(position, item_);
    if (!goods) return refuse("背包满了，请至邮箱查看");
    if (offer_ == Offer::Equip) {
        return hero->Wallet_TestEquipGoods(goods) &&
               hero->sendWalletRequest(WalletOperation::Equip, item_->wallet, goods->slot);
    }
    if (item_->classify != kSkillBook)
        return offer_ == Offer::Collect && hero->Wallet_UseGoods(goods->slot, item_->wallet);
    const bool inTown = gameApp().mainScene && gameApp().mainScene->isOnStage();
    inTown ? ItemDescCtl::openSkillOf(*item_) : toast("请先回到城镇再使用技能书");
    return true;
}

// ---- The list

bool ActivityAwardResultLayer::initAfterCreate() {
    const bool complete = panel_.findParts(*this, {{kTopTag, GrowingPanel::kAtTop},
                                                   {kTextTag, GrowingPanel::kAtTop},
                                                   {kKnotsTag, GrowingPanel::kInMiddle},
                                                   {kPanelTag, GrowingPanel::kFrame},
                                                   {kBodyTag, GrowingPanel::kStretched},
                                                   {kWellTag, GrowingPanel::kStretched}}) &&
                          need(text_, kTextTag) && need(frame_, kPanelTag) && need(scroll_, kScrollTag) &&
                          need(grid_, kGridTag);
    if (!complete) return false;
    oneRowView_ = scroll_->getViewSize();
    // Else the mask would take a press beside the panel.
    if (Node* mask = find(kMaskTag)) mask->setTouchFlags(mask->getTouchFlags() & ~engine::touch::kPress);
    return true;
}

// What a fight has brought waits here for his return.
void ActivityAwardResultLayer::onEnter() {
    CommonFullScreenFuncLayer::onEnter();
    if (!isVisible()) return;
    runAction(callAfter(2 * kPopSeconds, [this] {  // when it stands still
        if (isVisible() && !isHiding()) RefreshGoodsLead();
    }));
}

void ActivityAwardResultLayer::tell(const XString& text, const std::vector<ItemCount>& items) {
    setContentData(text);
    setDatas(items);
    setVisible(true);
    playConfiguredSound("Sound/Award");
}

void ActivityAwardResultLayer::setContentData(const XString& text) {
    if (!text.IsEmpty()) text_->setString(text);
}

void ActivityAwardResultLayer::setDatas(const std::vector<ItemCount>& items) {
    closeListener_ = {};
    grid_->clear();
    for (const ItemCount& award : items) {
        const ItemAttribute* item = ItemRef(award.itemId).record;
        if (!item) continue;
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<AwardResultUnitCtl>("common_award_result_unit");
        if (!row) continue;
        row->SetUnit(*item, award.count, *this);
        grid_->addUnit(row, grid_->getUnitCount(), grid_->getUnitCount(), false);
    }
    fitToRows();
    frame_->setScale(1);  // it shrank as it closed, and the guide measures where its target will be
    RefreshGoodsLead();
}

void ActivityAwardResultLayer::RemoveUsedData(const AwardResultUnitCtl& row) {
    if (grid_->getUnitCount() == 1) {
        CLeadInfoLayer::Close(nullptr);
        return btnCloseCallback(nullptr);
    }
    const engine::Point offset = scroll_->getContentOffset();
    grid_->removeUnit(row.getTag());
    for (int index = 0; Node * rest : grid_->getUnits())
        rest->setTag(index++);
    fitToRows();
    scroll_->setContentOffset(offset);  // which keeps it within the shorter list
    RefreshGoodsLead();
}

void ActivityAwardResultLayer::fitToRows() {
    const float growth = GetChangeY(grid_->getUnitCount());
    panel_.growBy(growth);
    scroll_->setViewSize({oneRowView_.width, oneRowView_.height + growth});
    grid_->Resize();
    grid_->placeUnits(false);
    scroll_->setContentSize(grid_->getContentSize());
}

// In a short list, the guide points a beginner to the last piece of equipment, else to the first box.
void ActivityAwardResultLayer::RefreshGoodsLead() {
    constexpr int kLastGuidedLevel = 9, kMostGuidedRows = 2;
    constexpr unsigned kEquipStep = 45, kCollectStep = 46;
    CLeadInfoLayer::Close(nullptr);
    const auto hero = leadUnit();
    if (!isOnStage() || (hero && hero->get_Level() > kLastGuidedLevel) ||
        grid_->getUnitCount() > kMostGuidedRows)
        return;
    AwardResultUnitCtl* target = nullptr;
    for (Node* unit : grid_->getUnits()) {
        auto* row = static_cast<AwardResultUnitCtl*>(unit);
        if (row->getOffer() == Offer::Equip || (row->getOffer() == Offer::Collect && !target)) target = row;
    }
    if (!target) return;
    CLeadInfoLayer::ShowLead(target->getOffer() == Offer::Equip ? kEquipStep : kCollectStep, target, nullptr);
}

// ---- Closing

uint32_t ActivityAwardResultLayer::qmOnNativeTouchEvent(engine::Point point, uint32_t event,
                                                        engine::Touch* touch) {
    if (event == engine::touch::kPress && !frame_->getBoundingBox().contains(point)) backKeyPressed();
    return CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
}

void ActivityAwardResultLayer::btnCloseCallback(engine::Object*) {
    setVisible(false);  // it is never on the HUD's stack
    std::exchange(closeListener_, {})(this);
}

void ActivityAwardResultLayer::callbackVisibleFalse() {
    CommonFullScreenFuncLayer::callbackVisibleFalse();
    CLeadInfoLayer::Close(nullptr);
    if (gameApp().mainLayer) gameApp().mainLayer->openLeadLayerForMainMissionTrack(0, 0);
}

}  // namespace Tarnhold
