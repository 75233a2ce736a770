// What a wallet holds, whether more fits, and how goods come, go and are sorted.
#include "Classes/unit/goods/qx_wallet.h"

#include <algorithm>
#include <climits>
#include <map>

#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_equipableunit.h"

namespace Tarnhold {

namespace {

int limited(int64_t count) {
    return int(std::clamp<int64_t>(count, INT_MIN, INT_MAX));
}

bool holds(const GoodsPtr& goods, const ItemAttribute* item) {
    return goods && goods->record == item;
}

// 0 for what doesn't stack.
int roomIn(const QXGoods& goods) {
    return std::max(0, limited(int64_t(goods.get_MaxStack()) - goods.get_Stack()));
}

int64_t slotsFor(const ItemAttribute& item, int64_t count) {
    return count > 0 ? (count + item.stackLimit() - 1) / item.stackLimit() : 0;
}

bool counted(const ItemAttribute* item, unsigned mask) {
    return item && (mask >> unsigned(item->wallet) & 1);
}

// The server sorts by the same rule and only says that it has. The rule is no consistent order: among
// equipment and other items, a can come before b, b before c, and c before a.
bool _SortWalletHelper(const GoodsPtr& first, const GoodsPtr& second) {
    if (!first || !second) return bool(first);
    const ItemAttribute &a = *first->record, &b = *second->record;
    const unsigned forgeA = first->get_ForgeLev(), forgeB = second->get_ForgeLev();
    if (&a == &b) return a.stacks ? first->get_Stack() > second->get_Stack() : forgeA > forgeB;
    if (a.slot && b.slot) {
        if (a.slot != b.slot) return a.slot < b.slot;
        if (a.level != b.level) return a.level > b.level;
        if (forgeA != forgeB) return forgeA > forgeB;
    }
    if (a.gemClassify && b.gemClassify) {
        if (a.gemClassify != b.gemClassify) return a.gemClassify < b.gemClassify;
        if (a.level != b.level) return a.level > b.level;
    }
    return a.ID < b.ID;
}

// Unlike the library's sorts, this one is safe with such a rule.
void insertionSort(GoodsList& slots) {
    for (size_t next = 1; next < slots.size(); ++next) {
        for (size_t i = next; i > 0 && _SortWalletHelper(slots[i], slots[i - 1]); --i)
            slots[i].swap(slots[i - 1]);
    }
}

}  // namespace

void QXWallet::Clear() {
    slots_.clear();
    owner_ = nullptr;
    sorted_ = true;
    event(this, WalletEvent::Cleared, 0);
    event.clear();
}

// ---- What it holds

unsigned QXWallet::get_NumItemSlot() const {
    return unsigned(std::ranges::count_if(slots_, [](const GoodsPtr& goods) { return bool(goods); }));
}

unsigned QXWallet::get_NumBackpackAdd() const {
    return std::max(get_NumSlot(), kBackpackBaseSlots) - kBackpackBaseSlots;
}

int QXWallet::FirstFreeSlot() const {
    auto free = std::ranges::find_if(slots_, [](const GoodsPtr& goods) { return !goods; });
    return free == slots_.end() ? -1 : int(free - slots_.begin());
}

int QXWallet::FindFirstSlot(ItemRef item) const {
    unsigned position = 0;
    return FindNextSlot(position, item) ? int(position - 1) : -1;
}

GoodsPtr QXWallet::FindNextSlot(unsigned& position, ItemRef item) const {
    while (position < slots_.size()) {
        if (const GoodsPtr& goods = slots_[position++]; holds(goods, item.record)) return goods;
    }
    position = get_NumSlot();
    return nullptr;
}

int QXWallet::NumOfItem(ItemRef item) const {
    int64_t count = 0;
    for (const GoodsPtr& goods : slots_) {
        if (holds(goods, item.record)) count += goods->get_Stack();
    }
    return limited(count);
}

bool QXWallet::FindGoodsByClassifyAndLevel(ItemClassify kind, unsigned leastLevel) const {
    return std::ranges::any_of(slots_, [&](const GoodsPtr& goods) {
        return goods && goods->record->classify == kind && goods->record->level >= leastLevel;
    });
}

bool QXWallet::IsHavePutOnEquip(EquipSlotClassify place) const {
    return std::ranges::any_of(slots_,
                               [&](const GoodsPtr& goods) { return goods && goods->record->slot == place; });
}

// ---- Whether more fits

int64_t QXWallet::roomInStacks(const ItemAttribute& item) const {
    int64_t room = 0;
    for (const GoodsPtr& goods : slots_) {
        if (holds(goods, &item)) room += roomIn(*goods);
    }
    return room;
}

int QXWallet::TestMergeItem(const ItemAttribute* item, int count) const {
    if (!item) return -1;
    const int64_t room = roomInStacks(*item);
    if ((item->stacks && count <= room) || FirstFreeSlot() >= 0) return 0;
    return limited(room + 1);
}

int QXWallet::TestMergeItem(const GoodsPtr& goods) const {
    return goods ? TestMergeItem(goods->record, goods->get_Stack()) : -1;
}

int QXWallet::TestMergeOutStackItem(const ItemAttribute* item, int count) const {
    if (!item || item->stacks || count == 1) return TestMergeItem(item, count);
    return int(get_NumFreeSlot()) < count ? -1 : 0;
}

int QXWallet::TestMergeItem(const GoodsList& list, unsigned mask) const {
    std::map<const ItemAttribute*, int64_t> counts;
    for (const GoodsPtr& goods : list) {
        if (goods && counted(goods->record, mask)) counts[goods->record] += goods->get_Stack();
    }
    int64_t needed = 0;
    for (auto [item, count] : counts)
        needed += slotsFor(*item, count - roomInStacks(*item));
    return needed > get_NumFreeSlot() ? limited(needed) : 0;
}

int QXWallet::TestAddItem(const ItemCounts& counts, unsigned mask) const {
    int64_t needed = 0;
    for (const auto& [guid, count] : counts) {
        if (auto item = ItemRef(guid).record; counted(item, mask)) needed += slotsFor(*item, count);
    }
    return std::max(0, limited(needed - get_NumFreeSlot()));
}

bool QXWallet::TestAddBackpack(unsigned more) const {
    return more != 0 && uint64_t(get_NumSlot()) + more <= kBackpackMostSlots;
}

// ---- Changes of which the owner hears

void QXWallet::put(unsigned slot, GoodsPtr goods) {
    if (goods) {
        goods->wallet = classify_;
        goods->slot = slot;
    }
    slots_[slot] = std::move(goods);
}

void QXWallet::tellOwner(int slot) {
    sorted_ = false;
    if (owner_) owner_->OnWalletChanged(owner_->teamIndex, classify_, unsigned(slot), 0);
}

void QXWallet::announce(int slot) {
    tellOwner(slot);
    event(this, WalletEvent::Slot, slot);
}

GoodsPtr QXWallet::SwapItem(unsigned slot, GoodsPtr goods, WalletSynchClassify synch) {
    if (slot >= slots_.size()) return goods;
    GoodsPtr before = slots_[slot];
    put(slot, std::move(goods));
    synch == WalletSynchClassify::Silent ? tellOwner(int(slot)) : announce(int(slot));
    return before;
}

bool QXWallet::PlaceItem(unsigned slot, const GoodsPtr& goods) {
    if (!goods || slot >= slots_.size() || slots_[slot]) return false;
    put(slot, goods);
    announce(int(slot));
    return true;
}

bool QXWallet::PushBack(const GoodsPtr& goods) {
    if (!goods || slots_.empty()) return false;
    if (const int free = FirstFreeSlot(); free >= 0) return PlaceItem(unsigned(free), goods);
    slots_.push_back(goods);
    slots_.erase(slots_.begin());
    ResetGoodsPacket();
    announce(kAllSlots);
    return true;
}

// Moves as much of the goods as it can onto the stacks that are here, and returns how much that was.
int QXWallet::topUpStacks(QXGoods& goods) {
    int moved = 0;
    for (unsigned slot = 0; slot < slots_.size() && goods.stackOrDurability > 0; ++slot) {
        if (!holds(slots_[slot], goods.record)) continue;
        const int share = std::min(roomIn(*slots_[slot]), goods.stackOrDurability);
        if (share == 0) continue;
        slots_[slot]->stackOrDurability += share;
        goods.stackOrDurability -= share;
        moved += share;
        announce(int(slot));
    }
    return moved;
}

bool QXWallet::MergeItem(const GoodsPtr& goods) {
    if (!goods) return false;
    topUpStacks(*goods);
    if (goods->get_Stack() <= 0) return true;
    const int free = FirstFreeSlot();
    if (free < 0) return false;
    goods->stackOrDurability = std::min(goods->stackOrDurability, limited(goods->record->maxStack));
    return PlaceItem(unsigned(free), goods);
}

int QXWallet::MergeItem(GoodsList& list) {
    int64_t placed = 0;
    for (GoodsPtr& goods : list) {
        if (!goods) continue;
        placed += topUpStacks(*goods);
        if (goods->get_Stack() <= 0) {
            goods = nullptr;
        } else if (const int free = FirstFreeSlot(); free >= 0) {
            placed += goods->get_Stack();
            PlaceItem(unsigned(free), goods);
        }
    }
    return limited(placed);
}

void QXWallet::DelSlot(unsigned slot) {
    if ((*this)[slot]) SwapItem(slot, nullptr, WalletSynchClassify::Announce);
}

unsigned QXWallet::DelSlot(unsigned slot, unsigned count) {
    const GoodsPtr goods = (*this)[slot];
    if (!goods) return 0;
    const unsigned taken = std::min(count, unsigned(std::max(0, goods->stackOrDurability)));
    goods->stackOrDurability -= int(taken);
    if (goods->stackOrDurability < 1 && goods->record->deleteOnZeroStack) slots_[slot] = nullptr;
    announce(int(slot));
    return taken;
}

unsigned QXWallet::DelItem(ItemRef item, unsigned count) {
    unsigned left = count;
    for (unsigned slot = 0; slot < slots_.size() && left > 0; ++slot) {
        if (!holds(slots_[slot], item.record)) continue;
        QXGoods& goods = *slots_[slot];
        const unsigned taken = std::min(left, unsigned(std::max(0, goods.get_Stack())));
        left -= taken;
        if (item.record->stacks) goods.stackOrDurability -= int(taken);
        if (!item.record->stacks || goods.stackOrDurability < 1) slots_[slot] = nullptr;
        announce(int(slot));
    }
    return count - left;
}

void QXWallet::DelAllItem() {
    for (unsigned slot = 0; slot < slots_.size(); ++slot)
        SwapItem(slot, nullptr, WalletSynchClassify::Silent);
    sorted_ = true;
    holdsUnknown = false;
    UpdateAllItems();
}

bool QXWallet::SetItemStackDurable(unsigned slot, unsigned value) {
    if (!(*this)[slot]) return false;
    slots_[slot]->stackOrDurability = int(value);
    announce(int(slot));
    return true;
}

// ---- Changes that only the event tells

void QXWallet::SortAndMerge() {
    if (classify_ == WalletClassify::Equipment || std::exchange(sorted_, true)) return;
    insertionSort(slots_);
    mergeNeighbours();
    ResetGoodsPacket();
    UpdateAllItems();
}

// A stack takes from the next one only once, as on the server: 45, 2 and 2 become 47 and 2.
void QXWallet::mergeNeighbours() {
    for (size_t slot = 0; slot + 1 < slots_.size() && slots_[slot + 1]; ++slot) {
        QXGoods &stack = *slots_[slot], &next = *slots_[slot + 1];
        if (next.record != stack.record || roomIn(stack) == 0) continue;
        const int share = std::clamp(next.stackOrDurability, 0, roomIn(stack));
        stack.stackOrDurability += share;
        next.stackOrDurability -= share;
        if (next.stackOrDurability <= 0) closeGap(unsigned(slot + 1));
    }
}

void QXWallet::closeGap(unsigned slot) {
    slots_.erase(slots_.begin() + slot);
    slots_.emplace_back();
}

GoodsPtr QXWallet::RemoveSlot(unsigned slot) {
    if (classify_ == WalletClassify::Equipment || slot >= slots_.size()) return nullptr;
    GoodsPtr goods = slots_[slot];
    if (goods) sorted_ = false;
    closeGap(slot);
    ResetGoodsPacket();
    UpdateAllItems();
    return goods;
}

void QXWallet::AddSlot(unsigned more) {
    if (more != 0 && more <= kMostSlots) ResizeSlot(get_NumSlot() + more);
}

bool QXWallet::ResizeSlot(unsigned count) {
    if (count > kMostSlots) return false;
    if (count < slots_.size()) SortAndMerge();
    for (size_t slot = count; slot < slots_.size(); ++slot) {
        if (slots_[slot]) return false;
    }
    slots_.resize(count);
    event(this, WalletEvent::SlotCount, int(count));
    return true;
}

void QXWallet::InfoItemStackChg(unsigned itemId, uint8_t code) {
    event(this, WalletEvent::StackChanged, int(itemId * 256 + code));
}

void QXWallet::InfoSlotStackChg(unsigned slot, uint8_t code) {
    if (const GoodsPtr goods = (*this)[slot]) InfoItemStackChg(goods->record->ID, code);
}

void QXWallet::ResetGoodsPacket() {
    for (unsigned slot = 0; slot < slots_.size(); ++slot)
        put(slot, slots_[slot]);
}

}  // namespace Tarnhold
