// The store, in which gold buys goods. The server tells what it offers, and judges each purchase.
#pragma once

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPageScroll;
class StoreGoodsAttribute;
class StoreGoodsInfoCtl;
struct QXStoreGoodsData;

class StoreLayer : public CommonLayer, CTabControlButtonDelegate {
public:
    LAYOUT_CALLBACKS(StoreLayer, CommonLayer);

    bool initAfterCreate() override;
    void askAgain() override;
    void backKeyPressed() override { btnCallback(nullptr); }
    void SwitchPage(unsigned page);  // also while the goods are on their way

private:
    bool BeforeUnitBtnActive(unsigned index) override;

    void OnUpdateStore(const QXStoreGoodsData& store);
    void refreshStoreGoods();
    void addRow(const StoreGoodsAttribute& goods);
    void showTimeLeft(const StoreGoodsInfoCtl& row, const StoreGoodsAttribute& goods);
    void RefreshMoney();

    void OnStoreGoodsClicked(unsigned goodsId);
    void OnUpdateBuyGoods(unsigned goodsId, unsigned today, unsigned total, unsigned result);

    void tabStorePageChangedCallback(engine::Object*);
    void btnCallback(engine::Object*);
    void tabStoreOpenChargeMainCallback(engine::Object*);
    void tabStoreOpenVIPCallback(engine::Object*);

    CommonPageScroll* list_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    unsigned page_ = 0;
    int64_t arrivedAt_ = 0;  // when the goods came, by the device's clock
    Tovic::Subscriptions rowEvents_, events_;
};

}  // namespace Tarnhold
