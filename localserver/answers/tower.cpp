// The time prison: a fight on each floor, and each floor that is passed makes the hero stronger in it.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/packets_arena.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/goods.h"
#include "localserver/message_ids.h"
#include "localserver/people.h"
#include "localserver/subjects.h"
#include "localserver/wave_battle.h"

namespace localserver {

namespace {

using enum BattleDataExClassify;

constexpr uint16_t kBestFloor = messageId("TimePrision_HistoryHighest"),
                   kTodaysFloor = messageId("TimePrision_DayHighest"),
                   kFloorPassed = messageId("TimePrision_CompleteFloor"),
                   kExtraBuff = messageId("TimePrision_ExtraBuff");
constexpr uint32_t kFreeChest = 1, kPaidChest = 2, kDearChest = 3;  // sets of items

const TimePrisionAtt* floorRow(uint32_t floor) {
    return rowOrNothing(contestTables().prisonFloors, int64_t(floor));
}

void passFloor(Session& session, uint32_t floor) {
    Tower& tower = session.hero().tower;
    const TimePrisionAtt& row = *floorRow(floor);
    const bool isOfToday = floor == tower.today + 1;  // else midnight has come while he fought
    if (isOfToday) {
        tower.today = floor;
        session.send(NetPacket_Int(kTodaysFloor, int(floor)));
        session.send(NetPacket_Int(kFloorPassed, int(floor)));
    }
    if (floor > tower.best) {
        tower.best = floor;
        session.send(NetPacket_Int(kBestFloor, int(floor)));
    }
    if (isOfToday && row.extraStat != 0) {
        const int spread = std::max(row.extraMaxPermille - row.extraMinPermille, 0);
        int& bonus = tower.extraBuffs[row.extraStat];
        bonus += row.extraMinPermille + int(lrand48() % (spread + 1));
        session.send(NetPacket_IntInt(kExtraBuff, row.extraStat, bonus));
    }
    const auto* gift = theAtt.table<ItemSetAttribute>().find(row.giftSet);
    const auto* found = gift ? gift->GetRandomItem() : nullptr;
    if (found && giveOrMail(session, found->item, LostItem::ofBattle, int(found->count)))
        tellOfGifts(session, {{found->item, int(found->count)}}, Telling::anywhere);
}

// Per mille: what the floors up to today's give him, row 0 included, and what he has won there besides.
BattleData strengthFrom(const Tower& tower) {
    std::map<int, int> bonuses = tower.extraBuffs;
    for (uint32_t floor = 0; floor <= tower.today; ++floor) {
        if (const TimePrisionAtt* row = floorRow(floor)) bonuses[row->buffStat] += row->buffPermille;
    }
    BattleData strength;
    strength[MaxLife].y = bonuses[int(MaxLife)];
    strength[PhysicDamage].y = strength[MagicDamage].y = bonuses[int(PhysicDamage)];
    strength[PhysicDefence].y = strength[MagicDefence].y = bonuses[int(PhysicDefence)];
    return strength;
}

class TowerBattle : public WaveBattle {
public:
    TowerBattle(const Hero& hero, uint32_t floor) : WaveBattle(hero), floor_(floor) {}

    void enter(Session& session, const TimePrisionSceneAttribute& scene) {
        NetPacket_EnterTimePrision message;
        message.heroUnit = kHero;
        message.instance = instance;
        message.sceneId = scene.ID;
        message.floor = floor_;
        message.monsters = beginScene(session, scene, scene.flashes);
        turn(session, message);
    }

    ChestOffer nextChest(const Hero&, bool paid) const override {
        constexpr uint32_t kDear = 10;  // from this floor on
        const uint32_t set = !paid ? kFreeChest : floor_ < kDear ? kPaidChest : kDearChest;
        const auto* items = theAtt.table<ItemSetAttribute>().find(set);
        return {items ? items->Guid : _GUID(), 1, paid ? floorRow(floor_)->boxGold : 0};
    }

private:
    void started(Session& session) override {
        const auto& buffs = theAtt.table<BuffAttribute>();
        const auto ofTower = std::ranges::find_if(
            buffs, [](const BuffAttribute& buff) { return buff.parts[0].classify == BuffEffect_Tower; });
        if (ofTower == buffs.end()) return;
        hero().bonus = strengthFrom(session.hero().tower);
        addBuff(session, kHero, *ofTower, 0);
    }

    void sceneWon(Session& session) override {
        isRunning = false;
        isOver = true;
        NetPacket_BattleCompleteResult result;
        result.stars = Evaluation_FiveStars;
        result.seconds = uint32_t(secondsPlayed());
        result.chestGold = uint32_t(floorRow(floor_)->boxGold);
        turn(session, result);
        passFloor(session, floor_);
        session.grant(Money_Copper, floorRow(floor_)->GetCommonCopper());
    }

    const uint32_t floor_;
};

}  // namespace

void Tower::fields(XmlFields& x) {
    std::vector<int32_t> buffs;
    for (const auto& [stat, permille] : extraBuffs)
        buffs.insert(buffs.end(), {stat, permille});
    x("HFloor", best)("DFloor", today)("Reset", resetUsed)("EBuff", buffs);
    for (size_t i = 0; i + 1 < buffs.size(); i += 2)
        extraBuffs[buffs[i]] = buffs[i + 1];
}

void Tower::beginAnew(bool newDay) {
    today = 0;
    resetUsed = !newDay;
    extraBuffs.clear();
}

// All floors up to today's are passed.
void writeTower(Hero& hero, XmlFields& x) {
    hero.tower.fields(x);
    std::vector<uint32_t> passed(hero.tower.today / 32 + 1);
    for (uint32_t floor = 0; floor < hero.tower.today; ++floor)
        passed[floor / 32] |= 1u << floor % 32;
    x("Complete", passed);
}

// From the town, or from the chests of the floor below.
void answerNextFloor(Session& session, const NetPacket_Null&) {
    const uint32_t floor = session.hero().tower.today + 1;
    const auto& scenes = theAtt.table<TimePrisionSceneAttribute>();
    if (!floorRow(floor) || scenes.empty() || (session.world.battle && session.world.battle->isRunning))
        return;
    const auto battle = std::make_shared<TowerBattle>(session.hero(), floor);
    battle->enter(session, *scenes.at((floor - 1) % scenes.size()));
    session.count(Active_Tower);
    session.world.battle = battle;
}

void answerTenFloors(Session& session, const NetPacket_Int& request) {
    const Tower& tower = session.hero().tower;
    const uint32_t last = tower.today + tower.kFloorsAtOnce;
    if (tower.best <= last || !floorRow(last)) return;
    const int* price = rowOrNothing(contestTables().TimePrisionAttack, 1);
    int gold = price ? *price : 0;
    for (uint32_t floor = tower.today + 1; request.value != 0 && floor <= last; ++floor)
        gold += floorRow(floor)->boxGold;
    if (!session.pay(Money_Gold, gold)) return;
    int copper = 0;  // in one sum: the game has room for ten notices
    while (tower.today < last) {
        passFloor(session, tower.today + 1);
        copper += floorRow(tower.today)->GetCommonCopper();
        if (request.value != 0) copper += floorRow(tower.today)->GetCoinCopper();
    }
    session.grant(Money_Copper, copper);
    session.count(Active_Tower);
}

void answerResetTower(Session& session, const NetPacket_Null& request) {
    constexpr int kPrice = 30;
    Tower& tower = session.hero().tower;
    if (tower.resetUsed || !session.pay(Money_Gold, kPrice)) return;
    tower.beginAnew(false);
    session.send(NetPacket_Int(request.id, 1));
}

// Behind the others, of whom one has come to each floor below the last.
void mailTowerAward(Hero& hero) {
    const int64_t rank = int64_t(contestTables().prisonFloors.size()) + 1 - hero.tower.best;
    const int* gold = hero.tower.best ? rowOrNothing(contestTables().TimePrisionList, rank - 1) : nullptr;
    if (!gold) return;
    hero.society.keep({.type = "TimePrisionAward",
                       .title = translate("光阴狱排名奖励"),
                       .text = translateFormat("子夜结算时，你在光阴狱排在第%d名，元宝归你。", int(rank)),
                       .attachments = "g=" + numberText(*gold)});
}

// Until midnight.
void answerTowerList(Session& session, const NetPacket_Null&) {
    const Tower& tower = session.hero().tower;
    NetPacket_TimePrisionTopList list;
    list.seconds = uint32_t(secondsToNextDay());
    uint32_t floor = uint32_t(contestTables().prisonFloors.size());
    for (uint32_t rank = 1; auto& entry : list.entries) {
        if (list.ownRank == 0 && tower.best != 0 && tower.best >= floor) {
            list.ownRank = rank++;
            entry = {session.hero().name, tower.best};
        } else if (floor > 1) {
            entry = {nameOfRival(rank++), --floor};
        }
    }
    session.send(list);
}

}  // namespace localserver
