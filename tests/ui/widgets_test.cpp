// Labels, buttons, the text box and the containers, built from layouts and played with real touches.
#include "Classes/UI/Controller/controls/CLoadingTips.h"
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CRollLabel.h"
#include "Classes/UI/Controller/controls/CTalkLabel.h"
#include "Classes/UI/Controller/controls/CTextField.h"
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/ImageButton.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/swing.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/multi_layer_loader.h"
#include "engine/particle_system.h"
#include "tests/game/game_test.h"
#include "tests/game/play.h"
#include "tests/ui/finger.h"

using namespace Tarnhold;
using engine::Node, engine::Point, engine::Rgb, engine::Size;

namespace {

constexpr Rgb kGrey{120, 120, 120}, kWhite;

// Notes what its controls tell it.
class Page : public CommonLayer, public CTextFieldDelegate {
public:
    LAYOUT_CALLBACKS(Page, CommonLayer);

    void count(engine::Object*) { ++calls; }
    void hideSender(engine::Object* sender) { sender->asNode()->setVisible(false); }
    void talked(Node*) { ++calls; }
    void onTextTooLong() override { notes += "long "; }
    void onTextInput() override { notes += "closed "; }
    void onInsertCharacter() override { notes += "typed "; }

    int calls = 0;
    std::string notes;
};

const CallbackTable<Page> Page::callbacks = {{"count", &Page::count}, {"hide", &Page::hideSender}};

class WidgetTest : public GameTest {
protected:
    void show(const std::string& children) {
        const std::string path = "ui/page" + std::to_string(++pages_) + ".xml";
        writeContent(path, "<page>" + children + "</page>");
        if (page) page->removeFromParent();
        page = UIXMLMgr::createLayerWithXmlByPath<Page>(path.c_str(), running<Node>());
        ASSERT_TRUE(page);
        loadPictures();
        frame(0.01f, 2);  // what nobody has seen takes no tap
    }
    template <class T = Node>
    T& control(int tag) {
        T* found = page->find<T>(tag);
        if (!found) throw std::logic_error("no control " + std::to_string(tag));
        return *found;
    }
    Rgb backgroundColour(int tag) {
        return dynamic_cast<engine::Tintable&>(*NodeUtil::getBgImg(&control(tag))).getColor();
    }

    // One finger, in points.
    static void down(Point place) { send(&engine::Input::fingerDown, place); }
    static void move(Point place) { send(&engine::Input::fingerMove, place); }
    static void up(Point place) { send(&engine::Input::fingerUp, place); }

    static constexpr Point kMiddle{640, 360};
    Page* page = nullptr;

private:
    static void send(void (engine::Input::*what)(int64_t, float, float), Point place) {
        finger::report(what, place, 0);
        frame();
    }

    int pages_ = 0;
};

// ---- labels

TEST_F(WidgetTest, ALabelsTextComesFromItsFileElseFromStr) {
    writeContent("ui/rules.txt", "\xEF\xBB\xBF@规则");
    const std::pair<std::string, const char*> cases[] = {
        {R"(str_file="ui/rules.txt" str="no")", "@规则"},
        {R"(str_file="ui/missing.txt" str="@确定")", "确定"},
        {"", " "},
    };
    for (const auto& [attributes, text] : cases) {
        show(R"(<child ctype="label" t="1" )" + attributes + "/>");
        EXPECT_STREQ(control<CTTFLabel>(1).getString(), text) << attributes;
    }
}

TEST_F(WidgetTest, OnlyACsizeFixesALabelsBox) {
    show(R"(<child ctype="label" t="1" csize="100,30,0,0" color3="1,2,3"/><child ctype="label" t="2"/>)");
    for (int tag : {1, 2})
        control<CTTFLabel>(tag).setString("一二三四五六七八");
    EXPECT_EQ(control(1).getContentSize(), (Size{100, 30}));
    EXPECT_EQ(control(2).getContentSize().width, 160);
    EXPECT_EQ(control<CTTFLabel>(1).getSavedColor(), (Rgb{1, 2, 3}));
}

TEST_F(WidgetTest, AnAutoHeightLabelGrowsWithItsBackground) {
    const float line = CTTFLabel::create("一")->getContentSize().height;
    const std::pair<std::string, float> extraHeights[] = {
        {R"(variable_length="1" dimension_height="10")", 10},
        {R"(variable_length="1")", 50 - line},
        {R"(variable_length="1" dimension_height="10" variable_height="1")", 0},
    };
    for (const auto& [attributes, extra] : extraHeights) {
        show(R"(<child ctype="label" t="1" str="一" csize="100,50,0,0" bg9Img="ui/parts/well.png" )" +
             attributes + "/>");
        auto& label = control<CTTFLabel>(1);
        for (int again = 0; again < 2; ++again) {
            label.setString("一二三四五一二三四五一");
            EXPECT_EQ(label.getContentSize(), (Size{100, 3 * line + extra})) << attributes;
            EXPECT_EQ(NodeUtil::getBgImg(&label)->getContentSize(), label.getContentSize()) << attributes;
        }
    }
}

TEST_F(WidgetTest, TheTypewriterPausesAfterPunctuationAndEndsOnce) {
    show("");
    CTalkLabel* label = CTalkLabel::create("", {.box = {200, 0}});
    page->addChild(label);
    label->setListener(page, &Page::talked);
    label->setStepTime(0.25f);
    label->setPauseTime(1);
    label->setTalkMode(true);
    label->setString("a😀，é好");
    frame();  // a timer begins to count in its second frame
    for (const char* shown : {"a", "a😀", "a😀，", "a😀，", "a😀，", "a😀，", "a😀，", "a😀，é"}) {
        frame(0.25f);
        EXPECT_STREQ(label->getString(), shown);
    }
    EXPECT_EQ(page->calls, 0);
    frame(0.25f, 3);
    label->stopTalk();
    EXPECT_STREQ(label->getString(), "a😀，é好");
    EXPECT_EQ(page->calls, 1);

    label->setString("at once");
    EXPECT_STREQ(label->getString(), "at once");
    label->setTalkMode(true);
    label->setString("cut \xE5");
    EXPECT_FALSE(label->isFinished());
    frame(0.25f, 6);
    EXPECT_STREQ(label->getString(), "cut \xE5");
    EXPECT_EQ(page->calls, 2);
}

TEST_F(WidgetTest, ARollingTextCrossesItsParentAndHidesIt) {
    show(R"(<child ctype="node" t="1" csize="400,30,0,0" visible="0"/>)");
    auto* label = engine::make<CRollLabel>(" ", "default.ttf", 20, kWhite, 100);
    control(1).addChild(label);
    label->setOrigin({0, 15});
    label->setString("一二三四五");
    EXPECT_EQ(label->getPosition(), (Point{450, 15}));
    frame(0.25f, 19);
    EXPECT_TRUE(control(1).isVisible() && label->isVisible());
    frame(0.25f, 3);
    EXPECT_EQ(label->getPosition(), (Point{-50, 15}));
    EXPECT_FALSE(control(1).isVisible() || label->isVisible());
}

TEST_F(WidgetTest, LoadingTipsNeedTheirIcon) {
    EXPECT_FALSE(engine::make<CLoadingTips>("default.ttf", 20, " ", 0.25f));
    auto* tips = engine::make<CLoadingTips>("default.ttf", 20, "ui/icon/bell.png", 0.25f);
    tips->setString("tip");
    EXPECT_EQ(tips->getChildren()->front()->getPosition(), (Point{-320, 10}));
}

// ---- buttons

TEST_F(WidgetTest, OnlyACommandButtonFiresBeforeTheFingerSlidesAway) {
    for (const auto& [ctype, calls] : {std::pair{"btn", 0}, {"cmdbtn", 1}}) {
        show(std::string(R"(<child t="1" img_normal="ui/parts/round.png" position="5,5,0,0,0,0" ctype=")") +
             ctype + R"(" callback="count"/>)");
        ASSERT_TRUE(play("drag 640,360 900,360 0.2"));
        EXPECT_EQ(page->calls, calls) << ctype;
        ASSERT_TRUE(play("tap #1"));
        EXPECT_EQ(page->calls, calls + 1) << ctype;

        auto& button = control<ImageButton>(1);
        button.setEnabled(false);
        ASSERT_TRUE(play("tap 640,360"));
        EXPECT_EQ(page->calls, calls + 1) << ctype;
        EXPECT_FALSE(button.isSelected());
        EXPECT_EQ(button.getDisabledPicture()->getColor(), calls ? kWhite : kGrey);
    }
}

TEST_F(WidgetTest, QuickPressesLeaveAButtonItsOwnScale) {
    show(R"(<child common_type="button_round" t="1" scale="2,144,0,0,0" position="5,5,0,0,0,0"/>
            <child common_type="button_round" t="2" click_action="0"/>)");
    for (int press = 0; press < 3; ++press) {
        down(kMiddle);
        frame();
        EXPECT_LT(control(1).getScaleY(), 1.9f);
        up(kMiddle);
    }
    frame(0.1f, 4);
    EXPECT_FLOAT_EQ(control(1).getScaleX(), 2);
    EXPECT_FLOAT_EQ(control(1).getScaleY(), 2);
    EXPECT_FALSE(control<ImageButton>(2).bounces());
}

TEST_F(WidgetTest, WhateverStopsItsMotionAControlIsAsItWas) {
    show(R"(<child common_type="button_round" t="1" position="5,5,0,0,0,0" rotate="30"/>)");
    Node& button = control(1);
    auto look = [&] { return std::tuple(button.getScaleX(), button.getScaleY(), button.getRotation()); };
    const auto rest = look();
    auto swell = [&] {
        swing<engine::property::Scale>(button, ImageButton::kSizeSwingTag,
                                       [](auto home) { return engine::ScaleTo::create(1, home * 2.0f); });
    };
    auto shake = [&] {
        swing<engine::property::Rotation>(button, 1,
                                          [](float home) { return engine::RotateTo::create(1, home + 50); });
    };
    const std::function<void()> stops[] = {[&] { button.stopAllActions(); }, [&] { frame(1, 3); },
                                           [&] {
                                               down(kMiddle);  // a bounce takes the place of the swelling
                                               up(kMiddle);
                                               frame(0.1f, 12);
                                           }};
    for (const auto& stop : stops) {
        swell();
        shake();
        frame(0.1f, 4);
        EXPECT_NE(look(), rest);
        stop();
        EXPECT_EQ(look(), rest) << &stop - stops;
    }
}

TEST_F(WidgetTest, AButtonThatGoesInMidBounceComesBackWithItsOwnScale) {
    show(R"(<child common_type="button_round" t="1" position="5,5,0,0,0,0"/>)");
    const engine::Held<Node> button = &control(1);
    for (bool removed : {false, true}) {
        down(kMiddle);
        frame(1 / 30.0f, 2);
        up(kMiddle);
        ASSERT_LT(button->getScaleY(), 0.95f);
        if (removed) {
            button->removeFromParent();
            page->addChild(button);
        } else {
            button->setVisible(false);
            button->stopAllActions();
            button->setVisible(true);
        }
        frame(0.1f, 4);
        ASSERT_FLOAT_EQ(button->getScaleY(), 1) << removed;
    }
}

TEST_F(WidgetTest, AButtonsPicturesComeFromOneElement) {
    show(R"(<child common_type="button_round" t="1" img_sel="ui/missing.png"/>
            <child common_type="button_round" t="2" img_normal="ui/parts/close.png"/>)");
    const auto& defined = control<ImageButton>(1);
    EXPECT_NE(defined.getSelectedPicture()->getTexture(), defined.getNormalPicture()->getTexture());
    const auto& own = control<ImageButton>(2);
    EXPECT_EQ(own.getSelectedPicture()->getTexture(), own.getNormalPicture()->getTexture());
}

TEST_F(WidgetTest, ATextButtonShowsWhetherItIsPressedOrDisabled) {
    show(R"(<child common_type="button_main" t="1" str="好" position="5,5,0,0,0,0" callback="hide"/>)");
    auto& button = control<CMenuTTFLabel>(1);
    down(kMiddle);
    EXPECT_NE(backgroundColour(1), kWhite);
    up(kMiddle);
    EXPECT_FALSE(button.isVisible());
    EXPECT_EQ(backgroundColour(1), kWhite);

    button.setEnabled(false);
    NodeUtil::createBgImage(&button, "ui/parts/button_second.png");
    loadPictures();
    EXPECT_EQ(backgroundColour(1), kGrey);
    button.setEnabled(true);
    EXPECT_EQ(backgroundColour(1), kWhite);
}

TEST_F(WidgetTest, AHeldTextButtonRepeatsUntilTheFingerGoes) {
    show(R"(<child common_type="button_main" t="1" position="5,5,0,0,0,0" callback="count" touch="+push"/>)");
    for (const Point end : {kMiddle, Point{1000, 360}}) {
        down(kMiddle);
        frame(0.1f, 12);
        page->calls = 0;
        frame(0.1f, 9);
        EXPECT_EQ(page->calls, 3);
        move(end);
        up(end);
        page->calls = 0;
        frame(0.1f, 9);
        EXPECT_EQ(page->calls, 0) << end.x;
        EXPECT_FALSE(control<CMenuTTFLabel>(1).isSelected()) << end.x;
    }
}

TEST_F(WidgetTest, ASwitchFollowsClicksAndSlidesAndAlwaysFires) {
    show(R"(<child ctype="checkbtn" t="1" csize="400,60,0,0" position="5,5,0,0,0,0" callback="count">
              <child ctype="node" t="10" position="1,1,300,0,0,0"/><child ctype="node" t="11" position="1,1,20,0,0,0"/>
              <child ctype="node" t="12"/><child ctype="node" t="13"/>
            </child>)");
    const char *left = "drag 700,360 500,360 0.2", *right = "drag 500,360 700,360 0.2", *tap = "tap 640,360";
    int calls = 0;
    for (const auto& [gesture, on] :
         {std::pair{left, false}, {right, true}, {right, true}, {tap, false}, {tap, true}, {left, false}}) {
        ASSERT_TRUE(play(gesture));
        frame(0.1f, 5);
        EXPECT_EQ(page->calls, ++calls);
        EXPECT_EQ(control<CheckBoxButton>(1).getChecked(), on) << calls;
        EXPECT_EQ(control(12).getPosition().x, on ? 300 : 20) << calls;
        EXPECT_EQ(control(13).getRotation(), on ? 0 : 180) << calls;
    }

    // Its owner may say no while the knob is on its way.
    ASSERT_TRUE(play(tap));
    control<CheckBoxButton>(1).setChecked(false);
    frame(0.1f, 5);
    EXPECT_EQ(control(12).getPosition().x, 20);
}

TEST_F(WidgetTest, AClickNeverSwitchesARadioButtonOff) {
    show(R"(<child ctype="radiobtn" t="1" csize="60,60,0,0" position="5,5,0,0,0,0" callback="count">
              <child ctype="node" t="99" visible="0"/>
            </child>)");
    ASSERT_TRUE(play("tap 640,360\ntap 640,360"));
    EXPECT_TRUE(control<CRadioBtn>(1).getChecked() && control(99).isVisible());
    EXPECT_EQ(page->calls, 2);
}

TEST_F(WidgetTest, AMenuAlignsItsItems) {
    const std::pair<std::string, Point> steps[] = {
        {R"(alignChildV="10,0,0")", {0, -62}},
        {R"(alignChildH="0,0.25,0" alignChildV="10,0,0")", {160 + 320, 0}},
        {R"(alignChildH="0,0.1,7")", {160 + 60, 0}},
        {R"(alignChildV="0,0.5,1")", {0, -52 - 80}},
        {R"(alignChildH="10,0")", {}},
        {R"(alignChildH="10,0,55")", {}},
    };
    for (const auto& [attributes, step] : steps) {
        show(R"(<child ctype="menu" t="7" csize="600,300,0,0" )" + attributes +
             R"(><child common_type="button_main" t="1"/><child common_type="button_main" t="2"/></child>)");
        EXPECT_EQ(control(2).getPosition() - control(1).getPosition(), step) << attributes;
    }
}

// A finger is broader than its tip, but a neighbour keeps what is his.
TEST_F(WidgetTest, WhatComesDownBesideAControlMeansIt) {
    const auto layOut = [this] {
        show(R"(<child ctype="lbbtn" t="1" csize="600,160,0,0" position="5,5,0,0,0,0" callback="hide">
                  <child common_type="button_main" t="2" csize="100,50,0,0" position="5,5,0,0,0,0" callback="hide"/>
                </child>
                <child common_type="button_main" t="3" csize="100,50,0,0" position="5,5,310,0,0,0" callback="hide"/>
                <child common_type="text_field" t="4" csize="200,50,0,0" position="5,5,0,-200,0,0"/>
                <child common_type="tabs" t="5" csize="376,48,0,0" position="5,5,0,200,0,0">
                  <child common_type="tab" str="1" callback="hide"/><child common_type="tab" t="6" callback="hide"/>
                </child>
                <child common_type="button_main" t="7" csize="100,50,0,0" position="5,5,-400,31,0,0" callback="hide"/>
                <child common_type="button_main" t="8" csize="100,50,0,0" position="5,5,-400,-31,0,0" callback="hide"/>
                <child common_type="button_main" t="9" csize="100,50,0,0" position="5,5,-400,200,0,0" callback="hide"/>)");
        control(9).setTouchFlags(control(9).getTouchFlags() | kOnlyItself);
        frame(0.2f, 4);  // nor what has only just come
    };
    const std::pair<Point, int> cases[] = {
        {{50 + 13, 0}, 2},         // on the row that the button lies on
        {{0, -25 - 13}, 2},        //
        {{50 + 16, 0}, 1},         // the row's own
        {{260 - 5, 0}, 1},         // beside a button that doesn't lie on it
        {{360 + 13, 0}, 3},        // where nothing else is
        {{360 + 16, 0}, 0},        //
        {{50, 200 + 24 + 13}, 6},  // above a tab
        {{-60 - 3, 200}, 6},       // between two
        {{-400, 1}, 7},            // nearer to the upper one
        {{-400, -1}, 8},           // and to the lower one
        {{-400, 200 + 24}, 9},     // what takes gold at once
        {{-400, 200 + 26}, 0},     // wants to be hit
    };
    for (const auto& [place, hidden] : cases) {
        layOut();
        down(kMiddle + place);
        up(kMiddle + place);
        for (const int tag : {1, 2, 3, 6, 7, 8, 9})
            EXPECT_EQ(control(tag).isVisible(), tag != hidden) << tag << " at " << place.x << ", " << place.y;
    }
    layOut();
    down(kMiddle - Point{0, 200 + 38});
    up(kMiddle - Point{0, 200 + 38});
    EXPECT_TRUE(control<CTextField>(4).getInnerField()->isAttached());
}

// ---- the text box

class TextBoxTest : public WidgetTest {
protected:
    void SetUp() override {
        WidgetTest::SetUp();
        show(R"(<child common_type="text_field" t="1" str="名字" max_count="4" position="5,5,0,0,0,0"/>
                <child common_type="text_field" t="2" position="5,5,0,100,0,0"/>)");
        box = &control<CTextField>(1);
        box->setDelegate(page);
    }

    CTextField* box = nullptr;
};

TEST_F(TextBoxTest, TakesAsManyWholeCharactersAsFit) {
    ASSERT_TRUE(play("tap #1\ntype \"林a\"\nexpect \"林a\""));
    page->notes.clear();
    engine::input().text("😀é满");
    frame();
    EXPECT_STREQ(box->getString(), "林a😀é");
    EXPECT_EQ(page->notes, "long ");

    ASSERT_TRUE(play("key delete\nkey delete\ntype \"满\""));
    EXPECT_STREQ(box->getString(), "林a满");
    EXPECT_EQ(page->notes, "long typed ");
    EXPECT_TRUE(box->hasContentExceptHold());

    ASSERT_TRUE(play("tap 640,460\ntype \"without a max_count\""));
    EXPECT_STREQ(control<CTextField>(2).getString(), "without a max_count");
}

TEST_F(TextBoxTest, EveryWayOutClosesTheKeyboardAndBringsThePlaceholderBack) {
    const Rgb colour = box->getInnerField()->getPlaceholderColour();
    for (const char* way : {"tap 100,100", "tap 640,360", "key back", "key enter"}) {
        page->notes.clear();
        ASSERT_TRUE(play("tap 640,360\nwait 0.4"));
        EXPECT_TRUE(box->getInnerField()->isAttached()) << way;
        EXPECT_STREQ(box->getString(), "");
        ASSERT_TRUE(play(way));
        EXPECT_FALSE(engine::input().getTextReceiver()) << way;
        ASSERT_TRUE(play("tap 100,100\nexpect \"名字\""));
        EXPECT_STREQ(box->getString(), "名字");
        EXPECT_FALSE(box->hasContentExceptHold());
        EXPECT_EQ(box->getInnerField()->getPlaceholderColour(), colour);
        EXPECT_EQ(page->notes, "closed ") << way;
    }
}

TEST_F(TextBoxTest, ADoubleClickLeavesTheKeyboardOpen) {
    ASSERT_TRUE(play("tap 640,360") && play("tap 640,360"));
    EXPECT_TRUE(box->getInnerField()->isAttached());
}

TEST_F(TextBoxTest, TheKeyboardGoesWithItsDialog) {
    ASSERT_TRUE(play("tap #1"));
    const engine::Weak<CTextField> watched = box;
    page->removeFromParent();
    frame();
    EXPECT_FALSE(engine::input().getTextReceiver());
    EXPECT_FALSE(watched);
}

// ---- containers and pictures

TEST_F(WidgetTest, AControlThatLacksWhatItNeedsIsLeftOut) {
    for (const std::string attributes :
         {R"(ctype="bmplabel" str="1")", R"(ctype="sprite")", R"(ctype="sprite" tfile="ui/missing.tpxml")",
          R"(ctype="sprite9" bg9Img="ui/missing.png")", R"(ctype="btn")",
          R"(ctype="cmdbtn" img_normal="ui/parts/round.png" img_dis="ui/missing.png")"}) {
        show(R"(<child t="1" )" + attributes + R"(/><child ctype="sprite9" t="2"/>)");
        EXPECT_FALSE(page->find(1)) << attributes;
        EXPECT_TRUE(page->find(2)) << attributes;
    }
}

TEST_F(WidgetTest, AScrollLayerIsAWindowOntoItsFirstChild) {
    show(R"(<child ctype="scrolllayer" t="1" csize="300,200,0,0" position="5,5,0,0,0,0" scrolldir="1"
                   bg9Img="ui/parts/well.png">
              <child ctype="layer" csize="0,0,1,3">
                <child common_type="text_body" str="top" position="7,7,0,0,0,0"/>
                <child common_type="button_main" t="2" str="bottom" position="1,1,0,0,0,0" callback="count"/>
              </child>
              <child ctype="node" t="3"/>
            </child>
            <child ctype="scrolllayer" t="4" csize="50,40,0,0"><child common_type="well" t="5"/></child>)");
    const auto& scroll = control<CommonScrollLayer>(1);
    EXPECT_EQ(scroll.getBoundingBox(), engine::Rect(490, 260, 300, 200));
    EXPECT_EQ(scroll.getContentSize(), (Size{300, 600}));
    EXPECT_EQ(NodeUtil::getBgImg(&scroll)->getContentSize(), (Size{300, 200}));
    EXPECT_TRUE(page->find(2));
    EXPECT_FALSE(page->find(3) || page->find(5));
    EXPECT_EQ(control<CommonScrollLayer>(4).getViewSize(), (Size{50, 40}));
    ASSERT_TRUE(play(R"(expect "top"
                        gone "bottom"
                        drag 700,270 700,710 0.5
                        tap "bottom" 2)"));
    EXPECT_EQ(page->calls, 1);
}

TEST_F(WidgetTest, LayersReadTheirOwnAttributes) {
    show(R"(<child ctype="layer" t="1" zorder="2" is_main_layer="0" popup="0"/>
            <child ctype="linear_layout" t="2" dir="0" space="8,3"><child common_type="slot"/><child common_type="slot"/></child>)");
    EXPECT_EQ(control(1).getZ(), 0x8000002);
    EXPECT_TRUE(control<CommonLayer>(1).isPopup);
    EXPECT_EQ(control(2).getContentSize(), (Size{152, 72}));
}

TEST_F(WidgetTest, AMultiLayerShowsOnePageAtATime) {
    uiXml().registXmlLoader("pages", CMultiLayerXmlLoader::create());
    show(
        R"(<child ctype="pages" t="1" zorder="2" is_main_layer="1" csize="300,200,0,0" bg9Img="ui/parts/well.png">
              <child ctype="node" t="2"/><child ctype="node" t="3"/><child ctype="node" t="4"/></child>)");
    auto& pages = control<CommonMultiLayer>(1);
    EXPECT_EQ(pages.getZ(), 0x8000002);
    const auto shown = [&] {
        std::vector<int> tags;
        for (const auto& child : *pages.getChildren())
            if (child->isVisible()) tags.push_back(child->getTag());
        return tags;
    };
    constexpr int kBackground = -3;
    EXPECT_EQ(shown(), (std::vector{kBackground, 2}));
    pages.switchTo(2);
    EXPECT_EQ(shown(), (std::vector{kBackground, 4}));
}

TEST_F(WidgetTest, FramesLoopUnlessTheyAreManual) {
    show(R"(<child ctype="sprite" t="1" tfile="fx/dust.tpxml"/>
            <child ctype="sprite" t="2" tfile="fx/dust.tpxml" manual="0"/>
            <child ctype="sprite" t="3" tfile="ui/parts/panel.png" trect="0,0,30,20"/>)");
    auto &looping = control<CommonSprite>(1), &manual = control<CommonSprite>(2);
    EXPECT_LT(looping.getContentSize().width, looping.getTexture()->getWidth());
    frame(0.1f, 10);
    const engine::Rect loopingFrame = looping.getTextureRect(), lastFrame = manual.getTextureRect();
    frame(0.1f);
    EXPECT_NE(looping.getTextureRect(), loopingFrame);
    EXPECT_EQ(manual.getTextureRect(), lastFrame);
    manual.actionEnd();
    frame(0.1f, 2);
    EXPECT_NE(manual.getTextureRect(), lastFrame);
    EXPECT_EQ(control(3).getContentSize(), (Size{30, 20}));
}

TEST_F(WidgetTest, ParticlesPlayOnceUnlessTheyAreEndlessAndTheirNodeStays) {
    show(R"(<child ctype="particle" t="1" prt="gallery/sparks.prt"/>
            <child ctype="particle" t="2" prt="fx/petals.prt"/>)");
    EXPECT_TRUE(find<engine::ParticleSystem>(&control(1)));
    frame(0.5f, 10);
    EXPECT_FALSE(find<engine::ParticleSystem>(&control(1)));
    EXPECT_TRUE(find<engine::ParticleSystem>(&control(2)));
}

}  // namespace
