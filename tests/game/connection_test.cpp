// The two connections against the local server: what is sent, what the scene hears, pings, accounts and the
// choice of a server.
#include <future>

#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/hero.h"
#include "engine/java.h"
#include "engine/platform.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;
using engine::answerGame;
using engine::JavaAnswers;
using localserver::Port;
using Ids = std::vector<int>;
using Frames = std::vector<Bytes>;

namespace {

constexpr int kPortOfNobody = 0;

// Writes down what it is told, and runs the pending action as the login screen does.
struct Listener : CommonScene {
    void onNetEvent(int link, int event) override {
        heard += std::to_string(link) + ':' + std::to_string(event) + ' ';
        auto& action = gameApp().LoginFlowPendingAction;
        if (link == kGameLink && event == kConnected && action) action();
    }
    std::string heard;
};

struct ConnectionTest : GameTest {
    void SetUp() override {
        GameTest::SetUp();
        engine::director().runScene(scene = engine::make<Listener>());
        frame();
    }
    // What the scene has heard since the last time, once there is something.
    std::string nextEvents() {
        EXPECT_TRUE(runUntil([this] { return !scene->heard.empty(); }));
        return std::exchange(scene->heard, {});
    }
    // The requests since the last time, without pings.
    Ids requests() {
        EXPECT_TRUE(settle());
        Ids ids = server.receivedIds();
        std::erase(ids, kPing.id);
        return ids;
    }

    Listener* scene = nullptr;
};

TEST_F(ConnectionTest, TheVersionGoesFirstAndNothingGoesWithoutAConnection) {
    app().WriteOperateLog(1, 1, 1);
    rememberServer();
    EXPECT_TRUE(app().connectToServer([] { gameApp().WriteOperateLog(10, 4, 0); }));
    app().WriteOperateLog(2, 2, 2);
    TipInfoLayer::create("connecting", 0, true);
    EXPECT_EQ(nextEvents(), "0:0 ");
    EXPECT_FALSE(find<TipInfoLayer>());
    EXPECT_FALSE(app().LoginFlowPendingAction);
    ASSERT_EQ(requests(), (Ids{kVerifyVersion.id, kLogAction.id}));
    EXPECT_EQ(server.received()[0], kVerifyVersion(10006, 10006, "chs").frame());
    EXPECT_EQ(server.received()[1], kLogAction(10, 4, 0).frame());
}

TEST_F(ConnectionTest, TheSceneHearsOfFailuresAndLossesButNotOfAReplacement) {
    EXPECT_FALSE(app().connectToServer(nullptr));
    EXPECT_EQ(textsIn(find<TipInfoLayer>()), "无法获得服务器信息\n");

    app().lastServer = {"gone", "127.0.0.1", kPortOfNobody};
    app().connectToServer([] { FAIL() << "it was for a connection that never came up"; });
    EXPECT_EQ(nextEvents(), "0:-1 ");
    EXPECT_FALSE(app().LoginFlowPendingAction);
    frame(0.5f, 4);
    EXPECT_EQ(app().gameClient.state(), TcpClient::State::closed) << "no second attempt";

    ASSERT_TRUE(connect());
    ASSERT_TRUE(connect());
    EXPECT_EQ(nextEvents(), "0:0 0:0 ");
    server.hangUp();
    EXPECT_EQ(nextEvents(), "0:1 ");
}

// ---- Pings

struct PingTest : ConnectionTest {
    void SetUp() override {
        ConnectionTest::SetUp();
        ASSERT_TRUE(connect());
        scene->heard.clear();
        server.misbehave({.silent = true});
        server.forgetReceived();
        app().mainScene = (town = engine::make<MainGameScene>()).get();
    }
    void TearDown() override {
        town = nullptr;
        ConnectionTest::TearDown();
    }
    // How many have reached the server after so many more seconds. The marker that shows that all have
    // arrived goes past the ping timer.
    int pingsAfter(int seconds) {
        frame(1, seconds);
        Bytes marker = kAskForStaminaTime().frame();
        int markers = server.count(kAskForStaminaTime.id);
        EXPECT_TRUE(app().gameClient.SendBuffer(marker.data(), int(marker.size())));
        EXPECT_TRUE(runUntil([&] { return server.count(kAskForStaminaTime.id) > markers; }, 0));
        return server.count(kPing.id);
    }

    engine::Held<MainGameScene> town;
};

TEST_F(PingTest, AServerThatOwesAnAnswerGetsSevenPingsAndIsGivenUp) {
    app().WriteOperateLog(1, 0, 0);
    EXPECT_EQ(pingsAfter(1), 0);
    EXPECT_EQ(pingsAfter(1), 1);
    EXPECT_EQ(pingsAfter(6), 7);
    EXPECT_EQ(scene->heard, "");
    frame(1);
    EXPECT_EQ(scene->heard, "0:1 ");
    EXPECT_FALSE(app().gameClient.isConnected());
}

TEST_F(PingTest, AnyFrameEndsTheWaitAndQuietBringsAPingAMinute) {
    app().WriteOperateLog(1, 0, 0);
    EXPECT_EQ(pingsAfter(4), 3);
    server.push(NetPacket_Null(500));
    NetPacket_Ping reply;
    reply.value = 0x1122334455667788;
    server.push(reply);
    ASSERT_TRUE(runUntil([&] { return app().lastPingReply == reply.value; }, 0));
    EXPECT_EQ(pingsAfter(59), 3);
    EXPECT_EQ(pingsAfter(1), 4);
    EXPECT_EQ(server.last(kPing)->value, 0u);
}

TEST_F(PingTest, BeforeTheTownTheServerMayTakeItsTime) {
    town = nullptr;
    frame(0);
    app().WriteOperateLog(1, 0, 0);
    EXPECT_EQ(pingsAfter(59), 0);
    EXPECT_EQ(pingsAfter(61), 2);
    EXPECT_EQ(scene->heard, "");
}

// ---- Accounts

struct AccountTest : ConnectionTest {
    void SetUp() override {
        ConnectionTest::SetUp();
        rememberServer();
        server.misbehave(
            {.ignore = {kLogIn.id, kLogIn.id, kBindAccount.id, kChangePassword.id, kCreateAccount.id}});
    }
    static Bytes message(const Request<NetPacket_5String>& request, const char* first, const char* second) {
        return request(first, second, "vq", engine::getDeviceDescript(), "desktop").frame();
    }
    // Of the requests since the last time, all but version checks and pings.
    Frames takeRequests() {
        frame(0);
        EXPECT_TRUE(runUntil([] { return app().gameClient.isConnected(); }) && settle());
        Frames frames = server.received();
        server.forgetReceived();
        std::erase_if(
            frames, [](const Bytes& frame) { return frame[0] == kVerifyVersion.id || frame[0] == kPing.id; });
        return frames;
    }
};

TEST_F(AccountTest, ALoginConnectsFirstAndIsSentOnce) {
    answerGame(&JavaAnswers::SetAuth, "Other");
    answerGame(&JavaAnswers::LoginAuth, 1, "pass", "lin", "label");
    EXPECT_EQ(takeRequests(), Frames{message(kLogIn, "lin", "pass")});
    EXPECT_EQ(app().sdkPlatform, "other");

    answerGame(&JavaAnswers::LoginAuth, 1, "another", "", "label");
    EXPECT_TRUE(takeRequests().empty()) << "no account";
    EXPECT_TRUE(app().loginGameServer());
    EXPECT_TRUE(takeRequests().empty()) << "answers to the first may still come";
    frame(1, 11);
    EXPECT_TRUE(app().loginGameServer());
    EXPECT_EQ(takeRequests(), Frames{message(kLogIn, "lin", "pass")});
    EXPECT_EQ(scene->heard, "0:0 0:0 ") << "the old connection may be dead";

    NetPacket_IntString refusal(9, INT_MIN + 2, "wrong password");
    ProcessPacket_Error(nullptr, refusal);
    server.misbehave({.ignore = {kLogIn.id}});
    EXPECT_TRUE(app().loginGameServer("lin", "right"));
    EXPECT_EQ(takeRequests(), Frames{message(kLogIn, "lin", "right")});
    EXPECT_EQ(scene->heard, "0:0 0:0 ") << "on the same connection";
}

TEST_F(AccountTest, AccountsAreMadeBoundAndChangedUnlessATextIsEmpty) {
    answerGame(&JavaAnswers::CreateAccount, "lin", "pass");
    EXPECT_EQ(takeRequests(), Frames{message(kCreateAccount, "lin", "pass")});

    answerGame(&JavaAnswers::CreateAccount, "other", "");
    answerGame(&JavaAnswers::ChangeAccountPassword, "other", "", 1, 0);
    answerGame(&JavaAnswers::ChangeAccountPassword, "", "new", 0, 1);
    answerGame(&JavaAnswers::ChangeAccountPassword, "bound", "word", 1, 1);
    answerGame(&JavaAnswers::ChangeAccountPassword, "old", "new", 0, 0);
    EXPECT_EQ(takeRequests(),
              (Frames{message(kBindAccount, "bound", "word"),
                      kChangePassword("old", "new", "vq", engine::getDeviceDescript()).frame()}));
    EXPECT_EQ(app().account, "lin");
}

TEST_F(AccountTest, OutsideTheGameAPasswordIsChangedFiveSecondsAfterALogin) {
    app().changePasswordOutGame();
    EXPECT_NE(textsIn(find<MessageLayer>()).find("无法修改帐号密码"), std::string::npos);
    app().account = "lin";
    app().password = "old";
    app().changePasswordOutGame();
    EXPECT_EQ(takeJavaCalls(), "ShowChangePasswordDialog(2, 0, 1, lin)\n");

    answerGame(&JavaAnswers::ChangeAccountPassword, "lin", "new", 0, 1);
    EXPECT_EQ(takeRequests(), Frames{message(kLogIn, "lin", "old")});
    engine::director().runScene(engine::make<CommonScene>());
    frame(0.1f, 48);
    EXPECT_TRUE(takeRequests().empty());
    frame(0.1f, 3);
    EXPECT_EQ(takeRequests(), Frames{message(kChangePasswordOutGame, "old", "new")});
}

TEST_F(AccountTest, ANewPasswordIsForNeitherTheNextAccountNorTheNextServer) {
    app().account = "lin";
    app().password = "old";
    answerGame(&JavaAnswers::ChangeAccountPassword, "lin", "new", 0, 1);
    takeRequests();
    app().gameClient.Close();
    answerGame(&JavaAnswers::LoginAuth, 1, "hers", "mei", "label");
    EXPECT_EQ(takeRequests(), Frames{message(kLogIn, "mei", "hers")});
    frame(0.1f, 60);
    EXPECT_TRUE(takeRequests().empty());

    answerGame(&JavaAnswers::ChangeAccountPassword, "mei", "new", 0, 1);
    takeRequests();
    app().lastServer.name = "another server";
    app().connectToServer(nullptr);
    takeRequests();
    frame(0.1f, 60);
    EXPECT_TRUE(takeRequests().empty());
}

TEST_F(AccountTest, AQuickLoginNeedsAServer) {
    app().account = "lin";
    answerGame(&JavaAnswers::CreateAccountFast);
    frame();
    EXPECT_EQ(takeJavaCalls(), "ShowLoginDialog(0, 0, 2)\n");
    EXPECT_FALSE(app().loginGameServer()) << "the account is forgotten";

    app().lastServer.port = 0;
    EXPECT_FALSE(app().quickLoginGameServer());
    frame();
    EXPECT_TRUE(running<ServerConnectionScene>());
    EXPECT_EQ(takeJavaCalls(), "");
}

TEST_F(AccountTest, AnotherThreadCanWaitForTheServersWord) {
    ASSERT_TRUE(connect());
    server.misbehave({.ignore = {kQueryAuth.id, kQueryAuth.id}});
    auto ask = [&](const char* answeredValue) {
        server.forgetReceived();
        auto answer = std::async([] {
            std::string out = "none";
            return app().QueryAuthResult(out, "key", "value", true) ? out : "false " + out;
        });
        EXPECT_TRUE(runUntil([&] { return server.count(kQueryAuth.id) == 1; }));
        EXPECT_EQ(server.received().back(), kQueryAuth("key", "value").frame());
        app().PostAuthResult("yes", answeredValue);
        return answer.get();
    };
    EXPECT_EQ(ask("value"), "yes");
    EXPECT_EQ(ask("another value"), "false none");
}

// ---- Servers

using ServerTest = ConnectionTest;

TEST_F(ServerTest, TheListIsAskedForOnceItsConnectionIsUpAndOutlastsIt) {
    app().getServerList();
    EXPECT_EQ(nextEvents(), "1:0 ");
    app().getServerList();
    ASSERT_TRUE(runUntil([] { return !app().serverList.empty(); }));
    EXPECT_EQ(server.received(), Frames{kAskForServers(131072, 10006, "vq").frame()});
    EXPECT_EQ(app().lastServer.port, server.gamePort());

    server.hangUp(Port::list);
    ASSERT_TRUE(runUntil([&] { return server.connections(Port::list) == 0; }));
    frame(0, 3);
    EXPECT_EQ(scene->heard, "") << "that server may close after its answer";

    app().configDoc.AddAttribEx("svrlist_net/port").Format("%d", kPortOfNobody);
    app().connectToSvrlist();
    EXPECT_EQ(nextEvents(), "1:-1 ");
}

TEST_F(ServerTest, TheListsDefaultCountsOnlyWhenNoServerIsRemembered) {
    auto after = [](const GameApp::ServerInfo& remembered, unsigned defaultIndex) {
        app().lastServer = remembered;
        app().updateServerList(defaultIndex);
        const auto& [name, host, port, flag] = app().lastServer;
        return (name + ' ' + host).c_str() + (' ' + std::to_string(port)) + (flag ? " on" : " off");
    };
    EXPECT_EQ(after({}, 0), "  0 off");
    app().serverList = {{"a", "first", 1, false}, {"b", "second", 2, true}, {"b", "third", 3, false}};
    EXPECT_EQ(after({}, 1), "b second 2 on");
    EXPECT_EQ(after({}, 3), "a first 1 off");
    EXPECT_EQ(after({"b", "mine", 9, false}, 0), "b mine 9 on");
    EXPECT_EQ(after({"lost", "mine", 9, true}, 1), "lost mine 9 off");
}

TEST_F(ServerTest, AChoiceIsSavedAtOnceAndLeadsToTheLogin) {
    app().serverList = {
        {"", "127.0.0.1", 1}, {"twin", "127.0.0.1", 2}, {"twin", "127.0.0.1", server.gamePort()}};
    app().chooseServer("");
    app().chooseServer("unknown");
    frame();
    EXPECT_TRUE(running<Listener>());
    EXPECT_EQ(readHome("qm_profile.xml"), "");

    app().chooseServer("twin");
    frame();
    EXPECT_TRUE(running<LoginScene>());
    XmlParse saved;
    ASSERT_TRUE(saved.ParseFromFile((home / "qm_profile.xml").c_str()));
    EXPECT_EQ(atoi(saved.FindAttribValueEx("lastloginserver/port")), server.gamePort());
}

}  // namespace
