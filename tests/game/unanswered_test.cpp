// Requests whose answers are on their way: what is pressed twice is paid once, and questions outlive a lost
// line.
#include "Classes/netpkt/unanswered.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/qx_chat.h"
#include "Classes/unit/qx_petunit.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;
using namespace std::chrono_literals;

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
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 80'000);
    expectSameNumbers();

    hero().PressBackPackAdd(kRow);
    EXPECT_NE(takeBox(MessageLayer::kButton1), "");
    EXPECT_EQ(takeRequests(), Ids{kBuySlots.id});
}

// Without an answer to anything, not even to a ping.
TEST_F(UnansweredRequest, OnlyWhatCostsWaitsForAnEqualOne) {
    QXSkillSubject& skills = *hero().skillSubject;
    const unsigned sword = skills.learnedSkills.at(1)->skill->ID;
    const std::vector<std::function<void()>> free = {
        [] { hero().chat->Chat_sayMsg(Chat_Private, "嗯", "柳如烟"); },
        [&] { skills.SetShortcutKey(sword, 1); },
        [&] { skills.SetShortcutKey(sword, 2); },
        [] { sendRequest(kChangeFashion(1)); },
        [] { sendRequest(kAskForWave(1)); },
        [] { sendUntilAnswered(kAskForRanking(1)); },
    };
    server.misbehave({.delay = 1h});
    server.forgetReceived();
    for (int time = 0; time < 3; ++time)
        for (const auto& act : free)
            act();
    const auto arrived = [this](uint16_t id, int times) {
        return runUntil([=, this] { return server.count(id) == times; });
    };
    EXPECT_TRUE(arrived(kSay.id, 3) && arrived(kSetSkillKey.id, 6) && arrived(kChangeFashion.id, 3) &&
                arrived(kAskForWave.id, 3) && arrived(kAskForRanking.id, 3));
    EXPECT_EQ(server.count(kPing.id), 0) << "nobody waits for the end of their answers";
    EXPECT_EQ(takeToast(), "");

    for (int time = 0; time < 2; ++time) {
        EXPECT_TRUE(sendRequest(kBuyFromShop(1, 2)));
        app().onEnterBackground();
        engine::advanceClock(60);  // somebody calls him
        app().onEnterForeground();
        EXPECT_FALSE(sendRequest(kBuyFromShop(1, 2)));
        EXPECT_EQ(takeToast(), "请稍候");
        frame(11);  // by now no answer will come
    }
    EXPECT_TRUE(arrived(kBuyFromShop.id, 2));
    app().gameClient.Close();
    EXPECT_FALSE(sendRequest(kBuyFromShop(1, 2)) || sendRequest(kChangeFashion(1)));
    const std::string endless(UINT16_MAX, 'x');
    EXPECT_FALSE(sendUntilAnswered(kViewPlayer(endless.c_str()))) << "which no frame can hold";
}

// Else each later purchase would wait in vain for one more ping.
TEST_F(UnansweredRequest, AServerMayLetAPingPass) {
    server.misbehave({.ignore = {kPing.id}});
    server.forgetReceived();
    hero().SendBackPackAdd(kRow);
    ASSERT_TRUE(runUntil([this] { return server.count(kPing.id) > 0; }));
    frame(11);
    hero().SendBackPackAdd(kRow);
    EXPECT_TRUE(unansweredRequests().hasAction());
    EXPECT_TRUE(runUntil([] { return !unansweredRequests().hasAction(); }, 0));
}

// It would reach other goods than the player sees.
TEST_F(UnansweredRequest, KeepsSlotsFromBeingNamedThatItMoves) {
    using enum WalletClassify;
    constexpr int kSort = 65, kUse = 69;
    const auto act = [](WalletOperation operation, WalletClassify wallet, unsigned slot) {
        hero().sendWalletRequest(operation, wallet, slot);
        return takeToast();
    };
    sendUntilAnswered(kSortWallet(int(Backpack)));
    EXPECT_EQ(act(WalletOperation::Sell, Backpack, 0), "请稍候");
    EXPECT_EQ(act(WalletOperation::Forge, Equipment, 0), "") << "which is worn";
    hero().SendBackPackAdd(kRow);
    EXPECT_EQ(takeRequests(), (Ids{kSort, kUse, kBuySlots.id})) << "which names none";

    for (const unsigned slot : {0, 1})
        EXPECT_EQ(act(WalletOperation::Sell, Backpack, slot), "");
    EXPECT_EQ(takeRequests(), (Ids{kUse, kUse}));
    EXPECT_EQ(act(WalletOperation::BuyBack, BuyBack, 0), "");
    EXPECT_EQ(act(WalletOperation::BuyBack, BuyBack, 1), "请稍候");
    EXPECT_EQ(takeRequests(), Ids{kUse});
}

// Slot 0 holds his sword until he has put it on, and then what he wore.
TEST_F(UnansweredRequest, KeepsAPieceThatIsPutOnFromBeingMistakenForTheOther) {
    using enum WalletClassify;
    const unsigned place = unsigned(hero().get_Goods(Backpack, 0)->record->slot);
    hero().sendWalletRequest(WalletOperation::Equip, Backpack, 0);
    hero().sendWalletRequest(WalletOperation::Sell, Backpack, 0);
    EXPECT_EQ(takeToast(), "请稍候");
    hero().sendWalletRequest(WalletOperation::Equip, Backpack, 1);
    EXPECT_EQ(takeToast(), "");
    sendRequest(kDigHole(0, int(place)));
    EXPECT_EQ(takeToast(), "请稍候");
    EXPECT_EQ(takeRequests(), (Ids{kUseGoods.id, kUseGoods.id}));
    sendRequest(kDigHole(0, int(place)));
    EXPECT_EQ(takeRequests(), Ids{kDigHole.id});
}

// Else the stamina for the first one would be lost, and the second chest cost more than it says.
TEST_F(UnansweredRequest, LetsNoSecondFightOrChestFollow) {
    sendRequest(kOpenChest(0, 10));
    for (const int chest : {0, 1}) {
        sendRequest(kOpenChest(chest, 10));
        EXPECT_EQ(takeToast(), "请稍候");
    }
    EXPECT_EQ(takeRequests(), Ids{kOpenChest.id});

    sendRequest(kEnterStage(11, 1));
    for (const int level : {11, 12}) {
        sendRequest(kEnterStage(level, 1));
        EXPECT_EQ(takeToast(), "请稍候");
    }
    const auto floor = kAttackNextFloor();
    const auto duel = kChallengeToDuel(0, "小满");
    const auto consent = kAcceptChallenge(1);
    for (const NetPacket* fight : std::initializer_list<const NetPacket*>{&floor, &duel, &consent}) {
        EXPECT_FALSE(sendRequest(*fight)) << fight->id;
        EXPECT_EQ(takeToast(), "请稍候");
    }
    EXPECT_TRUE(sendRequest(kAnswerChallenge(0))) << "which leads into none";
    ASSERT_TRUE(runUntil([] { return !unansweredRequests().hasAction(); }));
    EXPECT_EQ(takeRequests(), (Ids{kEnterStage.id, kAnswerChallenge.id}));
}

// Who is challenged may never answer.
TEST_F(UnansweredRequest, ToADuelHoldsNoOtherFight) {
    server.misbehave({.delay = 1h});
    EXPECT_TRUE(sendRequest(kChallengeToDuel(0, "小满")));
    EXPECT_TRUE(sendRequest(kEnterStage(11, 1)));
}

// The price of five levels begins with that of the next one.
TEST_F(UnansweredRequest, LetsNoOtherForgingOfAPieceFollow) {
    auto forge = [this](WalletOperation operation, unsigned slot) {
        hero().sendWalletRequest(operation, WalletClassify::Equipment, slot);
        return takeToast();
    };
    EXPECT_EQ(forge(WalletOperation::Forge, 0), "");
    EXPECT_EQ(forge(WalletOperation::ForgeFiveTimes, 0), "请稍候");
    EXPECT_EQ(forge(WalletOperation::ForgeFiveTimes, 1), "");
    EXPECT_EQ(takeRequests(), (Ids{kUseGoods.id, kUseGoods.id}));
}

// He sees the old price until the server has told him what he owns by now.
TEST_F(UnansweredRequest, WaitsForTheNewsAfterAReconnect) {
    server.misbehave({.delay = 1h});
    hero().SendBackPackAdd(kRow);
    ASSERT_TRUE(runUntil([this] { return server.count(kBuySlots.id) > 0; }));
    server.change([](localserver::World&) {});  // by now it has been handled
    app().gameClient.Close();
    server.misbehave({.delay = 300ms});
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    server.forgetReceived();
    takeBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    hero().PressBackPackAdd(kRow);
    EXPECT_EQ(takeBox(), "");
    hero().SendBackPackAdd(kRow);
    EXPECT_EQ(takeToast(), "请稍候");
    quieten();
    EXPECT_EQ(server.count(kBuySlots.id), 0);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 80'000);
    expectSameNumbers();
    hero().PressBackPackAdd(kRow);
    EXPECT_NE(takeBox(), "");
}

// Else he would wait for a pet that nobody has asked to take.
TEST_F(UnansweredRequest, HoldsNoPetOnceItIsRefused) {
    server.misbehave({.ignore = {kResumeSession.id}});
    unansweredRequests().send(kResumeSession(), UnansweredRequests::Kind::action);
    EXPECT_FALSE(sendRequest(kRaisePetStar(1, 2)));
    EXPECT_EQ(takeToast(), "请稍候");
    quieten();
    EXPECT_TRUE(sendRequest(kRaisePetStar(1, 2)));
}

// Else none of them could be trained for a while.
TEST_F(UnansweredRequest, ToTakeAPetHoldsTheOthersUntilTheServerRefuses) {
    constexpr int kFailure = INT_MIN;
    NetPacket_AddPet fox;
    fox.petId = fox.eggId = 1;
    receive(fox);
    receive(fox);
    server.misbehave({.ignore = {kRaisePetStar.id}});
    EXPECT_TRUE(sendRequest(kRaisePetStar(1, 2)));
    EXPECT_FALSE(sendRequest(kRollAptitudes(1)));
    EXPECT_EQ(takeToast(), "请稍候");
    NetPacket_IntString refusal(9, kFailure | 1, "时辰未到");
    ProcessPacket_Error(nullptr, refusal);
    EXPECT_FALSE(sendRequest(kRollAptitudes(1))) << "something else may have been refused";
    EXPECT_EQ(takeToast(), "请稍候");
    ASSERT_TRUE(runUntil([] { return !unansweredRequests().awaits(kRaisePetStar.id); }));
    EXPECT_TRUE(sendRequest(kRollAptitudes(1)));
}

TEST_F(UnansweredRequest, TakesBackWhatWentAheadOfItOnceAndMayAskAnew) {
    std::string undone;
    for (const int goods : {1, 2, 3}) {
        ASSERT_TRUE(sendRequest(kBuyFromShop(1, goods)));
        unansweredRequests().onFailure([&undone, goods] {
            undone += std::to_string(goods);
            for (int more = 10; more < 30; ++more)
                sendRequest(kBuyFromShop(goods, more));
        });
    }
    for (int time = 0; time < 2; ++time)
        unansweredRequests().refused();
    EXPECT_EQ(undone, "1") << "the first is still the one that is refused";
    app().gameClient.Close();
    EXPECT_EQ(undone, "132");
}

// A server may say nothing when there is nothing to sort.
TEST_F(UnansweredRequest, ToSortHoldsTheGoodsOnlyUntilThePing) {
    server.misbehave({.ignore = {kSortWallet.id}});
    server.forgetReceived();
    sendUntilAnswered(kSortWallet(1));
    EXPECT_TRUE(unansweredRequests().awaits(kSortWallet.id));
    ASSERT_TRUE(runUntil([] { return !unansweredRequests().awaits(kSortWallet.id); }));
    EXPECT_EQ(server.count(kPing.id), 1);
}

TEST_F(UnansweredRequest, GoesOutAgainAfterAReconnectUnlessItCosts) {
    server.misbehave({.drop = {kAskForFriendHome.id}});
    hero().homeSubject->QueryFriendFarmData("柳如烟");
    hero().SendBackPackAdd(kRow);
    hero().chat->Chat_sayMsg(Chat_Private, "渡口见", "柳如烟");
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    server.forgetReceived();
    takeBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    const Ids ids = takeRequests();
    EXPECT_TRUE(std::ranges::count(ids, kAskForFriendHome.id) == 1 && std::ranges::count(ids, kSay.id) == 1);
    EXPECT_EQ(std::ranges::count(ids, kBuySlots.id), 0);
}

}  // namespace
