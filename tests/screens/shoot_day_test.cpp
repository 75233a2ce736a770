// The day of shooting the suns: the aim, the hit and its prize, and the gifts for points.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/lotteries/shoot_day_layer.h"
#include "Classes/netpkt/requests/activities.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class ShootDay : public TownScreenTest {
protected:
    void open(int gold = 300, int points = 0) {
        logInUndisturbed([=](ServerHero& hero) {
            hero.level = 13;
            hero.stored(Money_Gold) = gold;
            hero.lotteries.points = points;
            hero.lotteries.hasDrawn = true;
        });
        openGameActivity();
        ASSERT_TRUE(play("tap #22" + quoted("进入") + " 3\nwait ActivityShootDayLayer 3\nwait 0.5"));
        takeRequests();
    }
    static const ActivityShootDayLayer* dialog() { return find<ActivityShootDayLayer>(); }
    static bool isShooting() { return shows(dialog(), 7104); }
};

TEST_F(ShootDay, TheBowFollowsAFingerThatCameDownBesideIt) {
    open();
    struct {
        const char* drag;
        float least, most;
    } const cases[] = {
        {"300,60 640,300", 0, 0},  // from outside
        {"640,60 700,400", 8.5f, 8.6f}, {"640,60 1100,260", 25, 25},
        {"640,60 200,260", -25, -25},   {"700,60 640,400", -0.5f, 0.5f},
    };
    for (const auto& [drag, least, most] : cases) {
        SCOPED_TRACE(drag);
        ASSERT_TRUE(play(std::string("drag ") + drag + " 0.3"));
        EXPECT_GE(dialog()->getAim(), least);
        EXPECT_LE(dialog()->getAim(), most);
        EXPECT_EQ(takeRequests(), Ids{}) << "outside it doesn't shoot";
    }
}

TEST_F(ShootDay, TheBowPointsAtTheSunsOfItsSide) {
    const struct {
        float aim;
        std::vector<size_t> places;
    } cases[] = {{25, {7, 3}},   {22, {7, 3}},  {21.9f, {6, 7, 3}}, {15, {6, 7, 3}}, {8, {6, 2, 3}},
                 {7.9f, {2, 6}}, {0, {2, 6}},   {-7.9f, {1, 5}},    {-8, {0, 1, 5}}, {-14.9f, {0, 1, 5}},
                 {-15, {0, 4}},  {-22, {0, 4}}, {-22.1f, {0, 4, 5}}};
    for (const auto& [aim, places] : cases)
        EXPECT_EQ(ActivityShootDayLayer::placesInLine(aim), places) << aim;
}

TEST_F(ShootDay, AHitBringsDownAPrize) {
    open();
    ASSERT_TRUE(play("drag 640,60 660,160 0.3"));
    EXPECT_EQ(takeRequests().at(0), kShootSun.id);
    EXPECT_TRUE(isShooting());
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 270);
    ASSERT_TRUE(playUntil([] { return find<ActivityAwardResultLayer>(); }));
    EXPECT_FALSE(isShooting());
    EXPECT_EQ(dialog()->getAim(), 0);

    // Who can't pay is told so, and the bow is free.
    change([](ServerHero& hero) { hero.stored(Money_Gold) = 0; });
    ASSERT_TRUE(play("wait 0.5\nkey back\ngone ActivityAwardResultLayer 3\nwait 0.5"));
    hero().ChgCurrency(Money_Gold, 0);
    ASSERT_TRUE(play("drag 640,60 660,160 0.3"));
    EXPECT_NE(takeBox(2).find("元宝不足"), std::string::npos);
    EXPECT_FALSE(isShooting());
}

TEST_F(ShootDay, GiftsForPointsAreTakenOnce) {
    open(0, 15);
    EXPECT_EQ(shownOf(dialog(), {8001, 8002, 8003}), Tags{8001});
    const auto tapFirst = [] { return play("tap ActivityShootDayLayer#0ItemIconCtl"); };
    ASSERT_TRUE(tapFirst());
    quieten();
    EXPECT_EQ(serverHero().lotteries.giftsTaken, 1);
    expectSameNumbers();
    ASSERT_TRUE(play("wait 0.5"));
    takeToast();
    ASSERT_TRUE(tapFirst());
    EXPECT_EQ(takeToast(), "已经领过这个奖品了");
}

using ShootDayLooks = Looks<ShootDay>;

TEST_P(ShootDayLooks, EveryTextCanBeRead) {
    open(300, 150);
    EXPECT_TRUE(play(
        "wait 1.5" + shot("sky") + "tap " + quoted("连发十箭") + shot("arrows", "1.6") +
        "drag 640,60 700,160 0.3" + shot("flight1", "0.3") + shot("flight2", "0.3") + shot("flight3", "0.3") +
        shot("flight4", "0.3") + shot("flight5", "0.3") + "wait ActivityAwardResultLayer 9" + shot("prizes") +
        "key back\ngone ActivityAwardResultLayer 3\nwait 0.5\ntap " + quoted("射手榜") + shot("archers")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, ShootDayLooks, testing::Bool());

}  // namespace
