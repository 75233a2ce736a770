// Keeping goods: in their slots, in the player's file, and as the client is told of them.
#include "localserver/wallets.h"

#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "localserver/subjects.h"

namespace localserver {

using namespace Tarnhold;

namespace {

bool liesInItsBag(const Place& place, const Goods& goods, const ItemAttribute* item) {
    return item && goods.itemId == item->ID && place.wallet == item->wallet;
}

void goodsFields(XmlFields& x, Place& place, Goods& goods) {
    x("Wallet", place.wallet)("Slot", place.slot)("Unit", place.unit);
    x("Item", goods.itemId)("Count", goods.count)("Forge", goods.forgeLevel);
    x("Strength", goods.aptitudes[0])("Intelligence", goods.aptitudes[1])("Physique", goods.aptitudes[2]);
    x("MoneyT", goods.priceKind)("Money", goods.price)("InBuy", goods.sold);
    x.readEach("hole", [&](XmlFields& hole) { hole("Gem", goods.holes.emplace_back()); });
    if (x.reads) return;
    for (uint32_t& gem : goods.holes)
        XmlFields(*x.node.AddNode("hole"), false)("Gem", gem);
}

}  // namespace

Goods Goods::of(const ItemAttribute& item, int count) {
    const QXGoods fresh(item);
    return {item.ID,
            count,
            fresh.get_ForgeLev(),
            std::vector<uint32_t>(fresh.get_Holes().size()),
            {fresh.petStrength, fresh.petIntelligence, fresh.petPhysique}};
}

const ItemAttribute& Goods::item() const {
    const ItemAttribute* record = ItemRef(itemId).record;
    return record ? *record : *QXGoods::make()->record;
}

GoodsNetDefine Goods::define(unsigned slot) const {
    Goods state = *this;
    XString gems;
    for (uint32_t id : holes) {
        if (auto gem = ItemRef(id).record)
            gems += PropertyGridEditor::PropertyConvert<_GUID>::ToString(gem->Guid);
        gems += ';';
    }
    const XString xml = documentOf("goods", [&](XmlFields& x) {
        x("Forge", state.forgeLevel)("Gems", gems)("PetStrength", state.aptitudes[0]);
        x("PetIntelligence", state.aptitudes[1])("PetPhysique", state.aptitudes[2]);
        x("MoneyT", state.priceKind)("Money", state.price)("InBuy", state.sold);
    });
    return {itemId, slot, item().stacks ? uint32_t(count) : item().maxStack, xml};
}

Goods* Wallets::at(Place place) {
    auto found = goods.find(place);
    return found == goods.end() ? nullptr : &found->second;
}

int Wallets::count(ItemRef item) const {
    int sum = 0;
    for (const auto& [place, held] : goods) {
        if (liesInItsBag(place, held, item.record)) sum += held.count;
    }
    return sum;
}

unsigned Wallets::size(WalletClassify wallet) const {
    constexpr unsigned kSizes[kWalletCount] = {EquipSlot_Count, QXWallet::kBackpackBaseSlots, 8, 8, 60, 50};
    if (unsigned(wallet) >= kWalletCount) return 0;
    return kSizes[unsigned(wallet)] + (wallet == WalletClassify::Backpack ? boughtSlots : 0);
}

std::optional<Place> Wallets::freePlace(WalletClassify wallet) const {
    for (Place place{wallet}; place.slot < size(wallet); ++place.slot) {
        if (!goods.contains(place)) return place;
    }
    return {};
}

bool Wallets::add(ItemRef item, int count) {
    if (!item.record) return false;
    for (const int limit = item.record->stackLimit(); count > 0; count -= limit) {
        if (!add(Goods::of(*item.record, std::min(count, limit)))) return false;
    }
    return true;
}

bool Wallets::add(Goods more) {
    const ItemAttribute& item = more.item();
    for (auto& [place, held] : goods) {
        if (!liesInItsBag(place, held, &item)) continue;
        const int share = std::clamp(item.stackLimit() - held.count, 0, more.count);
        held.count += share;
        more.count -= share;
    }
    if (more.count == 0) return true;
    const std::optional<Place> free = freePlace(item.wallet);
    if (free) goods[*free] = more;
    return bool(free);
}

bool Wallets::take(ItemRef item, int count) {
    for (auto& [place, held] : goods) {
        const int share = liesInItsBag(place, held, item.record) ? std::clamp(count, 0, held.count) : 0;
        held.count -= share;
        count -= share;
    }
    std::erase_if(goods, [](const auto& entry) { return entry.second.count == 0; });
    return count == 0;
}

bool Wallets::take(Place place) {
    Goods* held = at(place);
    if (!held) return false;
    if (--held->count == 0) goods.erase(place);
    return true;
}

void Wallets::moveUnit(unsigned from, unsigned to) {
    std::map<Place, Goods> moved;
    for (auto& [place, held] : goods) {
        Place now = place;
        if (place.unit == from) {
            now.unit = to;
        } else if (from < place.unit && place.unit <= to) {
            --now.unit;
        } else if (to <= place.unit && place.unit < from) {
            ++now.unit;
        }
        moved[now] = std::move(held);
    }
    goods = std::move(moved);
}

void Wallets::closeGap(Place place) {
    goods.erase(place);
    for (Place next = place; ++next.slot < size(place.wallet); place = next) {
        if (auto moved = goods.extract(next)) goods[place] = moved.mapped();
    }
}

void Wallets::sort(WalletClassify wallet) {
    QXWallet bag(nullptr, wallet);
    bag.ResizeSlot(size(wallet));
    std::map<GoodsPtr, Goods> originals;
    for (Place place{wallet}; place.slot < size(wallet); ++place.slot) {
        auto held = goods.extract(place);
        const GoodsPtr twin = held ? QXGoods::make(held.mapped().define(place.slot)) : nullptr;
        if (bag.PlaceItem(place.slot, twin)) originals[twin] = held.mapped();
    }
    bag.SortAndMerge();
    for (const GoodsPtr& twin : bag.get_Slots()) {
        if (twin) (goods[{wallet, twin->slot}] = originals[twin]).count = twin->get_Stack();
    }
}

void Wallets::fields(XmlFields& x) {
    x("BoughtSlots", boughtSlots).readEach("goods", [&](XmlFields& element) {
        std::pair<Place, Goods> entry;
        goodsFields(element, entry.first, entry.second);
        if (entry.first.slot < size(entry.first.wallet) && entry.second.count > 0) goods.insert(entry);
    });
    if (x.reads) return;
    for (std::pair<Place, Goods> entry : goods) {
        XmlFields element(*x.node.AddNode("goods"), false);
        goodsFields(element, entry.first, entry.second);
    }
}

}  // namespace localserver
