// Missions, stages, daily missions and achievements: the hero's rules for them, and the story played against
// the local server.
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/common/profile_name.h"
#include "Classes/handlers/handlers.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/famous/qx_subject_famous.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/hero_stages.h"
#include "Classes/unit/qx_populace_unit.h"
#include "tests/att/record_test.h"
#include "tests/game/lead_hero_test.h"

namespace Tarnhold {
namespace {

using Numbers = std::vector<unsigned>;

class Missions : public LeadHeroTest {
protected:
    static QXMissionSubject& log() { return *hero().missionSubject; }
    static QXBattleSchedule& schedule() { return *hero().battleSchedule; }
    static QXAchievementSubject& achievements() { return *hero().achievementSubject; }
    static QXMissionDailySubject& daily() { return *hero().QuerySubject<QXMissionDailySubject>(); }

    static Numbers held() {
        Numbers ids;
        for (const auto& mission : log().get_ActiveMissions())
            ids.push_back(mission->get_ID());
        return ids;
    }
    static Numbers acceptable(bool mainLineSlack) {
        QXMissionSubject::Records records = {nullptr};
        log().LookforAcceptableMission(records, mainLineSlack);
        Numbers ids;
        for (const MissionAttribute* record : records)
            ids.push_back(record->ID);
        return ids;
    }

    static std::string saved(QXSubject& subject) {
        XmlNode node;
        node.name = "s";
        subject.SerializeXml(node, 0, 0);
        return textOf(node);
    }
};

// ---- With the sample content and the local server

class MissionStory : public Missions {
protected:
    static stl::shared_ptr<QXPopulaceUnit> npc(const char* name) {
        for (const auto& [id, unit] : hero().scene->get_Populaces()) {
            if (unit->get_Name() == name) return unit;
        }
        return {};
    }
    // As the talk's dialog asks for it, which doesn't wait for the answer.
    void accept(unsigned mission) {
        app().netSend(kAcceptMission(0, int(mission)));
        EXPECT_TRUE(log().AcceptMission(mission)) << mission;
        quieten();
    }
    void handIn(unsigned mission) {
        app().netSend(kHandInMission(0, int(mission)));
        quieten();
    }
    void fight(int level) {
        app().netSend(kEnterStage(level, 1));
        winBattle();
    }
    void expectSameLog() {
        localserver::Progress::ById mine;
        for (const auto& mission : log().get_ActiveMissions())
            mine[mission->get_ID()] = mission->record;
        const localserver::Progress theirs = serverHero().progress;
        EXPECT_EQ(mine, theirs.missions);
        for (const MissionAttribute& mission : theAtt.table<MissionAttribute>())
            EXPECT_EQ(log().IsCompleted(mission.ID), std::ranges::count(theirs.completed, mission.ID))
                << mission.ID;
        expectSameNumbers();
    }
};

TEST_F(MissionStory, ANewHeroPlaysHisWayIntoTheSecondTown) {
    logIn();
    EXPECT_TRUE(std::ranges::count(acceptable(false), 1u));
    const int potions = hero().Wallet_NumOfItem(401u), copper = hero().GetCurrency(Money_Copper);
    accept(1);
    handIn(1);
    EXPECT_EQ(hero().Wallet_NumOfItem(401u), potions + 2);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), copper + 5000);
    expectSameLog();

    accept(2);
    handIn(2);
    EXPECT_EQ(held(), Numbers{2}) << "he hasn't been in the forest yet";
    fight(11);
    handIn(2);
    expectSameLog();

    // A present for his new friend, a better move, a forged axe, and the chief in the forest.
    accept(11);
    EXPECT_TRUE(hero().famousSubject->Give(theAtt.table<FamousAttribute>().find(1u)->Guid, 0));
    quieten();
    handIn(11);
    accept(14);
    handIn(14);
    EXPECT_EQ(held(), Numbers{14}) << "he has raised nothing yet";
    app().netSend(kLearnSkill(1102));
    quieten();
    handIn(14);
    accept(15);
    fight(51);
    handIn(15);
    accept(12);
    handIn(12);
    EXPECT_EQ(held(), Numbers{12}) << "he has forged nothing yet";
    const auto& bag = hero().wallets[size_t(WalletClassify::Backpack)];
    hero().sendWalletRequest(WalletOperation::Equip, WalletClassify::Backpack,
                             unsigned(bag->FindFirstSlot(101u)));
    quieten();
    EXPECT_TRUE(hero().Wallet_ForgeGoods(1, Money_Copper));
    quieten();
    handIn(12);
    accept(13);
    fight(11);
    handIn(13);
    expectSameLog();

    // Two missions in the same stage, of which the story goes by one.
    accept(16);
    accept(102);
    EXPECT_TRUE(hero().stages->TestBattleStageMissionIsMain(1));
    fight(12);
    EXPECT_FALSE(hero().stages->TestBattleStageMissionIsMain(1));
    EXPECT_TRUE(hero().stages->TestBattleStageHaveMission(1));
    EXPECT_EQ(log().LookforMission(102)->record, 1);
    handIn(16);
    log().DeleteMission(102, true);
    expectSameLog();
    EXPECT_EQ(held(), Numbers{});

    accept(3);
    app().mainScene->m_strPendingCommand = "talk";
    const auto boatman = npc("老周");
    ASSERT_TRUE(boatman);
    EXPECT_EQ(boatman->get_Attribute()->functions[0]->OnInteraction(app().leadHero, boatman), 1);
    EXPECT_EQ(app().mainScene->m_strPendingCommand, "");
    EXPECT_EQ(sent(kPassGate).value().text, "talk");
    ASSERT_TRUE(playUntil([] { return hero().scene && npc("草上飞"); }));
    EXPECT_EQ(serverHero().scene, "yunzhou.xml");
    handIn(3);

    logOut();
    logIn();
    expectSameLog();
    EXPECT_EQ(held(), Numbers{});
    EXPECT_TRUE(log().IsCompleted(3));
    EXPECT_EQ(std::pair(schedule().GetSchedule(11), schedule().GetCompleteTimes(11)), std::pair(5, 2u));
}

TEST_F(MissionStory, WhatHeHasSaidAndOwnsAndDidTodayCounts) {
    constexpr unsigned kWine = 511;
    logIn([](ServerHero& hero) {
        hero.level = 30;
        hero.scene = "yunzhou.xml";
        hero.progress.completed = {6, 275, 27};
        hero.progress.today.passes[111] = 1;
        hero.tower.today = hero.tower.best = 2;
        hero.wallets.add(kWine, 3);
    });
    accept(101);
    npc("草上飞")->OnInteraction(npc("草上飞"));
    quieten();
    EXPECT_TRUE(log().IsPayable(log().LookforMission(101).get()));

    accept(9);
    EXPECT_EQ(log().LookforMission(9)->record, 3);
    handIn(9);
    EXPECT_EQ(hero().Wallet_NumOfItem(kWine), 1) << "the host keeps two";

    // He has been in the training room today, and climbs on from the second floor of the tower.
    accept(19);
    EXPECT_TRUE(log().IsPayable(log().LookforMission(19).get()));
    accept(28);
    app().netSend(kAttackNextFloor());
    winBattle();
    EXPECT_EQ(log().LookforMission(28)->record, 3);
    expectSameLog();
}

TEST_F(MissionStory, ATreasureBoxADailyAwardAndAGiftAreEachTakenOnce) {
    logIn([](ServerHero& hero) {
        hero.level = 25;
        hero.progress.achievements[3] = 4;
        hero.progress.today.counters[DailyCounter_Forge] = 5;
        hero.progress.today.counters[DailyCounter_TreasureShop] = 1;
        hero.stored(Money_Gold) = 1000;
    });
    daily().QueryFlushAll();
    quieten();
    EXPECT_FALSE(daily().QueryAward(1));
    EXPECT_FALSE(achievements().IsShowTabNotify(2));

    const int boxes = hero().Wallet_NumOfItem(712u);
    EXPECT_TRUE(schedule().OpenTreasureBox(31));
    EXPECT_EQ(takeRequests(), (Ids{kAskForDailyCounters.id, kOpenTreasureBox.id}));
    EXPECT_EQ(hero().Wallet_NumOfItem(712u), boxes + 1);
    takeToast();
    const std::pair<unsigned, const char*> refused[] = {
        {31, "关卡已通关"}, {111, "宝箱关卡奖励配置错误"}, {9, "宝箱关卡配置错误"}};
    for (const auto& [level, why] : refused) {
        EXPECT_FALSE(schedule().OpenTreasureBox(level));
        EXPECT_EQ(takeToast(), why);
    }

    const int copper = hero().GetCurrency(Money_Copper);
    app().netSend(kBuyStamina());  // the stamina that is still missing
    quieten();
    EXPECT_TRUE(daily().QueryAward(1));
    expectRefusal(daily().QueryAward(1), "请稍候");
    quieten();
    EXPECT_EQ(daily().claimedAwards, std::set{1});
    EXPECT_EQ(daily().GetAwardNum(1), 50'000);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), copper + 50'000);

    EXPECT_EQ(achievements().GetNewAchievement().Name, "通关5次");
    EXPECT_TRUE(achievements().IsShowTabNotify(2));
    int answers = 0;
    const auto dialog =
        screens<AchievementScreens>().giftAnswered.subscribe([&](int type) { answers += type == 3; });
    const std::pair<unsigned, const char*> claims[] = {
        {1, "成就未完成！"}, {3, "无效的成就ID！"}, {0, ""}, {0, "成就奖励已经领取过！"}};
    for (const auto& [step, said] : claims) {
        NetPacket_AchievementAwardGift claim;
        claim.type = 3;
        claim.step = step;
        app().netSend(claim);
        quieten();
        EXPECT_EQ(takeToast(), said);
    }
    EXPECT_EQ(answers, 4);
    EXPECT_FALSE(achievements().IsShowTabNotify(2));
    expectSameNumbers();

    logOut();
    logIn();
    const AchievementProgress kept = achievements().GetAchievementProgress(3);
    EXPECT_EQ(std::pair(kept.nParameter, kept.giftFlags), std::pair(5, uint64_t(1)));
}

TEST_F(MissionStory, WhomHeHiresAndWhatHeDigsCountForTheirMissions) {
    constexpr uint32_t kAxe = 101, kMonk = 1;
    writeContent("db/missionattribute.xml",
                 "<table><m ID='1' Guid='00000001-0000-0000-0000-000000000001' PurposeType='4'>"
                 "<Purpose Count='1'/></m><m ID='2' Guid='00000001-0000-0000-0000-000000000002'"
                 " PurposeType='17'><Purpose Slot='2'/></m></table>");
    logIn([](ServerHero& hero) {
        hero.level = 30;
        hero.wallets = {};
        hero.wallets.add(kAxe);
        hero.stored(Money_Gold) = 1000;
        hero.companions.buddies = {{.id = kMonk, .dismissed = true}};
        hero.progress.missions = {{1, 0}, {2, 0}};
    });
    const auto isDone = [](unsigned id) { return log().IsPayable(log().LookforMission(id).get()); };
    EXPECT_FALSE(isDone(1) || isDone(2));
    sendRequest(kRecruitBuddy(theAtt.table<BuddyAttribute>().find(kMonk)->Guid));
    hero().sendWalletRequest(WalletOperation::Equip, WalletClassify::Backpack, 0);
    quieten();
    EXPECT_TRUE(isDone(1));
    hero().Wallet_DigHole(1);
    quieten();
    EXPECT_TRUE(isDone(2));
}

TEST_F(MissionStory, WhatHeDoesCountsForItsAchievement) {
    constexpr unsigned kEgg = 601;
    constexpr int kHardHunt = 62;
    logIn([](ServerHero& hero) {
        hero.level = 30;
        hero.wallets = {};
        hero.wallets.add(kEgg);
        hero.stored(Money_Copper) = 100'000;
        hero.progress.completed = {1};
        hero.progress.missions[2] = 1;
    });
    const auto progress = [](int type) { return achievements().GetAchievementProgress(type).nParameter; };
    app().netSend(kAskForArenaRivals());
    app().netSend(kChallengeArenaRival(4));
    winBattle();
    EXPECT_EQ(progress(2), 500 - 497);
    server.change([](localserver::World& world) { world.thiefHunt = 1; });
    app().netSend(kHuntThief(kHardHunt));
    winBattle();
    EXPECT_EQ(std::pair(progress(3), progress(4)), std::pair(1, 1)) << "a stage, and a thief";
    handIn(2);
    EXPECT_EQ(progress(6), 1) << "the mission has brought a friend";
    ASSERT_TRUE(hero().pets->Pet_Hatch(0));
    quieten();
    EXPECT_EQ(progress(7), 1);
}

// ---- With tables of their own. The hero has level 20, profession 1 and no VIP level.

class MissionLog : public Missions {
protected:
    // A row is "ID='…' …/>", or has children.
    void writeTable(const char* name, const std::vector<std::string>& rows) {
        std::string text = "<table>";
        for (uint32_t number = 0; const std::string& row : rows)
            text += "<item Guid='" + std::string(_Guid2StringA(guid(++number))) + "' " + row;
        writeContent(std::string("db/") + name + "attribute.xml", text + "</table>");
    }

    void SetUp() override {
        const auto goal = [](const char* type, const char* purpose) {
            return std::string("PurposeType='") + type + "'><Purpose " + purpose + "/></item>";
        };
        std::vector<std::string> missions = {
            "ID='1' " + goal("1", "Count='2' DLvels='4;'"),
            "ID='2' TaskClassify='1' " + goal("10", "Count='1' DLvels='2;'"),
            "ID='3' TaskClassify='2' " + goal("12", ""),
            "ID='4' AwardItems='500*00000006-0000-0000-0000-000000000101;'/>",
            "ID='10' RequireMinLevel='20' RequireMaxLevel='20' BitRequireProf='2' TaskClassify='2'/>",
            "ID='11' RequireMinLevel='21' TaskClassify='1'/>",
            "ID='12' RequireMaxLevel='19'/>",
            "ID='13' BitRequireProf='12'/>",
            "ID='14' RequireVipLev='1'/>",
            "ID='15' PreQuest='1;700;'/>",
            "ID='16' PreQuestChoose='1;700;' TaskClassify='1'/>",
            "ID='20' RequireMinLevel='51'/>",
            "ID='21' RequireMinLevel='50'/>",
            "ID='22' RequireMinLevel='30'/>",
            "ID='700' TaskClassify='2'/>",
            "ID='1048576' TaskClassify='2'/>",
            "ID='1048577' TaskClassify='2'/>"};
        for (int id = 100; id < 121; ++id)
            missions.push_back("ID='" + std::to_string(id) + "' PreQuest='4;'/>");
        writeTable("mission", missions);
        writeTable("battlestage", {"ID='1' DLvels='1;2;3;4;'/>", "ID='2'/>", "ID='3' DLvels='3;'/>"});
        writeTable("battlestagedlevel", {"ID='1' DLevel='1' OwnerStage='1' CleanOutTimes='5'/>",
                                         "ID='2' DLevel='2' OwnerStage='1'/>",
                                         "ID='3' PreBattle='1' PreBattleEv='3'/>", "ID='4' MinLevel='21'/>",
                                         "ID='5' Mission='700'/>", "ID='6' DLevel='2' OwnerStage='2'/>"});
        writeTable("missiondaily", {"ID='1' Award='1'><A ActionType='24' Num='2'/><A Num='9'/></item>",
                                    "ID='2' Award='6'/>", "ID='3'><A ActionType='25'/></item>"});
        writeTable("missiondailyaward",
                   {"ID='0' Award='1;2'/>", "ID='1' Award='3;4'/>", "ID='3' Award='5;6'/>"});
        const std::string thief = "Monster='00000003-0000-0000-0000-000000000013'";
        writeTable("achievement", {"Id='1' type='1' group='5'><node Num='5'/><node Num='10' " + thief +
                                       "/><node Num='20'/></item>",
                                   "Id='2' type='2'><node Num='1'/></item>", "Id='3' type='2'/>",
                                   "Id='4' type='3'><node Num='30'/><node Num='4'/><node Num='8'/></item>"});
        Missions::SetUp();
        logIn([](ServerHero& hero) { hero.level = 20; });
    }
};

TEST_F(MissionLog, OnlyMissionsWhoseConditionsHeMeetsAreOffered) {
    // The log tells of a new mission only once, and the tracker is the first to ask.
    auto hasBadge = [] { return find<CMissionTrackLayer>()->find(77777)->isVisible(); };
    EXPECT_EQ(acceptable(false), (Numbers{10, 1, 2, 3, 4, 700, 1048576, 1048577}));
    EXPECT_TRUE(hasBadge());
    logOut();
    logIn();
    EXPECT_FALSE(hasBadge()) << "he has seen them before he left";
    for (const unsigned id : {11, 12, 13, 14, 15, 16, 999, 1048577})
        EXPECT_FALSE(log().AcceptMission(id)) << id;
    for (const unsigned id : {1, 2, 3, 4, 700, 1048576})
        EXPECT_TRUE(log().AcceptMission(id)) << id;
    EXPECT_EQ(acceptable(true), (Numbers{21, 10, 1048577})) << "one main mission, at most 30 levels ahead";

    EXPECT_FALSE(hasBadge());
    EXPECT_TRUE(log().CompleteMission(700));
    EXPECT_FALSE(log().AcceptMission(700));
    EXPECT_EQ(acceptable(false), (Numbers{10, 16, 1048577}));
    EXPECT_TRUE(hasBadge());
}

TEST_F(MissionLog, TheServersWordChangesTheLogAndItsOrder) {
    std::string heard;
    const auto tracker =
        log().event.subscribe([&](QXMissionSubject*, MissionEvent event, unsigned id, int record) {
            heard +=
                std::to_string(int(event)) + ":" + std::to_string(id) + "=" + std::to_string(record) + " ";
        });
    const auto overlay = screens<MissionScreens>().showEffect.subscribe(
        [&](unsigned entry) { heard += "fx" + std::to_string(entry) + " "; });
    receive(NetPacket_IntInt(84, 1, 1));
    EXPECT_FALSE(log().CompleteMission(1));
    EXPECT_EQ(std::exchange(heard, {}), "0:1=0 fx7 3:1=1 ");

    for (const unsigned id : {2, 3, 4, 700})
        log().AcceptMission(id);
    EXPECT_EQ(held(), (Numbers{4, 700, 1, 3, 2}));
    heard.clear();
    receive(NetPacket_IntInt(84, 1, 2));
    EXPECT_EQ(held(), (Numbers{4, 1, 700, 3, 2}));
    receive(NetPacket_Int(86, 1));
    receive(NetPacket_Int(85, 2));
    receive(NetPacket_Int(85, 2));
    receive(NetPacket_Int(87, 101));
    EXPECT_FALSE(log().CompleteMission(4));
    EXPECT_EQ(takeToast(), "背包空间已满");
    EXPECT_EQ(heard, "3:1=2 2:1=0 fx8 1:2=0 ");
    EXPECT_EQ(held(), (Numbers{4, 700, 3}));
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(MissionLog, WhatTheServerDecidesNeedsNoTest) {
    const std::pair<int, const char*> cases[] = {{11, "he is too young for it"},
                                                 {1, "he has done nothing for it yet"},
                                                 {4, "its award doesn't fit into his bag"}};
    for (const auto& [id, why] : cases) {
        receive(NetPacket_IntInt(84, id, 0));
        EXPECT_TRUE(log().LookforMission(unsigned(id))) << why;
        receive(NetPacket_Int(86, id));
        EXPECT_TRUE(log().IsCompleted(unsigned(id))) << why;
        receive(NetPacket_IntInt(84, id, 0));  // late news of its progress
        EXPECT_FALSE(log().LookforMission(unsigned(id))) << why;
    }
    EXPECT_EQ(takeToast(), "");
    for (int id = 100; id < 121; ++id)
        receive(NetPacket_IntInt(84, id, 0));
    EXPECT_EQ(held().size(), 21u);
}

TEST_F(MissionLog, AMissionThatTheServerDoesNotTakeIsHisAgain) {
    NetPacket_IntString refusal(9, INT_MIN, "no room");
    receive(NetPacket_IntInt(84, 700, 3));
    ASSERT_TRUE(sendRequest(kHandInMission(1, 700)) && log().CompleteMission(700));
    ProcessPacket_Error(nullptr, refusal);  // before the ping's answer, as the server sends it
    ASSERT_EQ(held(), Numbers{700});
    EXPECT_EQ(log().LookforMission(700)->record, 3);
    EXPECT_FALSE(log().IsCompleted(700));

    ASSERT_TRUE(log().CompleteMission(700));
    receive(NetPacket_Int(86, 700));
    receive(refusal);  // of something else
    EXPECT_TRUE(log().IsCompleted(700));
}

TEST_F(MissionLog, AMissionThatTheServerDoesNotGiveIsNotHis) {
    NetPacket_IntString refusal(9, INT_MIN, "not today"), isOffline(9, INT_MIN + 14, "");
    ASSERT_TRUE(sendRequest(kAcceptMission(1, 1)) && log().AcceptMission(1));
    ProcessPacket_Error(nullptr, isOffline);  // whom he has whispered to
    EXPECT_EQ(held(), Numbers{1});
    ProcessPacket_Error(nullptr, refusal);
    EXPECT_EQ(held(), Numbers{});
    NetPacket_IntInt given(84, 1, 0);
    ProcessPacket_MissionAccept(nullptr, given);
    ProcessPacket_Error(nullptr, refusal);
    EXPECT_EQ(held(), Numbers{1}) << "neither refusal was meant for it";
    ASSERT_TRUE(settle());

    ASSERT_TRUE(sendRequest(kHarvest(1, false)) && sendRequest(kAcceptMission(1, 2)) &&
                log().AcceptMission(2));
    ProcessPacket_Error(nullptr, refusal);  // of what came before
    EXPECT_EQ(held(), (Numbers{1, 2}));
    ASSERT_TRUE(settle());

    log().DeleteMission(1, false);
    log().DeleteMission(2, false);
    for (const int id : {1, 2})
        ASSERT_TRUE(sendRequest(kAcceptMission(1, id)) && log().AcceptMission(unsigned(id)));
    ProcessPacket_Error(nullptr, refusal);  // of the first
    EXPECT_EQ(held(), Numbers{2});
}

TEST_F(MissionLog, WhatABrokenLineHasSwallowedHasNotHappened) {
    receive(NetPacket_IntInt(84, 700, 3));
    ASSERT_TRUE(sendRequest(kHandInMission(1, 700)) && log().CompleteMission(700));
    ASSERT_TRUE(sendRequest(kAcceptMission(1, 1)) && log().AcceptMission(1));
    app().gameClient.Close();
    EXPECT_EQ(held(), Numbers{700});
    EXPECT_FALSE(log().IsCompleted(700));
}

TEST_F(MissionLog, ItIsLoadedFromBitsAndChildrenAndHoldsTwenty) {
    load(log(), "<s>EA==<M ID='999'/><M ID='2'/><M ID='1' R='2'/></s>");
    EXPECT_EQ(saved(log()), textOf(parse("<s>EAAAAA==<M ID='1' R='2'/><M ID='2'/></s>")));
    load(log(), "<s/>");
    EXPECT_TRUE(log().IsCompleted(4) && !log().IsCompleted(3) && !log().IsCompleted(36));
    for (unsigned id = 100; id < 121; ++id)
        EXPECT_EQ(bool(log().AcceptMission(id)), id < 120) << id;
    EXPECT_EQ(log().AcceptMission(100), log().LookforMission(100));
}

TEST_F(MissionLog, TheScheduleKeepsFourBitsALevelAndCountsToday) {
    load(schedule(), "<s>UwE=<BattleCompleteTimes BattleId='2' Times='0x10'/></s>");
    EXPECT_EQ((std::vector{schedule().GetSchedule(0), schedule().GetSchedule(1), schedule().GetSchedule(2),
                           schedule().GetSchedule(3), schedule().GetSchedule(81)}),
              (std::vector{0, 3, 5, 1, 0}));
    int events = 0;
    const auto dialog = schedule().event.subscribe([&](auto...) { ++events; });
    for (const auto& [level, grade] :
         {std::pair{0, 1}, {2, 6}, {2, -1}, {-1, 1}, {1048577, 1}, {81, 4}, {2, 2}})
        receive(NetPacket_IntInt(112, level, grade));
    EXPECT_EQ(events, 2);
    EXPECT_EQ((std::vector{schedule().GetSchedule(1), schedule().GetSchedule(2), schedule().GetSchedule(81)}),
              (std::vector{3, 2, 4}));

    schedule().sweptLevel = 2;
    receive(NetPacket_SweepTen());
    receive(NetPacket_Sweep());
    QXBattleSchedule copy;
    copy.Initialize(nullptr, 0, nullptr);
    load(copy, saved(schedule()));
    EXPECT_EQ(std::pair(copy.GetCompleteTimes(2), copy.GetSchedule(81)), std::pair(16u + 1 + 10 + 1, 4));
    schedule().SetSchedule(1, Evaluation_OneStar);
    EXPECT_EQ(schedule().GetCompleteTimes(1), 1u) << "the server told only of level 2";
    hero().OnNextDayUpdateSubject();
    EXPECT_EQ(schedule().GetCompleteTimes(2), 0u);
}

TEST_F(MissionLog, ALevelSaysWhyItCannotBeEntered) {
    const auto enter = [&](unsigned level, bool showTip = true) {
        return hero().stages->TestBattleStageDLvelAccessible(level, showTip) ? "in" : takeToast();
    };
    const std::string closed = "关卡不可进入！";
    for (const unsigned level : {3, 4, 5, 9})
        EXPECT_EQ(enter(level), closed) << level;
    EXPECT_EQ(enter(4, false), "");
    EXPECT_EQ(enter(6), "") << "its stage has no levels";
    log().AcceptMission(700);
    log().CompleteMission(700);
    EXPECT_EQ(enter(5), "in");

    schedule().SetSchedule(1, Evaluation_TwoStars);
    EXPECT_EQ(enter(3), closed);
    EXPECT_TRUE(hero().stages->TestBattleStageVisible(1) && !hero().stages->TestBattleStageVisible(2) &&
                !hero().stages->TestBattleStageVisible(3));
    schedule().SetSchedule(1, Evaluation_ThreeStars);
    EXPECT_EQ(enter(3), "in");
    EXPECT_EQ(enter(2), "前一难度4星以上才能进入本关卡");
    schedule().SetSchedule(1, Evaluation_FourStars);
    schedule().SetSweepSchedule(2, 2000);
    EXPECT_EQ(enter(2), "in");

    schedule().SetSweepSchedule(1, 1);
    EXPECT_EQ(enter(1), "in");
    schedule().SetSweepSchedule(1, 1);
    EXPECT_EQ(enter(1, false), "今日副本次数已用完！");
}

TEST_F(MissionLog, UnfinishedMissionsMarkTheLevelsThatTheyLeadTo) {
    log().AcceptMission(1);
    log().AcceptMission(3);
    EXPECT_TRUE(hero().stages->TestBattleStageDLvelHaveMission(4) &&
                hero().stages->TestBattleStageDLvelIsMain(4));
    EXPECT_FALSE(hero().stages->TestBattleStageHaveMission(1))
        << "neither its fourth level counts, nor dialog 3";
    const auto side = log().AcceptMission(2);
    EXPECT_TRUE(hero().stages->TestBattleStageHaveMission(1));
    EXPECT_FALSE(hero().stages->TestBattleStageMissionIsMain(1));
    log().ChangeRecode(side.get(), 1);
    EXPECT_FALSE(hero().stages->TestBattleStageHaveMission(1));
}

TEST_F(MissionLog, AnyNameSurvivesAsAStepOfAProfilePath) {
    EXPECT_EQ(profileStep("林'Lin_2").view(), "林_x27_Lin_2");
    std::vector<std::string> names = {"Lin", "a/b", "!--", "![CDATA[", ""};
    for (int byte = 1; byte < 256; ++byte)
        names.push_back({char(byte), 'a', char(byte)});
    for (const std::string& name : names) {
        hero().role->Name = name.c_str();
        ++hero().guid.number;
        EXPECT_FALSE(hero().stages->TestBattleStageShow(1)) << name;
        app().profileDoc.AddAttribEx(hero().stages->GetShowStageKey(1)) = "1";
        XString text;
        ASSERT_TRUE(app().profileDoc.Parse(XString(app().profileDoc.ToString(text)))) << name;
        EXPECT_TRUE(hero().stages->TestBattleStageShow(1) && !hero().stages->TestBattleStageDLvelShow(2))
            << name;
    }
}

TEST_F(MissionLog, DailyCountersDecideAndTheLevelPicksTheAward) {
    int events = 0;
    const auto dialog = daily().event.subscribe([&](auto...) { ++events; });
    NetPacket_MissionDaily_FlushAll all;
    all.counters.assign(30, 1);
    receive(all);
    all.counters = {7};
    receive(all);
    receive(NetPacket_IntInt(242, 25, 2));
    receive(NetPacket_IntInt(242, -1, 2));
    EXPECT_EQ(std::tuple(events, daily().dailyCounters[0], daily().dailyCounters[24]), std::tuple(2, 7, 1));
    EXPECT_FALSE(daily().CanAward(1));
    receive(NetPacket_IntInt(242, 24, 2));
    EXPECT_TRUE(daily().CanAward(1) && daily().CanAward(2));
    EXPECT_FALSE(daily().CanAward(3) || daily().CanAward(4));

    EXPECT_EQ(daily().GetAwardNum(2), 0);
    for (const auto& [level, amount] : {std::pair{9, 2}, {19, 4}, {20, 0}, {39, 6}, {85, 6}}) {
        hero().role->level = level;
        EXPECT_EQ(daily().GetAwardNum(1), amount) << level;
    }
}

TEST_F(MissionLog, AchievementStepsAreAnnouncedOnceAndTheirGiftsShowADot) {
    const auto reach = [&](int type, int value) {
        NetPacket_AchievementUpdate news;
        news.progress.type = type;
        news.progress.nParameter = value;
        receive(news);
        std::vector<int> goals;
        while (achievements().GetNewAchievementCount())
            goals.push_back(achievements().GetNewAchievement().goal);
        return goals;
    };
    achievements().SetProgressData({});
    EXPECT_EQ(reach(1, 10), (std::vector{5, 10}));
    EXPECT_TRUE(achievements().IsShowNotify() && !achievements().IsShowTabNotify(1));
    for (const auto& [flags, dot] : {std::pair{1, true}, {2, true}, {3, false}}) {
        achievements().UpdateAchievementGiftFlag(1, flags);
        EXPECT_EQ(achievements().IsShowTabNotify(5), dot) << flags;
    }
    EXPECT_EQ(reach(1, 25), std::vector{20});
    EXPECT_EQ(reach(1, 3), std::vector<int>{});
    EXPECT_EQ(reach(2, 9), std::vector<int>{}) << "two records have this type";
    EXPECT_EQ(reach(3, 5), std::vector{4});
    EXPECT_EQ(reach(3, 9), (std::vector{4, 8})) << "steps out of order";
    EXPECT_EQ(achievements().GetProgressData().size(), 2u);

    using Table = QXAchievementSubject;
    EXPECT_EQ(Table::GetAchievementSubTitle(Table::EliteMonster, 1, 1, 0), "打败怪物: 草上飞(精英)");
    EXPECT_EQ(Table::GetAchievementSubTitle(Table::NormalMonster, 1, 0, 0), "");
    EXPECT_EQ(Table::GetAchievementSubTitle(Table::ArenaRank, 1, 0, 490), "获得竞技场排名第10名");
    EXPECT_EQ(Table::GetAchievementNumberByGUID(theAtt.table<PopulaceAttribute>().find(13)->Guid, 1), 10);
    EXPECT_EQ(Table::GetAchievementSubAttributeByID(1, -1).gold, -1);

    short type, step;
    int value;
    Table::SplitAchievementID(0x7F'27'81'FFFFFFFE, type, step, value);
    EXPECT_EQ((std::vector<int>{type, step, value}), (std::vector{39, 129, -2}));
}

TEST_F(MissionLog, AllProgressIsReplacedAtOnceWithoutAnnouncements) {
    achievements().UpdateProgressIntegerParameters(3, 0);
    NetPacket_AchievementProgress all;
    all.progress[1].type = 1;
    all.progress[1].nParameter = 10;
    all.progress[1].giftFlags = 0x100000001;
    receive(all);
    receive(NetPacket_Achievement());  // changes nothing
    ASSERT_EQ(achievements().GetProgressData().size(), 1u);
    const AchievementProgress now = achievements().GetAchievementProgress(1);
    EXPECT_EQ(std::pair(now.nParameter, now.giftFlags), std::pair(10, uint64_t(0x100000001)));
    EXPECT_EQ(achievements().GetNewAchievementCount(), 0u);
}

TEST_F(MissionLog, AchievementsShareOneAttributeBetweenTextAndGifts) {
    const std::string text =
        "<s AchievementProgressCount='2' APC_0_APID='1' APC_0_APData_Type='1'"
        " APC_0_APData_nParameter='12' APC_0_APData_strParameter='4294967302' APC_1_APID='3'"
        " APC_1_APData_bParameter='1' APC_1_APData_nSpecialValue='-4' APC_1_APData_strParameter='abc'/>";
    load(achievements(), text);
    EXPECT_EQ(achievements().GetAchievementProgress(1).giftFlags, 0x100000006u);
    EXPECT_EQ(achievements().GetAchievementProgress(3).type, 3) << "told once";
    EXPECT_EQ(saved(achievements()), textOf(parse(text)));
    load(achievements(), "<s AchievementProgressCount='4294967295' APC_0_APID='1'/>");
    EXPECT_EQ(achievements().GetAchievementProgress(1).nParameter, 0) << "the later document holds";
}

}  // namespace
}  // namespace Tarnhold
