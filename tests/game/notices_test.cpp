// The boxes for a player who is short of gold, coins or stamina.
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Dialog/shops/ChargeMainLayer.h"
#include "Classes/UI/Dialog/shops/exchange_coin_layer.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/hud_screens.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/unit/goods/qx_store.h"
#include "engine/menu.h"
#include "tests/game/town_test.h"

using namespace Tarnhold;

namespace {

constexpr unsigned kYes = MessageLayer::kButton1, kNo = MessageLayer::kButton2;

// Searches depth first, the node itself and then its children. any_of stops at the first success,
// so one call clicks at most one item, and the children aren't walked on after a click that may
// have changed them.
bool press(int tag, engine::Node* node) {
    if (auto* item = dynamic_cast<engine::MenuItem*>(node); item && item->getTag() == tag) {
        item->qmOnNativeTouchEvent({}, engine::touch::kClick, nullptr);
        return true;
    }
    return std::ranges::any_of(*node->getChildren(), [=](engine::Node* child) { return press(tag, child); });
}

using Notices = TownTest;

TEST_F(Notices, EachLeadsToItsWayOut) {
    // Lambdas without captures turn into plain function pointers, so each row carries its own
    // call. The last row passes no arguments, and its %s and %n must then appear letter for
    // letter.
    const struct {
        void (*notify)();
        const char *text, *button, *opens;
    } cases[] = {
        {[] { app().notifyChargeGold("%d short", 5); }, "5 short", "充 值", "ChargeMainLayer;"},
        {[] { app().notifyExchangeCoin("%s short", "far"); }, "far short", "兑换铜币？",
         "ExchangeCoinLayer;"},
        {[] { app().notifyChargeCoin("100%s short%n"); }, "100%s short%n", "兑换铜币？",
         "ExchangeCoinLayer;"},
    };
    for (const auto& c : cases) {
        for (unsigned answer : {kNo, kYes}) {
            c.notify();
            EXPECT_TRUE(shows(c.text) && shows(c.button)) << textsIn();
            answerBox(answer);
            EXPECT_EQ(hud->takeNotes(), answer == kYes ? c.opens : "");
            hud->closeAllUI();
        }
    }
}

TEST_F(Notices, TheStoreOpensAtThePageOfWhatIsMissing) {
    constexpr int kTabsTag = 31001;
    for (unsigned answer : {kNo, kYes}) {
        app().notifyGoToStoreBuy("%d%% short", 7);
        EXPECT_TRUE(shows("7% short") && shows("前往商城？")) << textsIn();
        answerBox(answer);
        EXPECT_EQ(findDialog("StoreLayer") != nullptr, answer == kYes);
    }
    // The goods come after the store has been opened, so the wish for the coin page has to last
    // until then. kCoinPage + 1 pages make kCoinPage itself a valid index.
    QXStoreGoodsData goods;
    goods.pages.resize(kCoinPage + 1);
    for (uint32_t page = 0; page <= kCoinPage; ++page)
        goods.pages[page].index = page;
    app().store->dataSyncedEvent(goods);
    EXPECT_EQ(findDialog("StoreLayer")->find<CTabControlButton>(kTabsTag)->getChoosedIndex(), int(kCoinPage));
}

TEST_F(Notices, AwayFromTheTownTheWaysOutLieOverTheScene) {
    engine::director().pushScene(engine::make<CommonScene>());
    frame();
    app().onChargeGoldCallback(kYes);
    EXPECT_EQ(hud->takeNotes(), "");
    const engine::Held<ChargeMainLayer> recharge = find<ChargeMainLayer>();
    ASSERT_TRUE(recharge && recharge->isVisible());
    EXPECT_FALSE(shows("VIP特权") || shows("商城")) << "they lead to the town's dialogs";
    recharge->backKeyPressed();
    EXPECT_FALSE(recharge->getParent());

    app().onExchangeCoinCallback(kYes);
    EXPECT_EQ(hud->takeNotes(), "");
    const engine::Held<ExchangeCoinLayer> exchange = find<ExchangeCoinLayer>();
    ASSERT_TRUE(exchange);
    exchange->btnCloseCallback(nullptr);
    EXPECT_FALSE(exchange->getParent());
}

// His VIP level lies beyond the table, and he has bought once today.
class Stamina : public TownTest {
protected:
    void SetUp() override {
        TownTest::SetUp();
        ASSERT_FALSE(vipTables().vipLevels.empty());
        limit = vipTables().vipLevels.back().staminaPurchases;
        // One purchase has been made, so the price of the next one stands under 1; at() throws if
        // the table has no such entry.
        price = vipTables().BuyStamina.at(1);
        ASSERT_GT(limit, 1);
        hero().ModifySingleValue(SingleValue_VipLevel, 99);
        hero().ModifySingleValue(SingleValue_BuyStaNum, 1);
        // Exactly the price, the least with which he can still pay. One less is tried at the end
        // of the first test.
        hero().ChgCurrency(Money_Gold, price);
    }

    // With the box's own controls: it is the player's tick that must count, not a bit.
    static void answerAfterTicks(int ticks, int buttonTag) {
        engine::Held<MessageLayer> box = find<MessageLayer>();
        ASSERT_TRUE(box);
        // Each press turns the tick over: after 2 presses the box stands as after 0, while 1
        // leaves it ticked.
        while (ticks-- > 0) {
            ASSERT_TRUE(press(MessageLayer::kTickBoxTag, box));
        }
        ASSERT_TRUE(press(buttonTag, box));
    }

    int limit = 0, price = 0;
};

TEST_F(Stamina, IsBoughtUnaskedOnlyAfterAYesForGood) {
    app().notifyBuyStamina(true);
    EXPECT_TRUE(shows(("体力不足,要花费" + std::to_string(price) + "元宝").c_str())) << textsIn();
    // A tick together with a no must not count, or the next notify would open no box.
    answerAfterTicks(1, MessageLayer::kButton2Tag);
    EXPECT_EQ(takeRequests(), Ids{});

    // After 0 and 2 ticks the question must come again. The round with 1 tick puts an end to it
    // and so has to be the last.
    for (int ticks : {0, 2, 1}) {
        app().notifyBuyStamina(false);
        EXPECT_FALSE(shows("体力不足"));
        answerAfterTicks(ticks, MessageLayer::kButton1Tag);
        EXPECT_EQ(takeRequests(), Ids{kBuyStamina.id});
    }
    EXPECT_NE(readHome("qm_profile.xml").find("购买体力"), std::string::npos) << "it is kept at once";

    app().notifyBuyStamina(false);
    EXPECT_FALSE(find<MessageLayer>());
    EXPECT_EQ(takeRequests(), Ids{kBuyStamina.id});

    // The yes for good covers the question, not the price: one gold short, he is asked to recharge
    // and nothing is sent.
    hero().ChgCurrency(Money_Gold, price - 1);
    app().notifyBuyStamina(false);
    EXPECT_TRUE(shows("元宝不足，是否充值？"));
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(Stamina, IsRefusedAtTheDaysLimitAndWhenFull) {
    // 10150 counts as full, 10149 does not. The second row is at both bounds at once and must name
    // the day's limit, so that check has to come before the one for full stamina.
    const struct {
        int purchases, stamina;
        const char* text;
    } cases[] = {
        {limit - 1, 10149, "购买100体力"}, {limit, 10150, "次数已用完"}, {limit - 1, 10150, "体力已满"}};
    for (const auto& c : cases) {
        hero().ModifySingleValue(SingleValue_BuyStaNum, c.purchases);
        hero().ModifySingleValue(SingleValue_Stamina, c.stamina);
        app().notifyBuyStamina(false);
        EXPECT_TRUE(shows(c.text)) << textsIn();
        if (find<MessageLayer>()) answerBox(kNo);
    }
}

using StaminaWithoutTables = GameStartTest;

TEST_F(StaminaWithoutTables, IsNotOffered) {
    ASSERT_TRUE(launch());
    frame();
    // The hero is put in by hand after launch, without a login. Neither the question nor the
    // direct purchase may open a box then.
    app().setLeadHero(QXHeroUnit::make());
    app().notifyBuyStamina(true);
    app().buyStamina();
    EXPECT_FALSE(find<MessageLayer>());
}

}  // namespace
