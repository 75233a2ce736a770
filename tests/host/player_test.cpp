// The scripted player: what he sees and reaches, how he plays, and what he says when a line does not hold.
#include "host/player.h"

#include <filesystem>
#include <fstream>

#include "engine/menu.h"
#include "engine/progress_timer.h"
#include "engine/scroll_view.h"
#include "engine/text_field.h"
#include "tests/engine/engine_test.h"
#include "tests/engine/picture_files.h"

using namespace engine;

namespace {

struct Panel : Layer {};
struct ShopPanel : Panel {};

class PlayerTest : public EngineTest {
protected:
    PlayerTest() : folder(std::filesystem::temp_directory_path() / ("player" + std::to_string(getpid()))) {
        std::filesystem::create_directories(folder);
    }
    ~PlayerTest() override { std::filesystem::remove_all(folder); }

    // A layer that fills its box.
    template <class T = Layer>
    T* addArea(Node* parent, Rect box, uint8_t opacity = 255, uint32_t word = touch::kNodeWord) {
        T* area = make<T>();
        area->setColor({30, 20, 40});
        area->setOpacity(opacity);
        area->setPosition(box.origin());
        area->setContentSize(box.size());
        area->setTouchFlags(word);
        parent->addChild(area);
        return area;
    }
    TextLabel* addText(Node* parent, const char* text, Point corner, const TextStyle& style = {}) {
        TextLabel* label = TextLabel::create(text, style);
        label->setAnchorPoint({});
        label->setPosition(corner);
        parent->addChild(label);
        return label;
    }

    static Screen::Finding see(const char* name) { return Screen().see(*Target::read(name)); }
    static Screen::Finding reach(const char* name) { return Screen().reach(*Target::read(name)); }
    // What the player says; empty when every line held.
    std::string play(const std::string& script) {
        std::ofstream(folder / "test.txt") << script;
        Player player;
        testing::internal::CaptureStderr();
        testing::internal::CaptureStdout();
        bool held = player.open(folder / "test.txt") &&
                    player.play([] { director().frame(1 / 60.0); }, folder.string());
        std::string log = testing::internal::GetCapturedStdout() + testing::internal::GetCapturedStderr();
        return held ? "" : log;
    }

    std::filesystem::path folder;
};

// ---- what he sees and reaches

TEST_F(PlayerTest, OnlyWhatIsReallyDrawnIsThere) {
    Layer* panel = addArea<Layer>(scene, {0, 0, 400, 200});
    addText(panel, "铜币", {100, 100})->setTag(7);
    auto trouble = [] { return see("\"铜币\"").trouble + " / " + see("#7").trouble; };
    EXPECT_EQ(trouble(), " / ");

    panel->setVisible(false);
    EXPECT_EQ(trouble(), "is not on the screen / is not on the screen");
    panel->setVisible(true);
    panel->setOpacity(60);
    EXPECT_EQ(trouble(), "is transparent / is transparent");
    panel->setOpacity(255);
    panel->setPosition({1200, 0});
    EXPECT_EQ(trouble(), "is cut off / is cut off");
    panel->setPosition({0, 0});

    Layer* mask = addArea(scene, {0, 0, 1280, 720}, 120);
    EXPECT_EQ(trouble(), " / ") << "dimmed, but readable";
    mask->setOpacity(230);
    EXPECT_EQ(trouble(), "is covered by Layer / is covered by Layer");
    mask->setContentSize({115, 720});
    EXPECT_EQ(trouble(), "is covered by Layer / ") << "one letter is missing, but the label still shows";
    EXPECT_NE(play("gone \"铜币\""), "") << "the other letter is still there";
    mask->setZ(-1);
    EXPECT_EQ(trouble(), " / ");
}

TEST_F(PlayerTest, WhatDrawsNothingIsNotThere) {
    auto* shop = make<ShopPanel>();
    scene->addChild(shop);
    EXPECT_EQ(see("ShopPanel").trouble, "shows nothing");
    EXPECT_EQ(reach("ShopPanel").trouble, "shows nothing") << "its content is still on the way";
    Layer* corner = addArea(shop, {4, 4, 60, 30});
    addText(corner, "铜币", {5, 5});
    auto trouble = [] { return see("ShopPanel").trouble + " / " + see("\"铜币\"").trouble; };
    EXPECT_EQ(trouble(), " / ");

    for (void (*squeeze)(Node*, float) : {+[](Node* node, float scale) { node->setScale(scale); },
                                          +[](Node* node, float scale) { node->setScaleX(scale); },
                                          +[](Node* node, float scale) { node->setTurn(90 - 90 * scale); }}) {
        squeeze(shop, 0);
        EXPECT_EQ(trouble(), "is too small to see / is too small to see");
        squeeze(shop, 0.1f);
        EXPECT_EQ(trouble(), " / is too small to see");
        squeeze(shop, 1);
        EXPECT_EQ(trouble(), " / ");
    }

    Layer* page = Layer::create(Rgba(0, 0, 0, 255));
    scene->addChild(page, 0, 6);
    EXPECT_TRUE(see("#6"));
    page->setOpacity(0);
    EXPECT_EQ(see("#6").trouble, "shows nothing");
}

TEST_F(PlayerTest, ATextInTheColourOfItsPaperCantBeRead) {
    constexpr char kTrouble[] = "has the colour of what lies behind it";
    PictureFolder pictures;
    pictures.add("paper.png", 300, 300, {240, 230, 200, 255});
    TextLabel* text = addText(scene, "铜币", {20, 20});
    auto trouble = [&](Rgb colour) { return text->setColor(colour), see("\"铜币\"").trouble; };
    EXPECT_EQ(trouble({0, 0, 0}), kTrouble) << "behind the scene all is black";
    EXPECT_EQ(trouble({240, 230, 200}), "");
    Sprite* paper = Sprite::create("paper.png");
    scene->addChild(paper, -1);
    EXPECT_EQ(trouble({240, 230, 200}), kTrouble);
    EXPECT_EQ(trouble({0, 0, 0}), "");
    paper->setColor({0, 128, 0});
    EXPECT_EQ(trouble({0, 110, 0}), kTrouble);
    paper->setColor({76, 150, 29});
    EXPECT_EQ(trouble({228, 228, 228}), "");
    paper->setShader("ShaderGrey");
    EXPECT_EQ(trouble({228, 228, 228}), kTrouble);
    addText(scene, "银两", {20, 60}, {.outline = true})->setColor({0, 110, 0});
    EXPECT_TRUE(see("\"银两\"")) << "its dark edge helps";
}

TEST_F(PlayerTest, APictureHidesAsMuchAsItIsSolid) {
    PictureFolder pictures;
    pictures.add("veil.png", 300, 300, {0, 0, 0, 140});
    pictures.add("wall.png", 300, 300, {0, 0, 0, 240});
    addText(scene, "铜币", {20, 20});
    Sprite* veil = Sprite::create("veil.png");
    scene->addChild(veil);
    EXPECT_TRUE(see("\"铜币\""));
    Sprite* second = Sprite::create("veil.png");
    scene->addChild(second);
    EXPECT_EQ(see("\"铜币\"").trouble, "is covered by Sprite");
    second->setBlend(Blend::additive);
    EXPECT_TRUE(see("\"铜币\""));

    // A sector from 12 o'clock, first to the right of the text, then all around.
    second->init("wall.png");
    second->setBlend(Blend::normal);
    second->removeFromParent();
    ProgressTimer* sector = ProgressTimer::create(second);
    sector->setPosition({40, 30});
    scene->addChild(sector);
    sector->setPercentage(10);
    EXPECT_TRUE(see("\"铜币\""));
    sector->setPercentage(99);
    EXPECT_EQ(see("\"铜币\"").trouble, "is covered by ProgressTimer");
}

TEST_F(PlayerTest, ATextInAListIsReadLineByLine) {
    ScrollView* list = ScrollView::create({300, 60});
    list->setPosition({100, 100});
    scene->addChild(list);
    TextLabel* story = addText(list, "第一行很长\n第二行\n第三行\n第四行\n第五行", {});
    list->setContentSize(story->getContentSize());
    list->setContentOffset(list->getLowestOffset());
    EXPECT_TRUE(see("\"第二行\""));
    EXPECT_EQ(see("\"第五行\"").trouble, "is cut off");
    list->setContentOffset({});
    EXPECT_EQ(see("\"第二行\"").trouble, "is cut off");
    EXPECT_TRUE(see("\"第 五 行\"")) << "blanks don't count";
}

TEST_F(PlayerTest, AFingerHasToMeetTheControl) {
    MenuItem* button = MenuItem::create();
    button->setContentSize({100, 50});
    button->setPosition({200, 200});
    scene->addChild(button, 0, 5);
    EXPECT_EQ(reach("#5").trouble, "shows nothing") << "nobody would look for it there";
    addArea(button, {0, 0, 100, 50});
    TextLabel* caption = addText(scene, "购买", {180, 190});
    EXPECT_EQ(reach("#5").pixel, (Point{200, 520}));
    EXPECT_TRUE(reach("\"购买\"")) << "the button lies below its caption";

    // A mask that can hardly be seen takes the clicks.
    Layer* mask = addArea(scene, {0, 0, 210, 720}, 20, touch::kNodeWord | touch::kClick);
    EXPECT_TRUE(see("#5"));
    EXPECT_EQ(reach("#5").pixel, (Point{220, 520})) << "there it is free";
    EXPECT_EQ(reach("\"购买\"").trouble, "would leave the finger to Layer");
    mask->setContentSize({1280, 720});
    EXPECT_EQ(reach("#5").trouble, "would leave the finger to Layer");
    mask->removeFromParent();

    Node* group = Node::create();  // without a size it cuts its members off
    scene->addChild(group);
    button->removeFromParent();
    group->addChild(button);
    EXPECT_EQ(reach("#5").trouble, "is out of reach for a finger");
    caption->removeFromParent();
    caption->setPosition({});
    button->addChild(caption);
    EXPECT_TRUE(see("\"购买\""));
    EXPECT_EQ(reach("\"购买\"").trouble, "is out of reach for a finger");
}

TEST_F(PlayerTest, AListIsWhereItsWindowIs) {
    ScrollView* list = ScrollView::create({200, 300});
    list->setContentSize({200, 30000});
    scene->addChild(list, 0, 5);
    addArea(list, {0, 0, 200, 30000});
    EXPECT_EQ(see("#5").pixel, (Point{100, 570}));
}

TEST_F(PlayerTest, NamesLeadFromTheOutsideIn) {
    auto* shop = addArea<ShopPanel>(scene, {0, 0, 200, 200});
    auto* other = addArea<Panel>(scene, {300, 0, 200, 200});
    for (Node* panel : {static_cast<Node*>(shop), static_cast<Node*>(other)}) {
        Layer* row = addArea(panel, {0, 0, 200, 60});
        row->setTag(3);
        addText(row, "购买", {10, 10});
        addText(row, "购买力", {80, 10})->setTag(9);
    }
    other->setTag(4);
    struct {
        const char* name;
        float left, right;  // of where it is found; none: it is not there
    } cases[] = {
        {"ShopPanel", 0, 200},       {"Panel", 0, 200},          {"Panel#4", 300, 500},
        {"#4#3", 300, 500},          {"#4#9", 380, 460},         {"\"购买\"", 10, 60},
        {"#4\"购买\"", 310, 360},    {"#4\"购买力\"", 380, 460}, {"\"买力\"", 80, 160},
        {"ShopPanel#4", 0, 0},       {"#4ShopPanel", 0, 0},      {"Pan", 0, 0},
        {"ShopPanel#3\"卖\"", 0, 0},
    };
    for (const auto& c : cases) {
        Screen::Finding found = see(c.name);
        EXPECT_EQ(bool(found), c.right > 0) << c.name << " " << found.trouble;
        if (!found) continue;
        EXPECT_GE(found.pixel.x, c.left) << c.name;
        EXPECT_LE(found.pixel.x, c.right) << c.name;
    }
}

// ---- how he plays

// Notes its clicks and the back key; a click changes its text.
struct Desk : Layer {
    void build() {
        reportKeys(true);
        Menu* menu = Menu::create();
        addChild(menu);
        MenuItem* button = LabelItem::create(TextLabel::create("开始"), {this, &Desk::onClick});
        button->setPosition({640, 360});
        menu->addChild(button);
        field = TextField::create("名字");
        field->setPosition({640, 200});
        addChild(field);
    }
    void onClick(Object* sender) {
        ++clicks;
        static_cast<LabelItem*>(sender)->setString("稍等");
        schedule(&Desk::open, 2, 1);
        field->attach();
    }
    void open(float) { addText("门开了"); }
    void addText(const char* text) {
        TextLabel* label = TextLabel::create(text);
        label->setPosition({640, 500});
        addChild(label, 0, 8);
    }
    void backKeyPressed() override { removeChildByTag(8); }

    TextField* field = nullptr;
    int clicks = 0;
};

TEST_F(PlayerTest, HePlaysAWholeScript) {
    Desk* desk = make<Desk>();
    scene->addChild(desk);
    desk->build();
    EXPECT_EQ(play(R"(
        # He sees what is there.
        expect "名字"
        gone "门开了"           # a comment behind
        tap "开始"
        expect "稍等"
        type "林 小满"
        key delete
        key enter
        wait "门开了" 3
        tap "稍等"
        key back              # closes the keyboard only
        expect Desk#8
        key back
        gone Desk#8
        wait 0.5
    )"),
              "");
    EXPECT_EQ(desk->clicks, 2);
    EXPECT_STREQ(desk->field->getString(), "林 小");
}

// Whoever looks at once still sees what is only on its way.
TEST_F(PlayerTest, WhatMovesIsJudgedOnceItRests) {
    Desk* desk = make<Desk>();
    scene->addChild(desk);
    desk->build();
    desk->addText("门开了");
    Layer* curtain = addArea(scene, {0, 0, 1280, 720});
    struct {
        const char* line;
        void (*begin)(Desk*, Layer*);
        bool holds;
    } cases[] = {
        {"expect \"门开了\"", [](Desk* d, Layer*) { d->setScale(0), d->runAction(ScaleTo::create(0.4f, 1)); },
         true},
        {"expect Desk#8", [](Desk* d, Layer*) { d->setScale(0), d->runAction(ScaleTo::create(0.4f, 1)); },
         true},
        {"expect \"门开了\"",
         [](Desk*, Layer* c) { c->setVisible(true), c->runAction(MoveTo::create(0.4f, {1280, 0})); }, true},
        {"gone \"门开了\"", [](Desk* d, Layer*) { d->runAction(MoveTo::create(0.4f, {1280, 0})); }, true},
        {"tap \"开始\"",
         [](Desk* d, Layer*) { d->setPosition({-500, 0}), d->runAction(MoveTo::create(0.6f, {})); }, true},
        {"expect \"门开了\"", [](Desk* d, Layer*) { d->setScale(0.01f); }, false},
        {"gone \"门开了\"",
         [](Desk* d, Layer*) { d->runAction(RepeatForever::create(RotateBy::create(1, 5))); }, false},
    };
    for (const auto& c : cases) {
        desk->stopAllActions();
        desk->setPosition({});
        desk->setScale(1);
        curtain->setVisible(false);
        c.begin(desk, curtain);
        EXPECT_EQ(play(c.line).empty(), c.holds) << c.line << " in case " << &c - cases;
    }
    EXPECT_EQ(desk->clicks, 1);
}

TEST_F(PlayerTest, WhatCantBeDoneIsNotPassedOver) {
    addText(scene, "铜币", {20, 20});
    struct {
        const char* line;
        const char* trouble;
    } cases[] = {
        {"tap 640,721", "that is beside the screen"},
        {"drag 640,360 -5,360 0.2", "that is beside the screen"},
        {"type \"林\"", "no text field has the focus"},
        {"key enter", "no text field has the focus"},
        {"key delete", "no text field has the focus"},
    };
    for (const auto& c : cases) {
        EXPECT_NE(play(c.line).find(c.trouble), std::string::npos) << c.line;
    }
}

TEST_F(PlayerTest, HeSeesNothingOfASceneThatWasLeft) {
    struct Gate : Scene, TouchDelegate {
        bool began(Touch*) override { return true; }
        void ended(Touch*) override {
            TextLabel* welcome = TextLabel::create("欢迎");
            welcome->setPosition({640, 360});
            addChild(welcome);
            director().runScene(Scene::create());
        }
    };
    Gate* gate = make<Gate>();
    director().runScene(gate);
    input().addDelegate(gate, 0, true);
    EXPECT_NE(play("tap 640,360\nexpect \"欢迎\""), "") << "it was never drawn";
}

TEST_F(PlayerTest, HisFingerMovesAsFastAsHeIsTold) {
    struct Trace : Node, TouchDelegate {
        bool began(Touch* touch) override { return note(touch), true; }
        void moved(Touch* touch) override { note(touch); }
        void ended(Touch* touch) override { note(touch); }
        void note(Touch* touch) {
            points.push_back(touch->getLocation());
            times.push_back(clockMilliseconds());
        }
        std::vector<Point> points;
        std::vector<int64_t> times;
    };
    Trace* trace = make<Trace>();
    scene->addChild(trace);
    input().addDelegate(trace, 0, true);
    EXPECT_EQ(play("drag 200,150 320,100 0.5"), "");
    ASSERT_GT(trace->points.size(), 25u);
    EXPECT_EQ(trace->points.front(), (Point{200, 150}));
    EXPECT_EQ(trace->points.back(), (Point{320, 100}));
    EXPECT_NEAR(trace->points[trace->points.size() / 2].x, 260, 8);
    EXPECT_NEAR(double(trace->times.back() - trace->times.front()), 500, 50);
}

TEST_F(PlayerTest, HeSaysWhatIsOnTheScreenWhenALineDoesNotHold) {
    ASSERT_TRUE(view().open(640, 360, View::Mode::memory));
    auto* shop = addArea<ShopPanel>(scene, {100, 100, 400, 200});
    shop->setTag(12);
    addText(shop, "铜币 120", {20, 20});
    addText(shop, "隐藏", {20, 60})->setVisible(false);
    std::string log = play("expect \"铜币\"\n\ntap \"元宝\" 1\nexpect Panel");
    EXPECT_NE(log.find("test.txt:3: tap \"元宝\" 1\n  is not on the screen"), log.npos) << log;
    EXPECT_NE(log.find("ShopPanel#12\n    \"铜币 120\"\n"), log.npos) << log;
    EXPECT_EQ(log.find("隐藏"), log.npos);
    EXPECT_TRUE(std::filesystem::exists(folder / "test.failed.png"));
}

TEST_F(PlayerTest, TimeRunsOutInTheGamesOwnTime) {
    int64_t before = clockMilliseconds();
    EXPECT_NE(play("wait Panel 30").find("is not on the screen"), std::string::npos);
    EXPECT_NEAR(double(clockMilliseconds() - before), 30000, 200);
}

// Somebody answers the third knock.
struct Door : Layer {
    void build() {
        Menu* menu = Menu::create();
        addChild(menu);
        MenuItem* knocker = LabelItem::create(TextLabel::create("敲门"), {this, &Door::onKnock});
        knocker->setPosition({400, 300});
        menu->addChild(knocker);
    }
    void onKnock(Object*) {
        if (++knocks < 3) return;
        TextLabel* answer = TextLabel::create("谁啊");
        answer->setPosition({200, 200});
        addChild(answer);
    }

    int knocks = 0;
};

TEST_F(PlayerTest, HeTriesAgainUntilSomethingHappens) {
    Door* door = make<Door>();
    scene->addChild(door);
    door->build();
    EXPECT_EQ(play("until \"谁啊\" 60\ntap \"敲门\"\nwait 1\nagain\n"), "");
    EXPECT_EQ(door->knocks, 3);
    EXPECT_NE(play("until \"请进\" 5\nwait 1\nagain\n").find("is not on the screen"), std::string::npos);
    EXPECT_NE(play("until \"请进\" 5\nwait 1\n").find("until without again"), std::string::npos);
    EXPECT_EQ(play("try until \"请进\" 2\nwait 1\nagain\ntry tap \"请进\"\ntap \"敲门\"\n"), "");
    EXPECT_EQ(door->knocks, 4);
}

// Notes which of its buttons are pressed, and may keep something for each.
struct ButtonWall : Layer {
    void build(std::initializer_list<const char*> captions) {
        Menu* menu = Menu::create();
        addChild(menu);
        for (const char* caption : captions) {
            MenuItem* button = LabelItem::create(TextLabel::create(caption), {this, &ButtonWall::onPress});
            button->setPosition({200.0f + 150 * float(menu->getChildCount()), 300});
            menu->addChild(button);
        }
    }
    void onPress(Object* sender) {
        pressed += static_cast<LabelItem*>(sender)->getString();
        for (int i = 0; i < keeps; ++i)
            kept.push_back(Node::create());
    }

    std::string pressed;
    int keeps = 0;
    std::vector<Held<Node>> kept;
};

TEST_F(PlayerTest, WhoRoamsTriesEverythingButTheWayOut) {
    auto roam = [&](const char* line) {
        scene->removeAllChildren();
        ButtonWall* wall = make<ButtonWall>();
        scene->addChild(wall);
        wall->build({"1", "退出游戏", "2", "3"});
        EXPECT_EQ(play(line), "");
        return wall->pressed;
    };
    const std::string pressed = roam("roam 60 7");
    for (const char* button : {"1", "2", "3"})
        EXPECT_NE(pressed.find(button), pressed.npos) << pressed;
    EXPECT_EQ(pressed.find("退"), pressed.npos) << pressed;
    EXPECT_EQ(roam("roam 60 7"), pressed) << "the seed tells all";
    EXPECT_NE(roam("roam 60 8"), pressed);
}

TEST_F(PlayerTest, WhoRoamsNoticesThatTheGameSwells) {
    ButtonWall* wall = make<ButtonWall>();
    scene->addChild(wall);
    wall->build({"1"});
    wall->keeps = 1000;
    EXPECT_NE(play("roam 600 7").find("more and more objects"), std::string::npos);
}

TEST_F(PlayerTest, AScriptWithMistakesIsNotPlayed) {
    struct {
        const char* line;
        const char* message;
    } cases[] = {
        {"jump 3", "unknown word"},
        {"wait", "wait [THING] SECONDS"},
        {"wait Panel", "wait [THING] SECONDS"},
        {"tap", "tap THING|X,Y [SECONDS]"},
        {"tap 12,", "tap THING|X,Y [SECONDS]"},
        {"tap \"open", "tap THING|X,Y [SECONDS]"},
        {"expect 12,13", "expect THING [SECONDS]"},
        {"expect Panel 3 4", "expect THING [SECONDS]"},
        {"key escape", "key back|menu|enter|delete|clear"},
        {"drag 1,2 3,4", "drag THING|X,Y THING|X,Y SECONDS"},
        {"hold space", "hold up|down|left|right|a|b|x|y|start"},
        {"roam 60 first", "roam SECONDS [SEED]"},
        {"clock 24:00:00", "clock HH:MM:SS"},
        {"gone Panle#3", "there is no class Panle"},
    };
    for (const auto& c : cases) {
        std::string log = play(std::string("wait 1\n") + c.line);
        EXPECT_NE(log.find(std::string("test.txt:2: ") + c.message), log.npos) << c.line << "\n" << log;
        EXPECT_EQ(log.find("on the screen"), log.npos) << "it was played";
    }
    EXPECT_NE(play("# later"), "") << "it would always hold";
    Player player;
    EXPECT_FALSE(player.open("no such script.txt"));
    EXPECT_FALSE(player.open(folder));
}

}  // namespace
