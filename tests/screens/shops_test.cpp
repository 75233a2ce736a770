// What gold buys, in the ghost market and in the store, and what money buys: gold, and a VIP level with it.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtlForSell.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/shops/ChargeMainLayer.h"
#include "Classes/UI/Dialog/shops/StoreLayer.h"
#include "Classes/UI/Dialog/shops/redeem_code_layer.h"
#include "Classes/UI/Dialog/shops/store_comfirm_layer.h"
#include "Classes/UI/Dialog/shops/treasure_shop_layer.h"
#include "Classes/UI/Dialog/shops/vip_layer.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/hud_screens.h"
#include "Classes/common/servers_clock.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/goods.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/hero_purchases.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class ForGold : public TownScreenTest {
protected:
    void enterTown(const Change& prepare) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 1'000'000;
            prepare(hero);
        });
    }
    static int gold() { return hero().GetCurrency(Money_Gold); }
};

// ---- The ghost market

class GhostMarket : public ForGold {
protected:
    void open(unsigned goldBought) {
        enterTown([&](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = goldBought; });
        openTreasureShopKitbagDialog(0);
        ASSERT_TRUE(play("wait CTreasureShopLayer 2\nwait 0.5"));
        quieten();
    }
    static QXWallet& offers() { return *hero().wallets[size_t(WalletClassify::TreasureShop)]; }
    static ItemIconCtlForSell* row(int index) {
        auto* list = findControl<CommonPageScroll>(find<CTreasureShopLayer>(), 12505);
        return dynamic_cast<ItemIconCtlForSell*>(list->getUnit(index));
    }
    static std::string ids() {
        std::string text;
        for (const GoodsPtr& goods : offers().get_Slots())
            text += goods ? std::to_string(goods->record->ID) + " " : "";
        return text;
    }
};

TEST_F(GhostMarket, SellsEachTreasureOnce) {
    open(0);
    ASSERT_EQ(offers().get_NumItemSlot(), 6u);
    ASSERT_TRUE(play("shot market.png"));
    const GoodsPtr last = offers()[5];  // it stands first
    const ItemAttribute* item = last->record;
    EXPECT_EQ(text(row(0), 202), item->Name.c_str());
    const int before = hero().Wallet_NumOfItem(item->ID), count = last->get_Stack();
    const MoneyClassify kind = MoneyClassify(last->priceKind);
    const int money = hero().GetCurrency(kind), price = int(last->price);

    row(0)->getSaleButton()->activate();
    quieten();
    EXPECT_EQ(hero().Wallet_NumOfItem(item->ID), before + count);
    EXPECT_EQ(hero().GetCurrency(kind), money - price);
    EXPECT_EQ(row(0)->getSaleButton()->getString(), "已购买");
    EXPECT_FALSE(row(0)->getSaleButton()->isEnabled());
    ASSERT_TRUE(play("wait 0.5\nshot market_bought.png"));

    // A client that asks again, or would sell what isn't his, gets nothing.
    for (const auto operation :
         {WalletOperation::BuyTreasure, WalletOperation::Sell, WalletOperation::Discard})
        hero().sendWalletRequest(operation, WalletClassify::TreasureShop, 5);
    expectSameNumbers();
    EXPECT_EQ(hero().GetCurrency(kind), money - price);
    EXPECT_EQ(offers().get_NumItemSlot(), 6u);
}

TEST_F(GhostMarket, ItsGoodsStayForHoursAndAreRenewedInTime) {
    open(0);
    const std::string first = ids();
    EXPECT_GT(hero().purchases->treasureShopSeconds, 3 * 3600);
    logOut();
    logIn([](ServerHero& hero) { hero.offers.treasuresEnd -= 3600; });
    EXPECT_EQ(ids(), first);
    change([](ServerHero& hero) {
        hero.offers.treasuresEnd = 1;
        std::erase_if(hero.wallets.goods, [](const auto& entry) {
            return entry.first.wallet == WalletClassify::TreasureShop && entry.first.slot > 0;
        });
    });
    openTreasureShopKitbagDialog(0);
    quieten();
    EXPECT_EQ(offers().get_NumItemSlot(), 6u);
    EXPECT_GT(hero().purchases->treasureShopSeconds, 3 * 3600);
}

TEST_F(GhostMarket, OpensWithTheFirstGoodsForHisLevel) {
    enterTown([](ServerHero& hero) { hero.level = 1; });
    ASSERT_EQ(ids(), "");
    change([](ServerHero& hero) { hero.level = 20; });
    openTreasureShopKitbagDialog(0);
    quieten();
    EXPECT_EQ(offers().get_NumItemSlot(), 6u);
}

TEST_F(GhostMarket, AVipMayHaveOthersForGold) {
    open(0);
    EXPECT_FALSE(shows(find<CTreasureShopLayer>(), 12504));
    app().netSend(kRenewTreasures());
    quieten();
    EXPECT_EQ(gold(), 1000);

    hero().ModifySingleValue(SingleValue_VipLevel, 1);
    change([](ServerHero& hero) { hero.stored(SingleValue_VipLevel) = 1; });
    row(0)->getSaleButton()->activate();
    quieten();
    const int left = gold();
    ASSERT_TRUE(
        play("tap CTreasureShopLayer\"提前换货\" 2\nexpect \"刷新鬼市商品需花费\" 2\nshot market_ask.png"));
    takeBox(1);
    quieten();
    EXPECT_EQ(gold(), left - 30);
    EXPECT_EQ(row(0)->getSaleButton()->getString(), "购买");

    hero().ChgCurrency(Money_Gold, 29);
    takeRequests();
    ASSERT_TRUE(play("wait 1\ntap CTreasureShopLayer\"提前换货\" 2"));
    takeBox(1);
    EXPECT_NE(takeBox().find("元宝不足"), std::string::npos);
    EXPECT_EQ(takeRequests(), Ids{});
}

// ---- Recharging

TEST_F(ForGold, NothingIsPromisedAboveTheHighestVipLevel) {
    enterTown([](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = 200'000; });
    openChargeInputDialog();
    EXPECT_TRUE(play("wait ChargeMainLayer 2\nexpect \"已经是最高VIP等级\" 2"));
    hero().ModifySingleValue(SingleValue_TotalGold, 250'000, false);
    EXPECT_TRUE(play("expect ChargeMainLayer\"250000\" 1")) << "each change is seen at once";
}

TEST_F(ForGold, MoreThanAnybodyCanHaveBoughtIsShownAllTheSame) {
    enterTown([](ServerHero&) {});
    openChargeInputDialog();
    hero().ModifySingleValue(SingleValue_TotalGold, UINT32_MAX, false);
    EXPECT_TRUE(play("expect ChargeMainLayer\"2147483647/60\" 2"));
}

TEST_F(ForGold, APaymentBringsGoldItsBonusOnceAndTheVipLevel) {
    enterTown([](ServerHero&) {});
    openChargeInputDialog();
    ASSERT_TRUE(play(R"(wait ChargeMainLayer 2
                        wait 1
                        expect "再充60元宝即可成为"
                        expect "首次购买再送60元宝"
                        shot recharge.png
                        drag ChargeMainLayer"¥6" ChargeMainLayer"¥6" 0.1
                        drag ChargeMainLayer"¥6" ChargeMainLayer"¥6" 0.1
                        expect "正在加载中" 2)"))
        << "with a double click";
    takeToast();
    EXPECT_EQ(takeJavaCalls(), "PaymentAuthEx(Lin, , 6, gold60, 0, , , 60元宝)\n");

    app().PaymentSucceeded("gold60", 600);
    app().PaymentSucceeded("gold60", 500);  // not its price
    quieten();
    EXPECT_EQ(gold(), 1120);
    ASSERT_TRUE(
        play("wait 6\nexpect \"再充240元宝即可成为\"\ngone \"首次购买再送60元宝\"\nshot recharged.png"));
    EXPECT_EQ(hero().get_VipLevel(), 1);
    expectSameNumbers();
    app().PaymentSucceeded("gold60", 600);
    quieten();
    EXPECT_EQ(gold(), 1180);

    // What he spends before the late news of his level comes stays spent.
    app().PaymentSucceeded("gold300", 3000);
    quieten();
    app().store->RequestBuyGoods(3, 1);
    quieten();
    const int left = gold();
    ASSERT_TRUE(play("wait 6"));
    EXPECT_EQ(hero().get_VipLevel(), 2);
    EXPECT_EQ(gold(), left);
    logOut();
    logIn();
    EXPECT_EQ(std::tuple(gold(), hero().get_VipLevel()), std::tuple(left, 2));
}

TEST_F(ForGold, APaymentWhileTheLineIsDownCountsAtTheNextLogin) {
    enterTown([](ServerHero&) {});
    app().gameClient.Close();
    app().PaymentSucceeded("gold60", 600);
    logOut();
    logIn();
    quieten();
    EXPECT_EQ(gold(), 1120);
    logOut();
    logIn();
    quieten();
    EXPECT_EQ(gold(), 1120) << "it is reported once";
}

TEST_F(ForGold, APaymentWhileTheLineIsDownCountsOnceItIsUpAgain) {
    enterTown([](ServerHero&) {});
    app().gameClient.Close();
    app().PaymentSucceeded("gold60", 600);
    ASSERT_TRUE(play("tap \"重连\" 5"));
    EXPECT_TRUE(playUntil([] { return gold() == 1120; }));
}

TEST_F(ForGold, APaymentThatIsToldOfBeforeTheLoginCountsAfterIt) {
    enterTown([](ServerHero&) {});
    logOut();
    ASSERT_TRUE(connect());
    app().PaymentSucceeded("gold60", 600);
    logIn();
    quieten();
    EXPECT_EQ(gold(), 1120);
}

TEST_F(ForGold, WhoHasPaidOnceIsNoLongerOfferedTheFirstPayment) {
    enterTown([](ServerHero&) {});
    ASSERT_TRUE(play("expect \"首充\" 2"));
    receive(NetPacket_IntInt(113, SingleValue_TotalGold, 30));  // too little for a VIP level
    EXPECT_TRUE(play("gone \"首充\" 7\nexpect \"充值\" 2"));
}

TEST_F(ForGold, TheNextMonthlyCardHasToWait) {
    enterTown([](ServerHero&) {});
    openChargeInputDialog();
    ASSERT_TRUE(play("wait ChargeMainLayer 2\nwait 0.5\ntap ChargeMainLayer\"月卡\" 2"));
    EXPECT_NE(takeJavaCalls().find("30, month"), std::string::npos);
    app().PaymentSucceeded("month", 3000);
    quieten();
    takeToast();
    ASSERT_TRUE(play("wait 1\ntap ChargeMainLayer\"月卡\" 2"));
    EXPECT_NE(takeToast().find("还有30天到期，可以提前5天"), std::string::npos);
    EXPECT_EQ(takeJavaCalls(), "");
}

// ---- The store

class Store : public ForGold {
protected:
    void open(const Change& prepare = [](ServerHero&) {}) {
        enterTown(prepare);
        requestStoreDialog();
        ASSERT_TRUE(play("wait StoreLayer\"苦荞热茶\" 5\nwait 0.5"));
    }
    static std::string quantity() { return text(find<StoreComfirmLayer>(), 25001); }
    void press(int tag) {
        auto* box = find<StoreComfirmLayer>();
        findControl<CMenuTTFLabel>(box, tag)->activate();
    }
};

TEST_F(Store, SellsAsManyAsHeWantsAndTellsWhyNot) {
    open();
    ASSERT_TRUE(play("shot store.png\ntap StoreLayer\"苦荞热茶\" 2\nwait StoreComfirmLayer 2\nwait 0.5"));
    EXPECT_EQ(quantity(), "1");
    press(22000);
    press(22000);
    EXPECT_EQ(quantity(), "0");
    press(24000);
    press(23000);
    EXPECT_EQ(text(find<StoreComfirmLayer>(), 16008), "每日限购0/5");
    for (int i = 0; i < 9; ++i)
        press(24000);
    EXPECT_EQ(quantity(), "99");
    EXPECT_EQ(takeToast(), "购买个数不能超过99!");
    ASSERT_TRUE(play("wait 1\nshot store_confirm.png"));
    press(21000);
    quieten();
    EXPECT_NE(takeBox(1).find("超过购买限制"), std::string::npos);
    EXPECT_EQ(gold(), 1000);

    ASSERT_TRUE(play(R"(gone StoreComfirmLayer 2
                        wait 1
                        tap StoreLayer"苦荞热茶" 2
                        wait StoreComfirmLayer 2
                        wait 0.5
                        tap StoreComfirmLayer"+" 2
                        tap StoreComfirmLayer#21000 2
                        gone StoreComfirmLayer 2)"));
    quieten();
    EXPECT_EQ(gold(), 980);
    ASSERT_TRUE(play("expect \"每日限购2/5\" 2"));
}

TEST_F(Store, ShowsTheNewDaysLimitsAndPricesWhenItIsOpenOverMidnight) {
    constexpr uint32_t kTea = 1;
    open([](ServerHero& hero) { hero.offers.purchaseOf(kTea).today = 2; });
    hero().knownDay = serverDay(serversTime());
    app().store->GetGoodsInfo(kTea)->discountedPrice = 7;
    ASSERT_TRUE(play("tap StoreLayer\"苦荞热茶\" 2\nwait StoreComfirmLayer\"每日限购2/5\" 2"));
    EXPECT_TRUE(play("expect StoreComfirmLayer#17001\"7\" 2"));
    FrameClock::pass(12 * 3600 + 60);  // from noon on
    ASSERT_TRUE(play("wait 3"));
    quieten();
    EXPECT_TRUE(
        play("expect StoreComfirmLayer\"每日限购0/5\"\nexpect StoreComfirmLayer#17001\"10\"\nkey back\n"
             "expect StoreLayer\"每日限购0/5\" 2"));
}

TEST_F(Store, LeadsToMoreGoldWhoeverHasTooLittle) {
    open([](ServerHero& hero) { hero.stored(Money_Gold) = 15; });
    ASSERT_TRUE(play(R"(tap StoreLayer"苦荞热茶" 2
                        wait StoreComfirmLayer 2
                        wait 0.5
                        gone StoreComfirmLayer"充值"
                        tap StoreComfirmLayer"+" 2
                        tap StoreComfirmLayer"充值" 2
                        wait ChargeMainLayer 2)"));
    hero().ChgCurrency(Money_Gold, 60);
    ASSERT_TRUE(play(R"(wait 0.5
                        key back
                        gone ChargeMainLayer 2
                        expect StoreComfirmLayer#25001"2"
                        gone StoreComfirmLayer"充值")"));
}

TEST_F(Store, SellsToWhoeverComesBackFromThereByItsOwnButton) {
    open([](ServerHero& hero) { hero.stored(Money_Gold) = 5; });
    EXPECT_TRUE(play(R"(tap StoreLayer"苦荞热茶" 2
                        wait StoreComfirmLayer 2
                        wait 0.5
                        tap StoreComfirmLayer"充值" 2
                        wait ChargeMainLayer 2
                        wait 0.5
                        tap ChargeMainLayer"商城" 2
                        wait StoreLayer"苦荞热茶" 5
                        wait 0.5
                        tap StoreLayer"苦荞热茶" 2
                        tap StoreComfirmLayer"+" 2)"));
    openChargeInputDialog();
    takeRequests();
    requestStoreDialog();
    quieten();
    EXPECT_TRUE(sent(kAskForStore)) << "its offers may change with the gold";
}

TEST_F(Store, OpensAtThePageThatWasAskedFor) {
    enterTown([](ServerHero&) {});
    openStorePage(kCoinPage);
    ASSERT_TRUE(play(R"(wait StoreLayer"钱袋" 5
                        wait 0.5
                        gone "苦荞热茶"
                        tap StoreLayer"宠物" 2
                        expect "仙兽蛋" 2
                        shot store_pets.png)"));
}

class StoreSale : public Store {
    void SetUp() override {
        writeContent("db/storegoodsattribute.xml",
                     "<t Version='1'><item ID='1' Guid='00000038-0000-0000-0000-000000000001' goodsID='1'"
                     " gameItemID='402' gameItemGUID='00000006-0000-0000-0000-000000000402' price='10'"
                     " isTimeLimit='True' limitLastTime='600' timeLimitStart='" +
                         std::to_string(secondsNow() - 240) + "'/></t>");
        Store::SetUp();
    }
};

TEST_F(StoreSale, LastsAsLongAsItSays) {
    open();
    const auto buy = [] {
        return play(R"(tap StoreLayer"苦荞热茶" 2
                       tap StoreComfirmLayer#21000 2
                       gone StoreComfirmLayer 2)");
    };
    ASSERT_TRUE(play("expect StoreLayer\"00:05:5\" 3\nshot store_sale.png"));
    ASSERT_TRUE(buy());
    quieten();
    EXPECT_EQ(gold(), 990);
    FrameClock::pass(360);
    ASSERT_TRUE(buy());
    quieten();
    EXPECT_NE(takeBox(1).find("限时商品已过期"), std::string::npos);
    EXPECT_EQ(gold(), 990);
    ASSERT_TRUE(play("wait 2\nshot store_sale_over.png"));
}

// What the server may send: marks, prices of ten digits, a sale that ends, more goods than a page holds.
TEST_F(Store, ShowsWhateverTheServerOffers) {
    open();
    NetPacket_StoreAll all;
    for (unsigned i = 0; i < 4; ++i) {
        QXStorePageInfo& page = all.store.pages.emplace_back();
        page.index = i;
        page.title = "热卖";
    }
    for (unsigned i = 1; i <= 200; ++i) {
        StoreGoodsAttribute& goods = all.store.goods[i];
        goods.goodsID = i;
        goods.index = 200 - i;
        goods.gameItemID = i % 3 ? 405 : 10014;
        goods.price = i % 2 ? 2'000'000'000 : 99'999;
        goods.discountedPrice = i % 4 == 0 ? 1'999'999'999 : 0;
        goods.isHot = i % 5 == 0;
        goods.buyCount = i % 3 ? 0 : 9;
        goods.buyCountPerDay = i % 3 ? 0 : 5;
        goods.buyVipLevel = i % 7;
        goods.isTimeLimit = i % 4 == 1;
        goods.serverTime = 1000;
        goods.limitLastTime = i == 197 ? 500 : 1000 + 90'000;
    }
    receive(all);
    ASSERT_TRUE(play("wait 1\nshot store_full.png"));
    auto* list = findControl<CommonPageScroll>(find<StoreLayer>(), 10713);
    ASSERT_EQ(list->getUnitCounts(), 200);
    EXPECT_TRUE(shows(list->getUnit(7), 11809));   // goods 193
    EXPECT_FALSE(shows(list->getUnit(3), 11809));  // goods 197, whose sale has ended
    EXPECT_EQ(text(list->getUnit(3), 11802), "");
    list->setChoosedPageIndex(2, true, true);
    receive(all);  // as after a lost line
    EXPECT_EQ(list->getChoosedPageIndex(), 2);

    // Of two limits the row tells the one for good, and the box what is left today.
    EXPECT_EQ(text(list->getUnit(2), 11802), "每日限购0/9");  // goods 198
    dynamic_cast<StoreGoodsInfoCtl&>(*list->getUnit(2)).clickEvent(0, 198, false);
    EXPECT_EQ(text(find<StoreComfirmLayer>(), 16008), "每日限购0/5");
    receive(NetPacket_StoreAll());
    EXPECT_EQ(list->getUnitCounts(), 0);
}

// ---- VIP levels

TEST_F(ForGold, AVipLevelNamesWhatIsNewAndSellsItsBagOnce) {
    enterTown([](ServerHero& hero) { hero.stored(SingleValue_TotalGold) = 300; });
    openVIPDialog();
    ASSERT_TRUE(play(R"(wait CVIPLayer 2
                        wait 1.5
                        expect "累计充值300元宝成为VIP2"
                        expect "300/1000"
                        expect "可以清除竞技场冷却"
                        shot vip.png
                        tap CVIPLayer"购 买" 2)"));
    quieten();
    EXPECT_EQ(gold(), 952);
    ASSERT_TRUE(
        play("expect CVIPLayer\"已购买\" 2\ntap 325,488 2\nwait 0.5\nexpect \"VIP3\"\nshot vip3.png"));
    ASSERT_TRUE(play("tap CVIPLayer\"购 买\" 2\nexpect \"购买失败！VIP等级不足!\" 3"));
    takeBox(1);
    hero().ModifySingleValue(SingleValue_VipLevel, 2, true);
    EXPECT_TRUE(play("expect \"成为VIP3\"")) << "the line was lost, and all is told again";

    EXPECT_TRUE(shows(find<CVIPLayer>(), 20033) && shows(find<CVIPLayer>(), 20001));
    receive(NetPacket_IntInt(113, SingleValue_VipLevel, 1'200'000'000));  // 12, and nothing to announce
    ASSERT_TRUE(runUntil([] { return !shows(find<CVIPLayer>(), 20033); }, 0.1f)) << "no level comes next";
    EXPECT_TRUE(play("expect \"成为VIP3\"")) << "which he is reading about, and may be about to buy";
    closeUI(find<CVIPLayer>());
    openVIPDialog();
    ASSERT_TRUE(play("expect \"成为VIP12\" 2\nwait 1\nshot vip_highest.png"));
}

// ---- Codes

TEST_F(ForGold, ACodeIsSentWithoutBlanksAndNotTwiceInARow) {
    enterTown([](ServerHero&) {});
    openRedeemCodeDialog();
    ASSERT_TRUE(play("wait RedeemCodeLayer 2\nwait 0.5\nshot redeem.png\ntap RedeemCodeLayer#27002 2"));
    EXPECT_EQ(takeToast(), "请输入兑换码");
    findControl<CTextField>(find<RedeemCodeLayer>(), 27001)->setString(" \n QINGSHI666\t ");
    ASSERT_TRUE(play("tap RedeemCodeLayer#27002 2\ntap RedeemCodeLayer#27002 2"));
    EXPECT_EQ(takeRequests(), Ids{kRedeemCode.id});
    EXPECT_NE(takeToast().find("兑换成功"), std::string::npos);
    EXPECT_EQ(hero().Wallet_NumOfItem(702), 1);
    ASSERT_TRUE(play("wait 2.5\ntap RedeemCodeLayer#27002 2\nexpect \"你已经用过这个兑换码了\" 3"));
}

// ---- All of them on a small screen, in English, by one who owns a lot

class SmallEnglishForGold : public SmallEnglish<ForGold> {
protected:
    static void expectTexts(std::initializer_list<const char*> literals, const char* picture) {
        ASSERT_TRUE(play("wait 1"));
        for (const char* literal : literals)
            EXPECT_TRUE(play("expect " + quoted(literal))) << literal;
        ASSERT_TRUE(play("shot " + std::string(picture)));
    }
};

TEST_F(SmallEnglishForGold, CanBeRead) {
    enterTown([](ServerHero& hero) {
        hero.stored(Money_Copper) = hero.stored(Money_Gold) = 2'000'000'000;
        hero.stored(SingleValue_TotalGold) = 60;
    });
    openTreasureShopKitbagDialog(0);
    expectTexts({"鬼市", "下批货还要", "提前换货", "购买"}, "market_en.png");
    hud().closeAllUI();
    openChargeInputDialog();
    expectTexts({"充值", "月卡", "VIP特权", "商城"}, "recharge_en.png");
    openVIPDialog();
    expectTexts({"还差", "等级礼包", "新增"}, "vip_en.png");
    hud().closeAllUI();
    openStorePage(kPetPage);
    ASSERT_TRUE(play("wait StoreLayer 5"));
    expectTexts({"宠物", "材料", "热卖", "仙兽蛋"}, "store_en.png");
    find<StoreGoodsInfoCtl>()->clickEvent(0, 9, false);
    expectTexts({"合计", "取消"}, "store_confirm_en.png");
    hud().closeAllUI();
    openRedeemCodeDialog();
    expectTexts({"每个兑换码只能用一次", "请输入兑换码", "粘贴"}, "redeem_en.png");
}

}  // namespace
