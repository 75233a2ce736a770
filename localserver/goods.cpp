// Giving and taking goods, and telling the client of the slots that have changed.
#include "localserver/goods.h"

#include "Classes/att/attribute_content.h"
#include "Classes/common/bits.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/rules/item_effectors.h"

namespace localserver {

namespace {

template <class Message>
Message messageAbout(Place place) {
    Message message;
    message.unitIndex = uint8_t(place.unit);
    message.wallet = uint8_t(place.wallet);
    message.slot = place.slot;
    return message;
}

bool differsOnlyInCount(Goods before, const Goods& now) {
    before.count = now.count;
    return before == now;
}

void tell(Session& session, Place place, const Goods* before, const Goods* now) {
    session.hero().wallets.sorted[unsigned(place.wallet)] = false;
    if (!now || (before && differsOnlyInCount(*before, *now))) {
        auto message = messageAbout<NetPacket_WalletSlotNumber>(place);
        message.stackOrDurability = now ? now->count : 0;
        return session.send(message);
    }
    auto message = messageAbout<NetPacket_WalletSlotChanged>(place);
    message.wallet |= message.kWithGoods;
    message.goods = now->define(place.slot);
    session.send(message);
}

bool isUsedOnReceipt(const ItemAttribute& item) {
    return item.effector && item.effector->IsAutoUse();
}

bool addWhatIsKept(Wallets& wallets, const ItemCounts& items) {
    return std::ranges::all_of(items, [&](const auto& entry) {
        const ItemAttribute* item = ItemRef(entry.first).record;
        return !item || isUsedOnReceipt(*item) || wallets.add(item, entry.second);
    });
}

bool refuse(Session& session, const char* text) {
    session.refuse(Topic::other, text);
    return false;
}

bool grantValue(Session& session, const Item_AddValue_Effector& effector, int count) {
    const int spread = std::max(0, effector.maxValue.x - effector.value.x);
    const int amount = count * (effector.value.x + int(lrand48() % (spread + 1)));
    if (effector.classify == SingleValue_Exp) {
        session.grantExp(unsigned(amount));
    } else if (effector.classify < Money_Count) {
        session.grant(MoneyClassify(effector.classify), amount);
    } else {
        session.grant(SingleValueClassify(effector.classify), unsigned(amount));
    }
    return true;
}

// Whoever begins with the level for magic equipment has found some on his way.
void addFirstRelics(Hero& hero) {
    for (const ItemAttribute& item : theAtt.table<ItemAttribute>()) {
        if (!item.isMagic() || item.level != 1 || hero.level < int(item.requiredLevel)) continue;
        hero.wallets.add(&item, 3);
        hero.stored(Money_MagicForge) += 50;
    }
}

// What was in it flies out before the player's eyes.
bool openBoxes(Session& session, const Item_Drop_Effector& box, int count) {
    ItemCounts found;
    while (count-- > 0)
        box.drop.DropItem(found);
    return giveGoods(session, found, Telling::chest);
}

}  // namespace

bool changeWallets(Session& session, const std::function<bool(Wallets&)>& how) {
    Wallets &wallets = session.hero().wallets, before = wallets;
    if (!how(wallets)) {
        wallets = before;
        return false;
    }
    for (const auto& [place, goods] : before.goods) {
        if (!wallets.at(place)) tell(session, place, &goods, nullptr);
    }
    for (const auto& [place, goods] : wallets.goods) {
        if (const Goods* old = before.at(place); !old || *old != goods) tell(session, place, old, &goods);
    }
    return true;
}

bool fits(Session& session, const ItemCounts& items) {
    Wallets trial = session.hero().wallets;
    return addWhatIsKept(trial, items);
}

bool refuseForRoom(Session& session, WalletClassify bag) {
    return refuse(session, bag == WalletClassify::Gems             ? "宝石背包空间不足"
                           : bag == WalletClassify::MagicEquipment ? "鬼器背包空间不足"
                                                                   : "背包空间不足");
}

bool testRoomFor(Session& session, const ItemCounts& items) {
    Wallets trial = session.hero().wallets;
    for (const auto& item : items) {
        if (!addWhatIsKept(trial, {item})) return refuseForRoom(session, ItemRef(item.first).record->wallet);
    }
    return true;
}

bool giveGoods(Session& session, const ItemCounts& items, Telling how) {
    if (!testRoomFor(session, items)) return false;
    changeWallets(session, [&](Wallets& wallets) { return addWhatIsKept(wallets, items); });
    for (const auto& [guid, count] : items) {
        if (auto item = ItemRef(guid).record; item && isUsedOnReceipt(*item))
            applyEffect(session, item->effector.get(), count);
    }
    if (how != Telling::later) tellOfGifts(session, items, how);
    return true;
}

bool giveGoods(Session& session, ItemRef item, int count, Telling how) {
    return item.record ? giveGoods(session, {{item.record->Guid, count}}, how)
                       : refuse(session, "找不到此物品");
}

void tellOfGifts(Session& session, const ItemCounts& items, Telling how) {
    NetPacket_AwardItemsShowTip gifts;
    gifts.kind = int(how);
    for (const auto& [guid, count] : items) {
        if (const ItemAttribute* item = ItemRef(guid).record)
            gifts.items.push_back({uint32_t(item->ID), uint32_t(count)});
    }
    if (!gifts.items.empty()) session.send(gifts);
}

bool sellGoods(Session& session, const ItemSaleAttribute& sale) {
    if (!testRoomFor(session, {{sale.item, sale.count}})) return false;
    const bool paid = sale.swapItem ? takeGoods(session, sale.swapItem, sale.swapCount)
                                    : session.pay(MoneyClassify(sale.moneyKind), sale.price);
    return paid && giveGoods(session, sale.item, sale.count);
}

bool takeGoods(Session& session, ItemRef item, int count) {
    return changeWallets(session, [&](Wallets& wallets) { return wallets.take(item, count); }) ||
           refuse(session, "物品个数不足");
}

bool takeGoods(Session& session, Place place) {
    return changeWallets(session, [&](Wallets& wallets) { return wallets.take(place); }) ||
           refuse(session, "物品个数不足");
}

bool applyEffect(Session& session, const ItemEffector* effector, int count) {
    if (auto value = dynamic_cast<const Item_AddValue_Effector*>(effector))
        return grantValue(session, *value, count);
    if (auto box = dynamic_cast<const Item_Drop_Effector*>(effector)) return openBoxes(session, *box, count);
    if (auto state = dynamic_cast<const Item_AddState_Effector*>(effector))
        return grantState(session, *state, count);
    if (auto book = dynamic_cast<const Item_LearnSkill_Effector*>(effector))
        return readBook(session, book->GetSkillAtt());
    if (auto outfit = dynamic_cast<const Item_GetFashion_Effector*>(effector))
        return changeFashion(session, outfit->fashionType, true);
    if (auto letter = dynamic_cast<const Item_Famous_Effector*>(effector))
        return meetFamous(session, letter->person);
    if (auto pair = dynamic_cast<const Item_Combo_Effector*>(effector)) {
        const bool first = applyEffect(session, pair->parts[0].get(), count);
        return applyEffect(session, pair->parts[1].get(), count) || first;
    }
    return false;
}

void addStartingGoods(Hero& hero) {
    constexpr unsigned kArmour = 121, kRedGem = 301, kTea = 402, kWelcomeGift = 701;
    for (const ItemAttribute& item : theAtt.table<ItemAttribute>()) {
        const bool isHisFirstWeapon = item.slot == EquipSlot_First && item.level == 0 &&
                                      hasBit(uint32_t(item.professions), hero.profession);
        if (isHisFirstWeapon) hero.wallets.add(&item);
    }
    for (auto [item, count] : {std::pair(kArmour, 1), {kTea, 3}, {kWelcomeGift, 1}, {kRedGem, 2}})
        hero.wallets.add(item, count);
    addFirstRelics(hero);
}

}  // namespace localserver
