// The wallets travel to the client, and he wears, uses, sells and sorts what is in them.
#include "localserver/goods.h"
#include "Classes/att/hero_tables.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/rules/item_effectors.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

using enum WalletClassify;

constexpr uint16_t kSort = messageId("WalletSortMerge");

void sendBackpackSize(Session& session) {
    NetPacket_WalletQuerySlot message;
    message.wallet = uint8_t(Backpack);
    message.slots = int32_t(session.hero().wallets.size(Backpack));
    session.send(message);
}

// An empty page behind the last makes the client redraw.
void sendPages(Session& session, NetPacket_WalletSynchClient page) {
    page.items.clear();
    for (const auto& [place, goods] : session.hero().wallets.goods) {
        if (place.unit != page.unitIndex || uint8_t(place.wallet) != page.wallet) continue;
        if (page.items.size() == page.kMostItems) {
            session.send(page);
            page.items.clear();
        }
        page.items.push_back(goods.define(place.slot));
    }
    if (page.items.empty()) return;
    session.send(page);
    page.items.clear();
    session.send(page);
}

void replaceWallet(Session& session, unsigned unit, WalletClassify wallet) {
    NetPacket_WalletSlotNumber emptied;
    emptied.unitIndex = uint8_t(unit);
    emptied.wallet = uint8_t(wallet);
    emptied.slot = -1;
    session.send(emptied);
    NetPacket_WalletSynchClient page;
    page.unitIndex = emptied.unitIndex;
    page.wallet = emptied.wallet;
    sendPages(session, page);
}

bool keep(Session& session, Wallets& wallets, const Goods& goods) {
    return wallets.add(goods) || refuseForRoom(session, goods.item().wallet);
}

bool equip(Session& session, Wallets& wallets, Place from, unsigned unit) {
    const Goods piece = wallets.goods.extract(from).mapped();
    if (from.wallet == Equipment) return keep(session, wallets, piece);
    if (from.wallet != piece.item().wallet) return false;  // it is sold, and not his
    const Place to{Equipment, unsigned(piece.item().slot), unit};
    if (const Goods* worn = wallets.at(to)) wallets.goods[from] = *worn;
    wallets.goods[to] = piece;
    return to.slot >= EquipSlot_First && to.slot <= EquipSlot_Last;
}

int salePrice(const Goods& goods) {
    return int(goods.item().sellPrice) * goods.count;
}

bool sell(Session& session, Wallets& wallets, Place place) {
    const Goods sold = wallets.goods.extract(place).mapped();
    if (sold.item().disableSale || place.wallet == BuyBack) return false;
    if (!wallets.freePlace(BuyBack)) wallets.closeGap({BuyBack, 0});
    wallets.goods[*wallets.freePlace(BuyBack)] = sold;
    session.grant(Money_Copper, salePrice(sold));
    return true;
}

bool buyBack(Session& session, Wallets& wallets, Place place) {
    const Goods sold = *wallets.at(place);
    wallets.closeGap(place);
    if (place.wallet != BuyBack || !keep(session, wallets, sold) ||
        !session.pay(Money_Copper, salePrice(sold)))
        return false;
    tellOfGifts(session, {{sold.item().Guid, sold.count}});
    return true;
}

// Eggs and rename cards have requests of their own, and stay where they are.
void use(Session& session, Place place, const ItemAttribute& item) {
    if (applyEffect(session, item.effector.get(), 1) && item.usedUp) takeGoods(session, place);
}

}  // namespace

// The stream ends behind the last buddy who wears anything.
void answerWallet(Session& session, const NetPacket_WalletSynchClient& request) {
    Wallets& wallets = session.hero().wallets;
    wallets.sorted = {};
    if (request.wallet == uint8_t(Backpack) && wallets.boughtSlots) sendBackpackSize(session);
    if (request.wallet == uint8_t(TreasureShop)) renewTreasures(session, wallets);
    sendPages(session, request);

    auto isYetToCome = [&](const auto& entry) { return entry.first.unit >= request.unitIndex; };
    const bool more = request.unitIndex == 0 || std::ranges::any_of(wallets.goods, isYetToCome);
    NetPacket_WalletSynchClient end;
    end.unitIndex = more ? request.unitIndex : end.kAllDone;
    end.wallet = request.wallet | end.kWalletDone;
    session.send(end);
}

void sendWorn(Session& session, unsigned unit) {
    replaceWallet(session, unit, Equipment);
}

void sendGoodsAgain(Session& session) {
    session.hero().wallets.sorted = {};
    sendBackpackSize(session);
    for (const WalletClassify bag : {Backpack, BuyBack, TreasureShop, Gems, MagicEquipment})
        replaceWallet(session, 0, bag);
    // He arms himself on the way into a battle, and not once it has begun.
    if (session.world.battle && session.world.battle->hasBegun()) return;
    for (unsigned unit = 0; unit <= session.hero().companions.buddies.size(); ++unit)
        sendWorn(session, unit);
}

void answerUseGoods(Session& session, const NetPacket_WalletUseGoods& request) {
    const auto wallet = WalletClassify(request.wallet);
    const Place place{wallet, request.slot, wallet == Equipment ? request.unitIndex : 0u};
    const Goods* goods = session.hero().wallets.at(place);
    const auto operation = WalletOperation(request.operation);
    if (!goods || (wallet == TreasureShop) != (operation == WalletOperation::BuyTreasure)) return;
    if (operation == WalletOperation::Use) return use(session, place, goods->item());

    changeWallets(session, [&](Wallets& wallets) {
        switch (operation) {
            case WalletOperation::Discard:
                return !goods->item().disableAbandon && wallets.goods.erase(place);
            case WalletOperation::Equip:
                return equip(session, wallets, place, request.unitIndex);
            case WalletOperation::Sell:
                return sell(session, wallets, place);
            case WalletOperation::BuyBack:
                return buyBack(session, wallets, place);
            case WalletOperation::BuyTreasure:
                return buyTreasure(session, wallets, place);
            case WalletOperation::Forge:
                return forge(session, *wallets.at(place), request.moneyKind, 1);
            case WalletOperation::ForgeFiveTimes:
                return forge(session, *wallets.at(place), request.moneyKind, 5);
            default:
                return false;
        }
    });
}

void answerSortWallet(Session& session, const NetPacket_Int& request) {
    Wallets& wallets = session.hero().wallets;
    if (unsigned(request.value) >= kWalletCount) return;
    if (!std::exchange(wallets.sorted[unsigned(request.value)], true))
        wallets.sort(WalletClassify(request.value));
    session.send(NetPacket_Int(kSort, request.value));
}

void answerBuySlots(Session& session, const NetPacket_Int&) {
    constexpr unsigned kStep = 5;
    unsigned& bought = session.hero().wallets.boughtSlots;
    const int* price = rowOrNothing(heroTables().UnlockBagSlot, bought / kStep);
    if (!price || !session.payEither(*price)) return;
    bought += kStep;
    sendBackpackSize(session);
}

void answerComposeFragments(Session& session, const NetPacket_Guid& request) {
    auto recipe = effectorOf<Item_Fragment_Effector>(ItemRef(request.guid).record);
    const bool composed = changeWallets(session, [&](Wallets& wallets) {
        return recipe && wallets.take(request.guid, int(recipe->count)) && wallets.add(recipe->wholeItem);
    });
    if (composed) tellOfGifts(session, {{recipe->wholeItem, 1}});
}

}  // namespace localserver
