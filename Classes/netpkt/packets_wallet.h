// The messages of wallets, awarded items, the store and the platform's offers. A wallet is named by its unit
// (0: the hero, n: his n-th buddy) and its WalletClassify.
#pragma once

#include <map>

#include "Classes/att/store_goods_attribute.h"
#include "Classes/att/wallet_classify.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/netpkt/request.h"
#include "foundation/translate.h"

namespace Tarnhold {

// A wallet has more or fewer slots.
struct NetPacket_WalletQuerySlot : Packet<NetPacket_WalletQuerySlot, 62> {
    uint8_t unitIndex = 0, wallet = 0;
    int32_t slots = 0;

    void fields(auto& w) { w.u8(unitIndex).u8(wallet).svar(slots); }
};

// A slot holds other goods, or none.
struct NetPacket_WalletSlotChanged : Packet<NetPacket_WalletSlotChanged, 63> {
    static constexpr uint8_t kWithGoods = 0x80;  // in `wallet`

    uint8_t unitIndex = 0, wallet = 0;
    uint8_t stackChange = 0;  // for the notice to the player; 0: none
    uint32_t slot = 0;
    GoodsNetDefine goods;

    void fields(auto& w) {
        w.u8(unitIndex).u8(wallet).u8(stackChange).uvar(slot);
        if (wallet & kWithGoods) w.record(goods);
    }
};

// The stack or the durability in a slot has changed.
struct NetPacket_WalletSlotNumber : Packet<NetPacket_WalletSlotNumber, 64> {
    uint8_t unitIndex = 0, wallet = 0;
    uint8_t stackChange = 0;         // for the notice to the player; 0: none
    int32_t slot = 0;                // below 0: the whole wallet is emptied
    uint32_t stackOrDurability = 0;  // 0 empties the slot

    void fields(auto& w) {
        w.u8(unitIndex).u8(wallet).u8(stackChange).svar(slot);
        if (slot >= 0) w.uvar(stackOrDurability);
    }
};

// A slot is taken out of a wallet.
struct NetPacket_WalletRemoveSlot : Packet<NetPacket_WalletRemoveSlot, 66> {
    uint8_t unitIndex = 0;
    uint8_t wallet = 0;  // in the low seven bits
    uint32_t slot = 0;

    void fields(auto& w) { w.u8(unitIndex).u8(wallet).uvar(slot); }
};

// Asks for a wallet at login; the server answers page by page.
struct NetPacket_WalletSynchClient : Packet<NetPacket_WalletSynchClient, 67> {
    static constexpr uint8_t kAllDone = 255;      // as `unitIndex`
    static constexpr uint8_t kWalletDone = 0x80;  // in `wallet`
    static constexpr size_t kMostItems = 16;

    uint8_t unitIndex = 0, wallet = 0;
    std::vector<GoodsNetDefine> items;

    void fields(auto& w) { w.u8(unitIndex).u8(wallet).list(Count::uvar, items); }
};
inline constexpr Request<NetPacket_WalletSynchClient> kAskForWallet;

enum class WalletOperation : uint8_t {
    Discard,
    Equip,  // takes off what is worn
    Use,
    Sell,
    BuyBack,
    BuyTreasure,
    Forge,
    ForgeFiveTimes,
};

// Asks for something to be done with the goods in a slot.
struct NetPacket_WalletUseGoods : Packet<NetPacket_WalletUseGoods, 69> {
    uint8_t unitIndex = 0, wallet = 0;
    uint8_t operation = 0;  // a WalletOperation
    uint32_t slot = 0;
    uint8_t moneyKind = 0;  // that pays for forging
    uint8_t unused = 0;

    void fields(auto& w) { w.u8(unitIndex).u8(wallet).u8(operation).uvar(slot).u8(moneyKind).u8(unused); }
};
inline constexpr Request<NetPacket_WalletUseGoods> kUseGoods;

// What it waits for depends on what is to be done.
inline Waits waitsOf(const NetPacket_WalletUseGoods& use) {
    const bool isWorn = WalletClassify(use.wallet) == WalletClassify::Equipment;
    const unsigned place = isWorn ? kWornGoods : kBagSlots;
    switch (WalletOperation(use.operation)) {
        case WalletOperation::Equip:  // one piece needn't wait for another
            return {.needs = place & ~kWornGoods, .changes = kWornGoods};
        case WalletOperation::BuyBack:  // what is sold or bought back moves the others up
            return {.needs = place, .forItsLike = true};
        case WalletOperation::Forge:
        case WalletOperation::ForgeFiveTimes:  // the next level costs more than it says
            return {.needs = place, .forItsLike = true, .piece = 1 + (use.slot << 8 | use.unitIndex)};
        default:
            return {.needs = place};
    }
}

// Asks to set a gem in a worn piece, or to take one out.
struct NetPacket_InalyGem : Packet<NetPacket_InalyGem, 73, Waits{.needs = kBagSlots}> {
    uint8_t unitIndex = 0;
    uint8_t inlay = 0;
    uint32_t slot = 0;
    uint32_t gemSlotOrHole = 0;  // where the gem is now

    void fields(auto& w) { w.u8(unitIndex).u8(inlay).uvar(slot).uvar(gemSlotOrHole); }
};
inline constexpr Request<NetPacket_InalyGem> kInlayGem;

// Asks for the next star or the next stage of a piece of magic equipment. Each costs more than the one
// before.
struct NetPacket_ForgeMagicEquip
    : Packet<NetPacket_ForgeMagicEquip, 75, Waits{.needs = kWornGoods, .forItsLike = true}> {
    uint8_t unitIndex = 0;
    uint8_t stage = 0, useGold = 0;
    uint32_t slot = 0;

    void fields(auto& w) { w.u8(unitIndex).u8(stage).u8(useGold).uvar(slot); }
};
inline constexpr Request<NetPacket_ForgeMagicEquip> kForgeMagicEquip;

// Asks to turn a worn piece into its successor.
struct NetPacket_Advanced : Packet<NetPacket_Advanced, 77, Waits{.needs = kBagSlots}> {
    uint8_t unitIndex = 0, wallet = 0;
    int32_t slot = 0;

    void fields(auto& w) { w.u8(unitIndex).u8(wallet).i32(slot); }
};
inline constexpr Request<NetPacket_Advanced> kAdvanceEquipment;

// Items that the player has won are shown.
struct NetPacket_AwardItemsShowTip : Packet<NetPacket_AwardItemsShowTip, 79> {
    int32_t kind = 0;  // by whom: 1 the luxury wheel, 2 the town, 4 the lucky wheel, 5 and 6 a chest
    std::vector<ItemCount> items;

    void fields(auto& w) {
        w.svar(kind).list(Count::uvar, items, [&](ItemCount& item) { w.uvar(item.itemId).uvar(item.count); });
    }
};

// Tells whether the store that the client holds is still the server's. Asked for with zeros.
struct NetPacket_Store_Version : Packet<NetPacket_Store_Version, 376> {
    uint32_t pageVersion = 0, goodsVersion = 0;
    uint32_t stamp1 = 0, stamp2 = 0;  // a store with lower ones is out of date

    void fields(auto& w) { w.uvar(pageVersion).uvar(goodsVersion).uvar(stamp1).uvar(stamp2); }
};
inline constexpr Request<NetPacket_Store_Version> kAskForStoreVersion;

// A text for the player is written in his language.
void wireShownText(auto& w, XString& text) {
    XString shown = w.reads ? "" : translate(text);
    w.text(w.reads ? text : shown);
}

// A tab of the store.
struct QXStorePageInfo {
    uint32_t index = 0;
    XString title;
    uint32_t iconID = 0;
    uint8_t pageFlag = 1;
    uint32_t visiblePlayerLevel = 0, visibleVipLevel = 0;

    void fields(auto& w) {
        wireShownText(w.uvar(index), title);
        w.uvar(iconID).u8(pageFlag).uvar(visiblePlayerLevel).uvar(visibleVipLevel);
    }
    void fields(XmlFields& x) {
        x("index", index).translated("title", title)("iconID", iconID);
        x("visiblePlayerLevel", visiblePlayerLevel)("visibleVipLevel", visibleVipLevel);
    }
};

void wireStoreGoods(auto& w, StoreGoodsAttribute& goods) {
    w.uvar(goods.goodsID).uvar(goods.gameItemID).uvar(goods.price).uvar(goods.discountedPrice);
    w.u8(goods.isHot).u8(goods.isTimeLimit).svar(goods.timeLimitStart).svar(goods.limitLastTime);
    w.uvar(goods.buyCount).uvar(goods.buyCountPerDay).uvar(goods.dayCount).uvar(goods.totalCount);
    w.uvar(goods.buyPlayerLevel).uvar(goods.buyVipLevel);
    w.uvar(goods.pageID).uvar(goods.index).svar(goods.serverTime);
}

// The store's halves, each asked for with an empty list. The game doesn't listen for the answers.
struct NetPacket_StorePage : Packet<NetPacket_StorePage, 377> {
    std::vector<QXStorePageInfo> pages;

    void fields(auto& w) { w.list(Count::svar, pages); }
};
inline constexpr Request<NetPacket_StorePage> kAskForStorePages;

struct NetPacket_StoreGoods : Packet<NetPacket_StoreGoods, 378> {
    std::vector<StoreGoodsAttribute> goods;

    void fields(auto& w) {
        w.list(Count::svar, goods, [&](StoreGoodsAttribute& one) { wireStoreGoods(w, one); });
    }
};
inline constexpr Request<NetPacket_StoreGoods> kAskForStoreGoods;

struct QXStoreGoodsData {
    std::vector<QXStorePageInfo> pages;
    std::map<uint32_t, StoreGoodsAttribute> goods;  // by goodsID

    void fields(auto& w) {
        uint32_t pageCount = uint32_t(pages.size()), goodsCount = uint32_t(goods.size());
        w.count(Count::u32, pageCount).count(Count::u32, goodsCount);
        w.repeat(pageCount, pages, [&](QXStorePageInfo& page) { w.record(page); });
        w.repeat(goodsCount, goods, [&](auto& entry) {
            wireStoreGoods(w, entry.second);
            entry.first = entry.second.goodsID;
        });
    }
};

// The whole store. Asked for with an empty one.
struct NetPacket_StoreAll : Packet<NetPacket_StoreAll, 379> {
    uint32_t stamp1 = 0, stamp2 = 0;
    QXStoreGoodsData store;

    void fields(auto& w) { w.uvar(stamp1).uvar(stamp2).record(store); }
};
inline constexpr Request<NetPacket_StoreAll> kAskForStore;

// Buys in the store; the server answers with the same message.
struct NetPacket_StoreBuy : Packet<NetPacket_StoreBuy, 380> {
    uint32_t goodsId = 0;
    uint32_t countOrResult = 0;             // how many to buy; in the answer 1 for success, or why not
    uint32_t dayCount = 0, totalCount = 0;  // bought so far
    uint32_t unused = 0;

    void fields(auto& w) { w.u32(goodsId).u32(countOrResult).u32(dayCount).u32(totalCount).u32(unused); }
};
inline constexpr Request<NetPacket_StoreBuy> kBuyFromStore;

// Buys the bag of a VIP level; the server answers with the same message.
struct NetPacket_VIPStore_Buy : Packet<NetPacket_VIPStore_Buy, 381> {
    uint32_t vipLevel = 0;
    uint32_t result = 0;  // 1: success

    void fields(auto& w) { w.u32(vipLevel).u32(result); }
};
inline constexpr Request<NetPacket_VIPStore_Buy> kBuyVIPBag;

// An offer that is paid with real money.
struct IAPSaleAttribute {
    XString icon, title, description;
    XString price;  // as it is shown
    XString productId;
    XString paymentExtra;  // goes to the platform, like the amount
    int32_t amount = 0;
    int32_t hot = 0;
    int32_t order = 0;  // offers are listed by it
    int32_t hasBonus = 0;
    int32_t bonusRecordId = 0;  // until the hero has this recharge record, the bonus text is shown
    XString bonusText;

    void fields(auto& w) {
        wireShownText(w.text(icon), title);
        wireShownText(w, description);
        wireShownText(w, price);
        w.text(productId).text(paymentExtra).uvar(amount).uvar(hot).uvar(order).uvar(hasBonus);
        if (hasBonus) wireShownText(w.uvar(bonusRecordId), bonusText);
    }
};

// What can be bought through the platform.
struct NetPacket_AuthGoodsInfo : Packet<NetPacket_AuthGoodsInfo, 382> {
    std::vector<IAPSaleAttribute> goods;

    void fields(auto& w) { w.list(Count::svar, goods); }
};

}  // namespace Tarnhold
