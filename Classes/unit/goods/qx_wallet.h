// A row of slots that hold goods. The server decides what lies where; the client mirrors it, and asks it
// whether more would fit.
#pragma once

#include "Classes/att/item_classify.h"
#include "Classes/unit/goods/qx_goods.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class QXEquipableUnit;

// Beside each, the value that comes with it.
enum class WalletEvent : int32_t {
    SlotCount = 0,     // the new count
    Slot = 1,          // the slot, or QXWallet::kAllSlots
    Cleared = 2,       // 0
    StackChanged = 3,  // item id * 256 + the server's code for what happened
};

// Whether a swap fires its event. The pages of a wallet come silently, with one event behind the last.
enum class WalletSynchClassify : int32_t { Silent = 0, Announce = 1 };

class QXWallet {
public:
    static constexpr int kAllSlots = -1;
    static constexpr unsigned kBackpackBaseSlots = 20, kBackpackMostSlots = 100;
    static constexpr unsigned kMostSlots = 4096;  // far more than any wallet has

    QXWallet(QXEquipableUnit* owner, WalletClassify classify) : owner_(owner), classify_(classify) {}

    void Clear();  // leaves no slots, no owner and no subscribers
    QXEquipableUnit* get_Owner() const { return owner_; }
    void forgetOwner() { owner_ = nullptr; }
    WalletClassify get_Classify() const { return classify_; }

    // ---- What it holds. A slot that isn't found is -1.

    GoodsPtr operator[](unsigned slot) const { return slot < slots_.size() ? slots_[slot] : nullptr; }
    const GoodsList& get_Slots() const { return slots_; }  // with the empty ones
    unsigned get_NumSlot() const { return unsigned(slots_.size()); }
    unsigned get_NumItemSlot() const;  // those that are occupied
    unsigned get_NumFreeSlot() const { return get_NumSlot() - get_NumItemSlot(); }
    unsigned get_NumBackpackAdd() const;  // those that were bought

    int FirstFreeSlot() const;
    int FindFirstSlot(ItemRef item) const;
    GoodsPtr FindNextSlot(unsigned& position, ItemRef item) const;  // leaves `position` behind its find
    int NumOfItem(ItemRef item) const;
    bool FindGoodsByClassifyAndLevel(ItemClassify kind, unsigned leastLevel) const;
    bool IsHavePutOnEquip(EquipSlotClassify place) const;

    // ---- Whether more fits: 0 says yes. A mask has bit w set to count the items that belong in wallet w.

    int TestMergeItem(const ItemAttribute* item, int count) const;  // content with one free slot
    int TestMergeItem(const GoodsPtr& goods) const;
    int TestMergeOutStackItem(const ItemAttribute* item, int count) const;  // a slot each, unless it stacks
    int TestMergeItem(const GoodsList& list, unsigned mask) const;          // else the slots that it needs
    int TestAddItem(const ItemCounts& counts, unsigned mask) const;  // the slots missing without topping up
    bool TestAddBackpack(unsigned more) const;

    // ---- Changes of which the owner hears

    // Returns what lay there; for a slot out of range, the given goods.
    GoodsPtr SwapItem(unsigned slot, GoodsPtr goods, WalletSynchClassify synch);
    bool PlaceItem(unsigned slot, const GoodsPtr& goods);  // only into an empty slot
    bool PushBack(const GoodsPtr& goods);                  // a full wallet drops its first

    // These top up the item's stacks, then take a free slot.
    bool MergeItem(const GoodsPtr& goods);  // false: the goods keeps what didn't fit
    int MergeItem(GoodsList& list);         // how many were placed; an entry that is used up is emptied

    void DelSlot(unsigned slot);
    unsigned DelSlot(unsigned slot, unsigned count);  // this and the next return how many were taken
    unsigned DelItem(ItemRef item, unsigned count);
    void DelAllItem();
    bool SetItemStackDurable(unsigned slot, unsigned value);

    // ---- Changes that only the event tells

    void SortAndMerge();
    GoodsPtr RemoveSlot(unsigned slot);  // those behind it move up
    void AddSlot(unsigned more);
    bool ResizeSlot(unsigned count);  // false when goods would be lost

    void UpdateAllItems() { event(this, WalletEvent::Slot, kAllSlots); }
    void InfoItemStackChg(unsigned itemId, uint8_t code);
    void InfoSlotStackChg(unsigned slot, uint8_t code);
    void ResetGoodsPacket();  // tells every goods where it lies

    Tovic::MultDelegate<void(QXWallet*, WalletEvent, int)> event;
    // Some goods that only a newer game knows. Sorted with them, all others would lie elsewhere than here.
    bool holdsUnknown = false;

private:
    void put(unsigned slot, GoodsPtr goods);
    void tellOwner(int slot);
    void announce(int slot);
    int topUpStacks(QXGoods& goods);
    int64_t roomInStacks(const ItemAttribute& item) const;
    void mergeNeighbours();
    void closeGap(unsigned slot);

    GoodsList slots_;
    QXEquipableUnit* owner_;
    WalletClassify classify_;
    bool sorted_ = true;  // nothing was placed or taken since it was last sorted
};

}  // namespace Tarnhold
