// The day's activities: battles with their numbers of entries, the tea house, and the worship.
#include "Classes/att/activity_attribute.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/cooldown.h"
#include "localserver/answers.h"
#include "localserver/calendar.h"
#include "localserver/message_ids.h"
#include "localserver/stage_battle.h"
#include "localserver/subjects.h"

namespace localserver {

namespace {

constexpr uint16_t kActivity = messageId("GameActivity"), kBattleEntries = messageId("BattleActivityNum");
constexpr uint32_t kThiefHunt = 3;

// The training room's first three battles are its grades: he enters the highest that he is old enough for.
uint32_t trainingGradeOf(const Hero& hero) {
    constexpr uint32_t kGrades = 3;
    uint32_t grade = 1;
    for (uint32_t id = 2; id <= kGrades; ++id) {
        const auto* battle = theAtt.table<BattleActivityUnit>().find(id);
        if (battle && hero.level >= battle->level) grade = id;
    }
    return grade;
}

bool offers(const CounterpartData& activity, const BattleActivityUnit& battle) {
    const auto* choice = theAtt.table<BattleActivityAttribute>().find(activity.battle);
    return choice && std::ranges::count(choice->battles, battle.Guid, &BattleActivityUnitID::unit);
}

// False when he may not or cannot pay for it.
bool enterBattle(Session& session, const BattleActivityUnit& battle) {
    const auto* level = theAtt.table<BattleStageDLevelAttribute>().find(battle.mapId);
    if (!level || session.hero().level < battle.level) return false;
    if (!session.testPay(SingleValue_Stamina, battle.stamina) ||
        !session.payBoth(int(battle.money), int(battle.gold)))
        return false;
    session.pay(SingleValue_Stamina, battle.stamina);
    session.world.battle = StageBattle::enter(session, *level);
    bringHelper(session);
    return true;
}

bool hasEntriesLeft(Session& session, const CounterpartData& activity) {
    Progress::Today& today = session.hero().progress.today;
    const int limit = int(activity.entriesPerDay);
    return limit == 0 || today.entries[activity.ID] < limit + today.boughtEntries[activity.ID];
}

void countEntry(Session& session, const CounterpartData& activity) {
    constexpr std::pair<uint32_t, ActiveKind> kTasks[] = {
        {kThiefHunt, Active_ThiefHunt}, {8, Active_TrainingRoom}, {9, Active_GemHunter},
        {10, Active_BeastIsland},       {12, Active_Invasion},    {15, Active_Fugitives}};
    for (const auto& [id, task] : kTasks) {
        if (id == activity.ID) session.count(task);
    }
    ++session.hero().progress.today.entries[activity.ID];
    session.send(NetPacket_IntInt(kActivity, int(activity.ID), GameActivity_Finished));
}

}  // namespace

// ---- Battles

// Whoever asks for it may take part.
void answerActivityState(Session& session, const NetPacket_IntInt& request) {
    constexpr int kUnchanged = 4;  // the client would announce the state that it asks with
    if (request.value2 != GameActivity_BuyEntry) {
        const bool enters = request.value2 == GameActivity_Enter;
        return session.send(
            NetPacket_IntInt(request.id, request.value, enters ? GameActivity_Enter : kUnchanged));
    }
    const auto* activity = theAtt.table<CounterpartData>().find(uint32_t(request.value));
    if (!activity || !activity->sellsEntries) return;
    if (!session.pay(Money_Gold, QXGameActivity::kGoldForEntry)) return;
    ++session.hero().progress.today.boughtEntries[activity->ID];
    session.send(NetPacket_IntInt(request.id, request.value, GameActivity_EntryBought));
}

void answerBattleActivity(Session& session, const NetPacket_BattleActivityServer& request) {
    const auto* battle = theAtt.table<BattleActivityUnit>().find(request.battle);
    const auto* activity = theAtt.table<CounterpartData>().find(request.activity);
    if (!battle || !activity || !offers(*activity, *battle)) return;
    if (!hasEntriesLeft(session, *activity)) return;
    int32_t& entries = session.hero().progress.today.battles[battle->ID];
    if (battle->entriesPerDay != 0 && entries >= int(battle->entriesPerDay)) return;
    if (!enterBattle(session, *battle)) return;
    session.send(NetPacket_IntInt(kBattleEntries, int(battle->ID), ++entries));
    countEntry(session, *activity);
}

void answerThiefHunt(Session& session, const NetPacket_Int& request) {
    const auto* battle = theAtt.table<BattleActivityUnit>().find(uint32_t(request.value));
    const auto* activity = theAtt.table<CounterpartData>().find(kThiefHunt);
    if (!battle || !activity || !offers(*activity, *battle)) return;
    if (!session.world.thiefHunt) return session.refuse(Topic::other, "当前不是活动时间");
    if (!hasEntriesLeft(session, *activity)) return session.refuse(Topic::other, "活动次数己满");
    if (enterBattle(session, *battle)) countEntry(session, *activity);
}

// It ends with whoever knows where the thief is, in a talk.
void answerWayToThief(Session& session, const NetPacket_IntInt& request) {
    const auto* activity = theAtt.table<CounterpartData>().find(kThiefHunt);
    const auto* host = activity ? theAtt.table<PopulaceAttribute>().find(activity->navigateNpc) : nullptr;
    if (!session.world.thiefHunt || !host || host->places.empty()) return;
    const auto& [scene, at] = host->places.front();
    XString command;
    command.Format("talk %s %d,%d", _Guid2StringA(host->Guid).c_str(), at.x, at.y);
    session.send(NetPacket_IntInt(request.id, 1));
    travel(session, "scene/" + scene, at.x, at.y, command);
}

void huntThief(Session& session, int turn) {
    if (std::exchange(session.world.thiefHunt, turn) && !turn)
        session.send(NetPacket_IntInt(kActivity, 0, GameActivity_ThiefHuntEnded));
    tellOfThief(session);
}

void tellOfThief(Session& session) {
    const int turn = session.world.thiefHunt;
    if (std::exchange(session.toldThief, turn) != turn && turn)
        session.send(NetPacket_IntInt(kActivity, turn, GameActivity_ThiefHuntStarted));
}

bool isThiefHunt(const BattleStageDLevelAttribute& level) {
    const auto* hunt = theAtt.table<CounterpartData>().find(kThiefHunt);
    return hunt && std::ranges::any_of(theAtt.table<BattleActivityUnit>(), [&](const auto& battle) {
               return battle.mapId == level.ID && offers(*hunt, battle);
           });
}

void tellOfTraining(Session& session) {
    constexpr uint16_t kNewDay = messageId("SynchNextDayBattleActivityInfo");
    session.send(NetPacket_Int(kNewDay, int(trainingGradeOf(session.hero()))));
}

void writeActivities(Hero& hero, XmlFields& x) {
    Progress::Today& today = hero.progress.today;
    for (const CounterpartData& activity : theAtt.table<CounterpartData>()) {
        uint32_t id = activity.ID;
        XmlFields entry(*x.node.AddNode("GameActivity"), false);
        entry("nActivityID", id)("nNum", today.entries[id])("nGoldAddNum", today.boughtEntries[id]);
    }
}

void writeBattleActivities(Hero& hero, XmlFields& x) {
    uint32_t grade = trainingGradeOf(hero);
    x("TodayLianGongFang", grade);
    XmlNode& list = *x.node.AddNode("BattleActivity");
    for (auto [id, count] : hero.progress.today.battles) {
        uint32_t battle = id;
        XmlFields(*list.AddNode("BattleActivityUnit"), false)("nID", battle)("nNum", count);
    }
}

// ---- The tea house: a bit for each of the day's three hours

namespace {

constexpr uint16_t kServed = messageId("SynStaminaStart");

int bitOfTea(int period) {
    return period == 1 ? 1 : period == 4 ? 2 : period == 7 ? 4 : 0;
}

}  // namespace

void answerTea(Session& session, const NetPacket_Int&) {
    constexpr uint16_t kTaken = messageId("SynGetRewardFlg");
    constexpr int kStaminaRow = 1;
    int32_t& taken = session.hero().progress.today.teaTaken;
    const int bit = bitOfTea(session.world.teaPeriod);
    const GameActivityAtt* row = rowOrLast(activityTables().GameActivity, kStaminaRow);
    if (!row || (taken | bit) == taken) return;
    taken |= bit;
    session.grant(SingleValue_Stamina, unsigned(row->amount));
    session.send(NetPacket_Int(kTaken, taken));
    session.count(Active_Tea);
}

void serveTea(Session& session, int period) {
    if (std::exchange(session.world.teaPeriod, period) && !period)
        session.send(NetPacket_IntInt(kServed, 0, 0));
    tellOfTea(session);
}

void tellOfTea(Session& session) {
    if (session.world.teaPeriod) session.send(NetPacket_IntInt(kServed, 1, session.world.teaPeriod));
}

void writeTea(Hero& hero, XmlFields& x) {
    x("bGetRewardFlg", hero.progress.today.teaTaken);
}

// ---- The worship

namespace {

constexpr int kCooldown = 600;

// After the day's last there is none to wait for.
int secondsToWorship(Progress::Today& today) {
    const bool anyLeft = today.worships < QXExpActivitySubject::kUsesEachDay;
    return anyLeft ? secondsTo(today.nextWorship, kCooldown) : 0;
}

unsigned worshipExpOf(const Hero& hero) {
    constexpr unsigned kPercentOfLevel = 5, kPercent = 150;
    const Guild& guild = hero.society.guild;
    const GuildLevelAtt* row = guild ? rowOrLast(guildTables().guildLevels, guild.level) : nullptr;
    return expShare(hero.level, kPercentOfLevel) * (kPercent + unsigned(row ? row->worshipExpPercent : 0)) /
           100;
}

}  // namespace

void answerWorshipInfo(Session& session, const NetPacket_Null&) {
    constexpr uint16_t kInfo = messageId("GuiBaiJiTianSynchInfo");
    Progress& progress = session.hero().progress;
    Progress::Today& today = progress.today;
    session.send(NetPacket_IntIntInt(kInfo, today.worships, secondsToWorship(today), progress.worshipExp));
}

// Who may not worship today, or never may, is put off for a day: the answer has no word for it.
void answerWorshipTime(Session& session, const NetPacket_Null& request) {
    Progress::Today& today = session.hero().progress.today;
    const bool mayWorship =
        session.hero().society.guild && today.worships < QXExpActivitySubject::kUsesEachDay;
    session.send(NetPacket_Int(request.id, mayWorship ? secondsToWorship(today) : kSecondsEachDay));
}

void answerWorship(Session& session, const NetPacket_Null& request) {
    Progress::Today& today = session.hero().progress.today;
    if (today.worships >= QXExpActivitySubject::kUsesEachDay || secondsToWorship(today) > 0) return;
    const unsigned exp = worshipExpOf(session.hero());
    ++today.worships;
    today.nextWorship = secondsFromNow(kCooldown);
    session.hero().progress.worshipExp += int32_t(exp);
    session.grantExp(exp);
    sendSubject(session, QXExpActivitySubject::kName, writeWorship);  // with the experience, for the dialog
    session.send(NetPacket_IntInt(request.id, today.worships, secondsToWorship(today)));
    session.count(Active_Worship);
}

void writeWorship(Hero& hero, XmlFields& x) {
    Progress::Today& today = hero.progress.today;
    QXExpActivitySubject worship;
    worship.usesToday = today.worships;
    worship.harvestedExp = hero.progress.worshipExp;
    worship.cooldown = cooldownEnd(secondsToWorship(today));
    worship.SerializeXml(x.node, 0, 0);
}

}  // namespace localserver
