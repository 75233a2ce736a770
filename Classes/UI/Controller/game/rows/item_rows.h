// Rows about an item: where it can be obtained, a gem that is set in it, its offer in the store.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "Classes/att/battle_data.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class FamousAttribute;
class ItemAttribute;
class ObtainWayAttribute;

XString statAmountText(BattleData::Stat stat);  // "120", or "5%" when it is a share
XString statTitle(int stat);                    // "攻    击:", or "无" for none

// The common controls "obtain_way_info_ctl" and "obtain_way_info_ctl2". Its button leads the player there.
class ObtainWayInfoCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag { kIconTag = 101, kGoTag, kFinishedTag, kTextTag };
    LAYOUT_CALLBACKS(ObtainWayInfoCtl, CallbackNodeProtocol);

    // False for null, which changes nothing, and for the way to a stage that doesn't exist.
    bool setData(const ObtainWayAttribute* way);
    bool setData(const FamousAttribute* person);
    void setFinished(bool finished);  // a mark, and the button is disabled

private:
    void show(const XString& icon, const XString& text);
    void btnCallback(engine::Object* sender);

    const ObtainWayAttribute* way_ = nullptr;
    const FamousAttribute* person_ = nullptr;
};

// The common control "gem_info_ctl".
class InlayedGemInfoCtl : public CommonNode {
public:
    enum Tag { kIconTag = 101, kStatTag };

    bool setData(const ItemAttribute* gem);  // null: an empty hole
};

// The common control "storeGoodsCtrl". The store fills it.
class StoreGoodsInfoCtl : public CommonNode, public CallbackNodeProtocol {
public:
    LAYOUT_CALLBACKS(StoreGoodsInfoCtl, CallbackNodeProtocol);

    unsigned goodsId = 0;
    Tovic::MultDelegate<void(int, unsigned /*goodsId*/, bool)> clickEvent;

private:
    void btnStoreGoodsClicked(engine::Object*) { clickEvent(0, goodsId, false); }
};

}  // namespace Tarnhold
