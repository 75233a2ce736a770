// The gifts for coming: the daily sign-in, those for all days, and those of the first seven.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/game/descriptions/ItemDescCtl.h"
#include "Classes/UI/Dialog/activities/login_reward_layer.h"
#include "Classes/UI/Dialog/activities/login_seven_day_activity_layer.h"
#include "Classes/UI/Dialog/activities/total_login_award_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/netpkt/requests/town.h"
#include "foundation/translate.h"
#include "localserver/calendar.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Logins : public TownScreenTest {
protected:
    // He was here yesterday, too, and on so many days.
    void comeOn(unsigned day, const Change& prepare = [](ServerHero&) {}) {
        logIn([&](ServerHero& hero) {
            hero.level = 20;
            hero.day = localserver::dayNow() - 1;
            hero.stored(SingleValue_LoginDays) = day - 1;
            hero.offers.seriesDays = day - 1;
            hero.offers.weekGifts = 0xFF;
            prepare(hero);
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
    }
    template <class Dialog>
    static engine::Node* part(int tag) {
        return find<Dialog>()->template find<engine::Node>(tag);
    }
    static int held(unsigned item) { return hero().Wallet_NumOfItem(item); }
};

TEST_F(Logins, ACardIsTurnedOnceADay) {
    comeOn(2);
    ASSERT_TRUE(play("wait CLandRewardLayer 5\nwait 1.5\nshot sign_in.png"));
    const auto card = [](int index) { return part<CLandRewardLayer>(1127 + index); };
    EXPECT_EQ(text(card(1), 5), "") << "face down";
    const int copper = hero().GetCurrency(Money_Copper);
    ASSERT_TRUE(play("tap #1128\ntap #1127"));
    ASSERT_TRUE(playUntil([&] { return text(card(1), 5) == "30000"; }));
    quieten();
    EXPECT_EQ(hero().GetCurrency(Money_Copper), copper + 30'000);
    EXPECT_TRUE(shows(card(1), 11) && !shows(card(0), 11)) << "the first tap counted";
    ASSERT_TRUE(play("shot sign_in_turning.png\nwait 2\nshot sign_in_turned.png"));

    const int tea = held(402);
    ASSERT_TRUE(play("tap #1138\"领取\""));
    ASSERT_TRUE(playUntil([&] { return shows(part<CLandRewardLayer>(1138), 9); }));
    EXPECT_EQ(held(402), tea + 2);
    EXPECT_FALSE(shows(part<CLandRewardLayer>(1139), 9)) << "that takes a week";
    ASSERT_TRUE(play("tap \"进入江湖\"\ngone CLandRewardLayer 3"));

    openLandReward();
    ASSERT_TRUE(play("wait 1.5\nshot sign_in_again.png"));
    EXPECT_EQ(text(card(1), 4) + text(card(1), 5) + text(card(2), 4), "金钱30000元气");
}

TEST_F(Logins, ATalkDoesNotCloseTheCards) {
    comeOn(2);
    hud().closeAllUI();
    ASSERT_TRUE(play("gone CLandRewardLayer 3\nwait 0.5\ntap #7000"));
    ASSERT_TRUE(hero().unitMove.IsMoving());
    openLandReward();
    ASSERT_TRUE(playUntil([] { return !hero().unitMove.IsMoving(); }));
    ASSERT_TRUE(play("wait 0.5\nexpect CLandRewardLayer\ngone InteractiveLayer"));
}

TEST_F(Logins, MidnightDealsNewCards) {
    comeOn(2);
    ASSERT_TRUE(playUntil([] { return find<CLandRewardLayer>(); }));
    const auto card = [] { return part<CLandRewardLayer>(1128); };
    ASSERT_TRUE(play("wait 0.5\ntap #1128"));
    ASSERT_TRUE(playUntil([&] { return shows(card(), 11) && shows(card(), 101); }));

    change([](ServerHero& hero) { --hero.day; });
    hero().knownDay = serverDay() - 1;
    ASSERT_TRUE(playUntil([&] { return text(find<CLandRewardLayer>(), 1140) == "本周累计签到:3天"; }));
    EXPECT_FALSE(shows(card(), 11) || shows(card(), 101));
    ASSERT_TRUE(play("shot sign_in_midnight.png\ntap #1128"));
    ASSERT_TRUE(playUntil([&] { return shows(card(), 11); }));
    EXPECT_EQ(serverHero().offers.turnedCard, 2);
    hud().closeAllUI();
    ASSERT_TRUE(playUntil([] { return !find<CLandRewardLayer>(); }));

    // Whoever plays on is asked as soon as he comes into a town.
    change([](ServerHero& hero) { --hero.day; });
    app().netSend(NetPacket_Ping());
    app().netSend(kAskForUnits());
    EXPECT_TRUE(playUntil([] { return find<CLandRewardLayer>(); }));
}

TEST_F(Logins, AGiftOfTheWeekIsNotForgotten) {
    comeOn(3, [](ServerHero& hero) {
        hero.day = localserver::dayNow();
        hero.offers.turnedCard = 1;
    });
    ASSERT_TRUE(playUntil([] { return find<CLandRewardLayer>(); })) << "he has turned his card before";
    ASSERT_TRUE(play("wait 0.5\ntap #1138\"领取\""));
    ASSERT_TRUE(playUntil([&] { return shows(part<CLandRewardLayer>(1138), 9); }));
    logOut();
    logIn();
    ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
    quieten();
    EXPECT_FALSE(find<CLandRewardLayer>()) << "nothing is left";
}

TEST_F(Logins, AGiftForAllDaysIsTakenOnce) {
    comeOn(5, [](ServerHero& hero) { hero.stored(SingleValueUint64_TotalLoginAward) = 0b111; });
    hud().closeAllUI();
    openTotalLoginAwardDialog();
    ASSERT_TRUE(play("wait 1\nexpect \"目前累计登录 5 天\"\nshot total_logins.png"));
    const auto cell = [](int row) {
        return find<CTotalLoginAwardLayer>()->find<CommonGrid>(2002)->getUnit(row);
    };
    const auto tapCell = [&](int row) {
        const engine::Node* icon = findControl(cell(row), 2);
        const engine::Point at = icon->toWorld({28, 28});
        return play("tap " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + "\nwait 0.5");
    };
    const int gems = held(302);
    EXPECT_TRUE(shows(cell(2), 5) && !shows(cell(3), 5));
    ASSERT_TRUE(tapCell(3));
    ASSERT_TRUE(playUntil([&] { return shows(cell(3), 5); }));
    EXPECT_EQ(held(302), gems + 1);
    EXPECT_GT(serverHero().progress.today.activeness[Active_SignIn], 0);
    ASSERT_TRUE(tapCell(3));
    EXPECT_TRUE(find<ItemDescCtl>()->isVisible()) << "a taken one is only described";
    ASSERT_TRUE(play("shot total_logins_described.png"));
    EXPECT_EQ(held(302), gems + 1);
}

class LoginsForManyDays : public Logins {
    void SetUp() override {
        std::string table = "days,item,count\n";
        for (int day = 1; day <= 70; ++day)
            table += std::to_string(day) + ",00000006-0000-0000-0000-000000000402,1\n";
        writeContent("db/csv/total_login_gift.csv", table);
        Logins::SetUp();
    }
};

// Five gifts stand in a line of 80 points.
TEST_F(LoginsForManyDays, TheListBeginsWithTheLastTakenGift) {
    comeOn(8, [](ServerHero& hero) { hero.stored(SingleValueUint64_TotalLoginAward) = 0b1111111; });
    hud().closeAllUI();
    openTotalLoginAwardDialog();
    ASSERT_TRUE(play("wait 1\nshot total_logins_long.png"));
    const auto* dialog = find<CTotalLoginAwardLayer>();
    const auto* list = dialog->find<CommonScrollLayer>(2000);
    EXPECT_EQ(dialog->find<CommonGrid>(2002)->getUnitCount(), 64);
    EXPECT_EQ(list->getContentOffset().y, list->getLowestOffset().y + 80);
}

TEST_F(Logins, TheFirstSevenDaysEachHaveTheirGift) {
    comeOn(5, [](ServerHero& hero) { hero.offers.weekGifts = 0b01011; });
    ASSERT_TRUE(play("wait CLandRewardLayer 5\nwait 0.5\nkey back\nwait CLoginSevenDayActivityLayer 5"))
        << "it opens by itself while a gift waits";
    const auto* cards = find<CLoginSevenDayActivityLayer>()->find<CommonPageScroll>(102100);
    const auto looks = [&] {
        std::string all;
        for (int day = 0; day < 7; ++day) {
            const engine::Node* card = cards->getUnitByTag(day);
            all += shows(card, 8)            ? "taken "
                   : shows(card, 6)          ? "missed "
                   : shows(card, 1000 + day) ? "now "
                                             : "ahead ";
        }
        return all;
    };
    EXPECT_EQ(looks(), "taken taken missed taken now ahead ahead ");
    EXPECT_EQ(cards->getChoosedPageIndex(), 1);
    const int chests = held(712);
    ASSERT_TRUE(play("wait 1\nshot seven_days.png\ntap CLoginSevenDayActivityLayer\"领取\""));
    ASSERT_TRUE(playUntil([&] { return looks() == "taken taken missed taken taken ahead ahead "; }));
    EXPECT_EQ(held(712), chests + 1);

    const auto press = [&](float share) {
        const engine::Node* panel = part<CLoginSevenDayActivityLayer>(CommonLayer::kPanelTag);
        const engine::Size size = panel->getContentSize();
        const engine::Point at = panel->toWorld({share < 0.5f ? 60 : size.width - 60, size.height / 2 - 8});
        EXPECT_TRUE(
            play("tap " + std::to_string(int(at.x)) + "," + std::to_string(int(at.y)) + "\nwait 0.5"));
        return cards->getChoosedPageIndex();
    };
    EXPECT_EQ(press(1), 2);
    EXPECT_EQ(press(1), 0) << "around";
    ASSERT_TRUE(play("shot seven_days_first.png"));
    EXPECT_EQ(press(0), 2);
}

TEST_F(Logins, TheButtonOfTheFirstSevenDaysGoesWithThem) {
    comeOn(7);
    hud().closeAllUI();
    ASSERT_TRUE(play("wait 1\nexpect \"七日登录\" 5"));
    change([](ServerHero& hero) { --hero.day; });
    app().netSend(NetPacket_Ping());
    EXPECT_TRUE(play("gone CLandRewardLayer 5\ngone \"七日登录\" 5"));
    logOut();
    logIn();
    ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
    hud().closeAllUI();
    EXPECT_TRUE(play("wait 1\nexpect \"活跃度\" 5\ngone \"七日登录\""));
}

using SmallEnglishLogins = SmallEnglish<Logins>;

TEST_F(SmallEnglishLogins, CanBeRead) {
    comeOn(4);
    const auto reads = [](const char* text, const std::string& picture) {
        return play("expect " + quoted(text) + " 5\nwait 1.5\nshot " + picture + ".png");
    };
    EXPECT_TRUE(reads("每日签到", "sign_in_en"));
    hud().closeAllUI();
    openTotalLoginAwardDialog();
    EXPECT_TRUE(reads("每日签到", "total_logins_en"));
    hud().closeAllUI();
    openSevenLogin();
    EXPECT_TRUE(reads("已领取", "seven_days_en"));
}

}  // namespace
