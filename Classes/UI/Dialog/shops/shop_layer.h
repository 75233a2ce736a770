// A shop with goods from any source, and with what the hero has sold and may buy back. His bag stands beside
// it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class CommonPageScroll;
class CTabControlButton;
class PurchaseInterface;
class QXWallet;

class CShopLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CShopLayer, CommonFullScreenFuncLayer);

    CShopLayer();
    ~CShopLayer() override;
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void callbackVisibleTrue() override;
    void setShopAtt(PurchaseInterface* source);  // null: only the goods that were sold
    bool isTownsmans() const;

private:
    void btnTabBuyCallback(engine::Object*);
    void btnTabBuybackCallback(engine::Object*);
    void btnBuyCallback(engine::Object* button);
    void btnBuybackCallback(engine::Object* button);
    void listGoods();
    void listSoldGoods();
    void showRows(bool any);
    void pointAtWanted();

    CommonPageScroll* list_ = nullptr;
    CTabControlButton* tabs_ = nullptr;
    engine::Held<PurchaseInterface> source_;
    stl::shared_ptr<QXWallet> sold_;
    Tovic::Subscriptions soldEvents_;    // while they are listed
    engine::Weak<engine::Node> wanted_;  // the button beside what a mission asks for
    bool standsStill_ = false;           // so that the guide can point at it
};

}  // namespace Tarnhold
