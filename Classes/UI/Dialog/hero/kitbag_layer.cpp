// The bag; its layout is ui_config_kitbag.xml.
#include "Classes/UI/Dialog/hero/kitbag_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/common/inventory_screen.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

enum Tag { kLockRowTag = 100, kGridTag = 10210, kGoldTag = 10700, kCopperTag = 10710, kPointsTag = 10720 };
enum LockRowTag { kNextToBuyTag = 100, kLaterTag = 101, kPriceTag = 102 };

constexpr int kRowLength = QXEquipableUnit::kBackpackStep;  // of the layout's grid: slots are sold by the row
constexpr unsigned kPagedScroll = 1;                        // the guide's word for the grid

}  // namespace

const CallbackTable<CKitbagLayer> CKitbagLayer::callbacks = {
    {"btnClose", &CKitbagLayer::btnCloseCallback},
    {"SortBagCallback", &CKitbagLayer::btnSortBagCallback},
};

bool CKitbagLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) {
        logLine("CKitbagLayer::initAfterCreate() failed: LeadPlayer is null");
        return false;
    }
    if (!need(grid_, kGridTag)) return false;
    showPurses(*this, {{Money_Gold, kGoldTag}, {Money_Copper, kCopperTag}, {Money_Skill, kPointsTag}},
               heroEvents_);
    heroEvents_.listen(hero->pets->petEvent, [this](const stl::shared_ptr<QXPetUnit>& pet, PetEvent event,
                                                    int, int) { OnPetChanged(pet, event); });
    return true;
}

void CKitbagLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    CLeadInfoLayer::Close(nullptr);
}

// The dialog beside it takes the bag along.
void CKitbagLayer::btnCloseCallback(engine::Object*) {
    switch (gameApp().inventoryScreenMode) {
        case InventoryScreenMode::ShopAndBag:
            return gameApp().popTopmostUI(findDialog("CShopLayer"));
        case InventoryScreenMode::TreasureShopAndBag:
            return gameApp().popTopmostUI(findDialog("CTreasureShopLayer"));
        case InventoryScreenMode::OtherPlayer:
            return gameApp().popTopmostUI(findDialog("CTargetEquipLayer"));
        case InventoryScreenMode::EquipmentAndBag:
        case InventoryScreenMode::EquipmentAndAttributes:
            return gameApp().popTopmostUI(findDialog("CEquipLayer"));
    }
}

void CKitbagLayer::btnSortBagCallback(engine::Object*) {
    if (!wallet_) return;
    if (wallet_->holdsUnknown) return toast("包裹里有新版游戏的物品，更新后才能整理");
    sendUntilAnswered(kSortWallet(int(wallet_->get_Classify())));
}

// An egg from the bag has hatched.
void CKitbagLayer::OnPetChanged(const stl::shared_ptr<QXPetUnit>& pet, PetEvent event) {
    if (event != PetEvent::Added || !pet) return;
    openPetInfoDialog(pet);
    playConfiguredSound("Sound/LevUp");
}

// ---- The wallet

void CKitbagLayer::BindWallet(const stl::shared_ptr<QXWallet>& wallet) {
    if (wallet && wallet == wallet_) return updateGoods(QXWallet::kAllSlots);
    walletEvents_.clear();
    wallet_ = wallet;
    if (wallet) {
        walletEvents_.listen(wallet->event, [this](QXWallet*, WalletEvent event, int value) {
            OnWalletChanged(event, value);
        });
    }
    initBag();
}

void CKitbagLayer::OnWalletChanged(WalletEvent event, int value) {
    if (event == WalletEvent::SlotCount) updateBagSlot();
    if (event == WalletEvent::Slot) updateGoods(value);
}

int CKitbagLayer::countOpenCells() const {
    return wallet_ ? int(wallet_->get_NumSlot()) : 0;
}

ItemIconCtl* CKitbagLayer::cell(int index) const {
    return dynamic_cast<ItemIconCtl*>(grid_->getUnit(index));
}

// The backpack also shows the slots that he can still buy.
void CKitbagLayer::initBag() {
    cellEvents_.clear();
    grid_->clear();
    const bool canGrow = wallet_ && wallet_->get_Classify() == WalletClassify::Backpack;
    const int cells =
        canGrow ? std::max(countOpenCells(), int(QXWallet::kBackpackMostSlots)) : countOpenCells();
    for (int i = 0; i < cells; ++i) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon");
        if (!icon) continue;
        icon->setIconClassify(ItemIcon_Bag);
        icon->setDescLayerParent(getParent());
        cellEvents_.listen(icon->clickEvent, [this](int index, unsigned) { OnLockedSlotClicked(index); });
        grid_->addUnit(icon, i, false, false);
    }
    if (cells) grid_->placePages(true, false, 0);
    updateBagSlot();
    updateGoods(QXWallet::kAllSlots);
}

void CKitbagLayer::updateGoods(int slot) {
    if (!wallet_) return grid_->clear();
    const int first = std::max(slot, 0), last = slot < 0 ? countOpenCells() - 1 : slot;
    for (int i = first; i <= last; ++i) {
        if (ItemIconCtl* icon = cell(i)) icon->setItem((*wallet_)[unsigned(i)]);
    }
}

// ---- Slots that are for sale

// A locked row is covered by a strip that belongs to its last cell.
void CKitbagLayer::updateBagSlot() {
    const int firstLockedRow = countOpenCells() / kRowLength;
    for (int last = kRowLength - 1; last < grid_->getUnitCounts(); last += kRowLength) {
        if (ItemIconCtl* icon = cell(last)) showLockRow(*icon, last / kRowLength, firstLockedRow);
    }
}

void CKitbagLayer::showLockRow(ItemIconCtl& lastOfRow, int row, int firstLockedRow) {
    engine::Node* strip = lastOfRow.getChildByTag(kLockRowTag);
    if (row < firstLockedRow) {
        if (strip) strip->removeFromParent();
        return;
    }
    if (!strip) strip = UIXMLMgr::createCommonCtrlByName("lock_row", &lastOfRow);
    if (!strip) return;
    strip->setTag(kLockRowTag);
    showPart(strip, kNextToBuyTag, row == firstLockedRow);
    showPart(strip, kLaterTag, row != firstLockedRow);
    int price = 0;  // in copper he is always asked
    if (const auto hero = leadUnit()) hero->GetBackPackAddCost(unsigned(countOpenCells()), price);
    showNextPrice(strip, kPriceTag, std::max(price, 0));
}

// He buys the next row, wherever he has tapped.
void CKitbagLayer::OnLockedSlotClicked(int index) {
    const auto hero = leadHero();
    if (!hero || index < countOpenCells()) return;
    grid_->setChoosedPageIndex(countOpenCells() / std::max(grid_->getUnitsPerPage(), 1), true, true);
    hero->unit().PressBackPackAdd(kRowLength);
}

// ---- The guide points at what a mission wants him to use

void CKitbagLayer::callbackVisibleTrue() {
    constexpr unsigned kSteps[] = {152, 550};
    CommonLayer::callbackVisibleTrue();
    if (!wallet_ || gameApp().inventoryScreenMode != InventoryScreenMode::EquipmentAndBag) return;
    for (const unsigned step : kSteps) {
        if (CLeadInfoLayer::CheckShow(step, this) < 0) continue;
        const int slot = wallet_->FindFirstSlot(CLeadInfoLayer::GetLeadInfoAtt(step)->subject);
        if (slot < 0) continue;
        grid_->setChoosedPageIndex(slot / std::max(grid_->getUnitsPerPage(), 1), true, true);
        CLeadInfoLayer::ShowLead(step, kGridTag, kPagedScroll, unsigned(slot), this, nullptr);
    }
}

}  // namespace Tarnhold
