// The gifts for days on which the hero has come, a cell for each.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
class ItemAttribute;
struct TotalLoginGiftAtt;

// "total_login_award_ctl"; its tag is the gift's row.
class TotalLoginAwardUnit : public CommonNode, public CallbackNodeProtocol {
public:
    enum State { Locked = 0, Open = 1, Taken = 2 };

    LAYOUT_CALLBACKS(TotalLoginAwardUnit, CallbackNodeProtocol);

    void initData(const TotalLoginGiftAtt& gift, engine::Node* descParent);
    void setUnitState(State state);
    void openItemDesc();

private:
    void btnAwardCallBack(engine::Object*);

    State state_ = Locked;
    const ItemAttribute* item_ = nullptr;
    engine::Node* descParent_ = nullptr;  // the dialog around it
};

class CTotalLoginAwardLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;

private:
    void updateShow();

    CommonScrollLayer* scroll_ = nullptr;
    CommonGrid* grid_ = nullptr;
    Tovic::Subscription giftTaken_, dayCame_;  // the second only while it is shown
};

}  // namespace Tarnhold
