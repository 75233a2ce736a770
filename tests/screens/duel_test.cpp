// Friendly duels: the answer to a challenge, and the day's activity with its reward and its shop.
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Dialog/contests/duel_activity_exchange.h"
#include "Classes/UI/Dialog/contests/duel_activity_layer.h"
#include "Classes/UI/Dialog/contests/duel_answer_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/contest_attribute.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/netpkt/requests/contests.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr uint16_t kChallenge = 395;

class Duels : public TownScreenTest {
protected:
    void enterTown(const Change& prepare = [](ServerHero&) {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Skill) = 55;
            prepare(hero);
        });
        takeRequests();
    }
    void challenge(const char* who, int stake) {
        receive(NetPacket_IntString(kChallenge, stake, who));
        pass(1);  // before he has read it, he can't accept it
    }
    static void pass(float seconds) { frame(0.1f, int(std::lround(seconds * 10))); }
    static std::string asked() {  // empty while no challenge waits
        const auto* dialog = find<CPKAnswerLayer>();
        return dialog && dialog->isVisible() ? text(dialog, 100010) + " " + text(dialog, 100021) : "";
    }
};

TEST_F(Duels, AChallengeIsAcceptedOrDeclined) {
    enterTown();
    for (const auto& [button, consent] : {std::pair("应战", 1), {"婉拒", 0}}) {
        challenge("铁牛", 30);
        EXPECT_EQ(asked(), "铁牛向你发起切磋请求! 30");
        EXPECT_EQ(text(find<CPKAnswerLayer>(), 100041), "55");
        ASSERT_TRUE(play("tap \"" + std::string(button) + "\"\ngone CPKAnswerLayer 1"));
        EXPECT_EQ(sent(kAnswerChallenge).value().value, consent);
        EXPECT_EQ(takeRequests(), Ids{kAnswerChallenge.id});
    }
}

TEST_F(Duels, EachChallengeHasItsTwentySeconds) {
    enterTown();
    challenge("铁牛", 10);
    pass(15);
    challenge("柳如烟", 0);
    pass(15);
    EXPECT_EQ(asked(), "柳如烟向你发起切磋请求! 0");

    // He takes a look at her, and may go on with it when her patience has ended.
    ASSERT_TRUE(play("tap \"看看对手\"\nwait CTargetEquipLayer 2"));
    takeRequests();
    pass(5);
    EXPECT_FALSE(find<CPKAnswerLayer>());
    ASSERT_TRUE(play("expect CTargetEquipLayer\nkey back\ngone CTargetEquipLayer 1\nexpect \"主线\" 1"));
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(Duels, AChallengeBelowAnotherPageIsNotReadYet) {
    enterTown();
    receive(NetPacket_IntString(kChallenge, 30, "铁牛"));
    openVIPDialog();
    pass(2);
    ASSERT_TRUE(play("key back\nwait 0.5\ntap \"应战\""));
    EXPECT_EQ(takeRequests(), Ids{});
    ASSERT_TRUE(play("wait 1\ntap \"应战\""));
    EXPECT_EQ(takeRequests(), Ids{kAnswerChallenge.id});
}

TEST_F(Duels, AChallengeDoesNotOutliveAFight) {
    enterTown();
    challenge("铁牛", 10);
    engine::director().pushScene(engine::make<CommonScene>());
    pass(25);
    engine::director().popScene();
    pass(0.5f);
    EXPECT_EQ(asked(), "");
}

TEST_F(Duels, TheDaysDuelsEarnAReward) {
    enterTown([](ServerHero& hero) { hero.duels.today = 3; });
    openGameActivity();
    ASSERT_TRUE(play("wait 0.5\ntap GameActivityCtl#19\"进入\" 2\nwait CPKActivityLayer 2"));
    quieten();
    pass(2);
    const auto* dialog = find<CPKActivityLayer>();
    ASSERT_TRUE(dialog);
    EXPECT_EQ(text(dialog, 100021) + " " + text(dialog, 100041), "3/5 55");
    EXPECT_NEAR(dialog->find<CProgressTimer>(100022)->getPercentage(), 60, 0.1);
    ASSERT_TRUE(play("tap #100023"));
    EXPECT_EQ(takeToast(), "切磋次数不够");

    change([](ServerHero& hero) { hero.duels.today = 7; });
    screens<BattleSceneScreens>().OnBattleSceneExit();
    ASSERT_TRUE(play("wait 1.5\ntap #100023"));
    quieten();
    EXPECT_EQ(serverHero().duels.rewardTaken, 1);
    ASSERT_TRUE(play("wait 1\ntap #100023"));
    EXPECT_EQ(takeToast(), "今日奖励已领取");

    receive(NetPacket_IntInt(113, Money_Skill, 60));
    EXPECT_EQ(text(dialog, 100041), "60") << "a duel that was won brings points";

    // Calling out for an opponent brings one.
    ASSERT_TRUE(play("tap \"广邀对手\"\nwait CPKAnswerLayer 5"));
}

TEST_F(Duels, TheirPointsAreSpentInTheShop) {
    enterTown();
    const auto& offers = PKActivityAttribute::ofEachDay()->exchange;
    const engine::Held<PurchaseInterface> shop = PKActivityExchange::create(offers);
    ItemSaleAttribute sale;
    IAPSaleAttribute offer;
    ASSERT_EQ(shop->getCount(), 2u);
    EXPECT_TRUE(shop->getGoods(1, sale));
    EXPECT_EQ(sale.item, offers[1].item);
    EXPECT_FALSE(shop->getGoods(2, sale) || shop->getGoods(0, offer) || shop->buyGoods(2));

    openPKActivityDialog();
    ASSERT_TRUE(play("wait 0.5\ntap \"兑换商店\"\nwait CShopLayer\"斗神争霸\" 2\nwait CKitbagLayer 2"));
    expectRefusal(shop->buyGoods(0), "您的[铜宝箱]不足");
    EXPECT_TRUE(shop->buyGoods(1));
    quieten();
    EXPECT_EQ(hero().GetCurrency(Money_Skill), 25);
    expectRefusal(shop->buyGoods(1), "您的货币不足");
}

}  // namespace
