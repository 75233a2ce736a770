// The real game as a phone has it: Java starts it, asks for its frames and ends it, with the local server as
// its peer.
#include <filesystem>

#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/roles/RoleCreationScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_social.h"
#include "Classes/netpkt/requests/connection.h"
#include "engine/director.h"
#include "engine/platform.h"
#include "engine/text_field.h"
#include "engine/window.h"
#include "localserver/local_server.h"
#include "tests/jni/java_vm_test.h"

using namespace Tarnhold;
using engine::director;

namespace {

// Lies over the left half of the screen.
struct InputWitness : engine::Node {
    bool init() override {
        setContentSize({640, 720});
        setTouchFlags(engine::touch::kItemWord | engine::touch::kBackKey);
        return true;
    }
    uint32_t qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) override {
        events |= event;
        return event;
    }
    uint32_t events = 0;
};

// The steps are in the order in which they happen.
class GameInJavaTest : public JavaVmTest {
protected:
    static constexpr const char* kRenderer = "com/plumbridge/quarrymoor/QuarrymoorRenderer";
    static constexpr int kWidth = 640, kHeight = 360;

    ~GameInJavaTest() override { std::filesystem::remove_all(home); }

    void makeSurface() {
        surface = nullptr;
        surface = engine::Window::open(kWidth, kHeight, "", true);
        ASSERT_TRUE(surface);
        call(kRenderer, "Init", "(II)V", kWidth, kHeight);
    }
    int render() {
        jclass renderer = java->FindClass(kRenderer);
        int result = java->CallStaticIntMethod(renderer, java->GetStaticMethodID(renderer, "Render", "()I"));
        EXPECT_FALSE(java->ExceptionCheck());
        java->DeleteLocalRef(renderer);
        return result;
    }
    // Frames take real time: a minute at least.
    bool renderUntil(auto condition) {
        for (int frames = 0; frames < 1800 && !condition(); ++frames) {
            render();
        }
        return condition();
    }
    template <class T>
    static bool shows() {
        return dynamic_cast<T*>(director().getRunningScene());
    }
    static std::string picture() {
        auto image = engine::view().takePicture();
        return {reinterpret_cast<const char*>(image->getPixels()), size_t(kWidth * kHeight * 4)};
    }

    void start() {
        setenv("SDL_AUDIODRIVER", "dummy", 1);
        ASSERT_TRUE(server.announce(home.c_str()));
        call(kRenderer, "SetFolders",
             "(Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;Ljava/lang/String;)V",
             text(SAMPLE_CONTENT), text(home.c_str()), text("/app.apk"), text("/storage/"));
        ASSERT_NO_FATAL_FAILURE(begin());
    }

    void begin() {
        ASSERT_NO_FATAL_FAILURE(makeSurface());
        EXPECT_EQ(takeCalls(), "GetRealAuth[]\nNotifyRunMe[vq]\n");
        ASSERT_TRUE(renderUntil([] { return shows<LoginScene>() && gameApp().lastServer.port != 0; }));
        EXPECT_EQ(gameApp().sdkPlatform, "java");
        EXPECT_EQ(render(), 1);
    }

    void loseTheContext() {
        const GameApp* game = &gameApp();
        const std::string before = picture();
        EXPECT_GT(std::set(before.begin(), before.end()).size(), 100u) << "there is something to see";
        call(kRenderer, "Pause", "()V");
        call(kRenderer, "Init", "(II)V", kHeight, kWidth);
        EXPECT_FALSE(picture() == before) << "the surface has another size";
        ASSERT_NO_FATAL_FAILURE(makeSurface());
        call(kRenderer, "Resume", "()V");
        EXPECT_TRUE(picture() == before);
        EXPECT_EQ(&gameApp(), game);
        EXPECT_EQ(takeCalls(), "PauseGame[]\n");
    }

    void touchAndType() {
        auto* witness = engine::make<InputWitness>();
        auto* field = engine::TextField::create("");
        witness->addChild(field);
        director().getRunningScene()->addChild(witness, INT_MAX);
        field->attach();
        call(kRenderer, "InsertText", "(Ljava/lang/String;)V", toJavaText(java, "林😀😀"));
        call(kRenderer, "DeleteBackward", "()V");
        render();
        EXPECT_EQ(field->getString(), "林😀");
        field->detach();

        call(kRenderer, "Finger", "(IIFF)V", 0, 7, 300.0, 20.0);
        call(kRenderer, "Finger", "(IIFF)V", 1, 7, 300.0, 20.0);
        call(kRenderer, "Key", "(I)V", 1);
        render();
        EXPECT_TRUE(witness->events & engine::touch::kClick);
        EXPECT_TRUE(witness->events & engine::touch::kBackKey);
        witness->removeFromParent();
    }

    void tellOfTheDevice() {
        EXPECT_EQ(engine::getPackageFile(), "/app.apk");
        EXPECT_EQ(engine::getExternalFolder(), "/storage/");
        call(kRenderer, "SetDeviceState", "(II)V", 3, 2);
        EXPECT_EQ(engine::getBatteryState() >> 8, 3);
        EXPECT_EQ(engine::getNetState(), 2);
        call(kRenderer, "SetDeviceState", "(II)V", 5, 1);
    }

    void logIn() {
        server.change([](localserver::World& world) {
            localserver::Hero& hero = world.player.hero.emplace();
            hero.name = "小满";
            hero.guid = {1};
            hero.scene = "qingshi.xml";
            hero.level = 20;
        });
        call(kActivity, "logIn", "()V");
        ASSERT_TRUE(renderUntil(shows<MainGameScene>));
        auto login = server.last(kLogIn);
        ASSERT_TRUE(login);
        EXPECT_EQ(login->text, "林😀");
        EXPECT_EQ(login->text2, "口令🔑");
        takeCalls();

        server.push(NetPacket_StringString(12, "令牌😀", "broken \xF0\x9F end \xFF"));
        ASSERT_TRUE(renderUntil([] { return !gameApp().authToken.IsEmpty(); }));
        EXPECT_EQ(takeCalls(), "UpdateToken[令牌😀, broken \uFFFD end \uFFFD]\n");
    }

    // A call whose arguments do not fit the method would be lost without a word.
    void callEveryMethod() {
        ShowLoginDialog(false, true, 2);
        ShowCreateAccountDialog();
        ShowChangePasswordDialog(false, true);
        SetAwardNotifyToken("a", "b");
        ShowAppBBS("");
        ShowAppBBS("a");
        ShowFeedback();
        CheckSdkUpdate();
        UpdateAppInMarket("");
        UpdateAppInMarket("a");
        ReportRoleData(1, 2, "a", "b");
        NotifyZone("a", "b");
        PaymentAuth("a", 6, "b", "c", "d", "e");
        PaymentAuthEx("a", 6, "b", "c", "d", "e", "f", "g");
        _IAP_startPurchase();
        gameApp().heroKeptText = "b";
        _IAP_makePurchase("a");
        _IAP_ResponePurchase("a");
        ShowUserCenter(0);
        engine::openWirelessSettings();
        engine::installPackage("a");
        EXPECT_TRUE(GuideRegisterAsFormalMember());
        EXPECT_EQ(
            takeCalls(),
            "ShowLoginDialog[0, 1, 2]\nShowCreateAccountDialog[2]\nShowChangePasswordDialog[2, 0, 1, 林😀]\n"
            "SetAwardNotifyToken[a, b]\nShowAppBBS[a]\nShowFeedback[]\nCheckSdkUpdate[]\n"
            "UpdateAppInMarket[a]\nReportRoleData[1, 2, a, b]\nNotifyZone[a, b]\n"
            "PaymentAuth[a, b, 6, c, d, e]\nPaymentAuthEx[a, b, 6, c, d, e, f, g]\nStartPurchase[]\n"
            "MakePurchase[a, 小满, b]\nResponePurchase[a]\nShowUserCenter[]\n"
            "OpenWirelessSettings[]\nInstallPackage[a]\n");
    }

    void end() {
        call(kActivity, "SdkExitGame", "()V");
        EXPECT_EQ(render(), -1);
        EXPECT_EQ(render(), -1);
        EXPECT_EQ(takeCalls(), "LogoutGame[1]\n");
        EXPECT_FALSE(gameApp().leadHero);
    }

    // The service finds the server in the profile that the game has left.
    void askForAnAward() {
        server.change(
            [](localserver::World& world) { world.award = {"a", "b", 7, "礼包🎁", "cut \xE7\xA4"}; });
        auto result = [&](const char* token) {
            std::string answer = askForAward("a", token, (home + "/qm_profile.xml").c_str());
            return answer.substr(answer.find(' ') + 1);
        };
        EXPECT_EQ(result("b"), "{title:\"礼包🎁\",content:\"cut \uFFFD\",id:7}");
        EXPECT_EQ(result("another"), "null");
    }

    // The server reads the tables, too, and the new game drops those of the last one.
    void beginAnew() {
        server.change([this](localserver::World&) { ASSERT_NO_FATAL_FAILURE(makeSurface()); });
        ASSERT_TRUE(renderUntil([] { return shows<LoginScene>() && gameApp().lastServer.port != 0; }));
        EXPECT_EQ(gameApp().sdkPlatform, "java");
        takeCalls();
        end();
    }

    // ---- Typing

    // Dialogs are built with the HUD, and hidden until they open.
    static const engine::Node* visible(int tag) {
        const engine::Node* control = findControl(director().getRunningScene(), tag);
        for (const engine::Node* node = control; node; node = node->getParent()) {
            if (!node->isVisible()) return nullptr;
        }
        return control;
    }
    bool tapUntil(int tag, auto happened) {
        return renderUntil([&]() -> bool {
            if (happened()) return true;
            const engine::Node* control = visible(tag);
            if (!control) return false;
            const engine::Size size = control->getContentSize();
            const engine::Point middle = control->toWorld({size.width / 2, size.height / 2});
            const engine::Point at = engine::view().toFrame(middle);
            for (int action : {0, 1}) {
                call(kRenderer, "Finger", "(IIFF)V", action, 7, double(at.x), double(at.y));
            }
            for (int frames = 0; frames < 30 && !happened(); ++frames) {
                render();
            }
            return happened();
        });
    }
    // Java is asked for its dialog, with the words so far.
    void openDialog(int tag) {
        ASSERT_TRUE(tapUntil(tag, [] { return engine::input().getTextReceiver(); }));
        const auto* field = dynamic_cast<engine::TextField*>(engine::input().getTextReceiver());
        ASSERT_TRUE(field);
        EXPECT_EQ(takeCalls(), "ShowInput[" + std::to_string(field->getHandle()) + ", " +
                                   field->getString().c_str() + "]\n");
    }
    void type(const char* words) {
        call(kActivity, "type", "(Ljava/lang/String;)V", toJavaText(java, words));
        render();
        EXPECT_FALSE(engine::input().getTextReceiver()) << "the field is let go";
    }

    void reachTheCreation() {
        call(kActivity, "logIn", "()V");
        ASSERT_TRUE(renderUntil(shows<RoleCreationScene>));
        takeCalls();
    }

    static constexpr int kName = 3018;

    void nameAHero() {
        constexpr int kCreate = 3021;
        ASSERT_NO_FATAL_FAILURE(openDialog(kName));
        type("林小满和他的朋友们");
        ASSERT_TRUE(tapUntil(kCreate, [this] { return server.count(kCreateHero.id); }));
        EXPECT_EQ(server.last(kCreateHero)->name, "林小满和他的") << "no more than fits";
        ASSERT_TRUE(renderUntil(shows<MainGameScene>));
        takeCalls();
    }

    void sayALine() {
        constexpr int kChat = 4500, kLine = 13703, kSend = 13702;
        ASSERT_TRUE(tapUntil(kChat, [] { return visible(kLine); }));
        ASSERT_NO_FATAL_FAILURE(openDialog(kLine));
        type("你好😀");
        ASSERT_TRUE(tapUntil(kSend, [this] { return server.count(kSay.id); }));
        EXPECT_EQ(server.last(kSay)->text, "你好😀");
        takeCalls();
    }

    // The dialog stays open when its field goes.
    void answerTooLate() {
        ASSERT_NO_FATAL_FAILURE(openDialog(kName));
        call(kActivity, "LogoutAuth", "(I)V", -1);
        ASSERT_TRUE(renderUntil(shows<LoginScene>));
        type("late");
        EXPECT_NE(render(), -1);
    }

    const std::string home = testing::TempDir() + "game_in_java." + std::to_string(getpid());
    localserver::LocalServer server;
    std::unique_ptr<engine::Window> surface;
};

TEST_F(GameInJavaTest, FromTheFirstSurfaceToTheNextStart) {
    ASSERT_NO_FATAL_FAILURE(start());
    ASSERT_NO_FATAL_FAILURE(loseTheContext());
    touchAndType();
    tellOfTheDevice();
    ASSERT_NO_FATAL_FAILURE(logIn());
    ASSERT_NO_FATAL_FAILURE(sayALine());
    callEveryMethod();
    end();
    askForAnAward();
    beginAnew();
}

TEST_F(GameInJavaTest, AHeroIsNamedInJavasDialog) {
    ASSERT_NO_FATAL_FAILURE(start());
    ASSERT_NO_FATAL_FAILURE(reachTheCreation());
    ASSERT_NO_FATAL_FAILURE(nameAHero());
    end();
}

TEST_F(GameInJavaTest, WordsForAFieldThatIsGoneAreDropped) {
    ASSERT_NO_FATAL_FAILURE(start());
    ASSERT_NO_FATAL_FAILURE(reachTheCreation());
    ASSERT_NO_FATAL_FAILURE(answerTooLate());
    end();
}

}  // namespace
