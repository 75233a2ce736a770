// The dialogs of the activities, gifts and offers.
#include <fstream>

#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hero/level_up_info_layer.h"
#include "Classes/netpkt/packets_generic.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class LevelGifts : public TownScreenTest {
protected:
    void open(int level = 12, int taken = 0) {
        logInUndisturbed([=](ServerHero& hero) {
            hero.level = level;
            hero.stored(SingleValue_LevelAward) = taken;
        });
        openLevelUpgradeGiftDialog();
        quieten();
        ASSERT_TRUE(play("wait 0.5"));
    }
};

TEST_F(LevelGifts, EachIsClaimedOnceFromItsLevelOn) {
    open();
    EXPECT_TRUE(
        play("expect LevelUpgradeGiftUnit#0\"可领取\"\nexpect LevelUpgradeGiftUnit#1\"可领取\"\n"
             "expect LevelUpgradeGiftUnit#2\"未开启\"\nshot level_gifts.png"));
    EXPECT_TRUE(
        play("tap LevelUpgradeGiftUnit#0\"可领取\"\nwait CChestsOpenLayer 10\n"
             "wait 0.6\ngone \"铜币+\"\nexpect CChestsOpenLayer\"点击任意处继续\" 10\n"
             "tap 640,360\ngone CChestsOpenLayer 5\nexpect \"铜币+\" 3\nexpect "
             "LevelUpgradeGiftUnit#0\"已领取\" 5\n"
             "shot level_gift_claimed.png"));
    EXPECT_TRUE(shows(find<LevelUpgradeGiftUnit>(), 402));
    EXPECT_TRUE(play("expect LevelUpgradeGiftUnit#1\"可领取\""));
}

TEST_F(LevelGifts, TheNextOneIsInSight) {
    open(30, 0b1111);
    EXPECT_TRUE(play("expect LevelUpgradeGiftUnit#4\"可领取\""));
}

// ---- A new level

class NewLevel : public TownScreenTest {
protected:
    // The server tells of a level while the hero stands in town.
    void reach(int level) {
        logIn([&](ServerHero& hero) { hero.level = level - 1; });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        quieten();
        receive(NetPacket_IntInt(115, 0, level));
        ASSERT_TRUE(play("wait CLevelUpInfoLayer 10\nwait 1.6"));
    }
};

TEST_F(NewLevel, ShowsTheHigherFiguresTheSkillAndTheGift) {
    reach(10);
    ASSERT_TRUE(play("shot level_10.png\nexpect \"10级\"\nexpect \"可领等级礼包\""));
    EXPECT_TRUE(play("tap \"领取\"\nexpect CLevelUpGiftLayer\"10级\" 2\ngone CLevelUpInfoLayer"));
}

TEST_F(NewLevel, ComesInSteps) {
    constexpr int kTitle = 33001, kLevel = 34002, kHalo = 34003, kClose = 34005, kFigures = 34009,
                  kSkill = 34019, kGift = 34029, kItems = 34031, kClaim = 34032, kOk = 107;
    const Tags parts = {kFigures, kSkill, kHalo, kGift, kItems, kClose, kClaim, kLevel, kOk};
    reach(10);
    auto* dialog = find<CLevelUpInfoLayer>();
    dialog->setVisible(true);
    EXPECT_EQ(shownOf(dialog, parts), Tags{});
    EXPECT_FLOAT_EQ(dialog->find(kTitle)->getScaleX(), 1.1f);
    Tags inTurn;
    for (int i = 0; i < 150; ++i) {
        frame(0.01f);
        for (const int part : shownOf(dialog, parts))
            if (std::ranges::find(inTurn, part) == inTurn.end()) inTurn.push_back(part);
        if (inTurn == Tags{kFigures}) EXPECT_FLOAT_EQ(dialog->find(kTitle)->getScaleX(), 1);
    }
    EXPECT_EQ(inTurn, parts);
}

TEST_F(NewLevel, IsShorterWithoutASkill) {
    reach(11);
    EXPECT_TRUE(play(
        "shot level_11.png\nexpect \"再升4级\"\ngone \"去看看\"\ntap \"确定\"\ngone CLevelUpInfoLayer 2"));
}

TEST_F(NewLevel, IsOnlyAsHighAsWhatItTells) {
    constexpr int kPanel = 70997, kFigures = 34009, kOk = 107;
    reach(60);  // after the last gift
    const auto* dialog = find<CLevelUpInfoLayer>();
    const auto bottom = [&](int tag) { return findControl(dialog, tag)->toWorld({0, 0}).y; };
    EXPECT_LT(bottom(kPanel), bottom(kOk));
    EXPECT_LT(bottom(kOk), bottom(kFigures));
    EXPECT_LT(bottom(kFigures) - bottom(kOk), 100) << "nothing but the button lies below the figures";
    const engine::Node* panel = dialog->find(kPanel);
    EXPECT_NEAR(panel->toWorld({0, panel->getContentSize().height / 2}).y, 360, 1) << "in the middle";
}

TEST_F(NewLevel, ShowsASkillThatComesBeforeTheLastOne) {
    reach(15);
    EXPECT_TRUE(play("expect \"虎啸\"\nshot level_15.png\ntap \"去看看\"\nexpect CSkillLayer\"虎啸\" 3"));
}

// The whole login comes again, on the same line: it makes another hero.
TEST_F(NewLevel, IsAlsoToldAfterASecondLogin) {
    reach(11);
    const engine::Weak<CMainGameLayer> former = app().mainLayer;
    ASSERT_TRUE(app().loginGameServer());
    ASSERT_TRUE(playUntil([&] { return !former && app().mainLayer && !find<LoadingLayer>(); }));
    hud().closeAllUI();
    quieten();
    receive(NetPacket_IntInt(115, 0, 12));
    EXPECT_TRUE(play("wait CLevelUpInfoLayer 10"));
}

// With a dead button beside that for the gift, and a frame around the panel.
class OtherNewLevel : public NewLevel {
    void SetUp() override {
        const std::string path = "ui/config/activity/ui_config_levelup_info.xml";
        std::ifstream file(contentFolder / path);
        std::string layout((std::istreambuf_iterator<char>(file)), {});
        layout.insert(layout.find("<child common_type=\"panel\""),
                      "<child ctype=\"node\" t=\"34033\"/>"
                      "<child ctype=\"node\" t=\"70998\" csize=\"560,608,0,0\"/>");
        writeContent(path, layout);
        NewLevel::SetUp();
    }
};

TEST_F(OtherNewLevel, HasADeadButtonWhileThereIsNoGiftAndAFrameThatFits) {
    constexpr int kNoClaim = 34033, kPanel = 70997, kFrame = 70998;
    reach(11);
    auto* dialog = find<CLevelUpInfoLayer>();
    const auto heightOf = [&](int tag) { return dialog->find(tag)->getContentSize().height; };
    EXPECT_TRUE(shows(dialog, kNoClaim));
    EXPECT_LT(heightOf(kFrame), 608);
    EXPECT_EQ(heightOf(kFrame), heightOf(kPanel));
    receive(NetPacket_IntInt(115, 0, 15));
    dialog->RefreshData();
    EXPECT_FALSE(shows(dialog, kNoClaim));
}

class NewLevelOfABeginner : public NewLevel {
    void SetUp() override {
        writeContent("db/csv/leadinfo.csv", "header\n,360,34019,0,Look here,2,0,0,0,9999,0,0,0,0,,,,0\n");
        std::ifstream file(contentFolder / "db/skillattribute.xml");
        std::string skills((std::istreambuf_iterator<char>(file)), {});
        const std::string old = "RequireLevel=\"15\" RequireProf=\"2\"";
        ASSERT_NE(skills.find(old), std::string::npos);
        skills.replace(skills.find(old), old.size(), "RequireLevel=\"14\" RequireProf=\"2\"");
        writeContent("db/skillattribute.xml", skills);
        NewLevel::SetUp();
    }
};

TEST_F(NewLevelOfABeginner, PointsToTheSkill) {
    reach(14);
    EXPECT_TRUE(
        play("expect CLeadInfoLayer\"Look here\"\nshot level_guide.png\nkey back\ngone CLeadInfoLayer 2"));
}

using SmallEnglishNewLevel = SmallEnglish<NewLevel>;

TEST_F(SmallEnglishNewLevel, CanBeRead) {
    reach(8);
    for (const char* text : {"升级", "可领等级礼包"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    EXPECT_TRUE(play("shot level_en.png"));
}

using SmallEnglishLevelGifts = SmallEnglish<LevelGifts>;

TEST_F(SmallEnglishLevelGifts, CanBeRead) {
    open();
    for (const char* text : {"等级礼包", "可领取", "未开启"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    EXPECT_TRUE(play("shot level_gifts_en.png"));
}

}  // namespace
