// The server fills the wallets at login and then tells of every change, slot by slot.
#include "Classes/att/item_attribute.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_equipableunit.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/world/game.h"
#include "engine/node.h"

namespace Tarnhold {

namespace {

constexpr uint8_t kWalletBits = 0x7F;  // of a byte that also carries a flag

// Empty where the numbers name none.
stl::shared_ptr<QXWallet> walletOf(unsigned unitIndex, unsigned wallet) {
    const auto hero = leadHero();
    const auto unit = hero ? hero->buddies->get_EquipableUnit(unitIndex) : nullptr;
    // Some servers number a buddy's only wallet after the hero's.
    if (unitIndex != 0 && wallet >= kWalletCount) wallet = 0;
    return unit && wallet < kWalletCount ? unit->wallets[wallet] : nullptr;
}

// The hero has six wallets of his own, a buddy only the first.
void askForNextWallet(NetPacket_WalletSynchClient& end) {
    const unsigned next = (end.wallet & kWalletBits) + 1u;
    if (end.unitIndex == 0 && next < kWalletCount) {
        end.wallet = uint8_t(next);
    } else {
        ++end.unitIndex;
        end.wallet = 0;
    }
    game().netSend(end);
}

// Some servers tell what is in a larger backpack before they tell how large it is.
void makeRoom(QXWallet& wallet, unsigned slot) {
    constexpr unsigned kStep = QXEquipableUnit::kBackpackStep;
    if (wallet.get_Classify() == WalletClassify::Backpack && slot < QXWallet::kBackpackMostSlots &&
        slot >= wallet.get_NumSlot())
        wallet.ResizeSlot((slot / kStep + 1) * kStep);
}

GoodsPtr goodsFor(QXWallet& wallet, const GoodsNetDefine& define) {
    GoodsPtr goods = QXGoods::make(define);
    if (!goods && define.itemId) wallet.holdsUnknown = true;
    return goods;
}

void storePage(const NetPacket_WalletSynchClient& page) {
    const auto wallet = walletOf(page.unitIndex, page.wallet);
    if (!wallet || page.items.size() > page.kMostItems) return;
    for (const GoodsNetDefine& define : page.items) {
        makeRoom(*wallet, define.slot);
        if (GoodsPtr goods = goodsFor(*wallet, define))
            wallet->SwapItem(define.slot, goods, WalletSynchClassify::Silent);
    }
    // At the login an empty page ends the wallet. Later ones tell what he has got, and he may be looking.
    if (page.items.empty() || leadHero()->get_Subjects().size() != 0) wallet->UpdateAllItems();
}

}  // namespace

void ProcessPacket_WalletSynchClient(TcpClient*, NetPacket_WalletSynchClient& packet) {
    if (packet.unitIndex == packet.kAllDone) return game().netSend(kAskForSubject(0));
    if (packet.wallet & packet.kWalletDone) return askForNextWallet(packet);
    storePage(packet);
}

void ProcessPacket_WalletSlotCount(TcpClient*, NetPacket_WalletQuerySlot& packet) {
    if (auto wallet = walletOf(packet.unitIndex, packet.wallet)) wallet->ResizeSlot(unsigned(packet.slots));
}

void ProcessPacket_WalletSlotChanged(TcpClient*, NetPacket_WalletSlotChanged& packet) {
    const auto wallet = walletOf(packet.unitIndex, packet.wallet & kWalletBits);
    if (!wallet) return;
    const GoodsPtr goods = packet.wallet & packet.kWithGoods ? goodsFor(*wallet, packet.goods) : nullptr;
    wallet->SwapItem(packet.slot, goods, WalletSynchClassify::Announce);
    if (goods && packet.stackChange) wallet->InfoItemStackChg(goods->record->ID, packet.stackChange);
}

void ProcessPacket_WalletSlotNumber(TcpClient*, NetPacket_WalletSlotNumber& packet) {
    const auto wallet = walletOf(packet.unitIndex, packet.wallet);
    if (!wallet) return;
    if (packet.slot < 0) return wallet->DelAllItem();
    const auto slot = unsigned(packet.slot);
    if (packet.stackOrDurability) {
        wallet->SetItemStackDurable(slot, packet.stackOrDurability);
    } else {
        wallet->DelSlot(slot);
    }
    if (packet.stackChange) wallet->InfoSlotStackChg(slot, packet.stackChange);
}

void ProcessPacket_WalletSortMerge(TcpClient*, NetPacket_Int& packet) {
    if (auto wallet = walletOf(0, unsigned(packet.value))) wallet->SortAndMerge();
}

void ProcessPacket_WalletRemoveSlot(TcpClient*, NetPacket_WalletRemoveSlot& packet) {
    if (auto wallet = walletOf(packet.unitIndex, packet.wallet & kWalletBits))
        wallet->RemoveSlot(packet.slot);
}

// ---- What only the screens care about

void ProcessPacket_TreasureWalletSecs(TcpClient*, NetPacket_Int& packet) {
    const auto hero = leadHero();
    if (!hero) return;
    hero->purchases->treasureShopSeconds = packet.value;
    screens<GoodsScreens>().treasureSecondsChanged();
}

void ProcessPacket_EquipDigHole(TcpClient*, NetPacket_IntInt& packet) {
    if (game().leadHero) screens<GoodsScreens>().holeDug(packet.value, packet.value2);
}

void ProcessPacket_SynEquipData(TcpClient*, NetPacket_IntString& packet) {
    enum { kSuccess, kFailure };
    if (packet.value != kSuccess && packet.value != kFailure) return;
    screens<GoodsScreens>().forged(packet.value);
    playConfiguredSound(packet.value == kSuccess ? "Sound/Suc" : "Sound/Fail");
    if (packet.value == kFailure) toast("强化失败", 1);
}

void ProcessPacket_AwardItemsShowTip(TcpClient*, NetPacket_AwardItemsShowTip& packet) {
    enum { kLuxuryWheel = 1, kTown = 2, kLuckyWheel = 4, kChest = 5, kOtherChest = 6 };
    const Game& app = game();
    if (!app.leadHero) return;
    const auto& tell = screens<GoodsScreens>();
    switch (packet.kind) {
        case kLuxuryWheel:
            return tellOnItsPage(packet.items, tell.luxuryDrawn, packet);
        case kLuckyWheel:
            return tellOnItsPage(packet.items, tell.normalDrawn, packet);
        case kChest:
        case kOtherChest:
            return tell.chestOpened(packet);
        case kTown:
            if (app.getTownNode()) tell.awardInTown(packet.items);
            return;
        default:
            // One that he has just left is still on stage.
            if (app.battleRuns && app.getBattleNode()) return tell.awardInBattle(packet.items);
            if (app.getTownNode()) tell.awardInTown(packet.items);
    }
}

}  // namespace Tarnhold
