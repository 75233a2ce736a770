// The cells of the sun-shooting and lottery pages: a prize, an item of a set, an offer for points.
#pragma once

#include <utility>

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"

struct _GUID;

namespace Tarnhold {

class ItemAttribute;
class PrizeAttribute;
class RedeemItemAttribute;
struct ItemCountDroprate;

// "shoot_day_unit".
class ShootDayItemsUnitCtrl : public Clickable<Tagged<engine::Node>> {
public:
    enum Tag { kIconTag = 1, kNameTag = 102, kQualityTag = 202, kTopMarkTag = 203 };

    void SetUnit(const PrizeAttribute* prize);  // of the shooting day or of the lottery
    const PrizeAttribute* getPrize() const { return prize_; }
    bool holds(const ItemAttribute& item) const;

private:
    const PrizeAttribute* prize_ = nullptr;
};

// The common control "common_shootday_single_item_unit". The item's description opens below `descParent`.
class ShootSunSingleItemCtl : public Clickable<CommonNode> {
public:
    enum Tag { kIconTag = 1, kNameTag = 2 };

    void SetItemAtt(const ItemAttribute* item, unsigned count, engine::Node* descParent);
    void SetUnit(const ItemCountDroprate& entry, engine::Node* descParent);
    void SetUnit(const std::pair<_GUID, int>& entry, engine::Node* descParent);
};

// "redeem_item_ctl". Its tag says which offer it claims.
class RedeemItemUnitCtl : public Tagged<engine::Node>, public CallbackNodeProtocol {
public:
    enum Tag { kIconTag = 101, kCostTag = 102, kButtonTag = 103 };
    LAYOUT_CALLBACKS(RedeemItemUnitCtl, CallbackNodeProtocol);

    void SetUnit(const RedeemItemAttribute* offer, engine::Node* descParent);  // null hides it
    void setBtnState();  // by the hero's points and claims

private:
    void btnReceiveCallback(engine::Object*);

    const RedeemItemAttribute* offer_ = nullptr;
};

}  // namespace Tarnhold
