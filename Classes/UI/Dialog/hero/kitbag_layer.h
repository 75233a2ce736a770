// The bag: a paged grid with the goods of one of the hero's wallets, beside the dialog that they go to.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CommonPageScroll;
class ItemIconCtl;
class QXPetUnit;
class QXWallet;
enum class PetEvent : int;
enum class WalletEvent : int32_t;

class CKitbagLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CKitbagLayer, CommonLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;
    void BindWallet(const stl::shared_ptr<QXWallet>& wallet);  // the same one again is only redrawn

private:
    void btnCloseCallback(engine::Object*);
    void btnSortBagCallback(engine::Object*);
    void OnPetChanged(const stl::shared_ptr<QXPetUnit>& pet, PetEvent event);
    void OnWalletChanged(WalletEvent event, int value);
    void OnLockedSlotClicked(int cell);

    void initBag();
    void updateGoods(int slot);  // all, when it is negative
    void updateBagSlot();
    void showLockRow(ItemIconCtl& lastOfRow, int row, int firstLockedRow);
    ItemIconCtl* cell(int index) const;
    int countOpenCells() const;

    CommonPageScroll* grid_ = nullptr;
    stl::shared_ptr<QXWallet> wallet_;
    Tovic::Subscriptions heroEvents_, walletEvents_, cellEvents_;
};

}  // namespace Tarnhold
