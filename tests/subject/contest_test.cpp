// The arena against the server; the world boss, the time prison and the daily counts against their messages.
#include "tests/subject/contest_test.h"

#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/activities/qx_subject_battle_activity.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "Classes/subject/contests/qx_subject_match.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/cooldown.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/qx_chat.h"
#include "tests/game/witness.h"

using namespace Tarnhold;

namespace {

// ---- The arena

class ArenaTest : public ContestTest {
protected:
    static constexpr unsigned kNo = 2, kYesForGood = 0x41;

    static QXAthleticsSubject& arena() { return *hero().QuerySubject<QXAthleticsSubject>(); }

    void expectSameArena() {
        const localserver::Arena theirs = serverHero().arena;
        EXPECT_EQ(
            std::tie(arena().bestRank, arena().challengesUsed, arena().challengesBought, arena().awardsTaken),
            std::tie(theirs.bestRank, theirs.challengesUsed, theirs.challengesBought, theirs.awardsTaken));
        EXPECT_EQ(int(arena().rank), hero().GetAthleticsRank());
        expectSameNumbers();
    }
};

TEST_F(ArenaTest, OpensAtLevelFifteen) {
    logIn([](ServerHero& lin) { lin.level = 14; });
    receive(NetPacket_IntInt(147, 0, 1));
    EXPECT_FALSE(hero().QuerySubject<QXAthleticsSubject>());
    logOut();
    logIn([](ServerHero& lin) { lin.level = 15; });
    EXPECT_TRUE(hero().QuerySubject<QXAthleticsSubject>());
}

TEST_F(ArenaTest, TheHeroClimbsBuysChallengesAndTakesAnAward) {
    logInWith({});
    app().netSend(kAskForArenaRecord());
    arena().QueryForward();
    expectSameArena();
    EXPECT_EQ(std::pair(arena().rivals[0].rank, arena().rivals[5].rank),
              std::pair(uint16_t(495), uint16_t(500)));
    EXPECT_FALSE(arena().IsHaveAwardNotGet());
    EXPECT_EQ(outcome(arena().ReceiveAward(0)), "排名未达到");
    EXPECT_EQ(outcome(arena().AddChallengeCount()), "无须购买挑战次数");

    for (int fights = 0; fights < 5; ++fights) {
        takeRequests();
        EXPECT_TRUE(arena().Challenge(6));
        EXPECT_EQ(takeRequests(), (Ids{kChallengeArenaRival.id, kLogAction.id}));
        winBattle();
    }
    takeRequests();
    EXPECT_EQ(arena().rank, 471u);
    EXPECT_EQ(outcome(arena().Challenge(1)), "挑战次数已经使用完毕");

    EXPECT_TRUE(arena().AddChallengeCount());
    takeBox(kNo);
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_TRUE(arena().AddChallengeCount());
    EXPECT_NE(takeBox(kYesForGood).find("要花费2元宝购买挑战次数吗?"), std::string::npos);
    EXPECT_EQ(takeRequests(), (Ids{kBuyArenaChallenge.id, kLogAction.id}));
    EXPECT_EQ(outcome(arena().AddChallengeCount()), "yes");  // unasked
    expectSameArena();
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 2 - 4);
    EXPECT_EQ(outcome(arena().AddChallengeCount()), "购买挑战次数达到上限");

    EXPECT_TRUE(arena().IsHaveAwardNotGet() && arena().ReceiveAward(0));
    expectSameArena();
    EXPECT_FALSE(arena().IsHaveAwardNotGet());
    logOut();
    logIn();
    expectSameArena();
    EXPECT_EQ(outcome(arena().ReceiveAward(0)), "已经领取过该奖励了");
}

TEST_F(ArenaTest, CooldownsAndAwardsThatAreRefused) {
    logInWithSubject("Athletics", R"(<s CC="1" AC="1" CW="8" LR="9" MaxR="1" RTA="-2147483648" CD="110"/>)");
    EXPECT_EQ(outcome(arena().Challenge(7)), "no");
    EXPECT_EQ(outcome(arena().Challenge(1)), "你之前挑战失败，请稍等");
    EXPECT_EQ(outcome(arena().ResetCoolDown()), "VIP等级过低，无法立刻结束冷却");
    setVipLevel(99);
    setGold(1);
    arena().cooldownEnd = secondsFromNow(110);
    EXPECT_EQ(outcome(arena().ResetCoolDown()), "元宝数量不足");
    EXPECT_EQ(outcome(arena().AddChallengeCount()), "元宝数量不足");
    setGold(2);
    EXPECT_EQ(outcome(arena().ResetCoolDown()), "yes");
    arena().cooldownEnd += int64_t(1) << 32;
    EXPECT_EQ(outcome(arena().ResetCoolDown()), "元宝数量不足");
    arena().cooldownEnd = secondsFromNow(-100);
    EXPECT_EQ(outcome(arena().ResetCoolDown()), "yes");

    EXPECT_EQ(outcome(arena().ReceiveAward(40)), "已经领取过该奖励了");
    fillUp(Backpack);
    EXPECT_FALSE(arena().ReceiveAward(0));
    EXPECT_NE(takeToast().find("你的背包空间不足"), std::string::npos);
    EXPECT_EQ(takeRequests(), (Ids{kClearArenaCooldown.id, kLogAction.id}));
    expectDocument(arena(), R"(<s CC="1" AC="1" CW="8" LR="9" MaxR="1" RTA="-2147483648"/>)");
}

TEST_F(ArenaTest, RecordsRivalsAndHistoryAreAnnounced) {
    logInWith({});
    Ids events;
    auto subscription =
        arena().event.subscribe([&](QXAthleticsSubject*, int event) { events.push_back(event); });
    EXPECT_FALSE(arena().IsHaveAwardNotGet()) << "his rank isn't known yet";
    NetPacket_AthleticsRecord record;
    for (unsigned rank : {30, 30, 45}) {
        record.rank = rank;
        receive(record);
    }
    EXPECT_EQ(arena().bestRank, 30u);

    NetPacket_AthleticsForward ahead;
    ahead.rivals = {{.rank = 44, .name = "Mei"}, {.rank = 43, .name = "Bo"}};
    receive(ahead);
    ahead.rivals.pop_back();
    receive(ahead);
    EXPECT_EQ(arena().rivals[0].rank, 44);
    EXPECT_EQ(arena().rivals[1].rank, 0);
    EXPECT_EQ(arena().rivals[1].name, "Bo");

    NetPacket_AthleticsHistory history;
    history.lines = {"won", "lost"};
    receive(history);
    receive(history);
    EXPECT_EQ(arena().history, history.lines);
    EXPECT_EQ(events, (Ids{0, 1, 0, 2, 2, 3, 3}));
}

// ---- The world boss

class WorldBossTest : public ContestTest {
protected:
    void logInListening() {
        logInWithSubject("GlobalBoss", R"(<s Shell="1"/>)");
        subscription_ = boss().event.subscribe([this](QXGlobalBossSubject*, WorldBossEvent event, int value) {
            events_ += "(" + std::to_string(int(event)) + " " + std::to_string(value) + ")";
        });
    }

    static QXGlobalBossSubject& boss() { return *hero().QuerySubject<QXGlobalBossSubject>(); }
    std::string takeEvents() { return std::exchange(events_, {}); }

    static std::string ranking() {
        std::string lines;
        for (auto& [place, line] : boss().ranking)
            lines += std::to_string(place) + line.name.c_str() + std::to_string(line.damage) + " ";
        return lines;
    }

    template <class Packet>
    void receiveWith(auto&& fill) {
        Packet packet;
        fill(packet);
        receive(packet);
    }

private:
    std::string events_;
    Tovic::Subscription subscription_;
};

TEST_F(WorldBossTest, ItsCourseIsToldInTheChatAndOnTheButtons) {
    logInListening();
    hero().stored(SingleValueUint64_TotalLoginAward) = ~0ull;  // a gift that waits keeps the glow
    Witness glow(screens<MainButtonScreens>().glow), ended(screens<WorldBossScreens>().ended);
    std::string said;
    auto chat = hero()
                    .chat->get_Chat(Chat_System)
                    ->event.subscribe([&](ChatEvent event, ChatType, int, const XString& line, auto&&...) {
                        if (event == ChatEvent::ModuleNotice) said += line.c_str();
                    });
    const char *on = "(28 1)(39 1)", *off = "(28 0)(39 0)";
    const struct {
        int status;
        const char *said, *glow, *ended;
    } course[] = {
        {2, "", off, ""},
        {1, "世界BOSS活动开始了！", on, ""},
        {1, "世界BOSS活动开始了！", on, ""},
        {7, "", on, ""},
        {2, "世界BOSS活动结束,BOSS未被击退", off, "(15000)"},
        {4, "世界BOSS活动开始了！", on, ""},
        {2, "", off, ""},
        {3, "世界BOSS活动已结束，BOSS被众人合力击退了", off, "(15000)"},
    };
    for (auto& step : course) {
        receive(NetPacket_Int(214, step.status));
        EXPECT_EQ(std::exchange(said, {}), step.said) << &step - course;
        EXPECT_EQ(glow.take(), step.glow) << &step - course;
        EXPECT_EQ(ended.take(), step.ended) << &step - course;
    }
    EXPECT_EQ(takeEvents(), "(3 2)(3 1)(3 1)(3 2)(3 4)(3 2)(3 3)");
}

TEST_F(WorldBossTest, InfoRevivalsAndShells) {
    logInListening();
    Witness revivals(screens<WorldBossScreens>().reviveReady);
    receive(NetPacket_Null(228));
    EXPECT_TRUE(boss().reviveReady);
    receive(NetPacket_Int(214, 0));
    receiveWith<NetPacket_GlobalBoss_Info>([](auto& info) { info.circle = 3, info.infoValue = 40; });
    EXPECT_EQ(takeToast(), "战斗即将开始");
    EXPECT_EQ(takeEvents(), "(3 0)(4 40)");
    EXPECT_FALSE(boss().reviveReady);
    EXPECT_EQ(revivals.take(), "()");
    receive(NetPacket_IntInt(230, 9, 4));
    EXPECT_EQ(boss().circle, 4);

    EXPECT_TRUE(boss().DecShellCount());
    EXPECT_FALSE(boss().DecShellCount());
    EXPECT_EQ(boss().GetShellCount(), 0u);
    boss().EnterScene();
    boss().QueryInfo();
    EXPECT_EQ(takeRequests(), (Ids{kEnterBossFight.id, kAskForBossInfo.id}));
}

TEST_F(WorldBossTest, TheRankingIsPutTogetherFromSmallMessages) {
    logInListening();
    EXPECT_EQ(boss().GetMyRank(), -1);
    receiveWith<NetPacket_GlobalBoss_MyRankList>([](auto& list) { list.ranks = {{9, 10, ""}}; });
    receiveWith<NetPacket_GlobalBoss_TopList>(
        [](auto& list) { list.ranks = {{2, 80, "A"}, {3, 70, "B"}, {4, 60, "C"}, {5, 50, "D"}}; });
    EXPECT_EQ(takeEvents(), "(1 9)(2 9)");
    EXPECT_EQ(boss().GetMyRank(), 9);

    receiveWith<NetPacket_GlobalBoss_RankDamage>([](auto& news) { news.rank = 5, news.damage = 75; });
    receiveWith<NetPacket_GlobalBoss_TopRankUp>([](auto& news) { news.rank = 5, news.places = 2; });
    receiveWith<NetPacket_GlobalBoss_RankName>([](auto& news) { news.rank = 2, news.name = "E"; });
    receiveWith<NetPacket_GlobalBoss_RankUnit>([](auto& news) { news.rank = 9, news.name = "F"; });
    EXPECT_EQ(ranking(), "2E80 3D75 4B70 5C60 9F0 ");
    EXPECT_EQ(takeEvents(), "(0 5)(2 5)(0 2)(0 9)");

    boss().SetTop10Up(5, 6);
    boss().SetTop10Up(UINT32_MAX, UINT32_MAX - 9);  // at once, however far it is
    EXPECT_EQ(ranking(), "2E80 3D75 4B70 5C60 90 ");
    takeEvents();
    receiveWith<NetPacket_GlobalBoss_TopList>(
        [](auto& list) { list.ranks = {{1, 99, hero().get_ShowName()}}; });
    EXPECT_EQ(takeEvents(), "(2 1)(1 1)");
}

TEST_F(WorldBossTest, WhoIsPassedHasHisNewPlaceUntilTheNextBossComes) {
    logInListening();
    receive(NetPacket_Int(214, QXGlobalBossSubject::Fighting));
    receiveWith<NetPacket_GlobalBoss_MyRankList>([](auto& list) { list.ranks = {{1, 90, ""}}; });
    receiveWith<NetPacket_GlobalBoss_RankUnit>([](auto& news) { news.rank = 2, news.damage = 90; });
    EXPECT_EQ(boss().GetMyRank(), 2);
    receiveWith<NetPacket_GlobalBoss_MyRankList>([](auto& list) {
        list.ranks = {{4, 90, ""}};
        for (uint32_t place = 5; place <= 10; ++place)
            list.ranks.push_back({place, 80 - place, "A"});
    });
    for (int passed = 1; passed <= 6; ++passed) {
        receiveWith<NetPacket_GlobalBoss_TopRankUp>([](auto& news) { news.rank = 10, news.places = 6; });
        EXPECT_EQ(boss().GetMyRank(), 4 + passed);
    }
    receive(NetPacket_Int(214, QXGlobalBossSubject::StillFighting));
    for (const int status : {3, 5, 6, -1}) {
        receive(NetPacket_Int(214, status));
        EXPECT_EQ(boss().GetMyRank(), 10) << "he may look at it once more";
    }
    receive(NetPacket_Int(214, QXGlobalBossSubject::Preparing));
    EXPECT_EQ(ranking(), "");
    EXPECT_EQ(boss().GetMyRank(), -1);
}

// ---- The time prison. The sample has twenty floors.

class TimePrisonTest : public ContestTest {
protected:
    static QXTimePrisionSubject& prison() { return *hero().timePrisionSubject; }
    static Ids buffs() {
        return {prison().GetBuffValue(1), prison().GetBuffValue(4), prison().GetBuffValue(5)};
    }
};

TEST_F(TimePrisonTest, FloorsAddUpUntilAReset) {
    logInWithSubject("TimePrision", R"(<s HFloor="3" DFloor="2" Complete="3;;7;" EBuff="4;7;2;9;5"/>)");
    EXPECT_EQ(buffs(), (Ids{50, 27, 20}));
    EXPECT_EQ(prison().GetBuffValue(2), 0);
    for (unsigned floor : {0, 1, 2, 3, 32, 33, 35, 36, 65})
        EXPECT_EQ(prison().HasFloorComplete(floor), floor == 1 || floor == 2 || floor == 33 || floor == 35)
            << floor;

    Witness events(prison().event);
    for (int id : {362, 361, 360})
        receive(NetPacket_Int(uint16_t(id), 4));
    receive(NetPacket_Int(362, -1));
    receive(NetPacket_IntInt(364, 4, 1));
    NetPacket_TimePrisionTopList top;
    top.ownRank = 6;
    receive(top);
    EXPECT_EQ(events.take(), "(3 4)(1 4)(0 4)(4 1)");
    EXPECT_EQ(buffs(), (Ids{70, 41, 20}));
    expectDocument(prison(), R"(<s HFloor="4" DFloor="4" TFloor="6" Complete="11;7;"/>)");

    setGold(29);
    EXPECT_EQ(outcome(prison().Reset()), "元宝不足");
    setGold(30);
    EXPECT_TRUE(prison().Reset());
    EXPECT_EQ(takeRequests(), Ids{kResetTower.id});
    EXPECT_EQ(buffs(), (Ids{50, 0, 0}));
    expectDocument(prison(), R"(<s HFloor="4" TFloor="6" Reset="True"/>)");
    EXPECT_EQ(outcome(prison().Reset()), "每天只能重置一次");
    receive(NetPacket_Int(359, 0));
    EXPECT_EQ(events.take(), "(2 1)(2 0)");
    EXPECT_EQ(outcome(prison().Reset()), "今天还没有通过任何一层");
}

TEST_F(TimePrisonTest, WhoMayAttackAndForHowMuch) {
    logInWith({});
    const struct {
        unsigned history, today;
        int gold;
        bool boxes;
        const char* outcome;
    } cases[] = {
        {10, 0, 999, false, "需要挑战到十一层之后才可开启一键挑战"},
        {11, 1, 999, false, "今日挑战次数已用尽"},
        {11, 0, 99, false, "元宝不足"},
        {11, 0, 100, false, "yes"},
        {11, 0, 184, true, "元宝不足"},
        {11, 0, 185, true, "yes"},
    };
    for (auto& one : cases) {
        prison().historyFloor = one.history;
        prison().todayFloor = one.today;
        setGold(one.gold);
        EXPECT_EQ(outcome(prison().AttackRandomFloor(one.boxes)), one.outcome) << &one - cases;
    }
    EXPECT_EQ(sent(kAttackTenFloors)->value, 1);

    receive(NetPacket_Int(361, 19));
    EXPECT_EQ(prison().GetNextFloor(), 20);
    EXPECT_TRUE(prison().AttackNextFloor());
    for (int floor : {20, -1}) {
        receive(NetPacket_Int(361, floor));
        EXPECT_EQ(outcome(prison().AttackNextFloor()), "已达到顶层了！");
    }
    EXPECT_EQ(takeRequests(), (Ids{kAttackTenFloors.id, kAttackTenFloors.id, kAttackNextFloor.id}));
}

// ---- Rankings

TEST_F(ContestTest, RankingsGoToTheirDialogsAndACommonOneOpensItsDialogFirst) {
    logInWith({});
    const engine::Held<CMainGameLayer> hud(engine::make<CMainGameLayer>());
    app().mainLayer = hud.get();
    std::string told;
    auto note = [&](const XString& name) { told += std::string(name.c_str()) + " "; };
    const auto onOpening = screens<HudScreens>().openCombatSortDialg.subscribe([&] { note("open"); });
    auto onArena = screens<ArenaScreens>().topList.subscribe([&](auto& top) { note(top.entries[1].name); });
    auto onPets = screens<RankingScreens>().pets.subscribe([&](auto& top) { note(top.entries.at(0).pet); });
    auto onCommon =
        screens<RankingScreens>().common.subscribe([&](auto& top) { note(top.entries.at(0).name); });

    NetPacket_AthleticsTopList arena;
    arena.entries[1].name = "Mei";
    NetPacket_PetSoltTopList pets;
    pets.entries.emplace_back().pet = "Fox";
    NetPacket_SoltTopList common;
    common.entries.emplace_back().name = "Bo";
    receive(arena);
    receive(pets);
    server.misbehave({.ignore = {kAskForRanking.id}});
    hero().timePrisionSubject->OpenRankings();
    receive(common);
    receive(common);  // to a tab of a dialog that may have been closed
    EXPECT_EQ(told, "Mei Fox open Bo Bo ");
}

// ---- A bad line leaves its whole table empty.

class NoPricesTest : public ContestTest {
protected:
    NoPricesTest() {
        for (std::string table :
             {"forgepapermoney", "athletics_top_list_award", "culturegod", "time_prision"})
            writeContent("db/csv/" + table + ".csv", "only a header\n");
    }
};

TEST_F(NoPricesTest, NothingIsAskedForWhoseRowIsMissing) {
    logInWith({}, [](ServerHero& lin) { lin.stored(SingleValue_Drug) = 50; });
    setVipLevel(2);
    const auto arena = hero().QuerySubject<QXAthleticsSubject>();
    EXPECT_EQ(outcome(hero().famousSubject->AddVsisitNum()), "no");
    EXPECT_EQ(outcome(arena->IsHaveAwardNotGet() || arena->ReceiveAward(0)), "no");
    EXPECT_EQ(outcome(hero().cultureGodSubject->Startculture(QXCultureGodSubject::TenForGold)), "no");
    EXPECT_EQ(outcome(hero().timePrisionSubject->AttackNextFloor()), "已达到顶层了！");
    EXPECT_EQ(takeRequests(), Ids{});
}

// ---- The day's raids, battles and duels

TEST_F(ContestTest, TombsAreRaidedWithTheTalismansOfEachDay) {
    logInWithSubject("MoJin", R"(<s MoJinTimes="2" CD="90"/>)");
    QXMoJinSubject& tombs = *hero().moJinSubject;
    EXPECT_NEAR(double(cooldownLeft(tombs.cooldown)), 75, 15);
    hero().role->level = 24;
    tombs.OnNextDayUpdateSubject();
    EXPECT_EQ(tombs.cooldown, 0);
    EXPECT_EQ(outcome(tombs.Activity_MoJin(1, true)), "摸金符不足！");

    hero().role->level = 25;
    for (auto [before, after] : {std::pair{0u, 30u}, {9990u, 9999u}}) {
        hero().stored(SingleValue_MoJin) = before;
        tombs.OnNextDayUpdateSubject();
        EXPECT_EQ(hero().GetSingleValue(SingleValue_MoJin), after);
    }
    EXPECT_EQ(outcome(tombs.Activity_MoJin(3, true)), "错误！");
    EXPECT_TRUE(tombs.Activity_MoJin(1, false) && tombs.Activity_MoJin(2, true));
    EXPECT_EQ(sent(kRaidTomb)->value, 2);
    EXPECT_EQ(takeRequests(), Ids{kRaidTomb.id});
    for (int id : {423, 424}) {
        receive(NetPacket_Int(uint16_t(id), id));
        EXPECT_NEAR(double(cooldownLeft(tombs.cooldown)), id, 30);
    }
}

TEST_F(ContestTest, BattlesAreCountedUntilTheNextDay) {
    logInWithSubject("BattleActivity", R"(<s TodayLianGongFang="2"><BattleActivity>
        <BattleActivityUnit nID="5" nNum="9"/><BattleActivityUnit nID="22" nNum="1"/></BattleActivity></s>)");
    QXBattleActivitySubject& battles = *hero().battleActivitySubject;
    auto counts = [&] {
        return Ids{int(battles.getBattleActivityUnit(21)->count),
                   int(battles.getBattleActivityUnit(22)->count), int(battles.practiceRoomCount)};
    };
    receive(NetPacket_IntInt(383, 21, 3));
    receive(NetPacket_IntInt(383, 5, 3));
    EXPECT_FALSE(battles.getBattleActivityUnit(5));
    EXPECT_EQ(counts(), (Ids{3, 1, 2}));
    load(battles, R"(<s TodayLianGongFang="2"><BattleActivityUnit nID="22" nNum="4"/></s>)");
    EXPECT_EQ(counts(), (Ids{3, 4, 2})) << "some servers list them without the element";
    load(battles, R"(<s TodayLianGongFang="2"><BattleActivityUnit nID="22" nNum="1"/></s>)");

    XmlNode saved;
    battles.SerializeXml(saved, 0, 0);
    hero().OnNextDayUpdateSubject();
    EXPECT_EQ(counts(), (Ids{0, 0, 2}));
    battles.SerializeXml(saved, 1, 0);
    EXPECT_EQ(counts(), (Ids{3, 1, 2}));
    receive(NetPacket_Int(384, 7));
    EXPECT_EQ(counts(), (Ids{0, 0, 7}));
}

TEST_F(ContestTest, FiveDuelsEarnTheRewardOnce) {
    logInWithSubject("PKActivity", R"(<s PKNum="4"/>)");
    auto duels = hero().QuerySubject<QXPKActivitySubject>();
    duels->GetReward();
    EXPECT_EQ(takeToast(), "切磋次数不够");
    receive(NetPacket_IntInt(401, 5, 0));
    duels->GetReward();
    receive(NetPacket_IntInt(401, 0, 1));
    duels->GetReward();
    EXPECT_EQ(takeToast(), "今日奖励已领取");
    EXPECT_EQ(takeRequests(), Ids{kTakeDuelReward.id});
}

TEST_F(ContestTest, AMatchIsEnteredOnceAndBeginsEmpty) {
    logInWith({});
    QXMatch1V1Subject match;
    load(match, R"(<s CG="5" E="true" AU="1;;3" STE="2"><R d="won"/></s>)");
    match.FinishSerializeXml(1, 1);
    expectDocument(match, R"(<s CG="5" E="True" AU="1;;3;;"><R d="won"/></s>)");
    EXPECT_FALSE(match.Entered());
    match.OnMatchStart();
    expectDocument(match, "<s/>");
    EXPECT_TRUE(match.Entered());
    match.QueryMatchRecord(0x102, 0x304);
    EXPECT_EQ(sent(kAskForMatchRecord)->value, 0x204);
    EXPECT_EQ(takeRequests(), (Ids{kEnterMatch.id, kAskForMatchRecord.id}));
}

}  // namespace
