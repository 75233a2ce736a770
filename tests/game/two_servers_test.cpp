// The same player on two servers, without leaving the game.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/netpkt/packets.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/unit/hero/qx_chat.h"
#include "engine/files.h"
#include "engine/java.h"
#include "localserver/answers.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;

namespace {

class TwoServers : public LeadHeroTest {
protected:
    // The account is the same. Each server has a hero of its own, who keeps the name of his first login.
    void logInAt(localserver::LocalServer& place, const char* name) {
        const localserver::Player account = server.world().player;
        place.change([&](localserver::World& world) {
            world.player.account = account.account;
            world.player.passwordHash = account.passwordHash;
            if (!world.player.hero)
                world.player.hero = localserver::newHero(name, *QXHeroUnit::FindProfession(1));
        });
        logOut();
        app().lastServer = {"", "127.0.0.1", place.gamePort()};
        app().connectToServer(nullptr);
        ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
        ASSERT_TRUE(app().loginGameServer("player", "secret"));
        ASSERT_TRUE(runUntil([] { return running<MainGameScene>() && !find<LoadingLayer>(); }));
        ASSERT_TRUE(settle() && settle());
    }
    void whisper(localserver::LocalServer& place, const char* text, const char* to) {
        place.push(NetPacket_Msg::said(Chat_Private, text, "Mei", to));
        ASSERT_TRUE(settle());
    }
    static std::string talkWithMei() {
        openPrivateChatDialog("Mei");
        frame(0.1f, 5);
        return textsIn();
    }

    localserver::LocalServer other;
};

TEST_F(TwoServers, APaymentOnADeadLineWaitsForItsOwnServer) {
    logIn();
    app().gameClient.Close();
    app().PaymentSucceeded("order", 600);
    logOut();
    app().PaymentSucceeded("late order", 600);
    logInAt(other, "Lin");
    EXPECT_EQ(other.count(kPaymentDone.id), 0);
    logInAt(server, "Lin");
    EXPECT_EQ(server.count(kPaymentDone.id), 2);
}

TEST_F(TwoServers, PaymentsThatAreToldLateAreForWhoeverBeganThem) {
    const auto begin = [this](int amount) {
        NetPacket_PaymentOrderId order;
        order.amount = amount;
        receive(order);
    };
    logIn();
    begin(600);
    begin(600);
    begin(3000);
    logInAt(other, "Bo");
    begin(6800);
    int orders = 0;
    for (int amount : {600, 6800, 3000, 600})
        app().PaymentSucceeded(std::to_string(++orders).c_str(), amount);
    ASSERT_TRUE(settle());
    EXPECT_EQ(other.count(kPaymentDone.id), 1);
    EXPECT_EQ(other.last(kPaymentDone).value().frame(), kPaymentDone(6800, "2").frame());
    logInAt(server, "Lin");
    EXPECT_EQ(server.count(kPaymentDone.id), 3);
    app().PaymentSucceeded("another order", 600);
    ASSERT_TRUE(settle());
    EXPECT_EQ(server.count(kPaymentDone.id), 4);
}

TEST_F(TwoServers, APaymentThatIsToldAfterTheGamesEndWaitsForTheNextRun) {
    logIn();
    NetPacket_PaymentOrderId order;
    order.amount = 600;
    receive(order);
    quit();
    engine::files().setWritableFolder(home.c_str());  // which a phone's game still knows
    engine::reportPayment("order", 6);
    ASSERT_TRUE(launch());
    logInAt(other, "Bo");
    EXPECT_EQ(other.count(kPaymentDone.id), 0);
    logInAt(server, "Lin");
    EXPECT_EQ(server.last(kPaymentDone).value().frame(), kPaymentDone(600, "order").frame());
    quit();
    ASSERT_TRUE(launch());
    logInAt(server, "Lin");
    EXPECT_EQ(server.count(kPaymentDone.id), 1);
}

TEST_F(TwoServers, APaymentIsNotLostWithAProfileThatCouldNotBeSaved) {
    const auto fillDisk = [this](bool full) {  // a folder stands where the profile is written first
        const auto inTheWay = home / "qm_profile.xml.new";
        full ? std::filesystem::create_directory(inTheWay) : std::filesystem::remove(inTheWay);
    };
    logIn();
    app().gameClient.Close();
    fillDisk(true);
    engine::reportPayment("order", 6);
    engine::reportPayment("another order", 6);
    frame();
    quit();
    fillDisk(false);
    ASSERT_TRUE(launch());
    logInAt(server, "Lin");
    EXPECT_EQ(server.count(kPaymentDone.id), 2);

    fillDisk(true);
    engine::reportPayment("answered", 6);
    ASSERT_TRUE(settle() && settle());
    EXPECT_EQ(server.count(kPaymentDone.id), 3);
    quit();
    fillDisk(false);
    ASSERT_TRUE(launch());
    logInAt(server, "Lin");
    EXPECT_EQ(server.count(kPaymentDone.id), 3) << "it is reported once";
}

TEST_F(TwoServers, ANamesakeDoesNotReadTheOthersPrivateChats) {
    logIn();
    whisper(server, "a secret", "Lin");
    logInAt(other, "Lin");
    EXPECT_EQ(talkWithMei().find("a secret"), std::string::npos);
}

TEST_F(TwoServers, WhoIsRenamedLeavesTheChatsOfANamesakeAlone) {
    logIn();
    whisper(server, "a secret", "Lin");
    logInAt(other, "Bo");
    whisper(other, "hello Bo", "Bo");
    other.push(NetPacket_String(392, "Lin"));
    ASSERT_TRUE(settle());
    logInAt(server, "Lin");
    const std::string talk = talkWithMei();
    EXPECT_NE(talk.find("a secret"), std::string::npos);
    EXPECT_EQ(talk.find("hello Bo"), std::string::npos);
}

TEST_F(TwoServers, VoiceClipsTitlesAndTheWarStayOnTheirServer) {
    logIn();
    NetPacket_VoiceChat_RequestData clip;
    clip.clipId = 1;
    clip.seconds = 2;
    clip.clip = {1, 2, 3};
    receive(clip);
    receive(NetPacket_IntString(391, 1, "Mei"));
    receive(NetPacket_Int(406, 1));
    logInAt(other, "Lin");
    EXPECT_FALSE(app().voiceChatCache->IsHasChatData(1)) << "the other server counts its clips anew";
    EXPECT_EQ(app().GetSortTitleNameIndex("Mei"), -1);
    EXPECT_EQ(app().dynastyFightState, 2) << "no war is on there";
}

}  // namespace
