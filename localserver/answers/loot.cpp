// What battles bring: the chests behind them, and the sweep of a level that the hero has mastered.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_set_attribute.h"
#include "localserver/answers.h"
#include "localserver/battle.h"
#include "localserver/goods.h"

namespace localserver {

namespace {

constexpr unsigned kSweepTicket = 10014;

const ItemCountDroprate* drawFrom(const _GUID& set) {
    const auto* record = theAtt.table<ItemSetAttribute>().find(set);
    return record ? record->GetRandomItem() : nullptr;
}

// Empty when he may not, or has no room for what he would find.
std::optional<NetPacket_SweepTen> sweep(Session& session, uint32_t levelId, int times) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(levelId);
    Progress& progress = session.hero().progress;
    if (!level || !progress.grades.contains(levelId) || progress.grades[levelId] < Evaluation_FiveStars)
        return {};
    const int passes = progress.today.passes[levelId], most = int(level->timesPerDay);
    if (most != 0 && passes + times > most) {
        session.refuse(Topic::other, passes < most ? "今日剩余次数不够扫荡十次！" : "今日副本次数已用完！");
        return {};
    }
    NetPacket_SweepTen loot;
    ItemCounts items;
    for (int i = 0; i < times; ++i) {
        const auto* found = drawFrom(level->normalSet);
        const ItemAttribute* item = found ? ItemRef(found->item).record : nullptr;
        if (!item) continue;
        items.emplace_back(found->item, int(found->count));
        loot.items.emplace(item->ID, int(found->count));
    }
    const unsigned stamina = level->costStamina * unsigned(times);
    if (!session.testPay(SingleValue_Stamina, stamina) || !testRoomFor(session, items) ||
        !takeGoods(session, kSweepTicket, times))
        return {};
    session.pay(SingleValue_Stamina, stamina);
    giveGoods(session, items, Telling::later);
    for (int i = 0; i < times; ++i)
        countSweep(session, *level);
    session.count(Active_ReplayStage);
    loot.copper = int(level->awardCoins) * times;
    loot.experience = int(level->awardExp) * times;
    return loot;
}

}  // namespace

void answerOpenChest(Session& session, const NetPacket_IntInt& request) {
    Battle* battle = session.world.battle.get();
    if (!battle || !battle->isOver) return;
    const bool paid = request.value2 != 0;
    Battle::Chests& chests = paid ? battle->paidChests : battle->freeChests;
    const ChestOffer offer = battle->nextChest(session.hero(), paid);
    if (uint32_t(request.value) >= chests.opened.size() || chests.opened[size_t(request.value)] ||
        chests.count() >= offer.allowed)
        return;
    const auto* found = drawFrom(offer.items);
    const ItemAttribute* item = found ? ItemRef(found->item).record : nullptr;
    if (!item) return;
    if (!session.payBoth(offer.copper, offer.gold)) return;
    giveOrMail(session, found->item, LostItem::ofBattle, int(found->count));
    chests.opened[size_t(request.value)] = true;
    NetPacket_ResultAward award;
    award.item = {item->ID, found->count};
    award.paid = paid;
    award.chest = request.value;
    award.opened = chests.count();
    battle->tellOfChest(session, award);
}

void answerSweep(Session& session, const NetPacket_Int& request) {
    const auto loot = sweep(session, uint32_t(request.value), 1);
    if (!loot) return;
    NetPacket_Sweep answer;
    answer.copper = loot->copper;
    answer.experience = loot->experience;
    for (const auto& [item, count] : loot->items)
        answer.item = {item, uint32_t(count)};
    session.send(answer);
}

void answerSweepTen(Session& session, const NetPacket_Int& request) {
    if (const auto loot = sweep(session, uint32_t(request.value), 10)) session.send(*loot);
}

}  // namespace localserver
