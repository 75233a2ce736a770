#include "Classes/UI/Dialog/forge/gem_hole_item_ctl.h"

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_goods.h"
#include "foundation/log.h"

namespace Tarnhold {

void GemHoleItemCtl::showGem(const ItemAttribute* gem) {
    setHoleImg(false);
    const int stat = gem ? gem->getValidValueIndex() : 0;
    if (stat == 0) return show(gem, {}, {});
    show(gem, BattleDataTitle(stat, true), "+" + statAmountText(gem->getValueByIndex(unsigned(stat))));
}

void GemHoleItemCtl::showDiggable(int price) {
    setHoleImg(true);
    show(nullptr, {}, {}, price);
}

void GemHoleItemCtl::showLocked(const XString& opensWhen) {
    setHoleImg(false);
    show(nullptr, {}, opensWhen);
    if (auto* icon = find<ItemIconCtl>(kInnerIconTag)) icon->setLocked(true);
}

void GemHoleItemCtl::show(const ItemAttribute* gem, const XString& stat, const XString& value, int price) {
    if (!gem || gem != getItemAtt())
        setItem1(gem ? QXGoods::make(gem) : nullptr, find<ItemIconCtl>(kInnerIconTag));
    setPartText(this, kStatTag, stat);
    setPartText(this, kValueTag, value);
    showNextPrice(this, kPriceTag, price);
}

// The mark takes the place of the inner icon's lock.
void GemHoleItemCtl::setHoleImg(bool diggable) {
    constexpr float kMargin = 5;
    diggable_ = diggable;
    engine::Node* inner = find(kInnerIconTag);
    if (!inner) return;
    if (engine::Node* mark = inner->getChildByTag(kLockTag)) mark->removeFromParent();
    if (!diggable) return;
    engine::Node* mark = UIXMLMgr::createCommonCtrlByName("icon_hole");
    if (!mark) return logLine("GemHoleItemCtl::setHoleImg : cannot create Img");
    inner->addChild(mark, kLockZ, kLockTag);
    NodeUtil::setScaleWithRefNode(mark, inner, NodeUtil::kBothSides, -2 * kMargin, -2 * kMargin, 1, 1);
    mark->setPosition({inner->getContentSize().width / 2, inner->getContentSize().height / 2});
}

void GemHoleItemCtl::openItemDesc() {
    if (getItemAtt()) return ItemIconCtl::openItemDesc();
    if (diggable_) CallBackDescLayer("itemcallback_DigHole");
}

}  // namespace Tarnhold
