// A unit's master, its wallets as a whole, and what its equipment adds to it.
#include "Classes/unit/goods/qx_equipableunit.h"

#include <algorithm>
#include <climits>

#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/toast.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/hero/combat_figures.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

using enum WalletClassify;

constexpr WalletClassify kOwnedGoods[] = {Equipment, Backpack, Gems, MagicEquipment};

// Where a list of new goods goes: each bag with the mask of the items that it takes.
constexpr std::pair<WalletClassify, unsigned> kBags[] = {{Backpack, 15}, {Gems, 16}, {MagicEquipment, 32}};

QXWallet* walletFor(const QXEquipableUnit& unit, const ItemAttribute* item) {
    return item ? unit.get_Wallet(item->wallet) : nullptr;
}

int sumOverBags(const QXEquipableUnit& unit, auto&& test) {
    static const QXWallet noRoom(nullptr, None);
    int64_t sum = 0;
    for (auto [kind, mask] : kBags) {
        const QXWallet* bag = unit.get_Wallet(kind);
        sum += test(bag ? *bag : noRoom, mask);
    }
    return int(std::min<int64_t>(sum, INT_MAX));
}

// Keeps in the list those that `place` doesn't get rid of, and counts their items.
int placeEach(GoodsList& list, auto&& place) {
    int left = 0;
    for (GoodsPtr& goods : list) {
        if (goods && place(goods)) goods = nullptr;
        if (goods) left += goods->get_Stack();
    }
    std::erase(list, nullptr);
    return left;
}

// True when nothing is left of the goods.
bool useOnReceipt(QXEquipableUnit& unit, const GoodsPtr& goods) {
    const ItemEffector* effector = goods->record->effector.get();
    if (!effector || effector->TestDoEffector(&unit, goods) != ItemEffector::UsedOnReceipt) return false;
    int left = goods->get_Stack();
    while (left > 0 && effector->DoEffector(&unit, goods))
        --left;
    if (goods->record->stacks) goods->stackOrDurability = left;
    return left <= 0;
}

bool hasGemOfLevel(const GoodsPtr& piece, unsigned leastLevel) {
    return piece && std::ranges::any_of(piece->get_Holes(),
                                        [&](auto* gem) { return gem && gem->level >= leastLevel; });
}

}  // namespace

// A buddy or a dialog may still hold one of its wallets.
QXEquipableUnit::~QXEquipableUnit() {
    for (const auto& wallet : wallets) {
        if (wallet && wallet->get_Owner() == this) wallet->forgetOwner();
    }
}

// The bags that a buddy shares stay his hero's.
void QXEquipableUnit::OnFinalDestroy() {
    QXBattleUnit::OnFinalDestroy();
    master_.reset();
    for (auto& wallet : wallets) {
        if (wallet && wallet->get_Owner() == this) wallet->Clear();
        wallet = nullptr;
    }
}

void QXEquipableUnit::__set_Master(const stl::shared_ptr<QXHeroUnit>& hero) {
    master_ = hero;
}

stl::shared_ptr<QXHeroUnit> QXEquipableUnit::get_Master() const {
    return master_.lock();
}

const _GUID& QXEquipableUnit::GetBuddyIdentify() const {
    static const _GUID none;
    return none;
}

bool QXEquipableUnit::canPay(MoneyClassify kind, int64_t price) const {
    auto master = get_Master();
    return master && master->canPay(kind, price);
}

bool QXEquipableUnit::testPay(MoneyClassify kind, int64_t price) const {
    auto master = get_Master();
    return master && master->testPay(kind, price);
}

// ---- Wallets and equipment

QXWallet& QXEquipableUnit::makeWallet(WalletClassify kind, unsigned slots) {
    auto& wallet = wallets.at(unsigned(kind));
    if (wallet && wallet->get_Owner() == this) wallet->forgetOwner();
    wallet = stl::shared_ptr<QXWallet>::make(this, kind);
    wallet->ResizeSlot(slots);
    return *wallet;
}

GoodsPtr QXEquipableUnit::get_Goods(WalletClassify kind, unsigned slot) const {
    const QXWallet* wallet = get_Wallet(kind);
    return wallet ? (*wallet)[slot] : nullptr;
}

unsigned QXEquipableUnit::get_ExteriorEquipID() const {
    const GoodsPtr piece = get_Equipment(EquipSlot_Exterior);
    return piece ? piece->record->ID : 0;
}

BattleData figuresOf(const QXGoods& piece) {
    BattleData figures = piece.record->stats;
    figures += piece.get_ForgeBD();
    return figures += piece.get_GemBD();
}

void QXEquipableUnit::FlushEquipAtt() {
    equipStats = {};
    const QXWallet* worn = get_Wallet(Equipment);
    if (!worn) return;
    for (const GoodsPtr& piece : worn->get_Slots()) {
        if (piece) equipStats += figuresOf(*piece);
    }
}

void QXEquipableUnit::OnWalletChanged(unsigned, WalletClassify kind, unsigned slot, int) {
    if (kind != Equipment) return;
    FlushEquipAtt();
    ActionShape* figure = GetActionShape();
    if (slot != EquipSlot_Exterior || !figure || !get_Wallet(Equipment)) return;
    if (const GoodsPtr piece = get_Equipment(slot); piece && !piece->record->actFile.IsEmpty()) {
        figure->set_SpriteFile(piece->record->actFile, true);
    } else if (role) {
        figure->set_SpriteFile(role->action, true);
    }
}

// ---- Across its wallets

int QXEquipableUnit::Wallet_NumOfItem(ItemRef item) const {
    int64_t count = 0;
    for (WalletClassify kind : kOwnedGoods) {
        if (const QXWallet* wallet = get_Wallet(kind)) count += wallet->NumOfItem(item);
    }
    return int(std::min<int64_t>(count, INT_MAX));
}

unsigned QXEquipableUnit::Wallet_DelItem(ItemRef item, unsigned count) {
    unsigned taken = 0;
    for (WalletClassify kind : kOwnedGoods) {
        if (QXWallet* wallet = get_Wallet(kind)) taken += wallet->DelItem(item, count - taken);
    }
    return taken;
}

bool QXEquipableUnit::Wallet_FindGoodsByClassifyAndLevel(ItemClassify kind, unsigned leastLevel) const {
    const QXWallet* bag = get_Wallet(kind == ItemClassify_Gem ? Gems : Backpack);
    if (bag && bag->FindGoodsByClassifyAndLevel(kind, leastLevel)) return true;
    if (kind != ItemClassify_Gem) return false;
    for (unsigned slot = EquipSlot_First; slot <= EquipSlot_LastOrdinary; ++slot) {
        if (hasGemOfLevel(get_Equipment(slot), leastLevel)) return true;
    }
    return false;
}

int QXEquipableUnit::Wallet_TestMergeItem(const ItemAttribute* item, int count) const {
    const QXWallet* wallet = walletFor(*this, item);
    return wallet ? wallet->TestMergeItem(item, count) : -1;
}

int QXEquipableUnit::Wallet_TestMergeItem(const GoodsPtr& goods) const {
    return goods ? Wallet_TestMergeItem(goods->record, goods->get_Stack()) : -1;
}

int QXEquipableUnit::Wallet_TestMergeOutStackItem(const ItemAttribute* item, int count) const {
    const QXWallet* wallet = walletFor(*this, item);
    return wallet ? wallet->TestMergeOutStackItem(item, count) : -1;
}

int QXEquipableUnit::Wallet_TestMergeItem(const GoodsList& list) const {
    return sumOverBags(*this,
                       [&](const QXWallet& bag, unsigned mask) { return bag.TestMergeItem(list, mask); });
}

int QXEquipableUnit::Wallet_TestAddItem(const ItemCounts& counts) const {
    return sumOverBags(*this,
                       [&](const QXWallet& bag, unsigned mask) { return bag.TestAddItem(counts, mask); });
}

bool QXEquipableUnit::Wallet_MergeItem(const GoodsPtr& goods) {
    QXWallet* wallet = goods ? walletFor(*this, goods->record) : nullptr;
    return wallet && wallet->MergeItem(goods);
}

int QXEquipableUnit::Wallet_MergeItem(GoodsList& list) {
    return placeEach(list, [&](const GoodsPtr& goods) { return Wallet_MergeItem(goods); });
}

int QXEquipableUnit::Wallet_MergeItem_UseEffector(GoodsList& list) {
    return placeEach(
        list, [&](const GoodsPtr& goods) { return useOnReceipt(*this, goods) || Wallet_MergeItem(goods); });
}

int QXEquipableUnit::Wallet_MergeItem_UseEffector(const GoodsPtr& goods) {
    GoodsList list = {goods};
    return Wallet_MergeItem_UseEffector(list);
}

}  // namespace Tarnhold
