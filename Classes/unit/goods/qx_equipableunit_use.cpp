// Who may wear or use an item, and putting on, taking off, using, selling and buying back.
#include <algorithm>
#include <climits>

#include "Classes/att/item_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

namespace {

using enum WalletClassify;

enum class Lacks { nothing, holder, level, profession };

Lacks whatLacks(const QXEquipableUnit& unit, const ItemAttribute& item) {
    constexpr uint32_t kKindsThatAskTheHero = 0x1E1;  // whoever of his team holds them
    const auto master = unit.get_Master();
    const QXUnit* holder = hasBit(kKindsThatAskTheHero, item.classify) ? master.get() : &unit;
    if (!holder || !holder->role) return Lacks::holder;
    if (int64_t(holder->role->level) < item.requiredLevel) return Lacks::level;
    return hasBit(uint32_t(item.professions), holder->role->profession) ? Lacks::nothing : Lacks::profession;
}

bool testRequirements(const QXEquipableUnit& unit, const ItemAttribute& item, const char* levelText,
                      const char* professionText) {
    const Lacks lacks = whatLacks(unit, item);
    if (lacks == Lacks::level) return refuse(levelText);
    if (lacks == Lacks::profession) return refuse(professionText);
    return lacks == Lacks::nothing;
}

QXWallet* bagForPiece(const QXEquipableUnit& unit, const QXGoods& piece) {
    return unit.get_Wallet(piece.record->slot < EquipSlot_FirstMagic ? Backpack : MagicEquipment);
}

// Null unless the goods has one that agrees to be used.
const ItemEffector* willingEffector(const QXEquipableUnit& unit, const GoodsPtr& goods) {
    const ItemEffector* effector = goods ? goods->record->effector.get() : nullptr;
    return effector && effector->TestDoEffector(&unit, goods) ? effector : nullptr;
}

int64_t salePrice(const QXGoods& goods) {
    return int64_t(goods.record->sellPrice) * goods.get_Stack();
}

void addCopper(QXHeroUnit& hero, int64_t change) {
    hero.ChgCurrency(Money_Copper,
                     int(std::clamp<int64_t>(hero.GetCurrency(Money_Copper) + change, 0, INT_MAX)));
}

}  // namespace

bool QXEquipableUnit::sendWalletRequest(WalletOperation operation, WalletClassify kind, unsigned slot,
                                        unsigned moneyKind) const {
    NetPacket_WalletUseGoods request;
    request.unitIndex = uint8_t(teamIndex);
    request.wallet = uint8_t(kind);
    request.operation = uint8_t(operation);
    request.slot = slot;
    request.moneyKind = uint8_t(moneyKind);
    request.waits = waitsOf(request);
    return sendRequest(request);
}

// ---- Wearing

bool QXEquipableUnit::Wallet_TestGoodsRequire(const GoodsPtr& goods) const {
    return goods && whatLacks(*this, *goods->record) == Lacks::nothing;
}

bool QXEquipableUnit::Wallet_TestEquipGoods(const GoodsPtr& goods) const {
    if (goods && !testRequirements(*this, *goods->record, "等级不符合装备要求", "职业不符合装备要求"))
        return false;
    const bool wearable =
        goods && goods->record->slot >= EquipSlot_First && goods->record->slot <= EquipSlot_Last;
    return wearable || refuse("当前角色不能装备这件物品");
}

bool QXEquipableUnit::Wallet_EquipGoods(unsigned slot, WalletClassify from, WalletSynchClassify synch) {
    QXWallet *bag = get_Wallet(from), *worn = get_Wallet(Equipment);
    if (!bag || !worn) return false;
    const GoodsPtr piece = (*bag)[slot];
    if (!Wallet_TestEquipGoods(piece)) return false;
    bag->SwapItem(slot, worn->SwapItem(unsigned(piece->record->slot), piece, synch), synch);
    return true;
}

bool QXEquipableUnit::Wallet_TestDismountGoods(unsigned slot) const {
    const GoodsPtr piece = get_Equipment(slot);
    const QXWallet* bag = piece ? bagForPiece(*this, *piece) : nullptr;
    return bag && bag->TestMergeItem(piece) == 0;
}

bool QXEquipableUnit::Wallet_DismountGoods(unsigned slot, WalletSynchClassify synch) {
    if (!Wallet_TestDismountGoods(slot)) return false;
    const GoodsPtr piece = get_Wallet(Equipment)->SwapItem(slot, nullptr, synch);
    return bagForPiece(*this, *piece)->MergeItem(piece);
}

// ---- Using

bool QXEquipableUnit::Wallet_TestUseGoods(const GoodsPtr& goods) const {
    if (!goods) return false;
    const ItemAttribute& item = *goods->record;
    if (!item.effector) return refuse("该物品无法使用");
    if (!testRequirements(*this, item, "角色等级低于使用要求", "角色职业不符合使用要求")) return false;
    if (item.usedUp && goods->stackOrDurability < 1) return false;
    return willingEffector(*this, goods);
}

bool QXEquipableUnit::Wallet_UseGoods(unsigned slot, WalletClassify kind) {
    const GoodsPtr goods = get_Goods(kind, slot);
    if (!Wallet_TestUseGoods(goods)) return false;
    if (!goods->record->effector->DoEffector(this, goods)) return true;
    return sendWalletRequest(WalletOperation::Use, goods->wallet, slot);
}

bool QXEquipableUnit::Wallet_ItemAddFamous(const GoodsPtr& goods) {
    const auto master = get_Master();
    if (!master || !master->famousSubject) return false;
    const ItemEffector* effector = willingEffector(*this, goods);
    return effector && effector->DoEffector(this, goods);
}

bool QXEquipableUnit::Wallet_ComposeFragment(const GoodsPtr& goods) {
    const ItemEffector* effector = get_Master() ? willingEffector(*this, goods) : nullptr;
    if (effector) effector->DoEffector(this, goods);
    return effector;
}

// ---- Parting with goods

bool QXEquipableUnit::Wallet_TestAbandonGoods(unsigned slot, WalletClassify kind) const {
    const GoodsPtr goods = get_Goods(kind, slot);
    return goods && !goods->record->disableAbandon;
}

bool QXEquipableUnit::Wallet_SaleGoods(unsigned backpackSlot, WalletSynchClassify synch) {
    const auto master = get_Master();
    const GoodsPtr goods = get_Goods(Backpack, backpackSlot);
    if (!master || !QXGoods::isSellAvailable(goods)) return false;
    addCopper(*master, salePrice(*goods));
    get_Wallet(Backpack)->SwapItem(backpackSlot, nullptr, synch);
    if (QXWallet* sold = get_Wallet(BuyBack)) sold->PushBack(goods);
    return true;
}

bool QXEquipableUnit::Wallet_BuybackGoods(unsigned listSlot) {
    const GoodsPtr goods = get_Goods(BuyBack, listSlot);
    if (!goods || !canPay(Money_Copper, salePrice(*goods)) || Wallet_TestMergeItem(goods) != 0) return false;
    addCopper(*get_Master(), -salePrice(*goods));
    get_Wallet(BuyBack)->RemoveSlot(listSlot);
    Wallet_MergeItem(goods);
    return true;
}

}  // namespace Tarnhold
