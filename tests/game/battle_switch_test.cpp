// From the town into each kind of battle, and back.
#include "tests/game/battle_switch.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/renewals.h"
#include "Classes/files/qx_assemble.h"
#include "Classes/netpkt/batch.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "tests/files/packs.h"
#include "tests/netpkt/net_test.h"

using namespace Tarnhold;

namespace {

constexpr const char* kFailed = "战斗场景加载失败";
TEST_F(BattleSwitch, EveryKindGoesOverTheTownAndComesBack) {
    NetPacket_EnterJJC_HeroRival arena;
    NetPacket_EnterPK_HeroRival duel;
    nameRival(arena);
    nameRival(duel);
    const auto stage = stageMessage();
    const auto boss = bossMessage();
    const auto prison = prisonMessage();
    NetPacket_EnterJJC_NpcRival npc;
    npc.sceneId = 71;
    npc.rivalNpcId = 7;
    for (const NetPacket* message :
         std::initializer_list<const NetPacket*>{&stage, &boss, &npc, &arena, &duel, &prison}) {
        SCOPED_TRACE(message->id);
        openFullscreen("CBattleStageChooseLayer");
        enter(*message);
        EXPECT_FALSE(app().mainScene->mapScene->get_Host());
        EXPECT_EQ(hero().scene, app().battleScene->map.get());
        EXPECT_FALSE(hud->isFullscreenUIShowed());
        EXPECT_TRUE(app().battleRuns && app().get_Battle());
        EXPECT_EQ(app().battleScene->hud->getRivalHead() != "",
                  message == &npc || message == &arena || message == &duel);
        EXPECT_EQ(requestsOnTheWay,
                  (message == &boss ? Ids{kLogAction.id, kBossFightEntered.id} : Ids{kReadyToFight.id}));

        engine::Weak<CBattleScene> battle = app().battleScene;
        leave();
        EXPECT_FALSE(battle || app().battleRuns || app().get_Battle());
        EXPECT_EQ(heroPlace(), (engine::Point{300, 60}));
        EXPECT_EQ(hero().unitId, kHeroUnit);
        EXPECT_STREQ(app().mainScene->m_strScenePath, "scene/far/west.xml");
        EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id}));
    }
}

TEST_F(BattleSwitch, HeStandsWhereHeLeftTheTownWhenTheServerTellsOnlyTheOutcome) {
    const engine::Point before = heroPlace();
    for (const auto& [outcome, isLost] : {std::pair(0, false), {10, false}, {1, true}}) {
        enter(stageMessage());
        hud->takeNotes();
        NetPacket_LeaveBattleScene message;
        message.x = outcome;
        leave(message);
        comeToRest();
        EXPECT_EQ(heroPlace(), before);
        EXPECT_EQ(hud->takeNotes().find("BattleFailLayer") != std::string::npos, isLost) << outcome;
    }
}

TEST_F(BattleSwitch, AHeroAtTheLowerEdgeOfTheTownHasNotLost) {
    enter(stageMessage());
    hud->takeNotes();
    NetPacket_LeaveBattleScene message;
    message.x = 50;
    leave(message);
    comeToRest();
    EXPECT_EQ(heroPlace(), (engine::Point{50, 0}));
    EXPECT_EQ(hud->takeNotes().find("BattleFailLayer"), std::string::npos);
}

// Unless the server has told meanwhile that he has fallen anew: then he has to wait again.
TEST_F(BattleSwitch, WhoFightsByHimselfAsksToRiseAgainWhenNobodyHasHeardHim) {
    enter(bossMessage());
    heroController()->OpenOrCloseAutoFight(true);
    const auto requestsAfterALostLine = [this] {
        ++lineRenewals;
        frame();
        return takeRequests();
    };
    heroController()->OnDead();
    EXPECT_EQ(requestsAfterALostLine(), Ids{});
    screens<WorldBossScreens>().reviveReady();
    EXPECT_EQ(takeRequests(), Ids{kRevive.id});
    EXPECT_EQ(requestsAfterALostLine(), Ids{kRevive.id});
}

// The one over the town takes a new look, and that over the battle goes on with it.
TEST_F(BattleSwitch, OnePageCoversTheWholeWay) {
    receive(stageMessage());
    ASSERT_TRUE(runUntil([] { return running<CBattleScene>() != nullptr; }));
    ASSERT_TRUE(find<LoadingLayer>());
    EXPECT_EQ(find<LoadingLayer>()->find<CProgressTimer>(LoadingLayer::kBarTag)->getPercentage(), 100);
    comeToRest();
    leave();
}

TEST_F(BattleSwitch, ABattleTakesThePlaceOfTheOneBefore) {
    enter(prisonMessage());
    engine::Weak<CBattleScene> first = app().battleScene;
    enter(stageMessage());
    EXPECT_FALSE(first);
    EXPECT_TRUE(app().battleRuns);
    leave();
}

// The server ends a battle and sends the hero on so many frames later, before he is back in town.
class SentOn : public BattleSwitch, public testing::WithParamInterface<int> {
protected:
    void SetUp() override {
        BattleSwitch::SetUp();
        hero().figures->guildHelp = true;
        enter(stageMessage());
        app().SwitchTo_LeaveBattleScene(leaveMessage(1, 3));
        frame(1 / 30.0f, GetParam());
    }
};

TEST_P(SentOn, HeFightsAgain) {
    app().SwitchTo_GameBattleScene(stageMessage());
    engine::Weak<CBattleScene> second = app().battleScene;
    comeToRest();
    ASSERT_TRUE(second);
    ASSERT_EQ(running<CBattleScene>(), second.get());
    EXPECT_FALSE(hero().figures->guildHelp);
    EXPECT_EQ(hud->takeNotes(), "guide;") << "the town came on stage, but told of no defeat";

    leave();
    comeToRest();
    EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id}));
    EXPECT_EQ(hud->takeNotes(), "guide;");
}

TEST_P(SentOn, HeComesToAnotherTown) {
    app().SwitchTo_GameMainScene(townMessage("east.xml", 700, 90), true);
    comeToRest();
    EXPECT_STREQ(app().mainScene->getMapName(), "east.xml");
    EXPECT_EQ(heroPlace(), (engine::Point{700, 90}));
    EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id}));
}

INSTANTIATE_TEST_SUITE_P(FramesLater, SentOn, testing::Values(0, 1));

TEST_F(BattleSwitch, ABatchMayEndOneAndBeginTheNextElsewhere) {
    enter(stageMessage());
    engine::Weak<CBattleScene> first = app().battleScene;
    server.pushBytes(
        packBatch(join({leaveMessage().frame(), townMessage("east.xml").frame(), stageMessage().frame()})));
    ASSERT_TRUE(settle());
    comeToRest();
    EXPECT_FALSE(first);
    ASSERT_TRUE(running<CBattleScene>() && app().mainScene);
    leave();
    EXPECT_STREQ(app().mainScene->getMapName(), "east.xml");
}

TEST_F(BattleSwitch, ABatchMayEndOneAndLeadToATownThatNeedsAPack) {
    HttpServer web({whole(zipped({{"mark.txt", ""}, {"scene/new.xml", R"(<Scene Size="2000; 720"/>)"}}))});
    writeHome("config/qm_assemble.xml", packList(web));
    ASSERT_TRUE(app().assembleManager->Initialize("config/qm_assemble.xml"));
    NetPacket_EnterScene town = townMessage("new.xml", 700, 90);
    town.pack = "a.zip";

    enter(stageMessage());
    server.pushBytes(packBatch(join({leaveMessage().frame(), town.frame()})));
    ASSERT_TRUE(settle());
    comeToRest();
    ASSERT_TRUE(shows("(a.zip)\n开始下载吗？"));
    answerBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([] { return heroPlace() == engine::Point{700, 90}; }));
    EXPECT_STREQ(app().mainScene->getMapName(), "new.xml");
}

TEST_F(BattleSwitch, AToastThatFollowsTheEndIsShownInTown) {
    enter(stageMessage());
    app().SwitchTo_LeaveBattleScene(leaveMessage());
    TipInfoLayer::create("well fought");
    comeToRest();
    EXPECT_TRUE(running<MainGameScene>() && shows("well fought"));
    EXPECT_TRUE(playUntil([] { return !shows("well fought"); }));
}

TEST_F(BattleSwitch, OneThatEndsBeforeItHasLoadedNeverBegins) {
    app().SwitchTo_GameBattleScene(stageMessage());
    find<LoadingLayer>()->m_progressPoll = [](int&, int&) { return false; };
    frame(0.1f, 5);
    engine::Weak<CBattleScene> battle = app().battleScene;
    EXPECT_TRUE(battle && running<MainGameScene>());
    EXPECT_FALSE(app().battleRuns);

    receive(leaveMessage());
    comeToRest();
    EXPECT_FALSE(battle);
    EXPECT_EQ(heroPlace(), (engine::Point{300, 60}));
}

// The first has been given to the hero, too, and takes back only what is its own.
TEST_F(BattleSwitch, OneThatIsEnteredWhileAnotherLoadsTakesItsPlace) {
    app().SwitchTo_GameBattleScene(stageMessage());
    engine::Weak<CBattleScene> first = app().battleScene;
    find<LoadingLayer>()->m_progressPoll = [](int&, int&) { return false; };
    frame(0.1f, 5);
    enter(prisonMessage());
    EXPECT_FALSE(first);
    EXPECT_EQ(app().get_Battle()->kind, BattleKind::timePrison);
    EXPECT_EQ(hero().battleManager->get_Battle(), app().get_Battle());
    leave();
}

TEST_F(BattleSwitch, TheHeroIsSentIntoTheOneInWhichHeIsOnlyOnce) {
    auto message = stageMessage();
    message.instance = 7;
    enter(message);
    engine::Weak<CBattleScene> battle = app().battleScene;
    receive(message);
    comeToRest();
    EXPECT_TRUE(battle && running<CBattleScene>() == battle.get());

    receive(heroMessage());
    enter(message);
    EXPECT_TRUE(!battle && hero().battleManager) << "another hero, after another login";
    leave();
}

TEST_F(BattleSwitch, TheNextFloorMayHaveTheNumberOfTheOneBefore) {
    auto floor = prisonMessage();
    floor.instance = 7;
    enter(floor);
    app().get_Battle()->set_DoorOpenOrClose(true, true);
    floor.sceneId = 2;
    enter(floor);
    EXPECT_EQ(app().get_Battle()->GetBattleSceneAttId(), floor.sceneId);

    const engine::Weak<CBattleScene> second = app().battleScene;
    app().get_Battle()->set_DoorOpenOrClose(true, true);
    floor.floor = 3;
    enter(floor);
    EXPECT_FALSE(second) << "and its scene";
    leave();
}

TEST_F(BattleSwitch, TheWorldBossMayBeSeenBeforeTheFightHasLoaded) {
    constexpr uint16_t kBossVisible = 232, kMayRise = 228;
    receive(bossMessage());
    receive(NetPacket_Int(kBossVisible, 1));
    finishLoading();
    EXPECT_EQ(takeRequests(), (Ids{kLogAction.id, kBossFightEntered.id}));

    hero().EnableSubject(QXGlobalBossSubject::kName, false);
    receive(NetPacket_Null(kMayRise));
    EXPECT_TRUE(app().battleScene->hud->waits->offersToRise()) << "he fights by hand";
    EXPECT_EQ(takeRequests(), Ids{});
    leave();
}

TEST_F(BattleSwitch, ATownEndsIt) {
    enter(stageMessage());
    engine::Weak<CBattleScene> battle = app().battleScene;
    receive(townMessage("east.xml", 700, 90));
    comeToRest();
    EXPECT_FALSE(battle || hero().battleManager);
    EXPECT_TRUE(running<MainGameScene>());
    EXPECT_EQ(heroPlace(), (engine::Point{700, 90}));
}

TEST_F(BattleSwitch, TheNextMapBeginsInTheSameSceneOnceItHasLoaded) {
    enter(stageMessage());
    const CBattleScene* stage = running<CBattleScene>();
    NetPacket_EnterNextBattleScene next;
    next.sceneId = 12;
    receive(next);
    EXPECT_EQ(takeRequests(), Ids{}) << "it still loads";
    finishLoading();
    EXPECT_EQ(running<CBattleScene>(), stage);
    EXPECT_EQ(takeRequests(), Ids{kReadyToFight.id});
    EXPECT_EQ(app().get_Battle()->GetBattleSceneAttId(), next.sceneId);
}

TEST_F(BattleSwitch, AFailedOnePutsTheHeroBackWhereHeStood) {
    hero().GetActionShape()->set_Location({640.9f, 99.5f});
    receive(NetPacket_EnterNextBattleScene());  // there is no battle to go on with
    EXPECT_TRUE(shows(kFailed));
    finishLoading();
    EXPECT_EQ(heroPlace(), (engine::Point{640, 99}));
    EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id}));

    app().dropLeadHero();
    receive(NetPacket_EnterWroldBoss());
    finishLoading();
    EXPECT_TRUE(running<MainGameScene>() && app().mainScene->mapScene->get_Host());
    EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id}));
}

TEST_F(BattleSwitch, ANextMapThatFailsLeadsBackToTheTown) {
    const engine::Point place = heroPlace();
    enter(stageMessage());
    receive(NetPacket_EnterNextBattleScene());
    comeToRest();
    EXPECT_TRUE(running<MainGameScene>() && shows(kFailed));
    EXPECT_EQ(heroPlace(), place);
}

TEST_F(BattleSwitch, TheReturnOpensWhatIsDue) {
    const struct {
        uint32_t showResult, result;
        const char *command, *opens;
    } cases[] = {
        {1, 3, "", "BattleFailLayer;"}, {1, 10, "Info", ""},
        {1, 0, "Info 14", ""},          {0, 3, "Info 1 0", "CEquipLayer;CKitbagLayer;"},
        {0, 0, "Info 2 1", ""},         {1, 1, " Info  14 5", "BattleFailLayer;CEquipmentForgeLayer;"},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        app().mainScene->m_strPendingUICommand = c.command;
        hero().figures->guildHelp = true;
        enter(stageMessage());
        hud->takeNotes();
        leave(leaveMessage(c.showResult, c.result));
        EXPECT_EQ(hud->takeNotes(), std::string("guide;") + c.opens);
        hud->closeAllUI();
        EXPECT_STREQ(app().mainScene->m_strPendingUICommand, "");
        EXPECT_FALSE(hero().figures->guildHelp);
    }
}

TEST_F(BattleSwitch, TheMapsWidthCountsInWholeCells) {
    EXPECT_EQ(app().getBattleSceneValidWith(), 0);
    EXPECT_FALSE(app().getValidDamageLabel(0) || app().getValidBeAttackEffect(0));
    enter(stageMessage());
    app().battleScene->map = REF(new SceneWithBattle);
    app().battleScene->map->SceneSize.width = 1000.5f;
    EXPECT_EQ(app().getBattleSceneCellWith(), 31u);
    EXPECT_EQ(app().getBattleSceneValidWith(), 992);
}

using BattleWithoutTown = BeforeTownTest;

TEST_F(BattleWithoutTown, IsIgnoredOrEndsWithTheToast) {
    engine::Scene* before = running<engine::Scene>();
    receive(NetPacket_EnterWroldBoss());
    receive(NetPacket_EnterPK_HeroRival());
    receive(NetPacket_EnterTimePrision());
    receive(leaveMessage());
    EXPECT_FALSE(shows(kFailed));

    receive(NetPacket_EnterNextBattleScene());
    app().dropLeadHero();
    receive(NetPacket_EnterBattleScene());
    EXPECT_TRUE(shows(kFailed));
    finishLoading();
    EXPECT_EQ(running<engine::Scene>(), before);
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(BattleWithoutTown, EndsWhenTheNextOneFails) {
    engine::Scene* before = running<engine::Scene>();
    for (const bool hasLoaded : {false, true}) {
        SCOPED_TRACE(hasLoaded);
        receive(stageMessage());
        if (hasLoaded) finishLoading();
        const engine::Weak<CBattleScene> first = app().battleScene;
        ASSERT_TRUE(first);
        receive(NetPacket_EnterBattleScene());
        finishLoading();
        EXPECT_TRUE(shows(kFailed));
        EXPECT_EQ(running<engine::Scene>(), before);
        EXPECT_FALSE(first || app().battleScene || hero().battleManager);
    }
}

TEST_F(BattleWithoutTown, TakesHimFromTheTownThatStillLoads) {
    receive(townMessage("east.xml", 700, 90));
    receive(prisonMessage());
    finishLoading();
    ASSERT_TRUE(running<CBattleScene>());
    receive(leaveMessage());
    ASSERT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
    EXPECT_STREQ(app().mainScene->getMapName(), "east.xml");
}

TEST_F(BattleWithoutTown, LeavesTheTownThatStillLoadsToComeWhenItFails) {
    receive(townMessage("east.xml", 700, 90));
    receive(NetPacket_EnterBattleScene());
    frame(1 / 30.0f);
    EXPECT_TRUE(shows(kFailed));
    finishLoading();
    EXPECT_TRUE(running<MainGameScene>());
}

}  // namespace
