// What is offered to a hero in his first days.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Dialog/activities/newbie_activity_shop_layer.h"
#include "Classes/UI/Dialog/activities/newbie_activity_treasurebowl_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/requests/shops.h"
#include "engine/menu.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Newcomer : public TownScreenTest {
protected:
    void enterTown(
        int gold, const Change& prepare = [](ServerHero&) {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = gold;
            hero.offers.newcomersEnd = secondsFromNow(3 * kSecondsEachDay);
            prepare(hero);
        });
    }
    static int gold() { return hero().GetCurrency(Money_Gold); }
};

// ---- Their shop

class NewcomersShop : public Newcomer {
protected:
    void open(int gold) {
        enterTown(gold);
        openNewbicActivityShopDialog();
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
        app().netSend(kBuyNewbieGoods(id));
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
    EXPECT_EQ(gold(), 37);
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
    EXPECT_EQ(takeToast(), "活动已结束");
    EXPECT_EQ(gold(), 100);
    EXPECT_EQ(hero().newbieSecondsLeft, 0u);
    EXPECT_NE(text(findControl(find<NewbieActivityShopLayer>(), 1001), 1), left);
}

// ---- The treasure bowl

class TreasureBowl : public Newcomer {
protected:
    enum { kStart = 1002, kGold = 1004, kPrice, kTiersLeft, kReturn, kNews = 3002, kPile = 4001 };

    void open(int gold, unsigned tier = 0) {
        enterTown(gold, [&](ServerHero& hero) { hero.newbieCharge = tier; });
        openNewbicActivityTreasureBowlDialog();
        ASSERT_TRUE(play("wait NewbieActivityTreasureBowlLayer 2\nwait 0.5"));
    }
    static const engine::Node* bowl() { return find<NewbieActivityTreasureBowlLayer>(); }
    static const engine::Node* part(int tag) { return findControl(bowl(), tag); }
    static int amount(int tag) { return findControl<IconValueCtl>(bowl(), tag)->getValue(); }
    static std::string news() { return text(bowl(), kNews); }
    static bool fill() { return play("tap #1002\nwait 1"); }
    static std::string told(const char* name, int gold) {
        return std::string(name) + " 洪福齐天，在聚宝活动中获得 " + std::to_string(gold) + " 元宝";
    }
};

TEST_F(TreasureBowl, GivesMoreThanItTakesTierAfterTier) {
    open(2000);
    for (int tier = 0; const NewbieReturnChargeAtt& charge : vipTables().NewbieReturnCharge) {
        const int before = gold();
        EXPECT_EQ(text(bowl(), kPrice), "此次聚宝需要花费 " + std::to_string(charge.gold) + " 元宝");
        EXPECT_EQ(text(bowl(), kTiersLeft), "聚宝剩余: " + std::to_string(3 - tier) + "次");
        EXPECT_FLOAT_EQ(part(kPile)->getScaleX(), 1 + 0.15f * float(tier++));

        ASSERT_TRUE(fill());
        const int returned = gold() - before + charge.gold;
        EXPECT_GE(returned, charge.leastReturn);
        EXPECT_LE(returned, charge.mostReturn);
        EXPECT_EQ(amount(kGold), gold());
        EXPECT_FALSE(shows(bowl(), kPile));
        EXPECT_NE(amount(kReturn), returned);  // not before the bowl has given it
        ASSERT_TRUE(playUntil([] { return shows(bowl(), kPile); }));
        EXPECT_EQ(amount(kReturn), returned);
        EXPECT_EQ(takeToast(), "");
    }
    EXPECT_EQ(text(bowl(), kPrice), "此次聚宝需要花费 0 元宝");
    EXPECT_EQ(text(bowl(), kTiersLeft), "聚宝剩余: 0次");
    EXPECT_EQ(part(kPile)->getScaleX(), 0);
    takeRequests();
    ASSERT_TRUE(fill());
    EXPECT_EQ(takeRequests(), Ids{});
}

TEST_F(TreasureBowl, StaysOpenForWhoHasTooLittle) {
    open(199, 1);
    ASSERT_TRUE(fill());
    EXPECT_NE(takeBox(2).find("元宝不足"), std::string::npos);
    EXPECT_TRUE(findControl<engine::MenuItem>(bowl(), kStart)->isEnabled());
    EXPECT_EQ(gold(), 199);
}

TEST_F(TreasureBowl, CanBeFilledAgainWhenTheServerGivesNothing) {
    open(100);
    change([](ServerHero& hero) { hero.stored(Money_Gold) = 0; });
    const auto* start = findControl<engine::MenuItem>(bowl(), kStart);
    ASSERT_TRUE(fill());
    EXPECT_TRUE(start->isEnabled());
}

TEST_F(TreasureBowl, PlaysToTheEndWithoutItsFrames) {
    open(2000);
    for (const int tag : {6001, 6002, 6003})
        findControl<CommonSprite>(bowl(), tag)->storedAction = nullptr;
    ASSERT_TRUE(fill());
    ASSERT_TRUE(playUntil([] { return shows(bowl(), kPile); }));
    EXPECT_GT(amount(kReturn), 0);
    EXPECT_EQ(shownOf(bowl(), {6001, 6002, 6003, 6004, 9001, 9005}), Tags{});
}

TEST_F(TreasureBowl, TellsWhatOthersGot) {
    open(100);
    receive(NetPacket_String(334, "甲,7;乙;丙,9"));
    for (int gold = 1; gold <= 25; ++gold)
        receive(NetPacket_IntString(335, gold, "丁"));
    std::vector<std::string> lines;
    for (int i = 0; i < 41; ++i) {
        ASSERT_TRUE(play("wait 2"));
        lines.push_back(news());
    }
    EXPECT_EQ(lines.front(), told("丁", 25));
    EXPECT_EQ(std::ranges::count(lines, told("丁", 6)), 2);
    EXPECT_EQ(std::ranges::count(lines, told("丁", 5)), 0);

    receive(NetPacket_IntString(335, 30, hero().get_Name()));
    ASSERT_TRUE(play("wait 2"));
    EXPECT_NE(news(), told(hero().get_Name(), 30));
}

TEST_F(TreasureBowl, LeavesTheStreetWhenItsTimeIsOver) {
    open(100);
    EXPECT_TRUE(hud().isMainBtnValid(4257));
    change([](ServerHero& hero) { hero.offers.newcomersEnd = 1; });
    ASSERT_TRUE(fill());
    EXPECT_EQ(gold(), 100);
    EXPECT_FALSE(hud().isMainBtnValid(4257) || hud().isMainBtnValid(4256));
}

// ---- In English on a small screen, where the texts need the most room, and in Chinese on a large one

using NewcomerLooks = Looks<Newcomer>;

TEST_P(NewcomerLooks, EveryTextCanBeRead) {
    enterTown(1000, [](ServerHero& hero) { hero.newbieGoods = 1 << 2; });
    openNewbicActivityShopDialog();
    EXPECT_TRUE(play("wait NewbieActivityShopLayer" + quoted("已购买") + " 2" + shot("newcomers_shop") +
                     "tap NewbicActivityShopGoodsCtl#0" + shot("newcomers_shop_ask")));
    takeBox(2);
    hud().closeAllUI();

    openNewbicActivityTreasureBowlDialog();
    std::string script = "wait NewbieActivityTreasureBowlLayer 2\nwait 4" + shot("bowl") + "tap #1002";
    for (int i = 0; i < 20; ++i)
        script += "\nwait 0.2\nshot bowl" + std::to_string(10 + i) + (GetParam() ? "_en.png" : ".png");
    EXPECT_TRUE(play(script + "\nwait 2" + shot("bowl_full")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, NewcomerLooks, testing::Bool());

}  // namespace
