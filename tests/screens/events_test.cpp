// The events of the day: what a row says about its event, and where it leads.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Dialog/activities/game_everyday_activity_layer.h"
#include "Classes/UI/Dialog/contests/dynasty_fight_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/subject/offer_screens.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr engine::Rgb kRed{255, 0, 0}, kGreen{0, 255, 0};

class Events : public TownScreenTest {
protected:
    enum Event { kStamina = 2, kThief = 3, kBoss = 17, kWar = 20, kCard = 21 };
    enum Part { kEnter = 6, kFirstTime = 7, kMark = 8, kSecondTime = 10, kThirdTime = 11, kDaysLeft = 12 };

    void open(int level = 30) {
        logInUndisturbed(level);
        openEveryDayGameActivity();
        frame(0.1f, 5);
        ASSERT_TRUE(find<CGameEveryDayActivityLayer>());
    }
    static engine::Node* row(Event event) {
        return findControl<CommonGrid>(find<CGameEveryDayActivityLayer>(), 20024)->getUnitByTag(event);
    }
    // "open" when it can be entered, and "marked" when it should be.
    static std::string stateOf(Event event) {
        const bool isOpen = findControl<engine::MenuItem>(row(event), kEnter)->isEnabled();
        return std::string(isOpen ? "open" : "closed") + (shows(row(event), kMark) ? " marked" : "");
    }
    static std::array<engine::Rgb, 3> times(Event event) {
        return {colourOf(row(event), kFirstTime), colourOf(row(event), kSecondTime),
                colourOf(row(event), kThirdTime)};
    }
    static void enter(Event event) { findControl<engine::MenuItem>(row(event), kEnter)->activate(); }
    void reopen() {
        hud().closeAllUI();
        frame(0.1f, 5);
        openEveryDayGameActivity();
    }
};

TEST_F(Events, TheDynastyWarIsOpenUntilItIsOver) {
    constexpr int kStage = 406;
    open();
    EXPECT_EQ(stateOf(kWar), "closed");
    server.change([](localserver::World& world) { world.war.stage = localserver::DynastyWar::prepared; });
    receive(NetPacket_Int(kStage, 0));
    EXPECT_EQ(stateOf(kWar), "open marked");
    enter(kWar);
    quieten();
    EXPECT_TRUE(find<DynastyFightLayer>());
}

TEST_F(Events, TheTimeThatItIsNowIsGreen) {
    constexpr int kHandout = 324, kTaken = 325, kBossStage = 214;
    open();
    EXPECT_EQ(stateOf(kStamina), "closed");
    receive(NetPacket_IntInt(kHandout, 1, 4));
    EXPECT_EQ(stateOf(kStamina), "open marked");
    EXPECT_EQ(times(kStamina), (std::array{kRed, kGreen, kRed}));
    receive(NetPacket_Int(kTaken, 2));
    reopen();
    EXPECT_EQ(stateOf(kStamina), "open");
    receive(NetPacket_IntInt(kHandout, 0, 5));
    EXPECT_EQ(stateOf(kStamina), "closed");

    receive(NetPacket_Int(kBossStage, 4));
    EXPECT_EQ(stateOf(kBoss), "open marked");
    EXPECT_EQ(times(kBoss)[2], kGreen);
}

TEST_F(Events, StandInTheOrderOfTheirLevelsWhateverIsOn) {
    constexpr int kDescription = 3, kSign = 101;
    open();
    const auto order = [] {
        Tags events;
        for (const engine::Node* row :
             findControl<CommonGrid>(find<CGameEveryDayActivityLayer>(), 20024)->getUnits())
            events.push_back(row->getTag());
        return events;
    };
    const Tags atRest = order();
    EXPECT_EQ(atRest, (Tags{4, 5, kCard, 6, kStamina, kThief, kBoss, kWar}));
    receive(NetPacket_IntInt(324, 1, 4));
    reopen();
    EXPECT_EQ(order(), atRest);
    EXPECT_EQ(colourOf(row(kBoss), kDescription), kRed);
    EXPECT_NE(colourOf(row(kThief), kDescription), kRed);

    frame(0.1f, 5);
    const auto height = [] { return row(kCard)->toWorld({}).y; };
    const float before = height();
    screens<GameActivityScreens>().lookedFor("朝代大战");
    frame(0.1f, 5);
    EXPECT_EQ(height(), before) << "the list stands still";
    EXPECT_TRUE(shows(row(kWar), kSign));
}

TEST_F(Events, TheCardsGoldIsAskedForAgainWithoutAnOfferToPay) {
    open();
    receive(NetPacket_IntInt(337, 3, 0));
    server.misbehave({.ignore = {kTakeMonthlyGold.id}});
    enter(kCard);
    enter(kCard);
    EXPECT_FALSE(hud().findDialog("ChargeMainLayer"));
    receive(NetPacket_IntInt(337, 3, 1));
    enter(kCard);
    EXPECT_TRUE(hud().findDialog("ChargeMainLayer"));
}

TEST_F(Events, WhatTheHeroIsTooYoungForStaysClosed) {
    open(5);
    receive(NetPacket_IntInt(324, 1, 1));
    receive(NetPacket_Int(406, 1));
    reopen();
    EXPECT_EQ(stateOf(kStamina) + ", " + stateOf(kWar), "closed, closed");
}

TEST_F(Events, TheMonthlyCardSaysWhatItsButtonDoes) {
    constexpr int kCard = 337;
    open();
    const struct {
        int days, taken;
        const char *caption, *state;
    } cases[] = {{0, 0, "包月", "open"},
                 {3, 0, "领取", "open marked"},
                 {3, 1, "续费", "open"},
                 {29, 1, "领取", "closed"}};
    for (const auto& one : cases) {
        receive(NetPacket_IntInt(kCard, one.days, one.taken));
        EXPECT_EQ(text(row(Events::kCard), kEnter), translate(one.caption)) << one.days;
        EXPECT_EQ(stateOf(Events::kCard), one.state) << one.days;
    }
    EXPECT_EQ(text(row(Events::kCard), kDaysLeft), "包月剩余天数29");
}

using SmallEnglishEvents = SmallEnglish<Events>;

TEST_F(SmallEnglishEvents, CanBeRead) {
    open();
    receive(NetPacket_IntInt(324, 1, 1));
    EXPECT_TRUE(play("expect " + quoted("朝代大战") + "\nwait 0.5\nshot events_en.png"));
}

}  // namespace
