// The ghost market: a few treasures for this hero alone, each sold once, until others take their place.
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/rules/item_effectors.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"

namespace localserver {

namespace {

constexpr int kSecondsOpen = 4 * 3600, kEarlyGold = 30;
constexpr unsigned kOffers = 6;

// A letter of introduction is of no use to whoever knows its writer.
bool isOfUse(const Hero& hero, const ItemAttribute* item) {
    const auto* letter = effectorOf<Item_Famous_Effector>(item);
    const auto* writer = letter ? theAtt.table<FamousAttribute>().find(letter->person) : nullptr;
    return item && (!writer || !std::ranges::count(hero.famous.met, writer->ID, &Famous::Person::id));
}

// All that is sold up to his level, in the table's order.
std::vector<const TreasureItemAttribute*> treasuresFor(const Hero& hero) {
    std::vector<const TreasureItemAttribute*> treasures;
    for (const TreasureItemSetAttribute& set : theAtt.table<TreasureItemSetAttribute>()) {
        for (const TreasureItemAttribute& item : set.items) {
            if (int(set.level) <= hero.level && isOfUse(hero, item.GetItemAtt())) treasures.push_back(&item);
        }
    }
    return treasures;
}

// Takes one out, by the weight of its rate.
const TreasureItemAttribute& draw(std::vector<const TreasureItemAttribute*>& treasures) {
    uint32_t total = 0;
    for (const auto* treasure : treasures)
        total += treasure->rate;
    auto drawn = treasures.begin();
    for (uint32_t left = uint32_t(lrand48()) % total; left >= (*drawn)->rate; ++drawn)
        left -= (*drawn)->rate;
    const TreasureItemAttribute& treasure = **drawn;
    treasures.erase(drawn);
    return treasure;
}

}  // namespace

void renewTreasures(Session& session, Wallets& wallets, bool early) {
    int64_t& end = session.hero().offers.treasuresEnd;
    const bool wasOpen =
        wallets.at({WalletClassify::TreasureShop});  // to a hero of his first levels it isn't
    if (!early && wasOpen && secondsTo(end, kSecondsOpen) > 0) return;
    end = secondsFromNow(kSecondsOpen);

    auto treasures = treasuresFor(session.hero());
    for (Place place{WalletClassify::TreasureShop}; place.slot < wallets.size(place.wallet); ++place.slot) {
        wallets.goods.erase(place);
        if (place.slot >= kOffers || treasures.empty()) continue;
        const TreasureItemAttribute& treasure = draw(treasures);
        Goods& offer = wallets.goods[place] = Goods::of(*treasure.GetItemAtt(), int(treasure.count));
        offer.priceKind = treasure.moneyKind;
        offer.price = treasure.price;
    }
}

bool buyTreasure(Session& session, Wallets& wallets, Place place) {
    Goods& offer = *wallets.at(place);
    if (offer.sold) return false;
    offer.sold = true;
    Goods bought = offer;
    bought.priceKind = bought.price = 0;
    bought.sold = false;
    if (!wallets.add(bought) || !session.pay(MoneyClassify(offer.priceKind), offer.price)) return false;
    session.count(DailyCounter_TreasureShop);
    tellOfGifts(session, {{bought.item().Guid, bought.count}});
    return true;
}

void answerTreasureTime(Session& session, const NetPacket_Int& request) {
    changeWallets(session, [&](Wallets& wallets) {
        renewTreasures(session, wallets);
        return true;
    });
    session.send(NetPacket_Int(request.id, int(secondsUntil(session.hero().offers.treasuresEnd))));
}

void answerRenewTreasures(Session& session, const NetPacket_Null&) {
    constexpr uint16_t kSecondsLeft = messageId("TreasureWalletSecs");
    const auto* vip = session.hero().vip();
    if (!vip || !vip->renewsTreasureShop) return;
    if (treasuresFor(session.hero()).empty()) return session.refuse(Topic::other, "你的等级不足");
    if (!session.pay(Money_Gold, kEarlyGold)) return;
    changeWallets(session, [&](Wallets& wallets) {
        renewTreasures(session, wallets, true);
        return true;
    });
    session.send(NetPacket_Int(kSecondsLeft, kSecondsOpen));
}

}  // namespace localserver
