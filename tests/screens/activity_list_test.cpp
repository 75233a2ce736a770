// The list of the server's activities: what it offers right now, and pages that only it has.
#include <fstream>

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Dialog/activities/activity_list_layer.h"
#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/hero_buddies.h"
#include "Classes/unit/qx_buddyunit.h"
#include "engine/menu.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr char kHeader[] = "kind,title,icon,layout,files\n";
constexpr char kGifts[] = "3,Gifts,,ui/config/activity/ui_config_activity_level_gift.xml,\n";
constexpr char kFirstPay[] = "1,First,,ui/config/activity/ui_config_activity_firstpay.xml,\n";

class ActivityPages : public TownScreenTest {
protected:
    void serve(const std::string& name, const std::string& bytes) const {
        const auto path = home / "server" / name;
        std::filesystem::create_directories(path.parent_path());
        std::ofstream(path) << bytes;
    }
    void serveList(const std::string& lines) const { serve("db/csv/activity_list.csv", kHeader + lines); }
    void open(unsigned goldBought = 0) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 12;
            hero.stored(SingleValue_TotalGold) = goldBought;
        });
        reopen();
    }
    static void reopen() {
        hud().closeAllUI();
        frame(0.1f, 5);
        openActivityListDialog();
    }
    void settlePages() {
        quieten();
        frame(0.1f, 5);
    }
    static CActivityListLayer* dialog() { return find<CActivityListLayer>(); }
    static int countButtons() { return findControl<CommonGrid>(dialog(), 30003)->getUnitCount(); }
};

TEST_F(ActivityPages, ComeFromTheServerAndTheFirstOneOpens) {
    serveList(std::string(kGifts) + "4,Feast,ui/icon/tea.png,ui/feast.xml,feast.txt\n");
    serve("feast.txt", "ui/feast.xml\n");
    serve(
        "ui/feast.xml",
        R"(<page csize="0,0,1,1" position="5,5,0,0,0,0" touch="=child"><child common_type="button_main" position="5,5,0,0,0,0" str="Pay" callback="btnCharge"/>
                             </page>)");
    open();
    settlePages();
    EXPECT_EQ(countButtons(), 2);
    EXPECT_TRUE(find<CActivityLevelGiftLayer>(dialog()));
    ASSERT_TRUE(
        play("tap CActivityListLayer\"可领取\"\nexpect CChestsOpenLayer\"点击任意处继续\" 10\n"
             "tap 640,360\ngone CChestsOpenLayer 5\n"
             "expect CActivityListLayer\"已领取\" 5\nshot activity_gifts.png"));
    ASSERT_TRUE(play("tap CActivityListLayer\"Feast\"\nexpect CActivityListLayer\"Pay\" 5"));
    EXPECT_FALSE(find<CActivityLevelGiftLayer>(dialog()));
    ASSERT_TRUE(play("wait 0.3\nshot activity_feast.png\ntap CActivityListLayer\"Pay\"\nexpect CVIPLayer 2"));
}

TEST_F(ActivityPages, TheFirstPaymentIsOfferedOnce) {
    serveList(std::string(kFirstPay) + kGifts);
    open(60);
    settlePages();
    EXPECT_EQ(countButtons(), 1);
    EXPECT_TRUE(find<CActivityLevelGiftLayer>(dialog()));
}

TEST_F(ActivityPages, AFaultyListIsEmptyAndAMissingOneIsThatOfTheGame) {
    open();
    settlePages();
    EXPECT_EQ(countButtons(), 4);
    serveList(std::string(kGifts) + "4,short line\n");
    reopen();
    settlePages();
    EXPECT_EQ(countButtons(), 0);
}

TEST_F(ActivityPages, TheGamesOwnListOpensWithoutAConnection) {
    open();
    hud().closeAllUI();
    app().gameClient.Close();
    reopen();
    EXPECT_EQ(countButtons(), 4);
}

TEST_F(ActivityPages, ALayoutWithoutItsListShowsNothing) {
    open();
    hud().closeAllUI();
    writeContent("ui/config/activity/ui_config_activity_list.xml", "<dialog common_type=\"dialog\"/>");
    app().PurgeCachedData();
    reopen();
    settlePages();
    EXPECT_TRUE(dialog());
}

// The dialog can be closed while the server is silent, and an answer that comes too late meets nobody.
TEST_F(ActivityPages, AWaitLocksNothing) {
    open();
    settlePages();
    server.misbehave({.ignore = {kDownloadFile.id}});
    reopen();
    ASSERT_TRUE(play("expect \"正在加载中\" 2\nkey back\ngone CActivityListLayer 2"));
    openActivityListDialog();
    hud().closeAllUI();
    settlePages();
    EXPECT_FALSE(dialog());
}

// ---- Buddies to be won

class BuddyPages : public TownScreenTest {
protected:
    using Missions = std::vector<uint32_t>;

    void open(unsigned goldBought, const Missions& completed, const char* page,
              const std::vector<localserver::Buddy>& buddies = {{1}}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 40;
            hero.stored(SingleValue_TotalGold) = goldBought;
            hero.progress.completed = completed;
            hero.companions.buddies = buddies;
        });
        openActivityListDialog();
        ASSERT_TRUE(play("tap CActivityListLayer" + quoted(page) + " 5\nwait 0.5"));
    }
    static std::vector<unsigned> buddies() {
        std::vector<unsigned> ids;
        for (const auto& buddy : hero().buddies->hired)
            ids.push_back(buddy->record->ID);
        return ids;
    }
};

TEST_F(BuddyPages, OneComesToVips) {
    open(0, {}, "贵宾侠友");
    EXPECT_TRUE(play("expect \"未开启\"\nshot buddy_closed.png"));
    logOut();
    open(1000, {}, "贵宾侠友");
    ASSERT_TRUE(play("expect \"柳墨\"\nshot buddy_open.png\ntap \"招募鬼仆\""));
    EXPECT_EQ(takeToast(), "招募鬼仆柳墨");
    ASSERT_TRUE(play("expect \"已招募\" 2"));
    EXPECT_EQ(buddies(), (std::vector{1u, 2u}));
    logOut();
    logIn();
    EXPECT_EQ(buddies(), (std::vector{1u, 2u}));
}

// Neither his VIP level nor missions are asked for again.
TEST_F(BuddyPages, WhoWasDismissedComesBackAsHeWas) {
    open(1000, {}, "捕头燕七", {{1}, {.id = 3, .level = 17, .dismissed = true}});
    ASSERT_TRUE(play("shot buddy_dismissed.png\ntap \"召回鬼仆\"\nexpect \"已招募\" 2"));
    EXPECT_EQ(buddies(), (std::vector{1u, 3u}));
    logOut();
    logIn();
    EXPECT_EQ(buddies(), (std::vector{1u, 3u}));
    EXPECT_EQ(hero().buddies->hired.back()->role->level, 17u);
}

TEST_F(BuddyPages, AnotherAsksForThreeMissionsFirst) {
    open(0, {1, 2, 3}, "捕头燕七");
    EXPECT_TRUE(hero().missionSubject->LookforMission(102)) << "he holds it from now on";
    EXPECT_TRUE(play("expect \"竹林采药\" 5\nexpect \"试甲\"\ngone \"踏平黑风寨\"\nshot buddy_missions.png"));
    change([](ServerHero& hero) { hero.progress.missions[102] = 2; });
    hero().missionSubject->ChangeRecode(hero().missionSubject->LookforMission(102).get(), 2);
    ASSERT_TRUE(play("wait 0.5\ntap CActivityTaskBagPageScrollUnit#310\nexpect \"踏平黑风寨\" 3"));
    EXPECT_TRUE(play("wait 1\nshot buddy_last_mission.png"));
    change([](ServerHero& hero) { hero.progress.missions[4] = 1; });
    hero().missionSubject->ChangeRecode(hero().missionSubject->LookforMission(4).get(), 1);
    ASSERT_TRUE(play("wait 0.5\ntap CActivityTaskBagPageScrollUnit#410\nexpect \"招募鬼仆\" 3"));
    takeToast();
    ASSERT_TRUE(play("wait 1\nshot buddy_won.png\ntap \"招募鬼仆\"\nexpect \"已招募\" 2"));
    EXPECT_EQ(buddies(), (std::vector{1u, 3u}));
}

using SmallEnglishBuddyPages = SmallEnglish<BuddyPages>;

TEST_F(SmallEnglishBuddyPages, CanBeRead) {
    open(1000, {1, 2, 3}, "贵宾侠友");
    EXPECT_TRUE(play("expect " + quoted("招募鬼仆") + "\nshot buddy_en.png\ntap " + quoted("捕头燕七") +
                     "\nwait 3\nshot buddy_missions_en.png\nexpect " + quoted("试甲")));
}

using SmallEnglishActivityPages = SmallEnglish<ActivityPages>;

TEST_F(SmallEnglishActivityPages, CanBeRead) {
    open();
    settlePages();
    ASSERT_TRUE(play("wait 0.5\nshot activity_pages_en.png"));
    for (const char* text : {"活动", "首次充值，好礼相送", "去看看"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
}

}  // namespace
