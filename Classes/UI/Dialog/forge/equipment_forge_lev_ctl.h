// A cell that shows what is worn in one slot, or that nothing is.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/game/descriptions/item_desc_buttons.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "Classes/unit/goods/qx_goods.h"
#include "foundation/delegate.h"

namespace Tarnhold {

// The common control "equip_forge_ctl". A click on the icon also describes the piece.
class EquipmentForgeLevCtl : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag {
        kIconTag = 1,
        kNameTag = 2,
        kCanAdvanceTag = 3,
        kMagicLevelTag = 4,
        kFrameTag = 5,
        kBuyTag = 6,
        kRedDotTag = 30,
    };
    enum Click { kChosen, kBuy };
    LAYOUT_CALLBACKS(EquipmentForgeLevCtl, CallbackNodeProtocol);

    // The cell's tag is its index among the ordinary slots, which begin with 1.
    void setData(const GoodsPtr& piece, engine::Node* descParent, ItemIconClassify kind);
    void setChoose(bool chosen);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    Tovic::MultDelegate<void(int tag, Click)> clickEvent;

private:
    void onBuyEquipment(engine::Object*) { clickEvent(getTag(), kBuy); }
    bool canAdvance(const QXGoods& piece) const;
};

}  // namespace Tarnhold
