// What the game does with the servers' messages on the way into a town.
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/vip_tables.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/unit/hero/hero_pets.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_petunit.h"
#include "foundation/translate.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;

namespace {

constexpr int kFailure = INT32_MIN;

// The server is connected, but has not let anybody in: it answers nothing that belongs to a hero.
class LoginChainTest : public GameTest {
protected:
    void SetUp() override {
        GameTest::SetUp();
        ASSERT_TRUE(connect());
    }

    // Afterwards the server knows what the game has answered, and nothing else.
    void tell(const NetPacket& packet) {
        ASSERT_TRUE(settle());
        server.forgetReceived();
        server.push(packet);
        ASSERT_TRUE(settle() && settle());
    }

    void loadHero(uint8_t flags = 2, const XString& profile = "<hero/>", uint32_t number = 0) {
        NetPacket_LoadHero hero;
        hero.guid.number = number;
        hero.name = "小满";
        hero.flags = flags;
        hero.level = 7;
        hero.xml = profile;
        tell(hero);
    }

    void tellSubject(int16_t major, int16_t minor) {
        NetPacket_SynchSubject subject;
        subject.majorIndex = major;
        subject.minorIndex = minor;
        tell(subject);
    }

    void enterTown() {
        loadHero();
        NetPacket_EnterScene scene;
        scene.scene = "qingshi.xml";
        tell(scene);
        ASSERT_TRUE(playUntil([] { return running<MainGameScene>(); }));
    }
};

TEST_F(LoginChainTest, ListsOnlyServersThatAreOfferedToThisPlatform) {
    NetPacket_ListGameServer list;
    list.servers = {
        {"own", "a", 1, 0x23, {"x", "vq"}}, {"foreign", "b", 2, 0, {"VQ"}}, {"open", "c", 3, 0, {"all"}}};
    server.change([&](localserver::World& world) { world.servers = list.servers; });
    app().SwitchTo_ServerSelectScene(false);
    ASSERT_TRUE(runUntil([] { return !app().serverList.empty(); }));
    ASSERT_EQ(app().serverList.size(), 2u);
    EXPECT_EQ(app().serverList[0].flag, 0x23);
    EXPECT_EQ(app().serverList[1].name, "open");
}

TEST_F(LoginChainTest, AnEmptyListLeadsBackToLoginByItself) {
    server.change([](localserver::World& world) { world.servers.clear(); });
    app().SwitchTo_ServerSelectScene(false);
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>(); }));
    frame(0.1f, 29);
    EXPECT_FALSE(running<LoginScene>());
    frame(0.1f, 3);
    EXPECT_TRUE(running<LoginScene>());
}

TEST_F(LoginChainTest, AnotherProtocolEndsTheConnection) {
    tell(NetPacket_IntInt(6, 20304, 10006));
    EXPECT_FALSE(find<MessageLayer>());
    server.push(NetPacket_IntInt(6, 20304, 10007));
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>(); }));
    EXPECT_FALSE(app().gameClient.isConnected());
    EXPECT_NE(textsIn().find("需求 客户端版本: 2.3.4\n网络协议版本 1.0.7"), std::string::npos);
}

TEST_F(LoginChainTest, FailuresComeInABoxAndSomeForgetTheAccount) {
    for (auto [code, forgets] : {std::pair{2, true}, {3, true}, {5, false}, {6, true}, {7, false}}) {
        SCOPED_TRACE(code);
        app().account = "me";
        tell(NetPacket_IntString(9, code, "好"));
        EXPECT_EQ(textsIn(find<TipInfoLayer>()), "好\n");
        EXPECT_EQ(app().account, "me");

        tell(NetPacket_IntString(9, kFailure | code, "不好"));
        ASSERT_TRUE(playUntil([] { return find<MessageLayer>(); }));
        EXPECT_FALSE(find<TipInfoLayer>());
        EXPECT_EQ(app().account.IsEmpty(), forgets);
        find<MessageLayer>()->backKeyPressed();
    }
}

TEST_F(LoginChainTest, WhoIsSentBackToLoginReadsThereWhy) {
    server.push(NetPacket_IntString(9, kFailure | 16, "请重新登录"));
    ASSERT_TRUE(playUntil([] { return running<LoginScene>() && find<MessageLayer>(); }));
    app().SwitchTo_LoginScene(false);
    frame(0.1f, 3);
    EXPECT_NE(textsIn(find<MessageLayer>()).find("请重新登录"), std::string::npos) << "he hadn't answered";
}

TEST_F(LoginChainTest, AsksForWalletAfterWallet) {
    loadHero(2 | NetPacket_LoadHero::kWalletsSynched);
    EXPECT_EQ(app().leadHero->get_Name(), "小满");
    EXPECT_EQ(server.count(kAskForWallet.id), 0);
    loadHero(2);
    EXPECT_EQ(server.count(kAskForWallet.id), 1);

    const struct {
        uint8_t unit, wallet;
        std::optional<std::pair<int, int>> next;
    } cases[] = {{0, 0x84, {{0, 5}}}, {0, 0x85, {{1, 0}}}, {2, 0x80, {{3, 0}}}, {0, 3, {}}, {255, 0x80, {}}};
    for (const auto& [unit, wallet, next] : cases) {
        NetPacket_WalletSynchClient page;
        page.unitIndex = unit;
        page.wallet = wallet;
        tell(page);
        std::optional<std::pair<int, int>> asked;
        if (auto request = server.last(kAskForWallet)) asked = {request->unitIndex, request->wallet};
        EXPECT_EQ(asked, next);
        EXPECT_EQ(server.count(kAskForSubject.id), unit == 255);
    }
}

TEST_F(LoginChainTest, AWalletsPageWithMoreGoodsThanOneCanHoldIsLeftOut) {
    loadHero(2);
    for (unsigned count : {17u, 16u}) {
        NetPacket_WalletSynchClient page;
        page.wallet = uint8_t(WalletClassify::Gems);
        for (unsigned slot = 0; slot < count; ++slot)
            page.items.push_back({.itemId = 401, .slot = slot, .stackOrDurability = 1, .xml = ""});
        tell(page);
        EXPECT_EQ(app().leadHero->get_Wallet(WalletClassify::Gems)->get_NumItemSlot(),
                  count == 16 ? 16u : 0u);
    }
}

// How many he has bought may be told later.
TEST_F(LoginChainTest, GoodsInSlotsThatHeHasBoughtAreThereBeforeTheirNumber) {
    loadHero(2);
    const QXWallet& bag = *app().leadHero->get_Wallet(WalletClassify::Backpack);
    NetPacket_WalletSynchClient page;
    page.wallet = uint8_t(WalletClassify::Backpack);
    for (unsigned slot : {31u, 100u})
        page.items.push_back({.itemId = 401, .slot = slot, .stackOrDurability = 1, .xml = ""});
    tell(page);
    EXPECT_TRUE(bag[31]);
    EXPECT_EQ(bag.get_NumSlot(), 35u);
}

TEST_F(LoginChainTest, AcknowledgesSubjectsAndReportsTheFinishedHero) {
    tellSubject(2, 5);
    EXPECT_EQ(server.count(kAskForSubject.id), 0) << "there is no hero";
    tell(NetPacket_IntString(9, 7));
    loadHero(2, translateFormat("<hero TotalGold='%d'/>", vipTables().vipLevels.at(3).rechargeNeeded));
    tellSubject(2, 5);
    EXPECT_EQ(server.last(kAskForSubject).value().value, 2 * 65536 + 6);
    tellSubject(-1, 3);
    EXPECT_EQ(server.count(kAskForSubject.id) + server.count(kAskForNotices.id), 0);

    takeJavaCalls();
    tellSubject(-1, -1);
    EXPECT_TRUE(server.count(kAskForNotices.id) && server.count(kAskForMailList.id));
    std::string reports = takeJavaCalls();
    EXPECT_TRUE(reports.starts_with("ReportRoleData(7032,")) << reports;  // level 7, VIP 3, just made
    EXPECT_NE(reports.find("ReportRoleData(7030,"), std::string::npos);
    tellSubject(-1, -1);
    EXPECT_TRUE(takeJavaCalls().starts_with("ReportRoleData(7030,"));
}

TEST_F(LoginChainTest, PetsMayComeBeforeTheSubjectsAndAmongThem) {
    const auto tellPet = [this](int kind) {
        NetPacketSynchPet pet;
        pet.petId = kind;
        tell(pet);
    };
    constexpr int kFox = 1, kTurtle = 2, kEnd = -1;
    loadHero();
    tellPet(kFox);  // of a login that another one cuts short
    loadHero();
    tellPet(kTurtle);
    NetPacket_SynchSubject skills;
    skills.name = "Skill";
    tell(skills);
    tellPet(kFox);
    for (int kind : {kEnd, kTurtle, kFox, kEnd}) {
        tellPet(kind);
        const auto& pets = app().leadHero->pets->all;
        ASSERT_GE(pets.size(), 2u);
        EXPECT_EQ(int(pets[0]->record->ID), kTurtle);
        EXPECT_EQ(int(pets[1]->record->ID), kFox);
    }
    EXPECT_EQ(app().leadHero->pets->all.size(), 2u);
}

TEST_F(LoginChainTest, AHeroWhoseLineBreaksAsHeIsMadeIsReportedAsNewWhenHeComes) {
    app().account = "me";
    tell(NetPacket_IntString(9, 7));
    for (const auto& [account, report] :
         {std::pair{"you", "ReportRoleData(7000,"}, {"me", "ReportRoleData(7002,"}}) {
        SCOPED_TRACE(account);
        app().SwitchTo_LoginScene(false);
        app().account = account;
        ASSERT_TRUE(connect());
        loadHero();
        takeJavaCalls();
        tellSubject(-1, -1);
        EXPECT_TRUE(takeJavaCalls().starts_with(report));
    }
}

TEST_F(LoginChainTest, ANamesakeIsShownTheGuideHimself) {
    app().profileDoc.AddAttribEx("CLeadInfoLayer/小满/500") = "1";  // as older profiles have it
    const auto hasSeenIt = [&](uint32_t hero) {
        loadHero(2, "<hero/>", hero);
        return CLeadInfoLayer::HasSaveLead(500);
    };
    EXPECT_TRUE(hasSeenIt(1));
    EXPECT_FALSE(hasSeenIt(2)) << "he lives on another server";
    app().profileDoc.DelNode("Heroes", true);
    tell(NetPacket_IntString(9, 7));
    EXPECT_FALSE(hasSeenIt(3)) << "the one before him was deleted";
    tellSubject(-1, -1);
    EXPECT_TRUE(hasSeenIt(1));
    tell(NetPacket_IntString(9, 7));
    EXPECT_FALSE(hasSeenIt(1)) << "a restored server has lost that one, and gives his number out again";
}

TEST_F(LoginChainTest, AConnectionLostWhileTheTownLoadsIsNoticedThere) {
    loadHero();
    NetPacket_EnterScene scene;
    scene.scene = "qingshi.xml";
    app().SwitchTo_GameMainScene(scene, true);
    app().gameClient.Close();
    ASSERT_TRUE(playUntil([] { return running<MainGameScene>(); }));
    EXPECT_NE(textsIn().find("重连"), std::string::npos) << textsIn();
}

TEST_F(LoginChainTest, WhoLogsInAgainWhileATownLoadsIsNotThereBeforeHisSubjects) {
    loadHero();
    NetPacket_EnterScene scene;
    scene.scene = "qingshi.xml";
    tell(scene);
    EXPECT_TRUE(find<LoadingLayer>());
    loadHero();
    EXPECT_FALSE(find<LoadingLayer>() || app().mainScene);
    tell(scene);
    EXPECT_TRUE(playUntil([] { return running<MainGameScene>(); }));
}

// As after a fight that he gives up while another login is under way.
TEST_F(LoginChainTest, WhoIsInTownBeforeHisSubjectsGetsAHudWithAllButtonsAfterThem) {
    loadHero();
    NetPacket_EnterScene scene;
    scene.scene = "qingshi.xml";
    app().SwitchTo_GameMainScene(scene, false);
    const engine::Held<MainGameScene> without = app().mainScene.get();
    ASSERT_TRUE(without);
    tell(scene);
    EXPECT_TRUE(playUntil([&] {
        const auto* town = running<MainGameScene>();
        return town && town != without.get();
    }));
}

TEST_F(LoginChainTest, WhoLosesTheLineDuringAnotherLoginLogsInOnceMore) {
    enterTown();
    loadHero();
    app().gameClient.Close();
    EXPECT_TRUE(runUntil([] { return running<LoginScene>(); })) << "his subjects had not come";
}

TEST_F(LoginChainTest, WhoseNewLoginIsRefusedWhileHePlaysLogsInOnceMore) {
    enterTown();
    tell(NetPacket_IntString(9, kFailure | 2, "不好"));
    ASSERT_NE(textsIn(find<MessageLayer>()).find("不好"), std::string::npos);
    find<MessageLayer>()->onCloseMessageBox(MessageLayer::kButton1);
    EXPECT_TRUE(playUntil(running<LoginScene>));
}

TEST_F(LoginChainTest, TheHudFollowsTheServersNumbers) {
    enterTown();
    for (auto [selector, value] :
         {std::pair{0, 1234567}, {19, 31}, {0x10000 | 20, 88}, {7, 5}, {41, 5}, {22, 1200000009}}) {
        tell(NetPacket_IntInt(113, selector, value));
    }
    app().mainLayer->closeAllUI();  // the new level's dialog
    for (const char* shown : {"1234567\n", "\n31\n", "88/150\n"}) {
        EXPECT_NE(textsIn().find(shown), std::string::npos) << shown;
    }
    EXPECT_EQ(app().leadHero->currencies, (std::array<int, 8>{1234567}));
    frame(0.1f, 52);
    EXPECT_EQ(app().leadHero->GetCurrency(Money_Gold), 9);
    EXPECT_EQ(app().leadHero->GetSingleValue(SingleValue_VipLevel), 12u);
}

TEST_F(LoginChainTest, GoldThatIsSpentRightAfterARechargeStaysSpent) {
    enterTown();
    tell(NetPacket_IntInt(113, SingleValue_VipLevel, 300000100));
    tell(NetPacket_IntInt(113, Money_Gold, 40));
    frame(0.1f, 52);
    EXPECT_EQ(app().leadHero->GetCurrency(Money_Gold), 40);
    EXPECT_EQ(app().leadHero->GetSingleValue(SingleValue_VipLevel), 3u);
}

TEST_F(LoginChainTest, ARechargeRightBeforeABattleCountsInIt) {
    enterTown();
    tell(NetPacket_IntInt(113, SingleValue_VipLevel, 100000010));
    engine::director().pushScene(engine::make<CommonScene>());
    frame(0.1f, 52);
    EXPECT_EQ(app().leadHero->GetCurrency(Money_Gold), 10);
}

TEST_F(LoginChainTest, ARechargeInABattleCountsAtOnceAndForGood) {
    enterTown();
    tell(NetPacket_IntInt(113, SingleValue_VipLevel, 100000010));
    engine::director().pushScene(engine::make<CommonScene>());
    frame();
    tell(NetPacket_IntInt(113, SingleValue_VipLevel, 200000020));
    EXPECT_EQ(app().leadHero->GetSingleValue(SingleValue_VipLevel), 2u);
    engine::director().popScene();
    frame(0.1f, 52);
    EXPECT_EQ(app().leadHero->GetSingleValue(SingleValue_VipLevel), 2u);
    EXPECT_EQ(app().leadHero->GetCurrency(Money_Gold), 20);

    loadHero();
    tell(NetPacket_IntInt(113, SingleValue_VipLevel, 300000030));
    EXPECT_EQ(app().leadHero->GetCurrency(Money_Gold), 30) << "his former town goes before he comes";
}

TEST_F(LoginChainTest, PlayersComePageByPageAndLeave) {
    enterTown();
    NetPacket_LoadPlayer player;
    player.unit = 9;
    player.name = "路人";
    player.profession = 3;
    tell(player);
    EXPECT_NE(textsIn().find("路人"), std::string::npos);
    tell(NetPacket_Int(46, 4));
    EXPECT_EQ(server.last(kAskForUnits).value().value, 5);
    tell(NetPacket_Int(46, -1));
    EXPECT_EQ(server.count(kAskForUnits.id), 0);
    tell(NetPacket_Int(47, 9));
    EXPECT_EQ(textsIn().find("路人"), std::string::npos);
}

}  // namespace
