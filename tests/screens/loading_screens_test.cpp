// The screens that ask the player to wait: the update, the download of a pack, and the loading overlay.
#include <set>

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/loading/DownloadAssembleLayer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/update/DownloadLayer.h"
#include "Classes/UI/Dialog/update/DownloadScene.h"
#include "Classes/files/qx_assemble.h"
#include "engine/label.h"
#include "engine/texture_cache.h"
#include "foundation/translate.h"
#include "tests/files/packs.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/play.h"
#include "tests/ui/looks_test.h"

using namespace Tarnhold;
using engine::director;

namespace {

std::string textOf(engine::Node* screen, int tag) {
    return findControl<engine::Texted>(screen, tag)->getString().c_str();
}

float percentOf(engine::Node* screen, int tag) {
    return findControl<CProgressTimer>(screen, tag)->getPercentage();
}

// ---- The update screen

struct UpdateScreen : GameStartTest {
    ~UpdateScreen() override {
        unsetenv("QUARRYMOOR_NET");
        unsetenv("QUARRYMOOR_PACKAGE");
    }

    static void setNetwork(const char* state) { setenv("QUARRYMOOR_NET", state, 1); }
    void start(std::vector<HttpServer::Pieces> answers, const std::string& attributes = "", int width = 1280,
               int height = 720) {
        web.emplace(std::move(answers));
        writeHome("config/qm_client.xml", "<c/>");
        writeContent("config/qm_client.xml",
                     "<c " + attributes + "><Download Url='" + web->url("/") + "'/></c>");
        ASSERT_TRUE(launch(width, height));
    }
    static bool shows(const char* text) { return textsIn().find(text) != std::string::npos; }
    static bool comesToShow(const char* text) {
        return runUntil([text] { return shows(text); });
    }
    static bool comesToLogin() {
        return runUntil([] { return running<LoginScene>() != nullptr; });
    }
    static bool tap(const std::string& button) { return play("wait 0.3\ntap MessageLayer\"" + button + '"'); }

    std::optional<HttpServer> web;
    const HttpServer::Pieces offer = whole("<v><e Ver='1' File='p.zip'/></v>"), nothing = whole("<v/>");
    const std::string patch = packWith("map");
};

TEST_F(UpdateScreen, WithNothingOnOfferTheLoginFollowsWithoutAnyWait) {
    writeHome("config/qm_assemble.xml", "<a><ver max='99999'><lvl name='far.zip'/></ver></a>");
    ASSERT_TRUE(launch());
    writeHome("temporary/left over", "x");
    writeHome("temporary/far.zip", "half of a resource pack");
    ASSERT_TRUE(comesToLogin());
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), GameApp::kFrameInterval);
    EXPECT_EQ(readHome("temporary/left over"), "");
    EXPECT_EQ(readHome("temporary/far.zip"), "half of a resource pack");
}

TEST_F(UpdateScreen, SplashPicturesTakeTwoSecondsEach) {
    writeContent("ui/config/ui_config_download.xml",
                 R"(<s><child ctype="node" t="91008" visible="0"/><child ctype="node" t="91009"/></s>)");
    start({{}});
    const auto stateAfter = [](int tenths) {
        frame(0.1f, tenths);
        auto* screen = find<CDownloadLayer>();
        return std::tuple(screen->find(91008)->isVisible(), screen->find(91009)->isVisible(),
                          app().frameIntervalHeld);
    };
    EXPECT_EQ(stateAfter(19), std::tuple(true, true, false));
    EXPECT_EQ(stateAfter(20), std::tuple(false, true, false));
    EXPECT_EQ(stateAfter(4), std::tuple(false, false, true));
}

TEST_F(UpdateScreen, WithoutANetworkItAsksUntilThereIsOne) {
    setNetwork("0");
    start({nothing});
    ASSERT_TRUE(comesToShow("没有检测到网络连接"));
    EXPECT_EQ(textOf(find<CDownloadLayer>(), CDownloadLayer::kTextTag), "没有网络");
    ASSERT_TRUE(tap("设置网络"));
    setNetwork("1");
    ASSERT_TRUE(tap("设置网络"));
    EXPECT_TRUE(comesToLogin());
}

TEST_F(UpdateScreen, MobileDataIsUsedOnlyWithThePlayersOrTheConfigurationsConsent) {
    setNetwork("2");
    start({offer, whole(patch)});
    ASSERT_TRUE(comesToShow("手机没有连接到WIFI") && play("wait 0.3"));
    find<MessageLayer>()->onCloseMessageBox(MessageLayer::kButton2);
    EXPECT_TRUE(director().isEndRequested());
    EXPECT_EQ(web->requests().size(), 1u);
    quit();

    start({offer, whole(patch), offer}, "no_wifi_tip='1'");
    ASSERT_TRUE(comesToLogin());
    EXPECT_EQ(read("map"), noise(20000));
}

TEST_F(UpdateScreen, TheBackKeyEndsTheGameAndKeepsWhatHasArrived) {
    start({offer, inHalves(patch)}, "language='en'", 800, 480);
    ASSERT_TRUE(comesToShow("(50%)"));
    EXPECT_EQ(percentOf(find<CDownloadLayer>(), CDownloadLayer::kBarTag), 50);
    ASSERT_TRUE(play("expect \"Version 1.0.6\"\nshot update_small.png\nkey back") && tap("Cancel"));
    EXPECT_FALSE(director().isEndRequested());
    ASSERT_TRUE(play("key back"));
    find<MessageLayer>()->onCloseMessageBox(MessageLayer::kButton1);
    EXPECT_TRUE(director().isEndRequested());
    quit();
    EXPECT_EQ(readHome("temporary/p.zip"), patch.substr(0, patch.size() / 2));
    EXPECT_NE(readHome("temporary/downloading.xml").find(std::to_string(patch.size())), std::string::npos);
}

TEST_F(UpdateScreen, APatchedConfigurationStartsTheUpdateOverAtItsOwnServer) {
    HttpServer second({whole("<v ActivityVersion='news.xml'/>"), whole("<page/>")});
    const std::string config = "<c><Download Url='" + second.url("/") + "'/></c>";
    start({offer, whole(zipped({{"config/qm_client.xml", config}})), offer});
    ASSERT_TRUE(comesToLogin());
    EXPECT_EQ(second.requests().size(), 2u);
    EXPECT_STREQ(app().activityPanelFile, "news.xml");
}

TEST_F(UpdateScreen, TheFirstStartOfANewVersionReadsItsOwnConfiguration) {
    writePack(home / "game.apk", {{"AndroidManifest.xml", ""}, {"assets/config/qm_client.xml", "<c/>"}});
    for (const fs::path& package : {fs::path(), home / "game.apk"}) {
        setenv("QUARRYMOOR_PACKAGE", package.c_str(), 1);
        fs::remove_all(home / "download");
        writeContent("version.xml", "<version><List Ver='1' File='old.zip'/></version>");
        writeContent("config/qm_client.xml", "<c old='1'/>");
        HttpServer servers({nothing});
        writeHome("config/qm_client.xml", "<c><Download Url='" + servers.url("/") + "'/></c>");
        ASSERT_TRUE(launch());
        ASSERT_STREQ(app().configDoc.FindAttribValue("old"), "1");
        EXPECT_TRUE(comesToLogin());
        EXPECT_STREQ(app().configDoc.FindAttribValue("old"), "") << package;
        quit();
    }
}

TEST_F(UpdateScreen, WhatAPatchHasBroughtCountsAtOnceAlsoWhenTheNextStepFailsFirst) {
    HttpServer second({nothing});
    const std::string config = "<c language='test'><Download Url='" + second.url("/") + "'/></c>";
    const std::string cross = read((contentFolder / "ui/parts/close.png").c_str());
    const Contents brought = {{"config/qm_client.xml", config},
                              {"language/test/list.xml", "<l><f>words</f></l>"},
                              {"language/test/words", ":进入游戏\n>Go in"},
                              {"ui/parts/dot.png", cross}};
    start({offer, whole(zipped(brought)), whole("<v")});
    const auto widthOf = [](const char* file) { return engine::textures().load(file)->getWidth(); };
    ASSERT_NE(widthOf("ui/parts/dot.png"), widthOf("ui/parts/close.png"));
    ASSERT_TRUE(comesToShow("读取更新记录信息失败") && tap("重  试"));
    ASSERT_TRUE(comesToLogin());
    EXPECT_EQ(second.requests().size(), 1u);
    EXPECT_EQ(widthOf("ui/parts/dot.png"), widthOf("ui/parts/close.png"));
    EXPECT_STREQ(translate("进入游戏"), "Go in");
}

TEST_F(UpdateScreen, WhatAnUpdateHasSpoiltOfItTheNextOneCanMend) {
    setNetwork("2");
    const char* unknown = "<s><child ctype='unknown'/></s>";
    const std::pair<std::string, const char*> cases[] = {
        {"download", "<cut"}, {"download", unknown}, {"common", "<s/>"},
        {"common", unknown},  {"message", "<s/>"},
    };
    for (const auto& [name, spoilt] : cases) {
        SCOPED_TRACE(name + spoilt);
        const std::string file = "ui/config/ui_config_" + name + ".xml";
        writeContent(file, spoilt);
        start({offer, whole(zipped({{file, read((contentFolder / file).c_str())}})), offer});
        EXPECT_TRUE(comesToShow("手机没有连接到WIFI") && tap("继  续") && comesToLogin());
        quit();
        fs::remove_all(home / "download");
        fs::remove_all(home / "temporary");
    }
}

TEST_F(UpdateScreen, ANewerClientComesFromTheMarketOrByHand) {
    start({whole("<v><e ClientVersion='10007' MarketUrl='market://q'/></v>")});
    ASSERT_TRUE(comesToShow("现在去更新吗"));
    takeJavaCalls();
    find<MessageLayer>()->onCloseMessageBox(MessageLayer::kButton1);
    EXPECT_EQ(takeJavaCalls(), "UpdateAppInMarket(market://q)\n");
    EXPECT_TRUE(comesToShow("现在去更新吗"));
    quit();

    start({whole("<v><e ClientVersion='10007' ClientUrl='a/..'/></v>")});
    ASSERT_TRUE(comesToShow("手工更新"));
    find<MessageLayer>()->backKeyPressed();
    EXPECT_TRUE(director().isEndRequested());
}

TEST_F(UpdateScreen, ADownloadedClientInstallsItselfWhenThePlayerLooksAway) {
    start({whole("<v><e ClientVersion='10007' ClientUrl='q.apk'/></v>"), whole(zipped({{"assets/a", ""}}))});
    ASSERT_TRUE(comesToShow("安装新版本吗"));
    frame(1, 9);
    EXPECT_FALSE(shows("即将安装"));
    frame(1, 2);
    EXPECT_TRUE(shows((home / "q.apk").c_str()));
    takeJavaCalls();
    frame(1, 31);
    EXPECT_EQ(takeJavaCalls(), "InstallPackage(" + (home / "q.apk").string() + ")\n");
    EXPECT_TRUE(running<CDownloadScene>() && !find<MessageLayer>() && !director().isEndRequested());
}

// ---- The download of a pack

struct PackDialog : GameTest {
    DownloadAssembleLayer* open() {
        DownloadAssembleLayer* dialog = app().createDownloadAssembleLayer();
        if (dialog) dialog->done = [this](const XString& text, bool ok) { told += text + (ok ? "+" : "-"); };
        return dialog;
    }
    void setTips(const std::string& tips) {
        writeContent("db/tips.xml", tips);
        app().uncacheFile("db/tips.xml");
    }

    XString told;
};

TEST_F(PackDialog, FollowsTheDownloadAndTakesItsQuestionAlongWhenItEnds) {
    auto* dialog = open();
    engine::Node* marker = dialog->find(DownloadAssembleLayer::kMarkerTag);
    const float start = marker->getPosition().x;
    dialog->onDownloadAssembleProgress(25, 100, "under way");
    dialog->onDownloadAssembleProgress(0, 100, "");
    EXPECT_EQ(textOf(dialog, DownloadAssembleLayer::kTextTag), "under way");
    EXPECT_FLOAT_EQ(marker->getPosition().x - start,
                    dialog->find(DownloadAssembleLayer::kBarTag)->getContentSize().width / 4);
    dialog->onDownloadAssembleProgress(0, -2004, "trouble");
    ASSERT_TRUE(play("expect \"trouble\" 1\nwait 0.3\ntap 944,494\nexpect \"取消下载更新包\" 1"));

    dialog->onDownloadAssembleProgress(100, 100, "here");
    EXPECT_STREQ(told, "here+");
    EXPECT_EQ(textsIn(), "");
}

TEST_F(PackDialog, TellsOfTheFirstFailureOnlyAndOnlyWhenThePlayerHasReadIt) {
    auto* dialog = open();
    dialog->onDownloadAssembleProgress(0, AssembleManager::kFailed, "first");
    dialog->onDownloadAssembleProgress(0, AssembleManager::kFailed, "second");
    dialog->onDownloadAssembleProgress(1, 1, "late");
    EXPECT_STREQ(told, "");
    ASSERT_TRUE(play("wait 0.3\ntap \"确定\""));
    EXPECT_STREQ(told, "first-");
    EXPECT_EQ(textsIn(), "");
}

TEST_F(PackDialog, TipsTakeTurnsAndNeitherScreenExistsWithoutThem) {
    setTips("<tips><!-- no tip --><a txt='LL@one'/><b txt='two'/></tips>");
    auto* dialog = open();
    std::set<std::string> seen;
    for (int turn = 0; turn < 40; ++turn, frame(5))
        seen.insert(textOf(dialog, DownloadAssembleLayer::kTipTag));
    EXPECT_EQ(seen, (std::set<std::string>{"one", "two"}));

    setTips("<tips/>");
    EXPECT_TRUE(open());
    setTips("<tips");
    EXPECT_FALSE(open() || LoadingLayer::create() || app().frameIntervalHeld);
}

using PackDialogInTown = LeadHeroTest;

TEST_F(PackDialogInTown, TheGuideMakesWayForIt) {
    logIn();
    ASSERT_TRUE(play("wait \"点这里寻路\" 5"));
    ASSERT_TRUE(app().createDownloadAssembleLayer());
    EXPECT_TRUE(play("wait 2\ngone \"点这里寻路\"\ntap 944,494\nexpect \"取消下载更新包\" 1"));
}

// ---- The loading overlay

struct LoadingOverlay : GameTest {
    LoadingOverlay() { LoadingLayer::m_bFirst = false; }

    static std::pair<std::string, bool> lookOf(LoadingLayer* overlay) {
        const bool first = overlay->find(LoadingLayer::kFirstBackgroundTag)->isVisible();
        EXPECT_NE(first, overlay->find(LoadingLayer::kSecondBackgroundTag)->isVisible());
        return {textOf(overlay, LoadingLayer::kTextTag), first};
    }
};

TEST_F(LoadingOverlay, GreetsOnceThenVariesAndRepeatsItselfWhenTold) {
    EXPECT_EQ(lookOf(LoadingLayer::create()).first, "正在收拾行囊……");
    std::set<std::pair<std::string, bool>> looks;
    for (int round = 0; round < 60; ++round) {
        const auto look = lookOf(LoadingLayer::create());
        EXPECT_NE(look.first, "正在收拾行囊……");
        looks.insert(look);

        LoadingLayer::m_bRand = false;
        LoadingLayer* again = LoadingLayer::createAlways(nullptr, 0);
        frame();
        EXPECT_EQ(lookOf(again), look);
        EXPECT_EQ(percentOf(again, LoadingLayer::kBarTag), 100);
    }
    EXPECT_GT(looks.size(), 3u);
}

TEST_F(LoadingOverlay, LooksGoodInTheMorningAndAtTheLake) {
    for (const bool morning : {false, true}) {
        while (lookOf(LoadingLayer::createAlways(nullptr, 0)).second == morning) {
        }
        ASSERT_TRUE(
            play(std::string("expect \"正在\"\nshot loading_") + (morning ? "morning.png" : "lake.png")));
    }
}

TEST_F(LoadingOverlay, OnlyTheLastOneFinishesAndItsSubscriberMayMakeTheNext) {
    std::string events;
    int loaded = 0, all = 0;
    LoadingLayer::create()->m_finishEvent += [&](int&, int&) { return events += "replaced ", true; };
    LoadingLayer* overlay = LoadingLayer::create();
    overlay->m_progressPoll = [&](int& done, int& total) { return done = loaded, total = all, loaded == 4; };
    overlay->m_finishEvent += [&](int& done, int&) {
        events += std::to_string(done) + (find<LoadingLayer>() ? " covered " : " free ");
        LoadingLayer::create()->m_finishEvent += [&](int&, int&) { return events += "next", true; };
        return true;
    };
    frame(1, 3);
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), 0.1);
    EXPECT_EQ(percentOf(overlay, LoadingLayer::kBarTag), 0);
    loaded = 3, all = 4;
    frame();
    EXPECT_EQ(percentOf(overlay, LoadingLayer::kBarTag), 75);
    loaded = 4;
    ASSERT_TRUE(runUntil([] { return !find<LoadingLayer>(); }));
    EXPECT_EQ(events, "4 free next");
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), GameApp::kFrameInterval);
}

// ---- In English on a small screen

using WaitingLooks = SmallEnglish<GameTest>;

TEST_F(WaitingLooks, ThePackDialogAsksAtTheBackKeyAndTheOverlayGreets) {
    app().createDownloadAssembleLayer()->onDownloadAssembleProgress(99, 100, "dusk.zip(99%)");
    ASSERT_TRUE(
        play("wait 0.5\nshot pack_small.png\nkey back\nwait 0.3\nshot pack_cancel_small.png\n"
             "tap MessageLayer\"Cancel\"\nexpect \"dusk.zip\""));
    LoadingLayer::m_bFirst = false;
    LoadingLayer::create()->m_progressPoll = [](int& done, int&) { return done = 99, false; };
    ASSERT_TRUE(play("wait 0.3\nexpect LoadingLayer\"Packing\"\nshot loading_small.png"));
}

}  // namespace
