// The dialog in which gold is bought for real money. It also shows the way to the next VIP level.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class CProgressTimer;
class PurchaseInterface;
class StoreGoodsInfoCtl;
struct IAPSaleAttribute;

class ChargeMainLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(ChargeMainLayer, CommonLayer);

    ChargeMainLayer();
    ~ChargeMainLayer() override;
    static void openOver(engine::Node& scene);  // without the ways to the HUD's dialogs
    bool initAfterCreate() override;
    void backKeyPressed() override { btnCallback(nullptr); }
    void renew() override;

private:
    void refreshChargeGoods();
    StoreGoodsInfoCtl* addRow(unsigned index);
    void fillRow(StoreGoodsInfoCtl& row, const IAPSaleAttribute& offer);
    void updateHeroVip();
    void OnStoreGoodsClicked(unsigned row);

    void btnCallback(engine::Object*);
    void btnVIPCallBack(engine::Object*);
    void btnOpenShop(engine::Object*);

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* rows_ = nullptr;
    CProgressTimer* bar_ = nullptr;
    engine::Held<PurchaseInterface> source_;  // of the rows
    Tovic::Subscriptions rowEvents_, events_;
};

}  // namespace Tarnhold
