// Buying more slots for the backpack.
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

constexpr uint16_t kBuySlots = 81;
constexpr const char* kBuysWithoutAsking = "Affirm/wallet/backpackadd";

MessageLayer* askForCopper(int price, int slots) {
    return MessageLayer::create(translateFormat("要花费%d铜币解锁%d个包裹吗?", price, slots),
                                MessageLayer::kBothButtons);
}

MessageLayer* askForGold(int price, int slots) {
    const XString question = translateFormat("要花费%d元宝解锁%d个包裹吗?", price, slots);
    MessageLayer* box =
        MessageWithValueLayer::create(question, ValueIcon_Gold, unsigned(price), nullptr, false);
    return box ? box->setBtnText(MessageLayer::kButton1, translate("确 定")) : nullptr;
}

}  // namespace

bool QXEquipableUnit::GetBackPackAddCost(unsigned slotCount, int& cost) const {
    if (slotCount < QXWallet::kBackpackBaseSlots || slotCount >= QXWallet::kBackpackMostSlots) return false;
    const unsigned bought = slotCount - QXWallet::kBackpackBaseSlots;
    const int* price = rowOrNothing(theAtt.global().UnlockBagSlot, bought / kBackpackStep);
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
    if (!backpack || !GetBackPackAddCost(backpack->get_NumSlot(), cost)) return;
    const bool asksForGold = atoi(gameApp().profileDoc.FindAttribValueEx(kBuysWithoutAsking)) == 0;
    if (cost == 0 || (cost > 0 && !asksForGold)) return SendBackPackAdd(slots);

    MessageLayer* box = cost < 0 ? askForCopper(-cost, slots) : askForGold(cost, slots);
    if (!box) return;
    box->setMessageCallback([buyer = std::weak_ptr(self<QXEquipableUnit>()), slots](unsigned answer) {
        if (!(answer & MessageLayer::kButton1)) return;
        if (answer & MessageLayer::kDontAskAgain) gameApp().profileDoc.AddAttribEx(kBuysWithoutAsking) = "1";
        if (auto unit = buyer.lock()) unit->SendBackPackAdd(slots);
    });
}

void QXEquipableUnit::SendBackPackAdd(int slots) {
    if (slots == kBackpackStep && Wallet_TestBackpackAdd(true))
        gameApp().netSend(NetPacket_Int(kBuySlots, slots));
}

bool QXEquipableUnit::Wallet_BackpackAdd() {
    if (!Wallet_TestBackpackAdd(true)) return false;
    get_Wallet(WalletClassify::Backpack)->AddSlot(kBackpackStep);
    return true;
}

}  // namespace Tarnhold
