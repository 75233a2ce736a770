// The ways into the town and back to the login screen.
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"
#include "Classes/UI/Dialog/roles/RoleCreationScene.h"
#include "Classes/netpkt/requests.h"
#include "tests/game/town_test.h"

using namespace Tarnhold;

namespace {

using Scenes = BeforeTownTest;

// Counts what it hears of the connections.
struct Listener : CommonScene {
    // Must stay 0 in the tests below although their switches close connections: the scene on the
    // screen may not hear of it.
    int events = 0;
    void onNetEvent(int, int) override { ++events; }
};

TEST_F(Scenes, TheTownIsBuiltOnceAndThenOnlyChangesItsMap) {
    app().SwitchTo_RoleCreationScene();
    frame();
    ASSERT_TRUE(app().roleCreationScene);
    receive(townMessage());
    finishLoading();
    MainGameScene* town = running<MainGameScene>();
    ASSERT_TRUE(town);
    EXPECT_EQ(app().mainScene.get(), town);
    EXPECT_EQ(app().mainLayer.get(), find<CMainGameLayer>());
    EXPECT_FALSE(app().roleCreationScene);
    ASSERT_TRUE(settle());
    EXPECT_EQ(server.last(kGameActivity).value().frame(), kGameActivity(0, 6).frame());
    EXPECT_EQ(takeRequests(), (Ids{kAskForWorshipTime.id, kAskForStaminaTime.id, kMapLoaded.id,
                                   kAskForRobSoulState.id, kAskForBossState.id, kGameActivity.id,
                                   kAskForArenaTopThree.id, kAskForFirstGuilds.id, kAskForUnits.id}));

    // With false the switch is done at once; with true, as in the next test, mainScene stays empty
    // until finishLoading.
    app().SwitchTo_GameMainScene(townMessage("far/west.xml", 1500, 80), false);
    EXPECT_EQ(app().mainScene.get(), town);
    EXPECT_EQ(town->mapScene->get_Camera()->point,
              (engine::Point{1500, 80 + hero().GetActionShape()->GetHitY()}));
    // The questions of the HUD are not repeated, which shows that the town was kept and just its
    // map changed.
    EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id}));
}

TEST_F(Scenes, OfMessagesThatComeWhileItLoadsTheTownFollowsTheLast) {
    for (const char* map : {"east.xml", "far/west.xml", "far/west.xml"}) {
        app().SwitchTo_GameMainScene(townMessage(map), true);
    }
    EXPECT_FALSE(app().mainScene);
    finishLoading();
    ASSERT_TRUE(app().mainScene);
    EXPECT_STREQ(app().mainScene->getMapName(), "far/west.xml");
    // One request for units after three messages: the town was built once, for the last map.
    EXPECT_EQ(std::ranges::count(takeRequests(), kAskForUnits.id), 1);
}

TEST_F(Scenes, AMissingMapLeavesThePlayerWhereHeIs) {
    engine::Scene* before = running<engine::Scene>();
    receive(townMessage("nowhere.xml"));
    finishLoading();
    EXPECT_EQ(running<engine::Scene>(), before);
    EXPECT_TRUE(shows("无法加载玩家所在的场景"));
    EXPECT_EQ(takeRequests(), (Ids{kAskForWorshipTime.id, kAskForStaminaTime.id}))
        << "only what the HUD asks as it is built";
}

TEST_F(Scenes, TheReturnToLoginIsQuietAndLeavesNothingBehind) {
    app().SwitchTo_GameMainScene(townMessage(), false);
    // Weak references to the town and the hero, so that the test itself doesn't keep them alive.
    // The listener is held instead, for its count is read after its scene has been left.
    engine::Weak<MainGameScene> town = app().mainScene;
    engine::Held<Listener> above = engine::make<Listener>();  // as a battle lies over the town
    engine::director().pushScene(above);
    frame();
    stl::weak_ptr<QXHeroUnit> gone = app().leadHero;
    // Starts another loading, so that the return to the login has to break one off.
    app().SwitchTo_GameMainScene(townMessage(), true);

    app().SwitchTo_LoginScene(true);
    EXPECT_FALSE(find<LoadingLayer>());
    EXPECT_FALSE(app().leadHero || app().mainScene || app().mainLayer);
    EXPECT_FALSE(app().gameClient.isConnected());
    EXPECT_EQ(app().svrlistClient.state(), TcpClient::State::closed);
    // The app has let go of the hero, the town and the connections before this frame; the login
    // scene and the end of the old objects are looked for after it.
    frame();
    EXPECT_TRUE(running<LoginScene>());
    EXPECT_EQ(above->events, 0);
    EXPECT_FALSE(town);
    EXPECT_TRUE(gone.expired());
}

TEST_F(Scenes, WithoutARememberedServerTheLoginAsksForTheList) {
    app().lastServer = {};
    app().SwitchTo_LoginScene(true);
    EXPECT_NE(app().svrlistClient.state(), TcpClient::State::closed);
    ASSERT_TRUE(runUntil([] { return !app().serverList.empty(); }));

    // Put up after the list has arrived, so what it could count is the closing of the list's
    // connection by the switch.
    engine::Held<Listener> listener = engine::make<Listener>();
    engine::director().runScene(listener);
    frame();
    app().SwitchTo_ServerSelectScene(false);
    EXPECT_EQ(app().svrlistClient.state(), TcpClient::State::closed);
    EXPECT_EQ(listener->events, 0);
    frame();
    EXPECT_TRUE(running<ServerConnectionScene>());
}

TEST_F(Scenes, ADelayedReturnToLoginWaitsItsTime) {
    app().DelaySwitchToLoginScene(3);
    // 28 steps of 0.1 make 2.8 seconds, short of the 3; the 5 further ones reach 3.3.
    frame(0.1f, 28);
    EXPECT_TRUE(app().leadHero);
    frame(0.1f, 5);
    EXPECT_TRUE(running<LoginScene>());
}

TEST_F(Scenes, WithoutAHudADialogIsTakenAway) {
    engine::Node* dialog = engine::Node::create();
    running<engine::Scene>()->addChild(dialog);
    // Without a HUD the fullscreen push leaves the dialog where it is, while the centre push takes
    // it from its parent and also accepts null.
    app().pushFullscreenUI(dialog, 0);
    EXPECT_TRUE(dialog->getParent());
    app().pushCenterUI(dialog);
    EXPECT_FALSE(dialog->getParent());
    app().pushCenterUI(nullptr);
}

}  // namespace
