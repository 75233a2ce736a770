// From the launch to the exit: configuration, profile, screen and frame interval.
#include "Classes/UI/Controller/controls/CMenuFrame.h"
#include "Classes/UI/Dialog/update/DownloadScene.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/map/unit_move.h"
#include "engine/files.h"
#include "engine/platform.h"
#include "foundation/chosen_language.h"
#include "foundation/translate.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;
using engine::director;
using engine::Rect;

namespace {

struct LaunchTest : GameStartTest {
    ~LaunchTest() override {
        unsetenv("QUARRYMOOR_BATTERY");
        unsetenv("QUARRYMOOR_NET");
    }
    static std::string config(const char* key) { return app().configDoc.FindAttribValueEx(key).c_str(); }
    // Where layouts find it.
    static Rect root(size_t index) {
        return {app().uiRoots[index]->toWorld({}), app().uiRoots[index]->getContentSize()};
    }
};

TEST_F(LaunchTest, TheSampleContentLeadsToTheUpdateScreen) {
    ASSERT_TRUE(launch());
    frame(0);
    EXPECT_TRUE(running<CDownloadScene>());
    EXPECT_TRUE(engine::input().getDispatcher());
    EXPECT_EQ(app().channel, "desktop");
    EXPECT_TRUE(app().canPlayMusic);
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), 0.1);
}

TEST_F(LaunchTest, APatchThatSpoiltTheConfigurationDoesNotKeepTheGameFromStarting) {
    writeContent("config/qm_client.xml", "<client><svrlist_net");
    ASSERT_TRUE(launch());
    EXPECT_EQ(config("svrlist_net/address"), "127.0.0.1");
}

TEST_F(LaunchTest, WithoutItsConfigurationTheGameDoesNotStartAndSavesNothing) {
    contentFolder = home / "assets";
    writeContent("config/qm_client.xml", "<client><svrlist_net");
    writeHome("qm_profile.xml", R"(<profile><set_up music="0"/></profile>)");
    EXPECT_FALSE(launch());
    frame();
    EXPECT_FALSE(director().getRunningScene());
    quit();
    EXPECT_EQ(readHome("qm_profile.xml"), R"(<profile><set_up music="0"/></profile>)");
    EXPECT_EQ(takeJavaCalls(), "");
}

TEST_F(LaunchTest, LaterLayersOfTheConfigurationHideEarlierOnes) {
    writeContent("config/qm_client.xml", R"(<c language="en"><a v="base"/><b v="base" w="base"/><c v="base"/>
                                            <d v="base"/><UnitMove Speed_LiSha="1" Speed_MingYan="3"/></c>)");
    writeContent("config/qm_client_vq.xml", R"(<c><b v="platform"/><c v="platform"/><d v="platform"/></c>)");
    writeHome("config/qm_client.xml", R"(<c language="chs"><c v="update"/><d v="update"/></c>)");
    writeContent("config/qm_client_game.xml", R"(<c><d v="game"/></c>)");
    ASSERT_TRUE(launch());
    EXPECT_EQ(config("a/v") + ' ' + config("b/v") + ' ' + config("c/v") + ' ' + config("d/v"),
              "base platform update game");
    EXPECT_EQ(config("b/w"), "") << "an element is replaced whole";
    EXPECT_EQ(UnitMove::sn_Speed, (std::array{450, 1, 0, 3}));

    app().languageThread.Join();
    EXPECT_STREQ(translate("登 录"), "Log in") << "the language is the base's";
    quit();
    EXPECT_STREQ(translate("登 录"), "登 录");

    setenv(kLanguageVariable, "chs", true);
    ASSERT_TRUE(launch());
    unsetenv(kLanguageVariable);
    app().languageThread.Join();
    EXPECT_STREQ(translate("登 录"), "登 录") << "whoever starts the game has chosen";
}

TEST_F(LaunchTest, ADamagedOverlayOrProfileCountsForNothing) {
    writeContent("config/qm_client_game.xml", R"(<c><UnitMove Speed_LiSha="1"/><cut)");
    writeHome("qm_profile.xml", R"(<profile><set_up music="0" low_energy="1"/><cut)");
    ASSERT_TRUE(launch());
    EXPECT_EQ(UnitMove::sn_Speed[1], 450);
    EXPECT_TRUE(app().canPlayMusic);
    EXPECT_FALSE(app().lowEnergyMode);
}

TEST_F(LaunchTest, TheChannelIsReadAnewAfterAnUpdate) {
    writeContent("config/qm_channel.xml", R"(<c><channel_net name="OLD"/></c>)");
    ASSERT_TRUE(launch());
    EXPECT_EQ(app().channel, "old");
    writeContent("config/qm_channel.xml", R"(<c><channel_net name="NEW"/></c>)");
    EXPECT_TRUE(app().initializeChannel());
    EXPECT_EQ(app().channel, "NEW");
    writeContent("config/qm_channel.xml", "<c");
    EXPECT_FALSE(app().initializeChannel());
    EXPECT_EQ(app().channel, "NEW");
}

TEST_F(LaunchTest, TheProfileCarriesTheChoicesToTheNextStartButNoAccount) {
    writeHome("qm_profile.xml", R"(<old><account name="lin"/><Affirm><DigHole Value="1"/></Affirm></old>)");
    ASSERT_TRUE(launch());
    app().lastServer = {"青石 & 1", "host", 8000};
    app().set_CanPlayMusic(false);
    app().set_LowEnergyModel(true);
    app().clearAccountInfo();
    app().account = app().password = "secret";
    app().onEnterBackground();  // where a phone may kill it
    const std::string saved = readHome("qm_profile.xml");
    quit();
    EXPECT_NE(saved.find("<profile"), saved.npos);
    EXPECT_EQ(saved.find("account"), saved.npos);
    EXPECT_EQ(saved.find("secret"), saved.npos);

    ASSERT_TRUE(launch());
    EXPECT_EQ(app().lastServer.name, "青石 & 1");
    EXPECT_EQ(app().lastServer.host, "host");
    EXPECT_EQ(app().lastServer.port, 8000);
    EXPECT_FALSE(app().canPlayMusic);
    EXPECT_FALSE(app().canPlaySound);
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), 0.05);
    EXPECT_EQ(app().profileDoc.FindAttribValueEx("Affirm/DigHole/Value"), "1");
}

TEST_F(LaunchTest, ScreensOfAnyShapeGetAPolicyAndFramesInsideWhatIsVisible) {
    using enum engine::ResolutionPolicy;
    const struct {
        int width, height;
        engine::ResolutionPolicy policy;
        Rect visible, bottomLeft, centre, topRight;
    } cases[] = {
        {1920, 1080, fill, {0, 0, 1280, 720}, {0, 0, 1152, 720}, {64, 0, 1152, 720}, {128, 0, 1152, 720}},
        {1024, 768, showAll, {0, 0, 1280, 720}, {0, 0, 1152, 720}, {64, 0, 1152, 720}, {128, 0, 1152, 720}},
        {2340, 1080, showAll, {0, 0, 1280, 720}, {0, 0, 1152, 720}, {64, 0, 1152, 720}, {128, 0, 1152, 720}},
        {1152, 720, fill, {64, 0, 1152, 720}, {64, 0, 1152, 720}, {64, 0, 1152, 720}, {64, 0, 1152, 720}},
        {1080,
         720,
         fill,
         {100, 0, 1080, 720},
         {100, 0, 1080, 675},
         {100, 22.5, 1080, 675},
         {100, 45, 1080, 675}},
        {1280, 640, fill, {0, 40, 1280, 640}, {0, 40, 1024, 640}, {128, 40, 1024, 640}, {256, 40, 1024, 640}},
    };
    for (const auto& screen : cases) {
        SCOPED_TRACE(testing::Message() << screen.width << " x " << screen.height);
        ASSERT_TRUE(launch(screen.width, screen.height));
        EXPECT_EQ(app().resolutionPolicy, screen.policy);
        EXPECT_EQ(root(0), screen.visible);
        EXPECT_EQ(root(1), screen.bottomLeft);
        EXPECT_EQ(root(5), screen.centre);
        EXPECT_EQ(root(9), screen.topRight);
        EXPECT_EQ(root(3).origin(), engine::Point(screen.topRight.x, screen.bottomLeft.y));
        quit();
    }
}

TEST_F(LaunchTest, TheStartIsReportedOnceAsSoonAsThereIsANetwork) {
    writeContent("config/qm_client_game.xml", R"(<c><NotifyRunMe Url="http://127.0.0.1/ran"/></c>)");
    setenv("QUARRYMOOR_NET", "0", 1);
    ASSERT_TRUE(launch());
    EXPECT_EQ(takeJavaCalls(), "");
    setenv("QUARRYMOOR_NET", "2", 1);
    app().PostRunMeNotify();
    app().PostRunMeNotify();
    EXPECT_EQ(takeJavaCalls(),
              ("NotifyRunMe(http://127.0.0.1/ran, " + engine::getDeviceDescript() + ", vq)\n").c_str());
}

// Were the loader left behind, it would find no content any more.
TEST_F(LaunchTest, TheExitWaitsForTheLoaderOfTheTables) {
    ASSERT_TRUE(launch());
    takeJavaCalls();
    app().initializeGlobalAtt();
    app().initializeGlobalAtt();
    director().end();
    EXPECT_FALSE(engine::files().getCache());
    EXPECT_EQ(takeJavaCalls(), "LogoutGame(1)\n");
    engine::files().setAssetsFolder(home.c_str());
    EXPECT_GT(theAtt.table<ItemAttribute>().size(), 0u);
}

struct FrameIntervalTest : GameTest {
    ~FrameIntervalTest() override { unsetenv("QUARRYMOOR_BATTERY"); }
    static double afterTheNextCheck(const char* battery) {
        setenv("QUARRYMOOR_BATTERY", battery, 1);
        frame(0.5f, 4);
        return director().getFrameInterval();
    }
};

TEST_F(FrameIntervalTest, OnlyABatteryIsSpared) {
    EXPECT_DOUBLE_EQ(afterTheNextCheck("3"), 1.0 / 30);
    app().set_LowEnergyModel(true);
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), 1.0 / 30) << "not at once";
    EXPECT_DOUBLE_EQ(afterTheNextCheck("3"), 0.05);
    EXPECT_DOUBLE_EQ(afterTheNextCheck("2"), 1.0 / 30) << "charging";
    EXPECT_DOUBLE_EQ(afterTheNextCheck("4"), 0.05);
    EXPECT_DOUBLE_EQ(afterTheNextCheck("5"), 1.0 / 30) << "full";

    app().frameIntervalHeld = true;
    director().setFrameInterval(0.1);
    EXPECT_DOUBLE_EQ(afterTheNextCheck("3"), 0.1);
}

}  // namespace
