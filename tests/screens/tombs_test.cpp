// Tombs: the wait between them, the way to one, and what is in it.
#include "Classes/UI/Dialog/lotteries/tombs_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/hud_screens.h"
#include "Classes/map/town_errand.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/subject/activities/qx_subject_active.h"
#include "Classes/subject/lotteries/qx_subject_tombs.h"
#include "engine/menu.h"
#include "localserver/calendar.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr uint16_t kTombs = 424;

class TombTest : public TownScreenTest {
protected:
    void enterTown(
        unsigned talismans, const Change& prepare = [](ServerHero&) {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 25;
            hero.tombs.day = localserver::dayNow();
            hero.stored(SingleValue_MoJin) = talismans;
            prepare(hero);
        });
        takeRequests();
    }
    // Of the two tombs this one is in the town where he stands.
    static void hearOfTheBambooGrave() {
        auto* dialog = find<CActivityMoJinLayer>();
        while (dialog->getTomb() != 1)
            dialog->setVisible(true);
    }
    static Tags shown() { return shownOf(find<CActivityMoJinLayer>(), {32001, 32002, 32003}); }
    static bool canGo() {
        return findControl<engine::MenuItem>(find<CActivityMoJinLayer>(), 34001)->isEnabled();
    }
};

TEST_F(TombTest, TheNextOneHasToWaitUntilTheDustHasSettled) {
    enterTown(3);
    receive(NetPacket_Int(kTombs, 5));
    const auto* dialog = find<CActivityMoJinLayer>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(shown(), (Tags{32002, 32003}));
    EXPECT_EQ(text(dialog, 31001) + " " + text(findControl(dialog, 32004), 1), "3 00:00:05");
    EXPECT_FALSE(canGo());
    ASSERT_TRUE(playUntil(canGo));
    EXPECT_EQ(shown(), Tags{32001});
    EXPECT_EQ(hero().moJinSubject->cooldown, 0);
}

TEST_F(TombTest, NobodyGoesThereWithoutATalisman) {
    enterTown(0);
    receive(NetPacket_Int(kTombs, 0));
    ASSERT_TRUE(play("wait 0.5\ntap CActivityMoJinLayer\"前往\""));
    EXPECT_EQ(takeToast(), "摸金符不足");
    EXPECT_TRUE(find<CActivityMoJinLayer>());
}

TEST_F(TombTest, MidnightBringsTalismansAndSettlesTheDust) {
    enterTown(3);
    receive(NetPacket_Int(kTombs, 100'000));
    EXPECT_FALSE(canGo());
    change([](ServerHero& hero) { --hero.day, --hero.tombs.day; });
    hero().knownDay = serverDay() - 1;
    ASSERT_TRUE(playUntil(canGo));
    EXPECT_EQ(text(find<CActivityMoJinLayer>(), 31001), "33");
    expectSameNumbers();
}

TEST_F(TombTest, StaysOpenToWhoHasNoRoomForItsTreasure) {
    constexpr unsigned kSword = 101;
    enterTown(3, [](ServerHero& hero) {
        while (hero.wallets.add(kSword)) {
        }
    });
    hero().moJinSubject->SynchInfo();
    quieten();
    hearOfTheBambooGrave();
    const auto raid = [] {
        return play(R"(wait InteractiveLayer"摸金" 30
                       wait 1
                       tap InteractiveLayer"摸金"
                       wait CActivityMoJinAwardLayer 5
                       wait 0.5
                       tap CActivityMoJinAwardLayer#44001)");
    };
    ASSERT_TRUE(play("wait 0.5\ntap CActivityMoJinLayer\"前往\"") && raid());
    ASSERT_TRUE(play(R"(expect "背包空间不足" 5
                        tap "确定"
                        wait 0.5
                        key back
                        gone CActivityMoJinAwardLayer 5)"));

    change([](ServerHero& hero) { hero.wallets.take(kSword); });
    ASSERT_TRUE(play("wait 0.5\ntap #4360") && raid());
    quieten();
    EXPECT_EQ(hero().GetSingleValue(SingleValue_MoJin), 2u);
    EXPECT_EQ(app().getErrand()->m_nPendingActivityId, 0u) << "it is empty now";
}

TEST_F(TombTest, IsSeenToBeEmptyThoughTheAnswerWasLostWithTheLine) {
    enterTown(3);
    screens<HudScreens>().openMoJinAwardDialog();
    NetPacket_EnableSubject news;
    news.name = "MoJin";
    news.xml = "<s MoJinTimes='1' CD='100'/>";
    receive(news);
    frame(0.1f, 1);
    EXPECT_EQ(shownOf(find<CActivityMoJinAwardLayer>(), {42001, 42002, 44001}), (Tags{42002, 44001}));
    EXPECT_FALSE(find<CActivityMoJinAwardLayer>()->find<engine::MenuItem>(44001)->isEnabled());
}

using TombWalk = Looks<TombTest>;

TEST_P(TombWalk, EndsWithATreasureAndNewsOfAnotherTomb) {
    enterTown(3);
    hero().moJinSubject->SynchInfo();
    quieten();
    hearOfTheBambooGrave();
    const std::string raid = quoted("摸金"), go = quoted("前往");
    ASSERT_TRUE(play("wait 0.5" + shot("tomb") + "tap CActivityMoJinLayer" + go + "\nwait InteractiveLayer" +
                     raid + " 30\nwait 1\ntap InteractiveLayer" + raid + "\nwait CActivityMoJinAwardLayer 5" +
                     shot("tomb_door") + "tap CActivityMoJinAwardLayer#44001"));
    quieten();
    expectSameNumbers();
    EXPECT_EQ(hero().GetSingleValue(SingleValue_MoJin), 2u);
    EXPECT_GT(serverHero().progress.today.activeness[Active_Tombs], 0);
    EXPECT_EQ(shownOf(find<CActivityMoJinAwardLayer>(), {42001, 42002}), Tags{42002});
    EXPECT_TRUE(play("wait 4" + shot("tomb_treasure") +
                     "tap 640,360\ngone CActivityMoJinAwardLayer 5\nwait CActivityMoJinLayer 5" +
                     shot("tomb_wait")));
    EXPECT_EQ(shown(), (Tags{32002, 32003}));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, TombWalk, testing::Bool());

}  // namespace
