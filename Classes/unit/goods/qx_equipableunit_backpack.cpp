// Buying more slots for the backpack.
#include "Classes/att/hero_tables.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/hero/hero_parts.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr const char* kBuysWithoutAsking = "Affirm/wallet/backpackadd";

}  // namespace

bool QXEquipableUnit::GetBackPackAddCost(unsigned slotCount, int& cost) const {
    if (slotCount < QXWallet::kBackpackBaseSlots || slotCount >= QXWallet::kBackpackMostSlots) return false;
    const unsigned bought = slotCount - QXWallet::kBackpackBaseSlots;
    const int* price = rowOrNothing(heroTables().UnlockBagSlot, bought / kBackpackStep);
    if (bought % kBackpackStep != 0 || !price) return false;
    cost = *price;
    return true;
}

bool QXEquipableUnit::Wallet_TestBackpackAdd(bool checkGold) const {
    const QXWallet* backpack = get_Wallet(WalletClassify::Backpack);
    if (!get_Master() || !backpack) return false;
    if (!backpack->TestAddBackpack(kBackpackStep)) return refuse("非法开启背包数");
    int cost = 0;
    if (!GetBackPackAddCost(backpack->get_NumSlot(), cost)) return refuse("解锁背包花费数据错误");
    if (cost < 0) return testPay(Money_Copper, -int64_t(cost));
    return !checkGold || testPay(Money_Gold, cost);
}

void QXEquipableUnit::PressBackPackAdd(int slots) {
    const QXWallet* backpack = get_Wallet(WalletClassify::Backpack);
    int cost = 0;
    if (!backpack || !GetBackPackAddCost(backpack->get_NumSlot(), cost) || !testPricesAreKnown()) return;
    if (cost == 0) return SendBackPackAdd(slots);

    const Agreed buy = [buyer = std::weak_ptr(self<QXEquipableUnit>()), slots] {
        if (auto unit = buyer.lock()) unit->SendBackPackAdd(slots);
    };
    if (cost < 0) return askWith(translateFormat("要花费%d铜币解锁%d个包裹吗?", -cost, slots), buy);
    askForGoldWith(translateFormat("要花费%d元宝解锁%d个包裹吗?", cost, slots), unsigned(cost),
                   kBuysWithoutAsking, buy);
}

void QXEquipableUnit::SendBackPackAdd(int slots) {
    if (slots == kBackpackStep && Wallet_TestBackpackAdd(true)) sendRequest(kBuySlots(slots));
}

bool QXEquipableUnit::Wallet_BackpackAdd() {
    if (!Wallet_TestBackpackAdd(true)) return false;
    get_Wallet(WalletClassify::Backpack)->AddSlot(kBackpackStep);
    return true;
}

}  // namespace Tarnhold
