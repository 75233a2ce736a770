// The way in: login with its announcement, the list of servers, role creation; and renaming.
#include <set>

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/entry/ActivityOperationLayer.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/ServerConnectionScene.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/roles/RoleCreationLayer.h"
#include "Classes/UI/Dialog/roles/RoleCreationScene.h"
#include "Classes/UI/Dialog/roles/role_name.h"
#include "Classes/UI/Dialog/settings/ChangeNameLayer.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/hero.h"
#include "engine/files.h"
#include "engine/menu.h"
#include "engine/texture.h"
#include "localserver/answers.h"
#include "tests/game/play.h"
#include "tests/ui/looks_test.h"
#include "tests/unit/goods_test.h"

using namespace Tarnhold;
using engine::Node;

namespace {

class Entry : public HeroWithGoodsTest {
protected:
    Entry() { CLoginLayer::introPlayed = true; }

    template <class T = Node>
    static T* control(int tag) {
        return findControl<T>(engine::director().getRunningScene(), tag);
    }
    static void pass(float seconds) { frame(0.02f, int(seconds * 50)); }
    static bool has(const std::string& text, const char* part) { return text.find(part) != text.npos; }

    static void showLogin() {
        app().SwitchTo_LoginScene(false);
        frame(1e-6f);
    }
    void showServers() {
        server.change([](localserver::World& world) {
            auto listed = world.servers.front();
            for (auto [name, state] :
                 {std::pair{"桃花渡", 0x23}, {"云州夜市", 0x32}, {"青石新镇", 0x11}, {"寒江", 0}}) {
                listed.name = name;
                listed.state = uint8_t(state);
                world.servers.push_back(listed);
            }
        });
        app().SwitchTo_ServerSelectScene(false);
        ASSERT_TRUE(runUntil([] { return !app().serverList.empty(); }));
    }
};

// ---- login

using Login = Entry;

TEST_F(Login, TheFirstEntryTakesItsTimeAndLaterOnesDoNot) {
    rememberServer();
    CLoginLayer::introPlayed = false;
    showLogin();
    ASSERT_TRUE(
        play("wait 1.3\nshot login_intro.png\nexpect #2305\ngone #2306\ngone \"进入游戏\"\ngone \"公告\""));
    ASSERT_TRUE(play(R"(wait "进入游戏" 2.5
                        expect "公告"
                        expect "当前版本: 1.0.6"
                        expect "恭候少侠" 1
                        gone "恭候少侠" 4)"));

    app().account = "Lin";
    showLogin();
    ASSERT_TRUE(play("wait \"进入游戏\" 0.5\nexpect #2306\nexpect \"Lin,欢迎你归来！\" 1\nwait 3"));
    for (int tag : {2305, 2307, 1005, 1010})
        EXPECT_FALSE(control(tag)->isVisible()) << tag;
    EXPECT_FALSE(find<CActivityOperationLayer>()->isVisible());
}

TEST_F(Login, TheBackKeyClosesADownloadedAnnouncementFirstAndThenTheGame) {
    writeContent("news.xml", R"(<page csize="200,100,0,0"><child ctype="label" str="fresh news"/></page>)");
    app().activityPanelFile = "news.xml";
    rememberServer();
    CLoginLayer::introPlayed = false;
    showLogin();
    pass(3);
    EXPECT_TRUE(has(textsIn(), "fresh news"));
    engine::input().key(engine::kKeypadBack);
    frame();
    EXPECT_FALSE(has(textsIn(), "fresh news"));
    EXPECT_FALSE(engine::director().isEndRequested());
    engine::input().key(engine::kKeypadBack);
    frame();
    EXPECT_TRUE(engine::director().isEndRequested());
}

TEST_F(Login, ClosingTheAnnouncementDoesNotStopTheLoadingOfTheTown) {
    rememberServer();
    showLogin();
    auto* page = find<CActivityOperationLayer>();
    page->setVisible(true);
    bool loaded = false;
    app().afterLoading([&](int&, int&) { return loaded = true; });
    (page->*page->getMenuSelectorFunc("btnClose"))(nullptr);
    EXPECT_FALSE(page->isVisible());
    loadPictures();
    pass(1);
    EXPECT_TRUE(loaded);
}

TEST_F(Login, TheWayToTheTownStillGreetsWhoHasClosedTheAnnouncement) {
    LoadingLayer::m_bFirst = false;
    rememberServer();
    showLogin();
    auto* page = find<CActivityOperationLayer>();
    (page->*page->getMenuSelectorFunc("btnClose"))(nullptr);
    LoadingLayer::create();
    EXPECT_TRUE(has(textsIn(), "正在收拾行囊"));
}

TEST_F(Login, AMissingAnnouncementOrAnEmptyLayoutIsNoObstacle) {
    app().activityPanelFile = "lost.xml";
    writeContent("ui/config/ui_config_login.xml", "<screen/>");
    rememberServer();
    CLoginLayer::introPlayed = false;
    showLogin();
    pass(4);
    EXPECT_TRUE(running<LoginScene>());
    EXPECT_FALSE(find<CActivityOperationLayer>());
}

TEST_F(Login, ADamagedLayoutGivesWayToTheShippedOne) {
    writeContent("ui/config/ui_config_login.xml", "<screen><child ctype='unknown'/></screen>");
    rememberServer();
    showLogin();
    EXPECT_TRUE(play("tap #1004 5"));
}

TEST_F(Login, EnterAsksThePlatformOnceInTenSeconds) {
    rememberServer();
    showLogin();
    takeJavaCalls();
    ASSERT_TRUE(play("tap #1004 1\ntap #1004\nwait 9\ntap #1004"));
    EXPECT_EQ(takeJavaCalls(), "ShowLoginDialog(0, 0, 2)\n");
    ASSERT_TRUE(play("wait 1\ntap #1004"));
    EXPECT_EQ(takeJavaCalls(), "ShowLoginDialog(0, 0, 2)\n");
}

TEST_F(Login, NoSecondOneGoesOutWhileAnswersToTheFirstStillCome) {
    rememberServer();
    showLogin();
    server.misbehave({.ignore = {kLogIn.id}});
    auto& enter = *control<engine::MenuItem>(1004);
    enter.activate();
    const auto logIn = [] { EXPECT_TRUE(app().loginGameServer("lin", "secret")); };
    logIn();
    ASSERT_TRUE(runUntil([this] { return server.count(kLogIn.id) == 1; }));
    for (int answer = 0; answer < 3; ++answer) {
        pass(9);
        logIn();
        ASSERT_TRUE(settle());
    }
    EXPECT_EQ(server.count(kLogIn.id), 1);
    EXPECT_FALSE(enter.isEnabled());
    ASSERT_TRUE(play("expect \"正在登录\"\nshot logging_in.png\ngone \"进入游戏\""));

    // No answer has come for so long that none will.
    ASSERT_TRUE(play("expect \"进入游戏\" 11\ngone \"正在登录\""));
    EXPECT_TRUE(enter.isEnabled());
    const int connections = server.count(kVerifyVersion.id);
    logIn();
    EXPECT_TRUE(runUntil([] { return running<RoleCreationScene>() != nullptr; }));
    EXPECT_EQ(server.count(kVerifyVersion.id), connections + 1) << "the old line may be dead";
}

TEST_F(Login, AFailedConnectionDropsTheParkedLoginAndLeadsToTheList) {
    rememberServer();
    showLogin();
    app().LoginFlowPendingAction = [] { ADD_FAILURE(); };
    running<LoginScene>()->onNetEvent(CommonScene::kGameLink, CommonScene::kConnectFailed);
    EXPECT_FALSE(app().LoginFlowPendingAction);
    EXPECT_TRUE(has(takeBox(MessageLayer::kButton2), "需要重新选择服务器吗"));
    frame();
    ASSERT_TRUE(running<LoginScene>());

    running<LoginScene>()->onNetEvent(CommonScene::kGameLink, CommonScene::kConnectFailed);
    frame(0.5f, 58);
    EXPECT_TRUE(running<LoginScene>());
    frame(0.5f, 5);
    EXPECT_TRUE(running<ServerConnectionScene>());
}

TEST_F(Login, AListWithoutAServerForThisPlatformIsNotAskedForAgain) {
    server.change([](localserver::World& world) { world.servers[0].channels = {"other"}; });
    app().lastServer = {};
    showLogin();
    ASSERT_TRUE(runUntil(
        [this] { return !app().svrlistClient.endsWithPeer || server.count(kAskForServers.id) > 1; }));
    EXPECT_TRUE(play("expect \"未获得有效的服务器列表\" 2"));
    EXPECT_EQ(server.count(kAskForServers.id), 1);
}

TEST_F(Login, AnEmptyListIsToldOfOnceAndLeavesThePlayerAtTheLogin) {
    server.change([](localserver::World& world) { world.servers.clear(); });
    app().lastServer = {};
    showLogin();
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    ASSERT_TRUE(play("expect \"未获得有效的服务器列表\"\ngone MessageLayer 4\nwait 1"));
    EXPECT_EQ(server.count(kAskForServers.id), 1);
    EXPECT_TRUE(running<LoginScene>());
}

TEST_F(Login, TheAccountButtonsLeadToThePlatformsDialogs) {
    rememberServer();
    showLogin();
    auto press = [this, login = find<CLoginLayer>()](const char* name) {
        takeJavaCalls();
        (login->*login->getMenuSelectorFunc(name))(nullptr);
        return takeJavaCalls();
    };
    app().account = "lin";
    app().password = "secret";
    EXPECT_EQ(press("btnChangesPwd"), "ShowChangePasswordDialog(2, 0, 1, lin)\n");
    EXPECT_EQ(press("btnRegister"), "ShowLoginDialog(0, 0, 2)\n");
    EXPECT_EQ(press("btnChgAcc"), "");
    EXPECT_STREQ(app().account, "lin");
    EXPECT_EQ(press("btnAutoRegister"), "ShowLoginDialog(0, 0, 2)\n");
    EXPECT_STREQ(app().account + app().password, "");
}

TEST_F(Login, TheQuitButtonEndsTheGame) {
    rememberServer();
    showLogin();
    control<engine::MenuItem>(1011)->activate();
    EXPECT_TRUE(engine::director().isEndRequested());
}

// ---- the list of servers

using ServerList = Entry;

TEST_F(ServerList, ShowsEachServersBadgesAndRemembersTheOneThatIsTapped) {
    app().lastServer = {"已合服", "host", 1, 0x13};
    showServers();
    auto badges = [](const Node* row) {
        std::string files;
        for (int tag : {3, 4}) {
            const Node* holder = findControl(row, tag);
            if (holder->isVisible())
                files +=
                    static_cast<engine::Sprite*>(NodeUtil::getBgImg(holder))->getTexture()->getFile().view();
        }
        return files + (findControl(row, 102)->isVisible() ? "*" : "");
    };
    const auto* list = control<CommonPageScroll>(7050);
    ASSERT_EQ(list->getUnitCounts(), 5);
    EXPECT_EQ(badges(list->getUnit(0)), "ui/entry/state1.png");
    EXPECT_EQ(badges(list->getUnit(1)), "ui/entry/state3.pngui/entry/mark2.png*");
    EXPECT_EQ(badges(control(7010)), "ui/entry/state0.png") << "no longer listed";

    ASSERT_TRUE(play(R"(tap "已合服"
                        tap ServerConnectionScene"云州夜市"
                        expect CLoginLayer"云州夜市" 2)"));
    EXPECT_EQ(app().lastServer.flag, 0x32);
}

TEST_F(ServerList, AConnectionLostBeforeTheListLeadsBackToTheLoginInFiveSeconds) {
    server.misbehave({.drop = {kAskForServers.id}});
    app().SwitchTo_ServerSelectScene(false);
    ASSERT_TRUE(play("expect \"连接已断开\" 30\nwait 4\nexpect ServerConnectionLayer\nwait CLoginLayer 1.5"));
}

TEST_F(ServerList, StaysWhenItsServerHangsUpAfterwardsAndHasAWayBack) {
    showServers();
    server.hangUp(localserver::Port::list);
    ASSERT_TRUE(runUntil([&] { return server.connections(localserver::Port::list) == 0; }));
    ASSERT_TRUE(play(R"(wait 6
                        expect "桃花渡"
                        tap "返回登录"
                        wait CLoginLayer 1)"));
}

// ---- role creation

class RoleCreation : public Entry {
protected:
    void open() {
        ASSERT_TRUE(connect());
        app().createNewAccount("lin", "secret");
        ASSERT_TRUE(runUntil([] { return running<RoleCreationScene>(); }));
        pass(0.6f);
        takeRequests();
    }
    static int profession() { return find<RoleCreationLayer>()->getProfession(); }
    static void choose(int wanted) {
        ASSERT_TRUE(play("tap #" + std::to_string(3150 + wanted) + "\nwait 0.6"));
        ASSERT_EQ(profession(), wanted);
    }
    static CTextField& field() { return *control<CTextField>(3018); }
    static engine::MenuItem& createButton() { return *control<engine::MenuItem>(3021); }
};

TEST_F(RoleCreation, OpensOnAnOpenProfessionWithAName) {
    std::set<int> seen;
    for (int round = 0; round < 40 && (round < 8 || seen.size() < 2); ++round) {
        app().SwitchTo_RoleCreationScene();
        frame();
        seen.insert(profession());
        EXPECT_TRUE(checkRoleName(&field()));
    }
    EXPECT_EQ(seen, (std::set{2, 3}));
}

TEST_F(RoleCreation, TheCarouselIsARingAndEverythingFollowsIt) {
    open();
    choose(3);
    const engine::Point home = findControl(control(3103), 3)->getPosition();
    const struct {
        const char* gesture;
        int profession;
    } turns[] = {
        {"tap 780,248", 1},
        {"tap 340,248", 3},
        {"tap #3151", 1},
        {"tap #3151", 1},
        {"tap #3153", 3},
        {"drag 700,200 400,220 0.2", 2},
        {"drag 500,100 520,400 0.2", 2},
        {"drag 400,200 700,220 0.2", 3},
        {"tap 780,248\ntap #3152", 1},  // the second comes while it turns
        {"tap #3153", 3},
    };
    for (const auto& turn : turns) {
        SCOPED_TRACE(turn.gesture);
        ASSERT_TRUE(play(std::string(turn.gesture) + "\nwait 0.7"));
        ASSERT_EQ(profession(), turn.profession);
        for (int one = 1; one <= 3; ++one) {
            EXPECT_EQ(control(3100 + one)->isVisible(), one == turn.profession);
            EXPECT_NEAR(control(3100 + one)->getPosition().x, 0, 0.01);
            EXPECT_EQ(control(4000 + one)->isVisible(), one == turn.profession);
        }
        EXPECT_EQ(control(3154)->getPosition(), control(3150 + turn.profession)->getPosition());
    }
    EXPECT_NEAR(findControl(control(3103), 3)->getPosition().y, home.y, 10);
    EXPECT_EQ(control<CProgressTimer>(5001)->getPercentage(), 100);
    EXPECT_EQ(control<CProgressTimer>(5002)->getPercentage(), 40);
    ASSERT_TRUE(play("expect \"以杖引火\" 1\nexpect #3027 2\nkey back\nwait CLoginLayer 1"));
}

TEST_F(RoleCreation, BadNamesAndTheClosedProfessionSendNothing) {
    open();
    const std::pair<const char*, const char*> names[] = {
        {"", "请输入角色名称"},
        {"请输入角色名称", "请输入角色名称"},
        {"林 满", "角色名称不能包含下列字符\n`~!@#$%^&*()=+|\\;:'\"<>,.?/"},
        {"林\t", "不能包含"},
        {"/林", "不能包含"},
        {"林　满", "也不能包含空格"},
        {"林小满🐉", "表情或特殊符号"},
        {"林\u200b满", "表情或特殊符号"},
        {"我是管理员", "禁忌用词"},
    };
    for (auto [name, objection] : names) {
        field().setString(name);
        createButton().activate();
        EXPECT_TRUE(has(takeBox(), objection)) << name;
    }
    field().setString("林小满");
    choose(1);
    createButton().activate();
    EXPECT_TRUE(has(takeBox(), "该职业尚未开放"));
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(RoleCreation, ARefusalFreesTheButtonAndTheNextTryMakesTheHero) {
    open();
    choose(3);
    server.change([](localserver::World& world) {
        world.player.hero = localserver::newHero("Lin", *QXHeroUnit::FindProfession(1));
    });
    field().setString("苏听雨");
    createButton().activate();
    EXPECT_FALSE(createButton().isEnabled());
    EXPECT_EQ(takeRequests(), (Ids{kCreateHero.id, kLogAction.id}));
    EXPECT_TRUE(createButton().isEnabled());
    frame(0.02f, 3);
    EXPECT_TRUE(has(takeBox(), "你已经有角色了"));

    server.change([](localserver::World& world) { world.player.hero.reset(); });
    createButton().activate();
    ASSERT_TRUE(runUntil([] { return bool(app().mainScene); }));
    EXPECT_EQ(serverHero().name, "苏听雨");
    EXPECT_EQ(serverHero().profession, 3);
}

TEST_F(RoleCreation, WhoTurnsBackIsNotGreetedLikeAnOldFriend) {
    open();
    ASSERT_TRUE(play("key back\nexpect CLoginLayer\"恭候少侠\" 3\ngone \"欢迎你归来\""));
}

TEST_F(RoleCreation, WithoutAConnectionCreateOnlyConnects) {
    open();
    app().gameClient.Close();
    createButton().activate();
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    EXPECT_FALSE(sent(kCreateHero));
    EXPECT_TRUE(createButton().isEnabled());
}

TEST_F(RoleCreation, WhoGetsNoAnswerIsLedBackToTheLoginByTheNextTry) {
    open();
    server.misbehave({.ignore = {kCreateHero.id}});
    createButton().activate();
    ASSERT_TRUE(play("expect \"正在创建角色\" 1\ngone \"正在创建角色\" 11\ntap \"创建角色\" 1"));
    ASSERT_TRUE(play(R"(expect RoleCreationScene"连接已断开" 1
                        wait CLoginLayer 6)"));
}

TEST_F(RoleCreation, AConnectionThatWasLostBeforeItOpenedLeadsBackToTheLogin) {
    ASSERT_TRUE(connect());
    app().account = "lin";
    server.hangUp();
    ASSERT_TRUE(runUntil([] { return !app().gameClient.isConnected(); }));
    app().SwitchTo_RoleCreationScene();
    ASSERT_TRUE(play(R"(expect RoleCreationScene"连接已断开" 1
                        wait CLoginLayer 6)"));
}

TEST_F(RoleCreation, RandomNamesComeFromTheProfessionsList) {
    writeContent("db/name.xml",
                 "<names><first_name>林</first_name><last_name_male>甲  乙</last_name_male></names>");
    open();
    auto drawNames = [] {
        std::set<std::string> names;
        for (int draw = 0; draw < 100; ++draw) {
            control<engine::MenuItem>(3020)->activate();
            names.emplace(field().getString().view());
        }
        return names;
    };
    choose(2);
    EXPECT_EQ(drawNames(), (std::set<std::string>{"林", "林甲", "林乙"}));
    choose(3);
    EXPECT_EQ(drawNames(), std::set<std::string>{"林无名"});
}

TEST_F(RoleCreation, WithoutItsFilesTheRunningSceneStays) {
    writeContent("db/name.xml", "<names");
    app().SwitchTo_RoleCreationScene();
    frame();
    EXPECT_FALSE(running<RoleCreationScene>());
}

// ---- renaming

class Rename : public Entry {
protected:
    ~Rename() override { unsetenv("QUARRYMOOR_CLIPBOARD"); }

    static void paste(const std::string& text) {
        setenv("QUARRYMOOR_CLIPBOARD", text.c_str(), 1);
        ASSERT_TRUE(play("tap \"粘贴\" 1"));
    }
};

TEST_F(Rename, SendsACheckedNameWithTheCardsSlotAndCloses) {
    logInWith({{kIron, 1}, {kPotion, 1}, {kRenameCard, 1}});
    app().mainLayer->closeAllUI();
    ASSERT_TRUE(hero().Wallet_UseGoods(2, Backpack));
    ASSERT_TRUE(play("wait 0.4\ntap \"确认改名\""));
    EXPECT_TRUE(has(takeBox(), "请输入角色名称"));

    paste("比六个字更长的名字");
    paste("");
    ASSERT_TRUE(play("tap \"确认改名\"\ngone ChangeNameLayer 1"));
    const auto request = sent(kChangeName);
    ASSERT_TRUE(request);
    EXPECT_EQ(request->value, 2);
    EXPECT_EQ(request->text, "比六个字更长的名字");
}

TEST_F(Rename, ANameThatNoMessageCanHoldLeavesTheDialogOpen) {
    logIn();
    app().mainLayer->closeAllUI();
    openChangeNameLayer();
    pass(0.4f);
    paste(std::string(70000, 'x'));
    ASSERT_TRUE(play("tap \"确认改名\"\nwait 0.5\nexpect ChangeNameLayer"));
    EXPECT_FALSE(sent(kChangeName));
}

// ---- all of it can be read and reached on a large and a small screen, in both languages

class EntryLooks : public Looks<Entry> {
protected:
    static void look(const std::string& name, std::initializer_list<const char*> texts) {
        std::string script = shot(name, "1.6");
        for (const char* text : texts)
            script += "expect " + quoted(text) + "\n";
        EXPECT_TRUE(play(script));
    }
};

TEST_P(EntryLooks, EveryScreenIsReadable) {
    rememberServer();
    showLogin();
    find<CActivityOperationLayer>()->setVisible(true);
    look("login", {"进入游戏", "选择服务器", "退出游戏", "青石镇开门迎客", "山高水长，恭候少侠"});
    showServers();
    look("servers", {"上次登录", "维护"});
    app().SwitchTo_RoleCreationScene();
    look("role", {"创建角色", "操作难度", "力煞"});
    logIn();
    app().mainLayer->closeAllUI();
    openChangeNameLayer();
    look("rename", {"请输入角色名称", "粘贴", "最多6个字符，改名会用掉一张改名帖"});
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, EntryLooks, testing::Bool());

}  // namespace
