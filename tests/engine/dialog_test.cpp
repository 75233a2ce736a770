// The life of one dialog, from the timer that builds it to the button that drops it. Every dialog lives by
// this.
#include "engine/actions.h"
#include "engine/menu.h"
#include "engine/scroll_view.h"
#include "engine/text_field.h"
#include "tests/engine/engine_test.h"
#include "tests/engine/gestures.h"
#include "tests/engine/picture_files.h"

using namespace engine;

namespace {

// Counts its draw calls, so a count of 0 shows that the panel was hidden or not yet built.
struct Panel : Layer {
    int drawings = 0;
    void draw() override { ++drawings; }
};

// Notes each text that is set and still hands it to the base, so the field works as usual while
// the test watches it.
struct NameField : TextField {
    std::string lastSet = "nothing";
    void setString(const XString& text) override {
        lastSet = text.c_str();
        TextField::setString(text);
    }
};

// Counts what reaches it, and drops itself in its own button.
struct Dialog : Layer {
    // Raised by the constructor and lowered by the destructor, so 0 after the closing tap proves
    // that the dialog was really freed.
    static inline int living = 0;

    Dialog() { ++living; }
    ~Dialog() override { --living; }

    void build(float) {
        panel = make<Panel>();
        panel->addChild(list = ScrollView::create({200, 200}));
        list->setPosition({0, 100});
        for (int i = 0; i < 20; ++i) {
            MenuItem* row = MenuItem::create({this, &Dialog::onRow});
            row->setContentSize({200, 50});
            // Row 0 lies at 25 and row 19 at 975, so twenty rows centred on these points fill the
            // content height of 1000.
            row->setPosition({100, 25 + 50.0f * float(i)});
            list->addChild(row);
        }
        list->setContentSize({200, 1000});

        Menu* menu = Menu::create();
        panel->addChild(menu, -1);
        button = ImageItem::create("button.png", "", "", {this, &Dialog::onClose});
        button->setPosition({500, 300});
        menu->addChild(button);
        field = make<NameField>("your name", TextStyle());
        panel->addChild(field);

        panel->runAction(Sequence::create(Hide::create(), Delay::create(0.2f), Show::create(),
                                          Ease::backOut(ScaleTo::create(0.1f, 1))));
        addChild(panel);
        reportKeys(true);
    }
    void onRow(Object*) { ++rowClicks; }
    // The lines after the owner is cleared still use members, so the engine has to keep the dialog
    // alive until this callback returns.
    void onClose(Object* sender) {
        EXPECT_EQ(sender, button);
        removeFromParent();
        *owner = nullptr;
        ++closed;
        panel->setVisible(false);
        schedule(&Dialog::build);  // too late: it is never called again
    }
    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override {
        if (event & touch::kBackKey) ++keyEvents;
        return Layer::qmOnNativeTouchEvent(point, event, touch);
    }
    void backKeyPressed() override { ++keyPresses; }

    // Points at the test's own handle, which lets the button clear it from inside; it must be set
    // before the button is tapped.
    Held<Dialog>* owner = nullptr;
    Panel* panel = nullptr;
    ScrollView* list = nullptr;
    ImageItem* button = nullptr;
    NameField* field = nullptr;
    int rowClicks = 0, closed = 0, keyEvents = 0, keyPresses = 0;
};

struct DialogTest : EngineTest {
    DialogTest() { folder.add("button.png", 100, 50); }
    PictureFolder folder;
};

}  // namespace

TEST_F(DialogTest, LivesFromItsTimerToItsButton) {
    Gestures::install();
    Layer* below = Layer::create();
    below->reportKeys(true);
    scene->addChild(below);
    Held<Dialog> dialog = make<Dialog>();
    dialog->owner = &dialog;
    scene->addChild(dialog);

    dialog->schedule(&Dialog::build, 0.1f, 1);
    frame(0.1f, 2);
    ASSERT_TRUE(dialog->panel);
    EXPECT_EQ(dialog->panel->drawings, 0);
    // Three frames make 0.15 s, less than the delay of 0.2 s; the four after them bring it to 0.35
    // s.
    frame(0.05f, 3);
    EXPECT_EQ(dialog->panel->drawings, 0) << "hidden for 0.2 s";
    frame(0.05f, 4);
    EXPECT_GT(dialog->panel->drawings, 0);

    // The rows follow the finger, glide on and stop at the limit; none is clicked.
    dialog->list->setContentOffset({0, -250});
    fingerDown(100, 150);
    frame();
    // Ten moves lead from 150 to 250, and the content follows by the same 100: -250 becomes -150.
    for (float y = 160; y <= 250; y += 10) {
        fingerMove(100, y);
        frame();
    }
    EXPECT_EQ(dialog->list->getContentOffset().y, -150);
    fingerUp(100, 250);
    frame(1 / 60.0f, 60);
    EXPECT_EQ(dialog->list->getContentOffset().y, 0);
    EXPECT_EQ(dialog->rowClicks, 0);
    tap(100, 150);
    EXPECT_EQ(dialog->rowClicks, 1);

    // Escape closes the keyboard first and is a key only afterwards.
    ASSERT_TRUE(dialog->field->attach());
    type("铜币");
    // Takes away a whole character, not one byte: the first of the two, three bytes long in UTF-8,
    // stays intact.
    input().backspace();
    backKey();
    EXPECT_FALSE(dialog->field->isAttached());
    EXPECT_EQ(dialog->field->lastSet, "铜");
    EXPECT_EQ(dialog->keyEvents, 0);
    backKey();
    EXPECT_EQ(dialog->keyEvents, 1);
    // Without a dispatcher the key no longer arrives as a touch event, so keyEvents stays at 1. Of
    // the three presses, one in all ends in backKeyPressed.
    input().setDispatcher(nullptr);
    backKey();
    EXPECT_EQ(dialog->keyEvents, 1);
    EXPECT_EQ(dialog->keyPresses, 1);

    // The dispatcher was taken away above; without a new one the tap would not reach the button.
    Gestures::install();
    tap(500, 300);
    EXPECT_EQ(Dialog::living, 0);
    // Runs past the 0.1 s of the first timer, so anything still scheduled for the freed dialog
    // would show up here.
    frame(0.1f, 3);
}
