// Requests whose answers are on their way: what is pressed twice is paid once, and questions outlive a lost
// line.
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/unit/qx_chat.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

namespace {

constexpr int kRow = 5;

class UnansweredRequest : public LeadHeroTest {
protected:
    void SetUp() override {
        LeadHeroTest::SetUp();
        logIn([](ServerHero& hero) { hero.stored(Money_Copper) = 90'000; });
    }
};

TEST_F(UnansweredRequest, IsSentOnceAndLeavesPricesOpen) {
    hero().SendBackPackAdd(kRow);
    hero().SendBackPackAdd(kRow);
    hero().PressBackPackAdd(kRow);
    EXPECT_EQ(takeToast(), "请稍候");
    EXPECT_EQ(takeBox(), "");
    EXPECT_EQ(takeRequests(), Ids{kBuySlots.id});
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 89'000);
    expectSameNumbers();

    hero().PressBackPackAdd(kRow);
    EXPECT_NE(takeBox(MessageLayer::kButton1), "");
    EXPECT_EQ(takeRequests(), Ids{kBuySlots.id});
}

// It would reach other goods than the player sees.
TEST_F(UnansweredRequest, KeepsSlotsFromBeingNamedThatItMoves) {
    using enum WalletClassify;
    constexpr int kSort = 65, kUse = 69;
    const auto act = [](WalletOperation operation, WalletClassify wallet, unsigned slot) {
        hero().sendWalletRequest(operation, wallet, slot);
        return takeToast();
    };
    sendUntilAnswered(NetPacket_Int(kSort, int(Backpack)));
    EXPECT_EQ(act(WalletOperation::Sell, Backpack, 0), "请稍候");
    hero().SendBackPackAdd(kRow);
    EXPECT_EQ(takeRequests(), (Ids{kSort, kBuySlots.id})) << "which names none";

    for (const unsigned slot : {0, 1})
        EXPECT_EQ(act(WalletOperation::Sell, Backpack, slot), "");
    EXPECT_EQ(takeRequests(), (Ids{kUse, kUse}));
    EXPECT_EQ(act(WalletOperation::BuyBack, BuyBack, 0), "");
    EXPECT_EQ(act(WalletOperation::BuyBack, BuyBack, 1), "请稍候");
    EXPECT_EQ(takeRequests(), Ids{kUse});
}

TEST_F(UnansweredRequest, GoesOutAgainAfterAReconnectUnlessItCosts) {
    server.misbehave({.drop = {kAskForFriendHome.id}});
    hero().homeSubject->QueryFriendFarmData("柳如烟");
    hero().SendBackPackAdd(kRow);
    hero().Chat_sayMsg(Chat_Private, "渡口见", "柳如烟");
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    server.forgetReceived();
    takeBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    const Ids ids = takeRequests();
    EXPECT_TRUE(std::ranges::count(ids, kAskForFriendHome.id) == 1 && std::ranges::count(ids, kSay.id) == 1);
    EXPECT_EQ(std::ranges::count(ids, kBuySlots.id), 0);
}

}  // namespace
