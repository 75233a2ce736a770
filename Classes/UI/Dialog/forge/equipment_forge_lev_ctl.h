// A cell that shows what is worn in one slot, or that nothing is.
#pragma once

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/game/descriptions/item_desc_buttons.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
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
        kMarkTag = 3,
        kMagicLevelTag = 4,
        kFrameTag = 5,
        kBuyTag = 6,
        kKindTag = 7,
        kRedDotTag = 30,
    };
    enum Click { kChosen, kBuy };
    LAYOUT_CALLBACKS(EquipmentForgeLevCtl, CallbackNodeProtocol);

    // The cell's tag is its index among the ordinary slots, which begin with 1.
    void setData(const GoodsPtr& piece, engine::Node* descParent, ItemIconClassify kind);
    void setChoose(bool chosen);

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    Tovic::MultDelegate<void(int tag, Click)> clickEvent;

protected:
    virtual void showMark(const QXGoods* piece);  // that it can be advanced; null for none and for magic

private:
    void onBuyEquipment(engine::Object*) { clickEvent(getTag(), kBuy); }
};

// Draws into an empty icon what belongs into that slot. For one with a piece the slot is 0.
void showWornKind(const engine::Node& icon, int slot);

// The same with the forge level in words.
class EquipmentAdvancedLevCtl : public EquipmentForgeLevCtl {
protected:
    void showMark(const QXGoods* piece) override;
};

// So many of them in a grid, each with its index as its tag.
template <class Cell>
void addEquipmentCells(CommonGrid& grid, int count, Tovic::Subscriptions& events, auto clicked) {
    for (int i = 0; i < count; ++i) {
        auto* cell = UIXMLMgr::createNodeFromCommonCtlName<Cell>("equip_forge_ctl");
        if (!cell) continue;
        grid.addUnit(cell, i, i, false);
        events.listen(cell->clickEvent, clicked);
    }
    grid.placeUnits(false);
}

}  // namespace Tarnhold
