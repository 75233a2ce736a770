// The game's calls into Java, and what it does with Java's answers.
#include <climits>

#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/UI/Dialog/update/DownloadScene.h"
#include "Classes/common/java_calls.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/shops.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/java.h"
#include "engine/text_field.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;
using engine::answerGame;
using engine::director;
using engine::JavaAnswers;

namespace {

struct JavaAnswerTest : GameTest {
    static bool boxSays(const char* text) {
        return textsIn(find<MessageLayer>()).find(text) != std::string::npos;
    }
};

struct Typist : engine::Node, engine::TextFieldDelegate {
    void afterTextFieldInsertText(engine::TextField* field) override { typed += field->getString(); }
    XString typed;
};

TEST_F(JavaAnswerTest, ATypedTextReachesItsFieldUnlessThatIsGone) {
    engine::Held<Typist> typist = engine::make<Typist>();
    auto* field = engine::TextField::create("name");
    typist->addChild(field);
    field->setDelegate(typist.get());
    const int handle = field->getHandle();
    ShowInput(field, "so far");
    EXPECT_EQ(takeJavaCalls(), "ShowInput(" + std::to_string(handle) + ", so far)\n");

    answerGame(&JavaAnswers::InputOver, handle, "林小满");
    frame();
    EXPECT_EQ(typist->typed, "林小满");

    field->removeFromParent();
    frame();
    for (int number : {handle, 0, -1}) {
        answerGame(&JavaAnswers::InputOver, number, "late");
    }
    frame();
    EXPECT_EQ(typist->typed, "林小满");
}

TEST_F(JavaAnswerTest, AFailedLoginOrUpdateIsToldInThePlatformsWords) {
    answerGame(&JavaAnswers::LoginAuth, -1, "cancelled", "", "");
    answerGame(&JavaAnswers::ReportSdkUpdate, 1, "up to date");
    answerGame(&JavaAnswers::ReportSdkUpdate, 0, "");
    frame();
    EXPECT_EQ(textsIn(), "cancelled\n");
    answerGame(&JavaAnswers::LoginAuth, 0, "", "", "");
    frame();
    EXPECT_EQ(textsIn(), "");

    answerGame(&JavaAnswers::LoginAuth, 0, "100%s refused", "", "");
    frame();
    EXPECT_TRUE(boxSays("100%s refused") && boxSays("登 录"));
    find<MessageLayer>()->removeFromParent();
    answerGame(&JavaAnswers::ReportSdkUpdate, 0, "too old");
    frame();
    EXPECT_TRUE(boxSays("too old") && boxSays("更 新"));
}

TEST_F(JavaAnswerTest, ALogoutLeadsToTheLoginOrEndsTheGame) {
    auto secondsUntil = [](int delay, auto happened) {
        director().runScene(engine::make<CommonScene>());
        frame();
        answerGame(&JavaAnswers::LogoutAuth, delay);
        int frames = 0;
        for (; frames < 100 && !happened(); ++frames) {
            frame(0.1f);
        }
        return frames / 10;
    };
    EXPECT_EQ(secondsUntil(-1, running<LoginScene>), 0);
    EXPECT_EQ(secondsUntil(-2, running<LoginScene>), 0);
    EXPECT_EQ(secondsUntil(-3, running<LoginScene>), 3);
    EXPECT_EQ(secondsUntil(INT_MIN, running<LoginScene>), 10) << "not in our time";
    EXPECT_EQ(secondsUntil(2, [] { return director().isEndRequested(); }), 2);
}

TEST_F(JavaAnswerTest, NothingLeadsPastTheUpdateScreen) {
    ASSERT_TRUE(connect());
    director().runScene(CDownloadScene::create());
    frame();
    for (int round = 0; round < 2; ++round) {
        answerGame(&JavaAnswers::LoginAuth, 1, "password", "lin", "");
        answerGame(&JavaAnswers::LoginAuth, 1, "", "", "");
        answerGame(&JavaAnswers::CreateAccount, "lin", "password");
        answerGame(&JavaAnswers::ChangeAccountPassword, "lin", "other", 0, 1);
        answerGame(&JavaAnswers::LogoutAuth, -1);
        app().lastServer = {};
        answerGame(&JavaAnswers::CreateAccountFast);
        frame();
    }
    ASSERT_TRUE(settle());
    EXPECT_TRUE(running<CDownloadScene>());
    EXPECT_EQ(server.count(kLogIn.id) + server.count(kCreateAccount.id), 0);
    EXPECT_EQ(app().account, "lin") << "the login screen greets him";
}

TEST_F(JavaAnswerTest, APaymentIsReportedToTheNearestHundredth) {
    ASSERT_TRUE(connect());
    app().setLeadHero(QXHeroUnit::make());
    server.forgetReceived();
    server.misbehave({.ignore = {kPaymentDone.id, kPaymentDone.id}});
    const std::pair<const char*, double> payments[] = {{"", 6},    {"free", 0},      {"back", -6},
                                                       {"?", NAN}, {"small", 19.99}, {"huge", 1e300}};
    for (auto [order, amount] : payments) {
        engine::reportPayment(order, amount);
    }
    frame();
    ASSERT_TRUE(settle());
    ASSERT_EQ(server.receivedIds(),
              (std::vector<int>{kPaymentDone.id, kPing.id, kPaymentDone.id, kPing.id, kPing.id}));
    EXPECT_EQ(server.received()[0], kPaymentDone(1999, "small").frame());
    EXPECT_EQ(server.received()[2], kPaymentDone(INT_MAX, "huge").frame());
}

TEST_F(JavaAnswerTest, AStoreThatHasNothingToSayLiftsTheOverlay) {
    LoadingLayer::createAlways("", 0);
    answerGame(&JavaAnswers::IABBuyInventory, 0, std::nullopt, "receipt");
    frame();
    EXPECT_EQ(textsIn(), "");
    EXPECT_FALSE(find<LoadingLayer>());
    LoadingLayer::createAlways("", 0);
    answerGame(&JavaAnswers::IABListInventory, std::nullopt);
    frame();
    EXPECT_FALSE(find<LoadingLayer>());
}

TEST_F(JavaAnswerTest, TheGameIdlesBehindTheUserCentre) {
    ShowUserCenter(2);
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), 0.5);
    answerGame(&JavaAnswers::ReturnGame);
    frame();
    EXPECT_DOUBLE_EQ(director().getFrameInterval(), 1.0 / 30);
}

TEST_F(JavaAnswerTest, APurchaseNeedsAStoreAndAHero) {
    _IAP_startPurchase();
    EXPECT_TRUE(boxSays("您不能使用应用内购买"));
    javaResults["IABEnable"] = 7;
    _IAP_startPurchase();
    _IAP_makePurchase("jade");
    EXPECT_EQ(takeJavaCalls(), "IABEnable()\nIABEnable()\nStartPurchase()\n");
    EXPECT_FALSE(find<LoadingLayer>());
}

}  // namespace
