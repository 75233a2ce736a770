// Worn equipment gets better: forged, advanced, set with gems, raised by stars and stages. What the client
// tests before it asks, such as levels and VIP rights, isn't tested again.
#include "Classes/att/forge_tables.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/unit/goods/gem_prices.h"
#include "Classes/unit/goods/magic_steps.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "localserver/answers.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr uint16_t kHoleDug = messageId("EquipDigHole"), kForged = messageId("SynEquipData");

bool changePiece(Session& session, unsigned unit, unsigned slot,
                 const std::function<bool(Wallets&, Goods&)>& how) {
    return changeWallets(session, [&](Wallets& wallets) {
        Goods* piece = wallets.at({WalletClassify::Equipment, slot, unit});
        return piece && how(wallets, *piece);
    });
}

bool payForCompositions(Session& session, const ItemAttribute& gem, int count) {
    const BaoShiComposeUse* price = compositionPrice(gem);
    return price && session.payBoth(count * price->copper, count * price->gold);
}

const ItemAttribute* successorOf(const ItemAttribute* item) {
    return item ? ItemRef(item->forge).record : nullptr;
}

const ItemAdvanced* nextAdvance(const Goods& piece) {
    return theAtt.GetItemAdvancedData(piece.item().slot, int(piece.item().level + 1));
}

bool hasGemOfKind(const Goods& piece, int kind) {
    return std::ranges::any_of(piece.holes, [kind](uint32_t gem) {
        const ItemAttribute* inlaid = ItemRef(gem).record;
        return inlaid && inlaid->gemClassify == kind;
    });
}

// As the client shows it beforehand, the least raised one goes.
bool takeSpare(Wallets& wallets, const Goods& piece) {
    std::vector<std::pair<unsigned, Place>> spares;
    for (const auto& [place, spare] : wallets.goods) {
        if (place.wallet == WalletClassify::MagicEquipment && spare.itemId == piece.itemId &&
            spare.forgeLevel <= piece.forgeLevel)
            spares.emplace_back(spare.forgeLevel, place);
    }
    return !spares.empty() && wallets.take(std::ranges::min(spares).second);
}

void countComposition(Session& session) {
    session.hero().progress.hasComposedGems = true;
    session.count(Active_ComposeGem);
    session.count(OpenMainBtn_ComposeGem);
}

bool raiseStar(Session& session, Wallets& wallets, Goods& piece, bool useGold) {
    const auto [level, step] = MagicStep::nextStar(piece.item(), piece.forgeLevel);
    const bool paid = step && (useGold ? session.pay(Money_Gold, step->starGold) : takeSpare(wallets, piece));
    piece.forgeLevel = level;
    return paid;
}

bool raiseStage(Session& session, Goods& piece, bool useGold) {
    const auto [level, step] = MagicStep::nextStage(piece.item(), piece.forgeLevel);
    const ItemAttribute* next = successorOf(&piece.item());
    if (!step || !next || !MagicStep::hasStarsForStage(piece.forgeLevel)) return false;
    piece.itemId = next->ID;
    piece.forgeLevel = level;
    return useGold ? session.pay(Money_Gold, step->stageGold)
                   : session.pay(Money_MagicForge, step->stageCrystals);
}

}  // namespace

// Copper alone may fail; with gold it never does.
bool forge(Session& session, Goods& piece, int moneyKind, int times) {
    const ItemAdvanced* advance = nextAdvance(piece);
    const int highest = advance ? std::min(advance->forgeLevelNeeded, session.hero().level) : 0;
    for (; times > 0 && int(piece.forgeLevel) < highest; --times) {
        const auto rowOf = [&](int level) {
            return theAtt.GetItemForgeData(piece.item().slot, level, int(piece.item().level));
        };
        const int level = int(piece.forgeLevel);
        const auto* row = rowOf(level);
        // Beyond the table's end all that he has forged counts for nothing, until the piece advances.
        const bool isWorthIt = rowOf(level + 1) || level + 1 == advance->forgeLevelNeeded;
        auto price =
            moneyKind == Money_Gold ? rowOrLast(forgeTables().forgeGoldPrices, piece.forgeLevel) : nullptr;
        if (!row || !isWorthIt || !session.payBoth(row->copper, price ? price->gold : 0)) break;
        const bool succeeds = price || lrand48() % 100 < row->successPercent;
        piece.forgeLevel += succeeds;
        session.count(DailyCounter_Forge);
        session.send(NetPacket_IntString(kForged, succeeds ? 0 : 1));
        if (!succeeds) continue;
        session.count(Feat_Forge);
        session.count(OpenMainBtn_Forge);
    }
    return true;
}

void answerAdvance(Session& session, const NetPacket_Advanced& request) {
    const bool advanced =
        changePiece(session, request.unitIndex, unsigned(request.slot), [&](Wallets& wallets, Goods& piece) {
            const ItemAdvanced* row = nextAdvance(piece);
            const ItemAttribute* next = successorOf(&piece.item());
            if (!row || !next || int(piece.forgeLevel) < row->forgeLevelNeeded) return false;
            piece.itemId = next->ID;
            return (!row->needsMaterial || wallets.take(row->material, row->materialCount)) &&
                   session.payBoth(row->copper, row->gold);
        });
    if (advanced) session.count(OpenMainBtn_Advance);
}

void answerForgeMagicEquip(Session& session, const NetPacket_ForgeMagicEquip& request) {
    changePiece(session, request.unitIndex, request.slot, [&](Wallets& wallets, Goods& piece) {
        return request.stage ? raiseStage(session, piece, request.useGold)
                             : raiseStar(session, wallets, piece, request.useGold);
    });
}

// ---- Gems

void answerDigHole(Session& session, const NetPacket_IntInt& request) {
    const bool dug = changePiece(session, request.value, request.value2, [&](Wallets&, Goods& piece) {
        const int holes = int(piece.holes.size());
        piece.holes.push_back(0);
        return holes < piece.item().gemSockets && session.pay(Money_Gold, priceOfNextHole(holes));
    });
    if (!dug) return;
    session.send(NetPacket_IntInt(kHoleDug, request.value, request.value2));
    session.count(OpenMainBtn_InlayGem);
}

void answerInlayGem(Session& session, const NetPacket_InalyGem& request) {
    changePiece(session, request.unitIndex, request.slot, [&](Wallets& wallets, Goods& piece) {
        const unsigned where = request.gemSlotOrHole;
        if (!request.inlay)
            return where < piece.holes.size() && wallets.add(std::exchange(piece.holes[where], 0));
        const Place inBag{WalletClassify::Gems, where};
        const Goods* gem = wallets.at(inBag);
        auto hole = std::ranges::find(piece.holes, 0u);
        if (!gem || hole == piece.holes.end() || hasGemOfKind(piece, gem->item().gemClassify)) return false;
        *hole = gem->itemId;
        return wallets.take(inBag);
    });
}

void answerComposeGems(Session& session, const NetPacket_IntInt& request) {
    const ItemAttribute* gem = ItemRef(unsigned(request.value)).record;
    const int count = request.value2;
    const bool composed = changeWallets(session, [&](Wallets& wallets) {
        return gem && gem->gemClassify != 0 && count > 0 && count <= wallets.count(gem) / 2 &&
               wallets.take(gem, 2 * count) && wallets.add(successorOf(gem), count) &&
               payForCompositions(session, *gem, count);
    });
    if (!composed) return;
    tellOfGifts(session, {{successorOf(gem)->Guid, count}});
    countComposition(session);
}

// The request names no unit: it is always about the hero's own equipment.
void answerComposeInHole(Session& session, const NetPacket_IntInt& request) {
    const bool composed = changePiece(session, 0, request.value2, [&](Wallets& wallets, Goods& piece) {
        const uint32_t* inlaid = rowOrNothing(piece.holes, request.value);
        const ItemAttribute *gem = inlaid ? ItemRef(*inlaid).record : nullptr, *next = successorOf(gem);
        if (!next) return false;
        piece.holes[unsigned(request.value)] = next->ID;
        return wallets.take(gem) && payForCompositions(session, *gem, 1);
    });
    if (composed) countComposition(session);
}

}  // namespace localserver
