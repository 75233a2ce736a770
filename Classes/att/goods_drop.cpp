// Rolling a drop.
#include "Classes/att/goods_drop.h"

#include <cstdlib>

#include "Classes/att/attribute_content.h"

namespace Tarnhold {

namespace {

using Goods = std::vector<std::pair<_GUID, int>>;

bool wins(uint32_t perMille) {
    return uint32_t(lrand48() % 1000) < perMille;
}

void roll(const std::vector<ItemCountDroprate>& items, Goods& out) {
    for (const ItemCountDroprate& entry : items) {
        if (wins(entry.rate)) out.emplace_back(entry.item, entry.count);
    }
}

void roll(const std::vector<ItemSetCountDroprate>& sets, Goods& out) {
    for (const ItemSetCountDroprate& entry : sets) {
        const ItemSetAttribute* set =
            wins(entry.rate) ? theAtt.table<ItemSetAttribute>().find(entry.set) : nullptr;
        for (uint32_t i = 0; set && i < entry.picks; ++i) {
            if (const ItemCountDroprate* pick = set->GetRandomItem())
                out.emplace_back(pick->item, pick->count);
        }
    }
}

}  // namespace

// Empty when there is nothing to add: a list that names itself counts only once.
const GoodsDropInstance& GoodsDropInstance::unmergedCommon() const {
    static const GoodsDropInstance nothing;
    if (merged || !commonDrop) return nothing;
    const ItemDropSumListAttribute* list = theAtt.table<ItemDropSumListAttribute>().find(commonDrop);
    return list && &list->drop != this ? list->drop : nothing;
}

int GoodsDropInstance::DropItem(Goods& out) const {
    const GoodsDropInstance& common = unmergedCommon();
    roll(items, out);
    roll(common.items, out);
    roll(itemSets, out);
    roll(common.itemSets, out);
    return int(out.size());
}

void GoodsDropInstance::MergeDropItems() {
    const GoodsDropInstance& common = unmergedCommon();
    items.insert(items.end(), common.items.begin(), common.items.end());
    itemSets.insert(itemSets.end(), common.itemSets.begin(), common.itemSets.end());
    merged = true;
}

void GoodsDropInstance::DropItemFactor(float factor) {
    MergeDropItems();
    for (ItemCountDroprate& entry : items)
        entry.count = uint32_t(int64_t(float(entry.count) * factor));
}

}  // namespace Tarnhold
