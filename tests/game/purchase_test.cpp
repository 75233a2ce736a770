// Payments and goods, between the server and the platform.
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/goods/purchase_interface.h"
#include "tests/game/town_test.h"

using namespace Tarnhold;

namespace {

using Purchase = TownTest;

std::string titlesOf(const std::vector<IAPSaleAttribute>& goods) {
    std::string titles;
    for (const IAPSaleAttribute& row : goods)
        titles += row.title + ";";
    return titles;
}

TEST_F(Purchase, AnOrderGoesToThePlatformAndItsPaymentBackToTheServer) {
    NetPacket_PaymentOrderId order;
    openCentred("ChargeInputLayer");
    receive(order);
    EXPECT_FALSE(hud->findDialog("ChargeInputLayer"));
    EXPECT_EQ(takeJavaCalls(), "");

    // 699 reaches the platform as 6: the amount is divided by 100 and the rest is dropped.
    order.amount = 699;
    order.order = {"a", "b", "c"};
    receive(order);
    EXPECT_EQ(takeJavaCalls(), "PaymentAuth(Lin, role-text, 6, a, b, c)\n");

    app().PaymentSucceeded("a", 600);
    ASSERT_TRUE(settle());
    EXPECT_EQ(server.last(kPaymentDone).value().frame(), kPaymentDone(600, "a").frame());

    // Without a hero there is nobody to pay or report for, so none of the three calls below may
    // reach the platform.
    app().dropLeadHero();
    receive(order);
    receive(NetPacket_IntString(339, 3, "vq"));
    app().SendRoleData(0);
    EXPECT_EQ(takeJavaCalls(), "");
}

TEST_F(Purchase, TheServersFirstOffersStayInTheirOrder) {
    NetPacket_AuthGoodsInfo offers;
    for (int order : {5, -1, 2}) {
        offers.goods.emplace_back().title = std::to_string(order).c_str();
        offers.goods.back().order = order;
    }
    receive(offers);
    // The second message is one offer shorter and must change nothing: the first list stays,
    // sorted by its order numbers -1, 2 and 5.
    offers.goods.pop_back();
    receive(offers);
    ASSERT_TRUE(app().chargeGoodsInfo);
    EXPECT_EQ(titlesOf(app().chargeGoodsInfo->goods), "-1;2;5;");
}

TEST_F(Purchase, TheStoresProductsOpenTheShopWithGoldFirst) {
    // The broken text and the array are skipped and the second Sword adds no row, while Cloak is
    // taken even without a productId. Gold comes first, and gold7 before gold60: by number, not
    // letter by letter, where 60 would precede 7.
    for (const char* product : {
             R"({"title": "Sword", "productId": "sword"})",
             R"({"title": "A heap", "productId": "com.quarrymoor.gold60"})",
             R"({"title": )",
             R"(["no object"])",
             R"({"title": "Cloak"})",
             R"({"title": "Sword", "productId": "sword"})",
             R"({"title": "Some", "productId": "quarrymoor.gold7", "price": "$1", "description": "Seven"})",
         }) {
        app().IAB_ListInventory(product);
    }
    EXPECT_EQ(hud->takeNotes(), "");
    // Up to here the products are just collected; this call opens the layers.
    app().IAB_ListInventory("");
    EXPECT_EQ(hud->takeNotes(), "CShopLayer;CKitbagLayer;");

    // A reference and not a copy, for the check at the end must see the list emptied by the null
    // call.
    const auto& goods = app().purchaseInterface->goods;
    ASSERT_EQ(titlesOf(goods), "Some;A heap;Cloak;Sword;");
    EXPECT_STREQ(goods[0].icon + "|" + goods[0].price + "|" + goods[0].description,
                 "ui/image/function/iap/gold.png|$1|Seven");
    app().IAB_ListInventory(nullptr);
    EXPECT_TRUE(goods.empty());
}

TEST_F(Purchase, ThePlayerReadsWhatWentWrong) {
    // A success has to end this waiting tip without opening a box, and the text that comes with it
    // stays unseen.
    TipInfoLayer::create("Please wait", 0);
    receive(NetPacket_IntStringString(14, 0, "not shown", ""));
    app().IAB_BuyInventory(true, "not shown", "");
    EXPECT_FALSE(shows("Please wait"));
    EXPECT_FALSE(find<MessageLayer>());

    receive(NetPacket_IntStringString(14, 0, "", "Receipt refused"));
    EXPECT_TRUE(shows("Receipt refused") && shows("购 买"));
    app().IAB_BuyInventory(false, "Card declined", "");
    EXPECT_TRUE(shows("Card declined"));
}

TEST_F(Purchase, TheRoleReportNamesLevelsAndGuild) {
    hero().ModifySingleValue(SingleValue_VipLevel, 3);
    app().SendRoleData(1);
    EXPECT_EQ(takeJavaCalls(), "ReportRoleData(35031, 4711, Lin, role-text#!&无帮派)\n");
    // The hero is handed a plain pointer, so membership must hold the subject until the last
    // report has been made.
    const auto membership = stl::shared_ptr<QXGuildSubject>::make();
    hero().guildSubject = membership.get();
    hero().guildSubject->guild = stl::shared_ptr<QXGuild>::make();
    hero().guildSubject->guild->name = "Cranes";
    // The last digit of the number follows the argument: 1 gave 35031, 2 gives 35032. The text
    // ends in the guild's name, or in 无帮派 when he has none.
    app().SendRoleData(2);
    EXPECT_EQ(takeJavaCalls(), "ReportRoleData(35032, 4711, Lin, role-text#!&Cranes)\n");
}

}  // namespace
