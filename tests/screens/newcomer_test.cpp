// What is offered to a hero in his first days.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Dialog/activities/newbie_activity_shop_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/common/device_clock.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Newcomer : public TownScreenTest {
protected:
    void enterTown(
        int gold, const Change& prepare = [](ServerHero&) {}) {
        logIn([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = gold;
            hero.offers.newcomersEnd = secondsFromNow(3 * kSecondsEachDay);
            prepare(hero);
        });
        ASSERT_TRUE(playUntil([] { return !find<LoadingLayer>(); }));
        hud().closeAllUI();
        takeToast();
    }
    static int gold() { return hero().GetCurrency(Money_Gold); }
};

// ---- Their shop

class NewcomersShop : public Newcomer {
protected:
    void open(int gold) {
        enterTown(gold);
        hud().openNewbicActivityShopDialog();
        ASSERT_TRUE(play("wait NewbieActivityShopLayer 2\nwait 0.5"));
        takeRequests();
    }
    static const engine::Node* cell(int index) {
        return findControl<CommonGrid>(find<NewbieActivityShopLayer>(), 2001)->getUnit(index);
    }
    static void tapCell(int index) {
        ASSERT_TRUE(play("tap NewbieActivityShopLayer\"" + text(cell(index), 1) + "\" 2\nwait 0.5"));
    }
};

TEST_F(NewcomersShop, SellsEachOfferOnceAndAsksFirst) {
    open(100);
    const NewbieSaleAttribute& offer = *theAtt.table<NewbieSaleAttribute>().find(2);
    const int before = hero().Wallet_NumOfItem(offer.GetItemAtt()->ID);
    tapCell(1);
    EXPECT_NE(takeBox(2).find("是否花费 28 元宝购买"), std::string::npos);
    EXPECT_EQ(takeRequests(), Ids{});

    tapCell(1);
    takeBox(1);
    quieten();
    EXPECT_EQ(gold(), 72);
    EXPECT_EQ(hero().Wallet_NumOfItem(offer.GetItemAtt()->ID), before + 2);
    EXPECT_TRUE(shows(cell(1), 5));
    EXPECT_FALSE(shows(cell(0), 5));
    ASSERT_TRUE(play("wait 0.5"));
    takeRequests();
    tapCell(1);
    EXPECT_EQ(takeBox(), "");

    // A client that asks again, or for what isn't sold, gets nothing.
    for (const int id : {2, 0, 99, -1})
        app().netSend(NetPacket_Int(332, id));
    expectSameNumbers();
    EXPECT_EQ(gold(), 72);
    logOut();
    logIn();
    EXPECT_EQ(hero().newbieGoods, 1 << 2);
}

TEST_F(NewcomersShop, BuysWithoutAskingOnceHeHasChosenSo) {
    open(40);
    app().profileDoc.AddAttribEx("Affirm/SureBuyGoods/Value") = "1";
    tapCell(2);
    EXPECT_EQ(takeBox(), "");
    quieten();
    EXPECT_EQ(gold(), 2);
    tapCell(3);
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
}

TEST_F(NewcomersShop, ClosesAfterTheLastDay) {
    open(100);
    const std::string left = text(findControl(find<NewbieActivityShopLayer>(), 1001), 1);
    EXPECT_NE(left, "");
    change([](ServerHero& hero) { hero.offers.newcomersEnd = 1; });
    tapCell(0);
    takeBox(1);
    quieten();
    EXPECT_EQ(gold(), 100);
    EXPECT_EQ(hero().newbieEndTime, 0u);
    EXPECT_NE(text(findControl(find<NewbieActivityShopLayer>(), 1001), 1), left);
}

// ---- In English on a small screen, where the texts need the most room, and in Chinese on a large one

using NewcomerLooks = Looks<Newcomer>;

TEST_P(NewcomerLooks, EveryTextCanBeRead) {
    enterTown(1000, [](ServerHero& hero) { hero.newbieGoods = 1 << 2; });
    hud().openNewbicActivityShopDialog();
    EXPECT_TRUE(play("wait NewbieActivityShopLayer" + quoted("已购买") + " 2" + shot("newcomers_shop") +
                     "tap NewbicActivityShopGoodsCtl#0" + shot("newcomers_shop_ask")));
    takeBox(2);
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, NewcomerLooks, testing::Bool());

}  // namespace
