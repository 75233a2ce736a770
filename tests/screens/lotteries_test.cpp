// Both lotteries: the wheel, what a draw costs, the news of others, and the rewards for points.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/lotteries/lottery_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/luxury_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/normal_draw_layer.h"
#include "Classes/UI/Dialog/lotteries/redeem_item_layer.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/netpkt/send_request.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

using Normal = CNormalLotteryDrawLayer;
using Luxury = CLuxuryLotteryDrawLayer;

constexpr uint16_t kWheelWinner = 355;
constexpr unsigned kRedGem = 301, kPurse = 403, kEgg = 601;  // a purse is in the seventh cell only

class LotteryTest : public TownScreenTest {
protected:
    void open(const Change& prepare = {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 12;
            hero.stored(Money_Copper) = 500'000;
            if (prepare) prepare(hero);
        });
        openActivityLotteryDrawLayer();
        quieten();
        ASSERT_TRUE(play("wait 0.5"));
        takeRequests();
    }
    void openLuxury(const Change& prepare = {}) {
        open(prepare);
        ASSERT_TRUE(play("tap \"豪华转盘\""));
        quieten();
    }
    template <class Page>
    static bool isEnabled(int tag) {
        return findControl<engine::MenuItem>(find<Page>(), tag)->isEnabled();
    }
    void award(int kind, const std::vector<ItemCount>& items) {
        NetPacket_AwardItemsShowTip packet;
        packet.kind = kind;
        packet.items = items;
        receive(packet);
    }
    static int lightOf(const engine::Node* page) {
        const engine::Node* light = findControl(page, LotteryPage::kLightTag);
        for (int cell = 0; cell < 8; ++cell) {
            const auto at = findControl(page, LotteryPage::kFirstCellTag + cell)->getPosition();
            if (at.x == light->getPosition().x && at.y == light->getPosition().y) return cell;
        }
        return -1;
    }
    void receiveInfo(uint32_t free, uint32_t wait, uint32_t drawn) {
        NetPacket_LotteryDrawInfo info;
        info.freeDraws = free;
        info.cooldownSeconds = wait;
        info.drawsToday = drawn;
        receive(info);
    }
};

TEST_F(LotteryTest, TheLightRunsFourLapsAndStopsOnWhatIsWon) {
    open();
    award(4, {{kPurse, 1}});
    // 24 quick steps, 8 that slow down, and 6 more: 14 tenths, 20 and 27 of them.
    frame(0.01f, 500);
    EXPECT_TRUE(app().effectHistory.contains(app().GetAudioRealPath("sound/tick.wav")));
    EXPECT_FALSE(find<ActivityAwardResultLayer>());
    frame(0.01f, 120);
    ASSERT_TRUE(find<ActivityAwardResultLayer>());
    EXPECT_EQ(lightOf(find<Normal>()), 6);
    EXPECT_TRUE(play("expect ActivityAwardResultLayer\"钱袋\" 1\nkey back\ngone ActivityAwardResultLayer 2"));

    // It goes on from there. An item that no cell holds ends it in the same place.
    award(4, {{999'999, 1}});
    frame(0.01f, 5);
    EXPECT_NE(lightOf(find<Normal>()), 0);
    frame(0.01f, 700);
    EXPECT_EQ(lightOf(find<Normal>()), 6);
}

TEST_F(LotteryTest, TheWheelTellsWhatTheNextDrawTakes) {
    struct {
        unsigned free, wait, drawn, vipLevel;
        const char *left, *ofVip;
        Tags shown;
    } const cases[] = {
        {5, 0, 0, 0, "10", "", {40005, 10001}},
        {3, 600, 2, 3, "18", "10", {40003, 6004, 10001}},
        {0, 0, 5, 99, "60", "55", {40003, 6004}},
        {0, 0, 10, 0, "0", "", {40003}},
    };
    open();
    const engine::Node* page = find<Normal>();
    for (const auto& one : cases) {
        SCOPED_TRACE(one.left);
        hero().stored(SingleValue_VipLevel) = one.vipLevel;
        receiveInfo(one.free, one.wait, one.drawn);
        EXPECT_EQ(text(page, 6002), one.left);
        EXPECT_EQ(text(page, 6005), one.ofVip);
        EXPECT_EQ(shownOf(page, {40003, 40005, 6004, 10001}), one.shown);
    }
    hero().ModifySingleValue(SingleValue_VipLevel, 3);
    EXPECT_EQ(text(page, 6002), "10") << "after a recharge";
    receiveInfo(1, 2, 0);
    EXPECT_FALSE(shows(page, 40005));
    EXPECT_TRUE(playUntil([page] { return shows(page, 40005); }));
}

TEST_F(LotteryTest, ADrawThatTheServerRefusesGivesTheButtonsBack) {
    open([](ServerHero& hero) { hero.lotteries.spinsToday = 10; });
    ASSERT_TRUE(play("tap \"抽一次\""));
    EXPECT_EQ(takeRequests().at(0), kSpinWheel.id);
    EXPECT_TRUE(play("expect \"今日抽奖次数不足\" 2\nshot refused.png"));
    EXPECT_TRUE(isEnabled<Normal>(4001) && isEnabled<Normal>(4002));
    EXPECT_EQ(serverHero().GetCurrency(Money_Copper), 500'000);
}

TEST_F(LotteryTest, ANewVipLevelBringsItsFreeDraws) {
    open([](ServerHero& hero) { hero.lotteries.spinsToday = 10; });
    EXPECT_EQ(text(find<Normal>(), 6003), "0");
    ASSERT_TRUE(sendRequest(kPaymentDone(600, "gold60#1")));
    quieten();
    EXPECT_EQ(text(find<Normal>(), 6003), "2");
    EXPECT_TRUE(shows(find<Normal>(), 40005));
}

TEST_F(LotteryTest, TenDrawsArePaidAndShownAtOnce) {
    open([](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = 1'000; });
    ASSERT_TRUE(play("tap \"抽十次\""));
    EXPECT_EQ(takeRequests().at(0), kSpinWheel.id);
    EXPECT_EQ(serverHero().lotteries.spinsToday, 10);
    EXPECT_LE(serverHero().GetCurrency(Money_Copper), 500'000 - 180'000);
    expectSameNumbers();
    EXPECT_TRUE(find<ActivityAwardResultLayer>());
    EXPECT_FALSE(isEnabled<Normal>(4002));
    frame(0.1f, 22);
    EXPECT_TRUE(isEnabled<Normal>(4002));
}

TEST_F(LotteryTest, OnlyTheLuckOfOthersIsNews) {
    open();
    frame(0.1f, 150);  // the news that were there
    const engine::Node* page = find<Normal>();
    receive(NetPacket_IntString(kWheelWinner, kRedGem, "Mei"));
    receive(NetPacket_IntString(kWheelWinner, kEgg, "Lin"));
    receive(NetPacket_IntString(kWheelWinner, 999'999, "Wu"));
    frame(0.1f, 21);
    EXPECT_EQ(text(page, 1003), "Mei 人品爆发，在幸运转盘中获得 一级赤焰石");
    frame(0.1f, 20);
    EXPECT_EQ(text(page, 1002), "Mei 人品爆发，在幸运转盘中获得 一级赤焰石");

    for (int i = 0; i < 25; ++i)
        receive(NetPacket_IntString(kWheelWinner, kRedGem, "Ann"));
    for (int i = 0; i < 25; ++i) {
        frame(0.1f, 20);
        EXPECT_TRUE(i < 3 || text(page, 1001).starts_with("Ann")) << i;  // the older ones are forgotten
    }
}

TEST_F(LotteryTest, TheOldPageStaysUntilTheNewOneHasItsAnswer) {
    open();
    server.misbehave({.ignore = {kAskForShootSun.id}});
    ASSERT_TRUE(play("tap \"豪华转盘\""));
    quieten();
    EXPECT_TRUE(!find<Luxury>()->isVisible() && find<Normal>()->isVisible());
    EXPECT_FALSE(play("tap CNormalLotteryDrawLayer\"抽一次\"")) << "he has left it";
    receive(NetPacket_ShootSunInfo());
    EXPECT_TRUE(find<Luxury>()->isVisible() && !find<Normal>()->isVisible());
}

TEST_F(LotteryTest, TheAnswerForAPageThatHeHasLeftChangesNothing) {
    openLuxury();
    EXPECT_TRUE(find<Luxury>()->isVisible() && !find<Normal>()->isVisible());
    receiveInfo(5, 0, 0);
    EXPECT_TRUE(find<Luxury>()->isVisible() && !find<Normal>()->isVisible());
    ASSERT_TRUE(play("tap \"幸运转盘\""));
    EXPECT_TRUE(!find<Luxury>()->isVisible() && find<Normal>()->isVisible());
    receive(NetPacket_ShootSunInfo());
    EXPECT_TRUE(!find<Luxury>()->isVisible() && find<Normal>()->isVisible());
}

TEST_F(LotteryTest, TheLuxuryWheelStandsStillBetweenItsTimes) {
    openLuxury();
    EXPECT_TRUE(isEnabled<Luxury>(3001) && isEnabled<Luxury>(4001) && isEnabled<Luxury>(4002));
    NetPacket_ShootSunInfo info;
    info.secondsToNextStart = 90;
    receive(info);
    EXPECT_EQ(text(find<Luxury>(), 5000), "距下次活动开启还有：");
    EXPECT_FALSE(isEnabled<Luxury>(3001) || isEnabled<Luxury>(4001) || isEnabled<Luxury>(4002));
}

TEST_F(LotteryTest, PointsBuyEachRewardOnce) {
    openLuxury([](ServerHero& hero) { hero.lotteries.points = 11; });
    ASSERT_TRUE(play("tap CLuxuryLotteryDrawLayer\"兑换\"\nwait 0.5\nexpect \"我的积分：11\""));
    const auto buttons = [] {
        std::string all;
        for (int reward = 1; reward <= 6; ++reward) {
            const auto* button =
                findControl<engine::MenuItem>(findControl(find<CRedeemItemLayer>(), reward), 103);
            all += button->isEnabled() ? '+' : '-';
        }
        return all;
    };
    EXPECT_EQ(buttons(), "++-+--");
    ASSERT_TRUE(play("tap RedeemItemUnitCtl#2\"兑换\""));
    quieten();
    EXPECT_EQ(buttons(), "+-----");
    EXPECT_TRUE(play("expect RedeemItemUnitCtl#2\"已领取\"\nexpect \"我的积分：1\""));
    EXPECT_EQ(serverHero().lotteries.redeemed, 1 << 2);

    // What he has drawn as the line broke comes with the whole subject.
    NetPacket_EnableSubject news;
    news.name = "ShootSun";
    news.xml = R"(<s Shoots="25" FirstDrawLottery="1" redeemItem="4"/>)";
    receive(news);
    EXPECT_TRUE(play("expect \"我的积分：25\""));
    EXPECT_EQ(buttons(), "+-++--");
}

using SmallEnglishLottery = SmallEnglish<LotteryTest>;

TEST_F(SmallEnglishLottery, CanBeRead) {
    open([](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = 1'000; });
    EXPECT_TRUE(play("expect \"This one is free\"\nwait 6\nshot wheel_en.png\ntap \"Luxury\""));
    quieten();
    EXPECT_TRUE(
        play("expect \"Your first draw always wins Old Ginseng!\"\nwait 6\nshot luxury_en.png\n"
             "tap \"Exchange\"\nwait 0.5\nexpect \"Rewards\"\nshot rewards_en.png"));
}

}  // namespace
