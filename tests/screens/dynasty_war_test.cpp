// The dynasty war's dialog: what it makes of the server's news, and how it is left.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Dialog/contests/dynasty_fight_layer.h"
#include "Classes/common/UIDefine.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/requests/contests.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr int kLeft = 408, kTotals = 409, kReport = 410, kOpen = 412, kUntilFight = 414, kUntilEnd = 415,
              kUntilStart = 417;

class DynastyWar : public TownScreenTest {
protected:
    using Dialog = DynastyFightLayer;

    void open() {
        logInUndisturbed(30);
        receive(NetPacket_Null(kOpen));
        frame(0.1f, 5);
        ASSERT_TRUE(find<Dialog>());
    }
    static std::string figure(int tag) { return text(find<Dialog>(), tag); }
    static engine::Node* row(int side, int place) {
        return findControl<CommonGrid>(find<Dialog>(), 32003 + 4 * side)->getUnit(place);
    }
    static CommonPageScroll& reports() { return *findControl<CommonPageScroll>(find<Dialog>(), 92005); }
    static std::string reportAt(int line) { return text(reports().getPage(line), 100); }
    static float markerAt(int tag) { return findControl(find<Dialog>(), tag)->getPosition().x; }

    static NetPacket_Dynasty_RankList best(uint32_t side, unsigned count, const char* name = "侠客") {
        NetPacket_Dynasty_RankList list;
        list.side = side;
        for (unsigned i = 0; i < count; ++i)
            list.ranks.push_back({.unused = 7, .score = 90 - i, .unused2 = 8, .name = name});
        return list;
    }
    static NetPacket_SelfInfo record(int side, bool mayJoin) {
        NetPacket_SelfInfo own;
        own.wins = 3;
        own.fights = 5;
        own.shownValues = {11, 12, 13};
        own.points = 14;
        own.side = side;
        own.mayJoin = mayJoin;
        return own;
    }
};

TEST_F(DynastyWar, NewsThatComeBeforeItOpensAreNotLost) {
    logInUndisturbed(30);
    receive(NetPacket_IntInt(kTotals, 120, 80));
    EXPECT_FALSE(find<Dialog>()->isVisible());
    receive(NetPacket_Null(kOpen));
    frame(0.1f, 5);
    EXPECT_TRUE(find<Dialog>()->isVisible());
    EXPECT_EQ(figure(995) + " " + figure(1000), "120 80");
}

TEST_F(DynastyWar, EachSideHasTenPlacesHoweverManyAreTaken) {
    open();
    receive(best(0, 12));
    receive(best(0, 4));
    receive(best(2, 4));
    EXPECT_EQ(text(row(0, 3), 101) + text(row(0, 3), 102), "侠客87");
    EXPECT_EQ(text(row(0, 4), 101) + text(row(0, 4), 102), "----");
    EXPECT_EQ(text(row(0, 9), 100), "10");
    EXPECT_FALSE(row(0, 10));
    EXPECT_FALSE(row(1, 0));
}

TEST_F(DynastyWar, TheHerosRecordTellsHisSideAndWhetherHeMayJoin) {
    open();
    constexpr int kButton = 1200, kGlow = 77777;
    const float own = markerAt(799), other = markerAt(800);
    receive(record(0, true));
    EXPECT_EQ(figure(1094) + " " + figure(1096), "14 3-2");
    EXPECT_EQ(figure(1098) + " " + figure(1100) + " " + figure(1102), "11 12 13");
    EXPECT_TRUE(shows(find<Dialog>(), kGlow));
    EXPECT_EQ(std::pair(markerAt(799), markerAt(800)), std::pair(own, other));
    receive(record(1, false));
    EXPECT_FALSE(shows(find<Dialog>(), kGlow));
    EXPECT_EQ(std::pair(markerAt(799), markerAt(800)), std::pair(other, own));
    EXPECT_EQ(shownOf(find<Dialog>(), {799, 800}), (Tags{799, 800}));
    receive(record(-1, true));
    EXPECT_EQ(shownOf(find<Dialog>(), {799, 800}), Tags{});

    takeRequests();
    EXPECT_TRUE(play("tap #" + std::to_string(kButton) + " 2"));
    EXPECT_EQ(takeRequests(), Ids{kJoinDynastyWar.id});
    ++lineRenewals;  // the answer may have gone with the line
    frame();
    EXPECT_TRUE(sent(kOpenDynastyWar));
}

TEST_F(DynastyWar, OnlyTheLastThirtyReportsAreKept) {
    open();
    for (int i = 1; i <= 31; ++i)
        receive(NetPacket_IntString(kReport, i % 2, numberText(i)));
    EXPECT_EQ(reports().getPageCount(), 30);
    EXPECT_EQ(reportAt(0) + " " + reportAt(29), "2 31");
    EXPECT_EQ(colourOf(reports().getPage(0), 100), (engine::Rgb{65, 34, 22}));
    EXPECT_EQ(colourOf(reports().getPage(29), 100), (engine::Rgb{49, 148, 29}));
}

TEST_F(DynastyWar, TheTimesCountDownAndGo) {
    open();
    constexpr int kTens = 1002, kUnits = 1003, kClock = 997;
    receive(NetPacket_Int(kUntilStart, 1));
    receive(NetPacket_Int(kUntilFight, 2));
    EXPECT_EQ(figure(996), translate("开始时间:"));
    EXPECT_EQ(shownOf(find<Dialog>(), {kTens, kUnits, kClock}), (Tags{kTens, kUnits, kClock}));
    const auto gone = [](Tags tags) { return shownOf(find<Dialog>(), tags).empty(); };
    EXPECT_TRUE(playUntil([&] { return gone({996, kClock}); }));
    EXPECT_TRUE(playUntil([&] { return gone({kTens, kUnits}); }));

    receive(NetPacket_Int(kUntilEnd, 60));
    receive(NetPacket_Int(kUntilEnd, 0));  // says nothing
    EXPECT_EQ(figure(996), translate("结束时间:"));
}

TEST_F(DynastyWar, ItStaysUntilTheServerLetsThePlayerGo) {
    open();
    server.misbehave({.ignore = {kLeaveDynastyWar.id}});
    takeRequests();
    ASSERT_TRUE(play("key back"));
    takeBox(2);
    EXPECT_EQ(takeRequests(), Ids{});
    ASSERT_TRUE(play("key back"));
    takeBox(1);
    EXPECT_EQ(takeRequests(), Ids{kLeaveDynastyWar.id});
    frame(0.1f, 5);
    EXPECT_TRUE(find<Dialog>()->isVisible());
    receive(NetPacket_Null(kLeft));
    frame(0.1f, 5);
    EXPECT_FALSE(find<Dialog>());
}

using SmallEnglishDynastyWar = SmallEnglish<DynastyWar>;

TEST_F(SmallEnglishDynastyWar, CanBeReadWhenItIsFull) {
    open();
    constexpr unsigned kMost = 4'294'967'295;
    NetPacket_SelfInfo own = record(1, true);
    own.points = own.shownValues[0] = kMost;
    receive(own);
    NetPacket_Dynasty_RankList list = best(0, 10, "魑魅魍魉饕餮");
    list.ranks[0].score = kMost;
    receive(list);
    receive(best(1, 10, "WWWWWW"));
    receive(NetPacket_IntInt(kTotals, 2'147'483'647, 0));
    receive(NetPacket_Int(kUntilFight, 99));
    receive(NetPacket_Int(kUntilEnd, 360'000));
    for (int i = 0; i < 12; ++i)
        receive(NetPacket_IntString(kReport, i % 2,
                                    i % 4
                                        ? "WWWWWW beat 魑魅魍魉饕餮."
                                        : "A line that is far too long for one row, since the server has a "
                                          "great deal to say about who has beaten whom, how often and why."));
    for (const char* text : {"参战", "规则", "结束时间:", "最高连胜", "距下一战", "我方"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    ASSERT_TRUE(play("wait 0.5\nshot war_en.png"));
    ASSERT_TRUE(play("tap " + quoted("规则") + "\nwait 0.5\nshot war_rules_en.png"));
}

TEST_F(SmallEnglishDynastyWar, AsksInEnglishBeforeItIsLeft) {
    open();
    EXPECT_TRUE(play("key back\nexpect " + quoted("退出朝代大战将不再参与战斗，是否退出？") + " 5"));
}

}  // namespace
