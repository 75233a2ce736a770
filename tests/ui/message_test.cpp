// The message boxes and the toast, as a player meets them.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "engine/menu.h"
#include "tests/game/lead_hero_test.h"
#include "tests/game/play.h"

using namespace engine;
using namespace Tarnhold;

namespace {

using Answers = std::vector<unsigned>;

class Messages : public LeadHeroTest {
protected:
    MessageLayer* noted(MessageLayer* box) {
        return box->setMessageCallback([this](unsigned answer) { answers.push_back(answer); });
    }
    MessageLayer* ask(unsigned buttons, const char* text = "走吗") {
        return noted(MessageLayer::create(text, buttons));
    }
    MessageLayer* askPrice() {
        return noted(MessageWithValueLayer::create("买吗", ValueIcon_Gold, 128, nullptr, false));
    }
    // A button that fills the screen.
    void addButtonBelow() {
        auto* button = CommonLayer::create();
        auto* menu = Menu::create();
        auto* item = MenuItem::create({counter.get(), &Counter::click});
        item->setContentSize({4000, 4000});
        menu->addChild(item);
        button->addChild(menu);
        director().getRunningScene()->addChild(button);
    }
    void TearDown() override {
        counter = nullptr;
        LeadHeroTest::TearDown();
    }
    void SetUp() override {
        LeadHeroTest::SetUp();
        counter = make<Counter>();
    }

    struct Counter : Node {
        void click(Object*) { ++clicks; }
        void answer(unsigned) { ++*answers; }
        int clicks = 0, *answers = nullptr;
    };
    Held<Counter> counter;
    Answers answers;
};

TEST_F(Messages, ABoxAnswersOnceAndCoversAllElseOnBothTouchRoutes) {
    const struct {
        unsigned buttons;  // 0: the box with a price
        const char* script;
        unsigned answer;
    } cases[] = {
        {3, "tap \"确定\"", 1},
        {3, "tap \"取消\"", 2},
        {3, "key back", 2},
        {1, "gone \"取消\"\nkey back", 1},
        {1, "tap 640,272", 1},  // a single button stands in the middle
        {2, "gone \"确定\"\ntap 640,272", 2},
        {0, "expect \"128\"\ntap \"确定\"", 1},
        {0, "tap 508,280\ntap 632,244\ntap \"取消\"", 2},  // a finger beside the yes means nothing
        {0, "tap \"不再提醒\"\ntap \"确定\"", 0x41},
        {0, "tap \"不再提醒\"\ntap \"取消\"", 0x42},
        {0, "tap \"不再提醒\"\ntap \"每次提醒\"\ntap \"确定\"", 1},
        {0, "tap \"不再提醒\"\nkey back", 2},
    };
    addButtonBelow();
    for (const char* route : {"dispatcher", "engine"}) {
        for (const auto& one : cases) {
            SCOPED_TRACE(std::string(route) + ": " + one.script);
            one.buttons ? ask(one.buttons) : askPrice();
            ASSERT_TRUE(play(std::string("wait 0.5\ntap 40,40\ntap 640,400\n") + one.script));
            EXPECT_EQ(std::exchange(answers, {}), Answers{one.answer});
            ASSERT_FALSE(find<MessageLayer>());
        }
        EXPECT_EQ(counter->clicks, 0);
        ASSERT_TRUE(play("tap 40,40"));
        EXPECT_EQ(std::exchange(counter->clicks, 0), 1);
        input().setDispatcher(nullptr);
    }
}

TEST_F(Messages, TheSwitchFollowsASlide) {
    askPrice();
    ASSERT_TRUE(play("wait 0.5\ndrag 820,332 660,332 0.2\ntap \"确定\""));
    EXPECT_EQ(answers, Answers{0x41});
}

TEST_F(Messages, TheBackKeyClosesOneBoxAfterTheOther) {
    askPrice();
    ask(1);
    ASSERT_TRUE(play("key back"));
    EXPECT_EQ(answers, Answers{1});
    ASSERT_TRUE(play("key back"));
    EXPECT_EQ(answers, (Answers{1, 2}));
}

TEST_F(Messages, ACountdownPressesItsButton) {
    auto countdown = [] { return textsIn(findControl(find<MessageLayer>(), MessageLayer::kCountdownTag)); };
    ask(3)->setBtnText(1, "返回登录", 5);
    frame(0.02f, 2);
    EXPECT_EQ(countdown(), "5s 后将自动返回登录\n");
    frame(4.7f);
    EXPECT_EQ(countdown(), "1s 后将自动返回登录\n");
    frame(0.1f);
    EXPECT_EQ(countdown(), "0s 后将自动返回登录\n");
    frame(0.2f, 3);
    ask(3)->setDelay(1, "放弃");
    frame(0.6f, 4);
    EXPECT_EQ(answers, (Answers{0x81, 0x82}));
    EXPECT_FALSE(find<MessageLayer>());
}

TEST_F(Messages, ALongTextMakesTheBoxHigherButNeverPushesItsButtonsOffTheScreen) {
    for (int sentences : {12, 200}) {
        std::string text = "从前";
        for (int i = 0; i < sentences; ++i)
            text += "山里有座庙，庙里有个老和尚。";
        ask(3, (text + "后来").c_str());
        ASSERT_TRUE(play("wait 0.5\nshot message_long_" + std::to_string(sentences) + ".png"));
        const auto* label = findControl<CTTFLabel>(find<MessageLayer>(), MessageLayer::kTextTag);
        EXPECT_EQ(label->measureHeight(label->getString()) <= label->getContentSize().height,
                  sentences == 12);
        ASSERT_TRUE(play("expect \"提示\"\nexpect \"从前\"\ntap \"确定\""));
    }
    EXPECT_EQ(answers, (Answers{1, 1}));
}

TEST_F(Messages, ABoxKeepsItsTargetAliveJustUntilItIsGone) {
    int told = 0;
    auto open = [&] {
        auto* target = make<Counter>();
        target->answers = &told;
        MessageLayer::create("走吗")->setMessageCallback(target, &Counter::answer);
        return Weak<Counter>(target);
    };
    Weak<Counter> target = open();
    ASSERT_TRUE(play("wait 0.5\ntap \"确定\""));
    EXPECT_EQ(told, 1);
    EXPECT_FALSE(target);

    // Even when that is its own scene, which goes before the player answers.
    const Weak<engine::Scene> scene = director().getRunningScene();
    MessageLayer::create("走吗")->setMessageCallback(
        [held = Held<engine::Scene>(scene.get())](unsigned) { FAIL(); });
    director().runScene(make<CommonScene>());
    target = open();  // on the scene that comes
    frame(0.1f, 2);
    EXPECT_FALSE(scene);
    ASSERT_TRUE(play("key back"));
    EXPECT_EQ(told, 2);
}

TEST_F(Messages, AClosedBoxIsNotKeptByASceneThatWaits) {
    const Weak<MessageLayer> box = ask(1);
    ASSERT_TRUE(play("wait 0.5\nkey back"));
    EXPECT_TRUE(box) << "it still leaves the screen";
    director().pushScene(make<CommonScene>());
    frame(0.02f, 2);
    EXPECT_FALSE(box);
    director().popScene();
    frame(0.02f, 2);
}

TEST_F(Messages, BrokenInputGivesNoBoxOrOneThatTheBackKeyCloses) {
    EXPECT_FALSE(MessageWithValueLayer::create("买吗", ValueIcon_None, 1, nullptr, false));
    writeContent("ui/config/ui_config_message.xml", R"(<box common_type="dialog"/>)");
    ask(3)->setBtnText(1, "走", 9);
    ASSERT_TRUE(play("wait 0.5\nkey back"));
    EXPECT_EQ(answers, Answers{2});
}

TEST_F(Messages, ToastsStackNewestFirstAndGoTogether) {
    auto lines = [] { return textsIn(find<TipInfoLayer>()); };
    TipInfoLayer::create("1");
    frame(0.15f);
    EXPECT_TRUE(TipInfoLayer::create("too soon"));
    for (const char* text : {"2", "3", "4", "5"}) {
        frame(0.9f);
        TipInfoLayer::create(text, 1);
    }
    frame(0.9f);
    EXPECT_EQ(lines(), "5\n3\n2\n1\n");
    for (float floor = 0; int line : {3, 2, 1, 0}) {
        const Rect box = find<TipInfoLayer>()->find(TipInfoLayer::kFirstLineTag + line)->getBoundingBox();
        EXPECT_GE(box.y, floor) << line;
        EXPECT_LE(floor = box.top(), 240) << "only there no dialog has its title";
    }
    frame(0.2f);
    EXPECT_FALSE(find<TipInfoLayer>());

    TipInfoLayer::create("connecting", 0);
    TipInfoLayer::closeTip();
    TipInfoLayer::create("refused", 0);
    frame(100, 2);
    EXPECT_EQ(lines(), "refused\n");
    EXPECT_FALSE(TipInfoLayer::create(""));
    EXPECT_FALSE(find<TipInfoLayer>());

    TipInfoLayer::create("town");
    director().pushScene(make<CommonScene>());
    TipInfoLayer::create("battle");
    frame();
    EXPECT_EQ(lines(), "battle\n");
}

TEST_F(Messages, AToastThatStandsThereIsRenewed) {
    const auto linesAfter = [](const char* text) {
        TipInfoLayer::create(text, 1);
        frame(0.3f);
        return textsIn(find<TipInfoLayer>());
    };
    linesAfter("no mana");
    EXPECT_EQ(linesAfter("no mana"), "no mana\n");
    linesAfter("no gold");
    linesAfter("full");
    EXPECT_EQ(linesAfter("no mana"), "no mana\nfull\nno gold\n");
    linesAfter("too far");
    EXPECT_EQ(linesAfter("no gold"), "no gold\ntoo far\nno mana\nfull\n");
}

TEST_F(Messages, OnlyAModalToastTakesTapsAndTheBackKey) {
    addButtonBelow();
    TipInfoLayer::create("正在连接", 0, true);
    ASSERT_TRUE(play("tap 40,40"));
    EXPECT_EQ(counter->clicks, 0);
    TipInfoLayer::create("正在连接", 0, false);
    ASSERT_TRUE(play("tap 40,40\nkey back\nexpect \"正在连接\""));
    EXPECT_EQ(counter->clicks, 1);
    TipInfoLayer::create("正在连接", 0, true);
    ASSERT_TRUE(play("key back\ngone \"正在连接\""));
}

TEST_F(Messages, TheOffersOfTheGameCanBeReadAndDeclinedInTheTown) {
    logIn();
    const struct {
        void (*offer)();
        std::string name, button;
    } cases[] = {
        {[] { app().notifyChargeGold("元宝不足，是否充值？"); }, "gold", "充值"},
        {[] { app().notifyChargeCoin("铜币不足"); }, "coins", "兑换铜币"},
        {[] { app().notifyBuyStamina(true); }, "stamina", "购买"},
    };
    for (const auto& one : cases) {
        one.offer();
        ASSERT_TRUE(play("wait 0.5\nshot message_" + one.name + ".png\nexpect MessageLayer#9003\"" +
                         one.button + "\"\ntap \"取消\"\ngone MessageLayer"));
    }
    EXPECT_EQ(takeRequests(), Ids{});
}

}  // namespace
