// The town: its units and taps, the way to a resident, the world map, and the notices above the HUD.
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/AchievementPopupLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/UI/Dialog/town/global_map_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/hero_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/mission_purpose.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/att/world_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_world.h"
#include "Classes/netpkt/requests.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/missions/qx_subject_achievement.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/goods/qx_wallet.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "Classes/unit/qx_buddyunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "foundation/text.h"
#include "tests/ui/finger.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Point;

namespace {

using Kind = NavigateRefPopulace::Kind;
enum Resident : unsigned { kElder = 1, kHerbalist = 2, kScholar = 7 };

class Town : public TownScreenTest {
protected:
    void enter(const char* map = "qingshi.xml", int x = 320, int y = 180, const Change& more = {}) {
        logIn([&](ServerHero& hero) {
            hero.scene = map;
            hero.x = x;
            hero.y = y;
            if (more) more(hero);
        });
        loadPictures();
        frame();
    }

    static MainGameScene& town() { return *app().mainScene.get(); }
    static SceneWithRole& map() { return *town().mapScene; }
    static Point heroPlace() { return hero().GetActionShape()->get_Location(); }
    static const _GUID& guidOf(Resident id) { return theAtt.table<PopulaceAttribute>().find(id)->Guid; }
    static std::string guidText(Resident id) { return _Guid2StringA(guidOf(id)).c_str(); }

    static bool navigate(Resident id) {
        NavigateRefPopulace reference{guidOf(id), Kind::Talk};
        return town().NavigateToNpc(reference);
    }
    static bool talksTo(Resident id) {
        auto* talk = find<InteractiveLayer>();
        const XString& name = theAtt.table<PopulaceAttribute>().find(id)->Name;
        return talk && talk->isVisible() && textsIn(talk).find(name.c_str()) != std::string::npos;
    }
    // At most that many seconds of the game's time; what the server and the loader do takes none.
    bool within(float seconds, const std::function<bool()>& condition) {
        for (; seconds > 0 && !condition(); seconds -= 0.5f) {
            frame(0.1f, 5);
            quieten();
            EXPECT_TRUE(runUntil([] { return !find<LoadingLayer>(); }));
        }
        return condition();
    }
    static void tapMap(Point point) {
        town().qmOnNativeTouchEvent(point - map().get_Offset(), engine::touch::kClick, nullptr);
    }

    static NetPacket_LoadPlayer player(unsigned unit, int x = 1500, unsigned vipLevel = 0) {
        NetPacket_LoadPlayer message;
        message.unit = unit;
        message.name = ("P" + std::to_string(unit)).c_str();
        message.profession = 1;
        message.vipLevel = vipLevel;
        message.x = x;
        message.y = 100;
        return message;
    }
    static bool isShown(unsigned unit) { return map().FindUnit(unit)->GetActionShape()->get_Visible(); }
};

// ---- Units and taps

TEST_F(Town, ACrowdLetsOnlyTheEminentInAndShowsTwenty) {
    enter();
    town().setHideOrShowOtherPlayers(50);
    unsigned unit = 100;
    while (map().GetPlayerNum() < 50) {
        ASSERT_TRUE(town().CreatePlayer(player(++unit)));
        EXPECT_EQ(isShown(unit), map().GetPlayerNum() < 20) << unit;
    }
    EXPECT_FALSE(town().CreatePlayer(player(200, 1500, 6)));
    EXPECT_FALSE(map().FindUnit(200));

    app().updataToplistName("", "P202", "");
    app().DealUpdataSortTitleName(1, "P203");
    town().setHideOrShowOtherPlayers(-1);
    for (const auto& eminent : {player(201, 1500, 7), player(202), player(203)}) {
        ASSERT_TRUE(town().CreatePlayer(eminent));
        EXPECT_TRUE(isShown(eminent.unit));
        EXPECT_EQ(map().FindUnit(eminent.unit)->HasEffect("vip_effect"), eminent.vipLevel > 0);
    }

    town().setHideOrShowOtherPlayers(0);
    auto late = player(204, 1500, 7);
    ASSERT_TRUE(town().CreatePlayer(late));
    EXPECT_FALSE(isShown(204));
    late.unit = 205;
    late.profession = 9;
    EXPECT_FALSE(town().CreatePlayer(late));

    logOut();
    enter();
    EXPECT_EQ(town().m_nHideOrShowOtherPlayers, 0);
}

TEST_F(Town, ThePlayerWithTheNumber0IsSeen) {
    enter();
    ASSERT_TRUE(town().CreatePlayer(player(0)));
    EXPECT_TRUE(isShown(0));
    town().setHideOrShowOtherPlayers(0);
    EXPECT_TRUE(isShown(0)) << "the hero's own likeness has that number";
}

TEST_F(Town, WhoIsHiddenTakesThePlaceOfAShownOneWhoLeaves) {
    enter();
    for (unsigned unit = 110; unit < 140; ++unit)
        ASSERT_TRUE(town().CreatePlayer(player(unit)));
    const auto shown = [] {
        std::set<unsigned> ids;
        for (const auto& [id, unit] : map().get_Units())
            if (unit->unitType == UnitType::Player && unit->GetActionShape()->get_Visible()) ids.insert(id);
        return ids;
    };
    const std::set<unsigned> before = shown();
    ASSERT_EQ(before.size(), 20u);
    receive(NetPacket_Int(47, 115));
    EXPECT_EQ(shown().size(), 20u);

    ASSERT_TRUE(town().CreatePlayer(player(101)));
    std::set<unsigned> gone;
    std::ranges::set_difference(before, shown(), std::inserter(gone, gone.end()));
    EXPECT_EQ(gone, std::set{115u}) << "nobody vanishes because somebody else has come";
}

TEST_F(Town, OnlyATownWithRoomIsCuriousAboutStrangers) {
    enter();
    NetPacket_Server_MoveTo step;
    step.unit = 999;
    for (unsigned unit = 200; map().GetPlayerNum() < 50; ++unit)
        ASSERT_TRUE(town().CreatePlayer(player(unit)));
    receive(step);
    EXPECT_EQ(takeRequests(), Ids{});
    receive(NetPacket_Int(47, 200));
    receive(step);
    EXPECT_EQ(takeRequests(), Ids{kAskForUnit.id});
}

// The server notices late that the former link has ended.
TEST_F(Town, NoReportAboutTheHerosNumberChangesHim) {
    enter();
    const unsigned number = hero().unitId;
    NetPacket_LoadPopulace npc;
    npc.unit = number;
    npc.populaceId = kElder;
    receive(NetPacket_Int(47, int(number)));
    receive(player(number));
    receive(npc);
    EXPECT_EQ(map().FindUnit(number).get(), app().leadHero.get());
    hero().MoveAndSend({700, 180}, nullptr);
    EXPECT_TRUE(within(3, [] { return heroPlace() == Point(700, 180); }));
}

TEST_F(Town, WhoLeftWhileTheLineWasDownIsGoneAfterwards) {
    enter();
    const size_t before = map().get_Units().size();
    town().CreatePlayer(player(100));
    ASSERT_EQ(map().get_Units().size(), before + 1);
    server.misbehave({.ignore = {kResumeSession.id}});  // it would send him into the town anew
    town().onNetEvent(CommonScene::kGameLink, CommonScene::kConnected);
    quieten();
    EXPECT_FALSE(map().FindUnit(100));
    EXPECT_EQ(map().get_Units().size(), before) << "all others are still there";
}

TEST_F(Town, WhatBeganWhileTheLineWasDownIsAskedFor) {
    enter();
    takeRequests();
    server.misbehave({.ignore = {kResumeSession.id}});
    town().onNetEvent(CommonScene::kGameLink, CommonScene::kConnected);
    EXPECT_EQ(takeRequests(),
              (Ids{kResumeSession.id, kAskForRobSoulState.id, kAskForBossState.id, kGameActivity.id,
                   kAskForArenaTopThree.id, kAskForFirstGuilds.id, kAskForUnits.id, kAskForOnlineAward.id}));
}

TEST_F(Town, BadgesFollowTheNews) {
    enter();
    const auto wears = [](int tag) { return hero().get_NameRoot()->getChildByTag(tag) != nullptr; };
    EXPECT_FALSE(wears(1002) || wears(10002) || wears(10001));
    receive(NetPacket_3String(148, "Lin"));
    EXPECT_TRUE(wears(1002));
    receive(NetPacket_IntString(391, 1, "Lin"));
    EXPECT_TRUE(wears(10002));
    hero().ModifySingleValue(SingleValue_VipLevel, 6);
    EXPECT_TRUE(wears(10001));
}

TEST_F(Town, ATownIsHiddenUntilEverybodyIsNamedButNotForLong) {
    enter();
    server.misbehave({.ignore = {kAskForUnits.id}});
    NetPacket_EnterScene again;
    again.scene = "qingshi.xml";
    again.x = 320;
    again.y = 180;
    again.command = "goto 900,230";
    app().SwitchTo_GameMainScene(again, false);
    loadPictures();
    frame(0.1f, 20);
    EXPECT_TRUE(find<LoadingLayer>());
    EXPECT_EQ(heroPlace(), Point(320, 180)) << "he sets out when the player can see it";
    frame(0.1f, 22);
    EXPECT_FALSE(find<LoadingLayer>());
    EXPECT_GT(heroPlace().x, 320);
}

TEST_F(Town, AResidentOfAbsurdSizeComesInHisOwn) {
    enter();
    NetPacket_LoadPopulace npc;
    npc.unit = 900;
    npc.populaceId = kElder;
    for (auto [sent, shown] : {std::pair(1.5f, 1.5f), {NAN, 1}, {INFINITY, 1}, {-2, 1}, {0, 1}, {3000, 1}}) {
        npc.scale = sent;
        ASSERT_TRUE(town().CreatePopulace(npc));
        EXPECT_EQ(map().FindUnit(900)->GetActionShape()->get_Scale(), shown) << sent;
    }
}

TEST_F(Town, ATapSelectsAResidentOrANearPlayerAndElseWalks) {
    enter("qingshi.xml", 320, 100);
    town().CreatePlayer(player(100, 420));
    town().CreatePlayer(player(101, 120));
    auto inFront = player(102, 445);  // of the first one, but too far away
    inFront.y = 10;
    town().CreatePlayer(inFront);
    loadPictures();
    frame();
    auto tap = [&](Point point) {
        town().m_strPendingCommand = "goto 1,1";
        town().m_strPendingUICommand = "Info 1 0";
        town().m_nPendingActivityId = 3;
        tapMap(point);
        hero().unitMove.Stop();
        EXPECT_TRUE(town().m_strPendingUICommand.IsEmpty() && town().m_nPendingActivityId == 0);
        const auto target = hud().target->unit.lock();
        EXPECT_EQ(town().m_strPendingCommand.IsEmpty(), !target);
        return std::string(target ? target->get_Name().c_str() : "ground");
    };
    EXPECT_EQ(tap({420, 170}), "P100");
    EXPECT_EQ(tap({435, 150}), "P100");
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_EQ(tap({120, 170}), "ground");
    EXPECT_EQ(takeRequests(), Ids{kMoveTo.id});
    EXPECT_EQ(tap({640, 300}), "陆伯");
    EXPECT_EQ(tap({320, 170}), "ground") << "his own figure";
}

class FramedTown : public Town {
protected:
    void SetUp() override { startOn(1600, 720); }
};

TEST_F(FramedTown, NobodyWalksToATapBesideThePicture) {
    enter();
    hud().closeAllUI();
    frame(0.2f, 10);
    takeRequests();
    for (const auto& [x, asked] : {std::pair{-40, Ids{}}, {1320, Ids{}}, {40, Ids{kMoveTo.id}}}) {
        finger::down({float(x), 200});
        frame();
        finger::up({float(x), 200});
        frame(0.1f, 5);
        EXPECT_EQ(takeRequests(), asked) << x;
    }
}

class FilledTown : public Town {
protected:
    void SetUp() override { startOn(1280, 800); }
};

TEST_F(FilledTown, HeWalksToTheScreensVeryEdge) {
    enter();
    hud().closeAllUI();
    frame(0.2f, 10);
    takeRequests();
    engine::input().fingerDown(0, 0, 600);
    frame();
    engine::input().fingerUp(0, 0, 600);
    frame(0.1f, 5);
    EXPECT_EQ(takeRequests(), Ids{kMoveTo.id});
}

TEST_F(Town, OnlyAResidentBesideTheStandingHeroCanBeTalkedTo) {
    enter("qingshi.xml", 420, 180);
    auto talks = [&] {
        frame(0.1f, 25);
        town().TalkToNearbyNpc();
        frame(0.1f, 4);
        const bool result = talksTo(kElder);
        hud().closeAllUI();
        frame(0.1f, 5);
        return result;
    };
    EXPECT_FALSE(talks());
    hero().MoveAndSend({540, 180}, nullptr);
    EXPECT_TRUE(talks());
    hero().MoveAndSend({420, 180}, nullptr);
    EXPECT_FALSE(talks());
}

TEST_F(Town, TheTalkButtonIsAwayWhileTheHeroWalks) {
    enter("qingshi.xml", 540, 180);
    ASSERT_TRUE(play("expect #4360 2\nwait 0.5\nshot talk_button.png"));
    hero().MoveAndSend({570, 180}, nullptr);
    EXPECT_TRUE(play("gone #4360\nexpect #4360 2")) << "he stops beside the same resident";

    hero().MoveAndSend({1900, 180}, nullptr);
    for (; hero().unitMove.IsMoving(); frame(0.1f))
        ASSERT_TRUE(play("gone #4360")) << heroPlace().x;
    EXPECT_NEAR(heroPlace().x, 1900, 50);
}

TEST_F(Town, TheSameMapComesAgainWithoutWhatPointedAtItsUnits) {
    enter("qingshi.xml", 540, 180);
    town().CreatePlayer(player(100, 480));
    map().set_SelectedUnit(map().FindUnit(100)->GetActionShape());
    ASSERT_TRUE(play("expect #4360 2\nexpect #4351"));

    NetPacket_EnterScene again;
    again.scene = "qingshi.xml";
    again.x = 1500;
    again.y = 150;
    ASSERT_TRUE(town().SwithScene(again));
    EXPECT_EQ(heroPlace(), Point(1500, 150));
    EXPECT_TRUE(play("gone #4360\ngone #4351 0.5"));
}

TEST_F(Town, AchievementsAreAnnouncedOneAfterTheOther) {
    enter();
    hero().achievementSubject->UpdateProgressIntegerParameters(Achievement_Type(1), 20);
    EXPECT_TRUE(play(R"(expect "获得成就: 升到10级" 1.5
                        gone "升到20级"
                        expect "获得成就: 升到20级" 1.5
                        gone "升到10级"
                        wait 1.5
                        expect "升到20级"
                        gone AchievementPopupLayer 1)"));
}

TEST_F(Town, AMapThatCannotBeLoadedLeavesTheHeroWithoutAFigure) {
    enter();
    hero().MoveAndSend({900, 180}, nullptr);
    NetPacket_EnterScene nowhere;
    nowhere.scene = "nowhere.xml";
    EXPECT_FALSE(town().SwithScene(nowhere));
    EXPECT_FALSE(hero().GetActionShape() || hero().scene);
    frame(0.5f, 4);
    tapMap({500, 100});
    EXPECT_FALSE(navigate(kElder));
}

TEST_F(Town, AReconnectBringsTheHeroBackToWhereTheServerHasHim) {
    enter();
    change([](ServerHero& hero) { hero.scene = "guangyin.xml"; });
    town().onNetEvent(CommonScene::kServerListLink, CommonScene::kClosed);
    EXPECT_FALSE(find<MessageLayer>());
    app().gameClient.Close();
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>(); }));
    takeBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([] { return town().getMapName() == "guangyin.xml"; }));
    hero().MoveAndSend({700, 150}, nullptr);
    EXPECT_EQ(serverHero().x, 700);
}

TEST_F(Town, AReconnectTellsOfWhatTheHeroHasMissed) {
    enter();
    constexpr unsigned kPotion = 401, kAxe = 101;
    const QXSkillSubject& skills = *hero().skillSubject;
    const size_t skillsBefore = skills.learnedSkills.size();
    const SkillAttribute* raised =
        theAtt.table<SkillAttribute>().find(skills.GetConfigSkill(1)->skill->nextLevel);
    change([raised](ServerHero& hero) {
        hero.skills.learn(*raised);
        hero.wallets.goods.clear();
        hero.wallets.add(kPotion, 7);
        hero.wallets.goods[{WalletClassify::Equipment, EquipSlot_First}] = {.itemId = kAxe};
        hero.stored(Money_Gold) = 77;
        hero.home.farm[0].state = hero.home.farm[0].kRipe;
        hero.society.guild = {.name = "Cranes", .members = {{hero.name, GuildPosition_Member}}};
        hero.society.keep({.id = 0, .type = "SystemGift", .title = "late", .text = {}, .attachments = {}});
    });
    const size_t mails = hero().mail->tipinfo->entries.size();
    app().gameClient.Close();
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>(); }));
    takeBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([&] { return hero().mail->tipinfo->entries.size() > mails; }));
    EXPECT_EQ(hero().Wallet_NumOfItem(kPotion), 7);
    EXPECT_TRUE(hero().get_Equipment(EquipSlot_First)) << "he wears it";
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 77);
    EXPECT_EQ(skills.GetConfigSkill(1)->skill, raised);
    EXPECT_EQ(skills.learnedSkills.size(), skillsBefore) << "no skill comes twice";
    EXPECT_EQ(hero().homeSubject->GetFarmfieldUnit(0)->State, FarmFieldUnit::kRipe);
    EXPECT_STREQ(hero().GetGuildName(), "Cranes");
}

TEST_F(Town, TheTourMovesTheCameraWhileTheHudIsAway) {
    enter();
    app().configDoc.AddAttribEx("OverlookLocation/Location0") = "1400,300";
    app().configDoc.AddAttribEx("OverlookLocation/Location1") = "900,300";
    town().SetOverlookScene();
    frame(0.05f, 40);
    EXPECT_NEAR(map().get_Camera()->point.x, 1400, 120);
    EXPECT_FALSE(hud().isVisible() || town().getTouchFlags());
    frame(0.05f, 30);
    EXPECT_NEAR(map().get_Camera()->point.x, 900, 120);
    EXPECT_TRUE(hud().isVisible() && town().getTouchFlags() == 0x60000E01);
}

// ---- Navigation

TEST_F(Town, CommandsThatCannotBeReadDoNothing) {
    enter();
    for (const char* command : {"", "  ", "goto", "goto 500", "goto nan,1", "goto 1e30,1", "talk x",
                                "talk x 5", "world a b", "fly 500,200"}) {
        town().ExecuteCommand(command);
        EXPECT_FALSE(hero().unitMove.IsMoving()) << command;
        EXPECT_STREQ(town().m_strPendingCommand, "") << command;
    }
    for (const auto& [command, x] : {std::pair{" goto  800,250", 800}, {"talk nobody 1300,250", 1300}}) {
        town().ExecuteCommand(command);
        frame(0.1f, 40);
        EXPECT_NEAR(heroPlace().x, x, 50) << command;
        EXPECT_EQ(heroPlace().y, 200) << command;
    }
}

TEST_F(Town, AResidentWithinSixtyPointsIsTalkedToOnTheSpot) {
    enter("qingshi.xml", 580, 230);
    ASSERT_TRUE(navigate(kElder));
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_TRUE(within(0.5f, [] { return talksTo(kElder); }));
    hud().closeAllUI();

    ASSERT_TRUE(navigate(kScholar));
    EXPECT_FALSE(town().m_strPendingCommand.IsEmpty());
    ASSERT_TRUE(navigate(kHerbalist));
    EXPECT_STREQ(town().m_strPendingCommand, "") << "he has given up the way to another town";
    EXPECT_TRUE(sent(kMoveTo));
    EXPECT_TRUE(within(3, [] { return talksTo(kHerbalist); }));
}

TEST_F(Town, AReferenceMayNameAStageOrAnActivity) {
    enter();
    NavigateRefPopulace stage{guidOf(kElder), Kind::PassStage, "", 11};
    ASSERT_TRUE(town().NavigateToNpc(stage));
    EXPECT_NEAR(sent(kMoveTo)->value, 1840, 50) << "before the stage's own resident";
    EXPECT_TRUE(within(8, [] { return find<CBattleStageChooseLayer>(); }));
    EXPECT_NEAR(heroPlace().x, 1840, 50);
    hud().closeAllUI();

    NavigateRefPopulace activity{_String2Guid("00000029-0000-0000-0000-000000000008")};
    EXPECT_TRUE(town().NavigateToNpc(activity));
    EXPECT_EQ(std::pair(activity.kind, activity.value), std::pair(Kind::Activity, 34));
    takeToast();

    NavigateRefPopulace nobody;
    expectRefusal(town().NavigateToNpc(nobody), "活动未开放");
}

TEST_F(Town, AGateTakesTheRestOfTheWayToTheNextMap) {
    enter("qingshi.xml", 600, 180, [](ServerHero& hero) { hero.level = 10; });
    NavigateRefPopulace reference{guidOf(kScholar), Kind::MaterialStage, "", 9999};
    ASSERT_TRUE(town().NavigateToNpc(reference));
    EXPECT_EQ(town().m_strPendingCommand.c_str(), "talk " + guidText(kScholar) + " 560,220,9999,11");
    ASSERT_TRUE(play(R"(tap "前往云州城" 5)"));
    ASSERT_TRUE(runUntil([] { return town().getMapName() == "yunzhou.xml"; }));
    EXPECT_FALSE(hud().isStacked(find<InteractiveLayer>())) << "the boatman stays behind";
    EXPECT_TRUE(within(5, [] { return talksTo(kScholar); }));
    EXPECT_STREQ(town().m_strPendingCommand, "");
}

TEST_F(Town, WhoTravelsElsewhereHasGivenUpHisWay) {
    enter("qingshi.xml", 1500, 180);
    ASSERT_TRUE(navigate(kScholar));
    openGolbalMapLayer();
    ASSERT_TRUE(play("wait 0.5\ntap \"桃花源\""));
    ASSERT_TRUE(runUntil([] { return town().getMapName() == "taoyuan.xml"; }));
    EXPECT_STREQ(town().m_strPendingCommand, "");
}

TEST_F(Town, FromARemoteMapTheWayLeadsThroughTheHubAndItsWorldMap) {
    enter("taoyuan.xml", 700, 180);
    ASSERT_TRUE(navigate(kHerbalist));
    const std::string rest = guidText(kHerbalist) + " 940,210,0,4";
    ASSERT_TRUE(within(5, [] { return town().getMapName() == "guangyin.xml"; }));
    EXPECT_EQ(sent(kPassGate)->text.c_str(), "world qingshi.xml " + rest);
    ASSERT_TRUE(within(6, [] { return town().getMapName() == "qingshi.xml"; }));
    EXPECT_EQ(sent(kTravel)->text.c_str(), "talk " + rest);
    EXPECT_TRUE(within(4, [] { return talksTo(kHerbalist); }));
    EXPECT_EQ(std::ranges::count(takeRequests(), kTravel.id), 1);
}

TEST_F(Town, WithoutAWayThePlayerIsToldSo) {
    enter("taoyuan.xml", 700, 180);
    town().ExecuteCommand("world qingshi.xml who 1,2");
    EXPECT_EQ(takeToast(), "未找到光阴之城传送门");
    EXPECT_STREQ(town().m_strPendingCommand, "talk who 1,2");
    app().configDoc.AddAttribEx("WorldScene/path") = "guangyin.xml";
    expectRefusal(navigate(kElder), "未找到传送至指定场景的临近传送门以及光阴之城传送门");
}

// ---- The world map

TEST_F(Town, APlaceOpensWithItsLevelAndItsMission) {
    struct Case {
        int level;
        std::vector<uint32_t> completed;
        bool open;
    };
    auto& place = const_cast<GlobalMapAttribute&>(*theAtt.table<GlobalMapAttribute>().find(2u));
    place.mission = 2;
    for (const Case& c : {Case{9, {1, 2}, false}, {10, {1}, false}, {10, {1, 2}, true}}) {
        enter("guangyin.xml", 560, 170, [&](ServerHero& hero) {
            hero.level = c.level;
            hero.progress.completed = c.completed;
        });
        openGolbalMapLayer();
        ASSERT_TRUE(play("wait 0.5\nshot world_map" + std::to_string(c.open) +
                         ".png\ntap \"未知之地\"\ntap \"云州城\""));
        const auto request = sent(kTravel);
        ASSERT_EQ(bool(request), c.open) << c.level;
        EXPECT_EQ(bool(find<GlobalMapLayer>()), !c.open);
        if (request) {
            EXPECT_EQ(std::pair(request->value, request->text), std::pair(2, XString()));
        } else {
            EXPECT_TRUE(play("expect #1002\"10级\"\nkey back\ngone GlobalMapLayer 1"));
        }
        logOut();
    }
    place.mission = 0;
}

TEST_F(Town, TheWorldMapPicksNothingWithoutACommandOrAPlace) {
    enter("guangyin.xml", 560, 170);
    for (const auto& [target, command] : {std::pair{"taoyuan.xml", ""}, {"moon.xml", "goto 700,200"}}) {
        hud().closeAllUI();
        hud().getDialog<GlobalMapLayer>()->m_strTargetScene = target;
        town().m_strPendingCommand = command;
        openGolbalMapLayer();
        frame(0.1f, 20);
        EXPECT_FALSE(sent(kTravel)) << target;
    }
    ASSERT_TRUE(play(R"(tap "桃花源")"));
    EXPECT_STREQ(sent(kTravel)->text, "goto 700,200");
}

// ---- The overlay

class TownOverlay : public Town {
protected:
    static CMainGameFuncLayer& overlay() { return *town().m_pMainFuncLayer; }
    // What the notices say; then they run out.
    static std::string takeNotices() {
        frame(0.01f, 2);  // experience is not told at once
        std::string texts = textsIn(&overlay());
        frame(0.1f, 100);
        EXPECT_EQ(textsIn(&overlay()), "");
        return texts;
    }
};

TEST_F(TownOverlay, ShowsTheGainsThatMatter) {
    enter();
    auto money = [](MoneyClassify kind, int change) { hero().moneyEvent(kind, 500, change); };
    auto value = [](SingleValueClassify kind, int change) { hero().singleValueEvent(kind, 500, change); };
    // What is too much for his level goes to the next one.
    auto gainExperience = [](int gain) {
        const int missing = hero().get_MaxExp() - int(hero().get_Exp());
        if (gain < missing) return hero().AddExp(hero().get_Exp() + unsigned(gain), false);
        ++hero().role->level;
        hero().AddExp(unsigned(gain - missing), false);
    };
    auto guild = [](GuildEvent event, int number) { hero().guildSubject->event(event, number, ""); };
    auto goods = [](WalletClassify bag, unsigned item, uint8_t count) {
        hero().get_Wallet(bag)->InfoItemStackChg(item, count);
    };
    auto bonus = [](int event, int amount) {
        hero().homeSubject->homeEvent(HomeFuncEvent(event), 4, amount, "");
    };
    const std::string stat = BattleDataTitle(4, false);
    auto twoIngots = [&] { money(Money_Gold, 1), money(Money_Gold, 2); };
    const std::string potion = theAtt.table<ItemAttribute>().find(401u)->Name.c_str();
    const auto buddy = QXBuddyUnit::make();
    buddy->Initialize(app().leadHero, &QXBuddyUnit::RecordOrUnknown(1));
    hero().buddies->Buddy_Add__(buddy, false, false);
    hero().EnableSubject(QXGuildSubject::kName, true);
    hero().EnableSubject(QXHomeSubject::kName, true);
    town().onExit();
    town().onEnter();

    const std::pair<std::function<void()>, std::string> cases[] = {
        {[&] { money(Money_Copper, 100); }, "铜币+100\n"},
        {[&] { money(Money_Copper, -100); }, ""},
        {[&] { value(SingleValue_Stamina, 1); }, ""},
        {[&] { value(SingleValue_Stamina, 2); }, "体力+2\n"},
        {[&] { gainExperience(1); }, "经验+1\n"},
        {[&] { gainExperience(hero().get_MaxExp()); }, "经验+" + std::to_string(hero().get_MaxExp()) + "\n"},
        {[&] { value(SingleValue_Combat, -1); }, "501\n-1\n"},
        {[&] { guild(GuildEvent::SpendableChanged, 5); }, "宗门贡献度+5\n"},
        {[&] { guild(GuildEvent::SpendableChanged, -10); }, "宗门贡献度-10\n"},
        {[&] { screens<NewbieScreens>().chargeReturned(9), twoIngots(); }, "元宝+1\n元宝+2\n"},
        {[&] { guild(GuildEvent::LotteryState, 0x31), twoIngots(); }, "元宝+2\n"},
        {[&] { guild(GuildEvent::LotteryState, 0x32), twoIngots(); }, "元宝+1\n元宝+2\n"},
        {[&] { goods(WalletClassify::Backpack, 401, 3); }, "获得 " + potion + "*3\n"},
        {[&] { goods(WalletClassify::Backpack, 401, 0); }, ""},
        {[&] {
             screens<GoodsScreens>().awardInTown({{1, 5}, {99999, 1}, {401, 300}});
         },
         "获得 " + potion + "*300\n"},
        {[&] { overlay().setValueCtlData(ValueIcon_None, "up", true); }, "up\n"},
        {[&] { overlay().setValueCtlData(ValueIcon_None, "down", false); }, ""},
        {[&] { bonus(26, 5), bonus(26, 0), bonus(25, 7); }, stat + " +5\n" + stat + " +0%\n"},
        {[&] { buddy->AddExp(300, false); }, ""},
    };
    for (const auto& [happen, notices] : cases) {
        happen();
        EXPECT_EQ(takeNotices(), notices);
    }

    town().onExit();
    money(Money_Copper, 100);
    town().onEnter();
    EXPECT_EQ(takeNotices(), "") << "gains in a battle";
}

// Whether the server tells the level or what he has within it first, and however late the other comes.
TEST_F(TownOverlay, ExperienceThatFillsLevelsIsToldWhole) {
    enter();
    const auto& rows = heroTables().heroLevels;
    for (const bool levelFirst : {true, false}) {
        for (const int framesBetween : {0, 3}) {
            hero().ModifySingleValue(SingleValue_Exp, 30);
            takeNotices();
            const auto level = size_t(hero().get_Level());
            const auto tellLevel = [&] {
                hero().role->level = int(level) + 2;
                hero().OnLevelChanged(0, hero().role->level);
            };
            const auto tellRest = [] { hero().ModifySingleValue(SingleValue_Exp, 10); };
            levelFirst ? tellLevel() : tellRest();
            frame(0.05f, framesBetween);
            levelFirst ? tellRest() : tellLevel();
            ASSERT_TRUE(
                play("expect \"经验+" + std::to_string(rows[level].exp + rows[level + 1].exp - 20) + "\" 1"))
                << levelFirst << framesBetween;
            hud().closeAllUI();
            takeNotices();
        }
    }
}

TEST_F(TownOverlay, ItemsStackDownwardsAndValuesRiseOrFallAtTheCentre) {
    enter();
    const auto heights = [] {
        std::vector<long> result;
        for (const auto& shelf : *overlay().getChildren()) {
            for (const auto& child : *shelf->getChildren()) {
                const auto* notice = dynamic_cast<const IconValueCtl*>(child.get());
                if (!notice || !notice->isVisible() || notice->getOpacity() == 0) continue;
                EXPECT_EQ(notice->getPosition().x, 640);
                result.push_back(std::lround(notice->getPosition().y));
            }
        }
        std::ranges::sort(result, std::greater());
        return result;
    };
    for (int i = 1; i <= 3; ++i)
        overlay().addValueCtlData(ValueIcon_Copper, i);
    overlay().addValueCtlData(ValueIcon_CombatPower, 500, 12);
    overlay().addValueCtlData(ValueIcon_CombatPower, 495, -5);
    using Heights = std::vector<long>;
    for (const auto& [frames, expected] :
         {std::pair{12, Heights{504, 464, 424, 410, 385}}, {28, {564, 524}}, {4, {}}}) {
        frame(0.05f, frames);
        EXPECT_EQ(heights(), expected) << frames;
    }
}

class NarrowTown : public TownOverlay {
protected:
    void SetUp() override { startOn(960, 640); }
};

TEST_F(NarrowTown, GainsAreToldInTheMiddleToo) {
    enter();
    const auto middleOf = [](const engine::Node& layer) {
        const engine::Size size = layer.getContentSize();
        return layer.toWorld({size.width / 2, size.height / 2});
    };
    EXPECT_EQ(middleOf(overlay()), middleOf(hud()));
}

class LongTown : public TownOverlay {
protected:
    void SetUp() override { startOn(1480, 720); }
};

TEST_F(LongTown, NoticesStayOnTheScreenAndLeaveAnAchievementToBeRead) {
    enter();
    toastWith("满了", 9);
    ASSERT_TRUE(play("expect \"满了\" 1"));
    const auto* line = find<TipInfoLayer>()->find(TipInfoLayer::kFirstLineTag);
    EXPECT_GE(line->getPosition().y, 0);
    hero().achievementSubject->UpdateProgressIntegerParameters(Achievement_Type(1), 10);
    EXPECT_TRUE(play("expect \"获得成就: 升到10级\" 5\nexpect \"满了\" 1"));
}

TEST_F(TownOverlay, TheEleventhNoticeTakesTheFirstOnesPlace) {
    enter();
    const auto countControls = [] {
        int count = 0;
        for (const auto& part : *overlay().getChildren())
            count += part->getChildCount();
        return count;
    };
    const int controls = countControls();
    for (int i = 1; i <= 11; ++i)
        overlay().addValueCtlData(ValueIcon_Copper, i);
    EXPECT_EQ(countControls(), controls);
    const std::string notices = takeNotices();
    EXPECT_TRUE(notices.starts_with("铜币+11\n铜币+2\n") && notices.ends_with("铜币+10\n")) << notices;
}

TEST_F(TownOverlay, NoticesLetTapsThroughToTheMap) {
    enter("qingshi.xml", 420, 180, [](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = 6000; });
    EXPECT_TRUE(hero().HasEffect("vip_effect"));
    screens<MissionScreens>().showEffect(8);
    overlay().addValueCtlData(ValueIcon_Experience, 1200);
    overlay().awardItem(401, 2);
    overlay().addValueCtlData(ValueIcon_CombatPower, 1520, 64);
    ASSERT_TRUE(play(R"(wait 0.7
                        expect "经验+1200"
                        shot notices.png
                        tap 700,200)"));
    EXPECT_TRUE(sent(kMoveTo));
}

TEST_F(TownOverlay, TheGuideComesAgainAfterAGain) {
    enter();
    openLeadLayerForMainMissionTrack(0, 0);
    ASSERT_TRUE(play("expect \"点这里寻路\" 2"));
    overlay().awardItem(401, 2);
    EXPECT_TRUE(play("expect \"获得\" 2\ngone \"点这里寻路\"\nexpect \"点这里寻路\" 10\ngone \"获得\""));
}

TEST_F(TownOverlay, GainsAndAnAchievementHavePlacesOfTheirOwn) {
    enter();
    hero().achievementSubject->UpdateProgressIntegerParameters(Achievement_Type(1), 10);
    ASSERT_TRUE(play("expect \"获得成就: 升到10级\" 5"));
    overlay().addValueCtlData(ValueIcon_Experience, 1200);
    EXPECT_TRUE(play(R"(tap #4600
                        wait 0.5
                        expect "经验+1200"
                        expect "获得成就: 升到10级"
                        expect #4611"行囊"
                        expect "商城")"));
}

// Nothing tells what a chest holds before it has opened, nor covers a story.
TEST_F(TownOverlay, GainsWaitUntilAStoryHasEnded) {
    enter();
    PlayMissionAnimate(_String2Guid("00000020-0000-0000-0000-000000000006"));
    frame();
    overlay().addValueCtlData(ValueIcon_Experience, 1200);
    ASSERT_TRUE(play("wait 3\ngone \"经验\"\ntap \"跳过\"\nexpect \"经验+1200\" 2\ngone \"经验\" 3"));
}

TEST_F(TownOverlay, AnAchievementWaitsUntilAStoryHasEnded) {
    enter();
    hero().achievementSubject->UpdateProgressIntegerParameters(Achievement_Type(1), 10);
    PlayMissionAnimate(_String2Guid("00000020-0000-0000-0000-000000000006"));
    ASSERT_TRUE(play("wait 3\ngone \"获得成就\"\ntap \"跳过\"\nexpect \"获得成就\" 5"));
}

TEST_F(TownOverlay, AMissionsScrollGivesWayToADialogButNotToATalk) {
    enter("qingshi.xml", 580, 230);
    const auto plays = [] { return overlay().isPlayingEffect(); };
    screens<MissionScreens>().showEffect(8);
    ASSERT_TRUE(navigate(kElder) && within(0.5f, [] { return talksTo(kElder); }));
    EXPECT_TRUE(plays());
    openSetUpDialog();
    EXPECT_TRUE(within(0.5f, [&] { return !plays(); }));
    screens<MissionScreens>().showEffect(7);
    EXPECT_FALSE(plays());
    screens<MissionScreens>().showEffect(12);
    EXPECT_TRUE(plays()) << "a dug socket";
}

}  // namespace
