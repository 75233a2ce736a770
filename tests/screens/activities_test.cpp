// The dialogs of the activities, gifts and offers.
#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"
#include "foundation/translate.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class LevelGifts : public TownScreenTest {
protected:
    void open() {
        logIn([](ServerHero& hero) { hero.level = 12; });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        takeToast();
        hud().openLevelUpgradeGiftDialog();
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
        play("tap LevelUpgradeGiftUnit#0\"可领取\"\nexpect LevelUpgradeGiftUnit#0\"已领取\" 5\n"
             "wait 0.3\nshot level_gift_claimed.png"));
    EXPECT_TRUE(shows(find<LevelUpgradeGiftUnit>(), 402));
    EXPECT_TRUE(play("expect LevelUpgradeGiftUnit#1\"可领取\""));
}

class SmallEnglishLevelGifts : public LevelGifts {
    void SetUp() override {
        startOn(800, 480);
        ASSERT_TRUE(__language_initialize("en"));
    }
};

TEST_F(SmallEnglishLevelGifts, CanBeRead) {
    open();
    for (const char* text : {"等级礼包", "可领取", "未开启"})
        EXPECT_TRUE(play("expect \"" + std::string(translate(text)) + "\"")) << text;
    EXPECT_TRUE(play("shot level_gifts_en.png"));
}

}  // namespace
