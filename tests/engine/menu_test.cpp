// Buttons and menus, on both touch routes.
#include "engine/menu.h"

#include "engine/application.h"
#include "tests/engine/engine_test.h"
#include "tests/engine/gestures.h"
#include "tests/engine/picture_files.h"

using namespace engine;

namespace {

// Notes sounds instead of playing them: each call appends the file name and ";" or " looped;", so
// one string shows which sounds came, how often and in what order.
struct SoundLog : Application {
    std::string played;
    bool onLaunch() override { return true; }
    int PlaySound(const XString& file, bool loop) override {
        played += file.c_str() + std::string(loop ? " looped;" : ";");
        return 1;
    }
};

class MenuTest : public EngineTest {
protected:
    struct Clicks : Node {
        int count = 0;
        Object* sender = nullptr;
        void onClick(Object* item) {
            ++count;
            sender = item;
        }
    };

    // The items cover x from 50 to 150 and from 250 to 350, with y from 50 to 150. The tests rely
    // on these numbers: a finger at 200 lies in the gap between them.
    MenuTest() {
        clicks = make<Clicks>();
        scene->addChild(clicks);
        menu = Menu::create();
        scene->addChild(menu);
        left = addItem(100);
        right = addItem(300);
    }
    // 100 x 100 points around (x, 100).
    MenuItem* addItem(float x) {
        MenuItem* item = MenuItem::create({clicks, &Clicks::onClick});
        item->setContentSize({100, 100});
        item->setPosition({x, 100});
        menu->addChild(item);
        return item;
    }

    // Plain pointers, since the scene holds the nodes through the tree. An item taken out of it
    // has to be used or added again before the frame ends.
    Clicks* clicks;
    Menu* menu;
    MenuItem *left, *right;
};

}  // namespace

// The selection follows a finger that slides from item to item, and the click belongs to the item
// under the finger at release, not to the one first pressed.
TEST_F(MenuTest, AnItemIsSelectedUnderTheFingerAndClickedOnRelease) {
    fingerDown(100, 100);
    frame();
    EXPECT_TRUE(left->isSelected());
    fingerMove(200, 100);
    frame();
    EXPECT_FALSE(left->isSelected());
    fingerMove(300, 100);
    frame();
    EXPECT_TRUE(right->isSelected());
    EXPECT_EQ(clicks->count, 0);
    fingerUp(300, 100);
    frame();
    EXPECT_EQ(clicks->sender, right);
    EXPECT_FALSE(right->isSelected());

    fingerDown(100, 100);
    frame();
    // Losing the fingers ends the press without a click, so the count below is still the 1 from
    // the first half.
    input().fingersLost();
    frame();
    EXPECT_FALSE(left->isSelected());
    EXPECT_EQ(clicks->count, 1);
}

// Each finger id keeps its own item, so both are selected at once and two releases within one
// frame give two clicks.
TEST_F(MenuTest, TwoFingersPressTwoItems) {
    fingerDown(100, 100, 1);
    fingerDown(300, 100, 2);
    frame();
    EXPECT_TRUE(left->isSelected() && right->isSelected());
    fingerUp(100, 100, 1);
    fingerUp(300, 100, 2);
    frame();
    EXPECT_EQ(clicks->count, 2);
}

// Taps once with the initial input, once with gestures installed and once with the dispatcher
// taken away. Each tap must add exactly one: a count of 3 after the second would mean that both
// routes had fired.
TEST_F(MenuTest, EachButtonFiresOnceWhateverTheRoute) {
    tap(100, 100);
    EXPECT_EQ(clicks->count, 1);
    Gestures::install();
    tap(100, 100);
    EXPECT_EQ(clicks->count, 2);
    input().setDispatcher(nullptr);
    tap(100, 100);
    EXPECT_EQ(clicks->count, 3);
}

TEST_F(MenuTest, ADialogThatAcceptsClicksCoversTheMenuOnBothRoutes) {
    Layer* dialog = Layer::create();
    dialog->setTouchFlags(0x60100e01);
    scene->addChild(dialog);
    tap(100, 100);
    Gestures::install();
    tap(100, 100);
    EXPECT_EQ(clicks->count, 0);
    // Hiding the dialog is enough to uncover the menu; it stays in the scene with its flags.
    dialog->setVisible(false);
    tap(100, 100);
    EXPECT_EQ(clicks->count, 1);
}

TEST_F(MenuTest, AMenuClaimsOnlyEnabledItemsOfItsOwn) {
    struct Behind : Node, TouchDelegate {
        int taps = 0;
        // The new count doubles as the answer. It is at least 1, hence true, so this delegate
        // claims every touch that gets as far as it.
        bool began(Touch*) override { return ++taps; }
    };
    Behind* behind = make<Behind>();
    scene->addChild(behind);
    // With 10 it is asked after the menu, so its count tells which touches the menu let pass.
    input().addDelegate(behind, 10, true);
    tap(100, 100);
    EXPECT_EQ(behind->taps, 0);
    tap(200, 100);
    EXPECT_EQ(behind->taps, 1) << "beside the items";
    left->setEnabled(false);
    tap(100, 100);
    EXPECT_EQ(behind->taps, 2) << "disabled";
    // The item keeps its place, size and callback but loses its menu, and without one it gets no
    // touches: the tap reaches the node behind.
    right->removeFromParent();
    scene->addChild(right);
    tap(300, 100);
    EXPECT_EQ(behind->taps, 3) << "outside a menu";
    EXPECT_EQ(clicks->count, 1);
}

// The way of message boxes, which stand before all menus.
TEST_F(MenuTest, TouchesMayBeHandedOnFromOutside) {
    struct Box : Layer, TouchDelegate {
        Menu* menu;
        // The comma drops the menu's own answer and claims the touch in any case, so that the
        // later moved and ended calls come here and can be handed on too.
        bool began(Touch* touch) override { return menu->began(touch), true; }
        void moved(Touch* touch) override { menu->moved(touch); }
        void ended(Touch* touch) override { menu->ended(touch); }
    };
    Box* box = make<Box>();
    box->menu = menu;
    scene->addChild(box);
    // Being asked at -129, the box gets the touch before the menu does. The count of 1 shows that
    // the menu does not hear the same touch a second time by itself.
    input().addDelegate(box, -129, true);
    tap(100, 100);
    EXPECT_EQ(clicks->count, 1);
}

TEST_F(MenuTest, ADisabledItemIsSilent) {
    SoundLog application;
    left->setClickSound("click.ogg");
    left->activate();
    EXPECT_EQ(application.played, "click.ogg;");
    left->selected();
    left->setEnabled(false);
    EXPECT_FALSE(left->isSelected()) << "or it would look pressed once it is enabled again";
    left->activate();
    // Calls the handler directly, with press and click in one event, so the item itself has to
    // refuse; no search for the item under the finger protects it here.
    left->qmOnNativeTouchEvent({}, touch::kPress | touch::kClick, nullptr);
    EXPECT_FALSE(left->isSelected());
    EXPECT_EQ(clicks->count, 1);
    EXPECT_EQ(application.played, "click.ogg;");
}

// A dialog that closes, removes and releases itself in its own button, and then goes on using its members.
TEST_F(MenuTest, ADialogMayDropItselfInItsOwnButton) {
    struct Dialog : Layer {
        Held<Dialog>* owner;
        int* closed;
        // Turning the sign records the order. One close and then the destructor give 0, 1, -1; a
        // dialog destroyed before the increment would end at 1, and one closed twice at -2.
        ~Dialog() override { *closed = -*closed; }
        void close(Object* sender) {
            // This and the next line give up the tree's hold and the test's. From here on the
            // dialog lives only because something else keeps it until the frame is over.
            removeFromParent();
            *owner = nullptr;
            // Replaces the very callback that is running, which must not pull the target away from
            // under this method.
            static_cast<MenuItem*>(sender)->setClick({});
            ++*closed;
            setTag(7);
        }
    };
    int closed = 0;
    for (bool native : {false, true}) {
        if (native) Gestures::install();
        Held<Dialog> dialog = make<Dialog>();
        dialog->owner = &dialog;
        dialog->closed = &closed;
        scene->addChild(dialog);
        Menu* buttons = Menu::create();
        dialog->addChild(buttons);
        MenuItem* button = MenuItem::create({dialog.get(), &Dialog::close});
        button->setContentSize({50, 50});
        button->setPosition({500, 500});
        buttons->addChild(button);
        tap(500, 500);
        EXPECT_EQ(closed, -1) << "called once, and gone after the frame";
        closed = 0;
    }
}

TEST_F(MenuTest, ItemsAlignAroundTheMiddle) {
    menu->setContentSize({400, 200});
    right->setScale(2);
    right->setAnchorPoint({0, 1});
    // Works on scaled boxes, whatever the anchors: 100 + 10 + 200 = 310 points around the middle
    // at 200 start at 45, and the second item follows at 155.
    menu->alignInRow(10);
    EXPECT_EQ(left->getBoundingBox(), Rect(45, 50, 100, 100));
    EXPECT_EQ(right->getBoundingBox(), Rect(155, 0, 200, 200));
    // The first item comes on top. Heights of 100 and 200 with the default gap of 5 make 305, so
    // the column reaches from -52.5 to 252.5 around 100.
    menu->alignInColumn();
    EXPECT_EQ(left->getBoundingBox(), Rect(150, 152.5f, 100, 100));
    EXPECT_EQ(right->getBoundingBox(), Rect(100, -52.5f, 200, 200));
}

TEST_F(MenuTest, ALabelItemTakesTheSizeOfItsText) {
    TextLabel* label = TextLabel::create("买");
    Size one = label->getContentSize();
    LabelItem* item = LabelItem::create(label);
    EXPECT_EQ(item->getContentSize(), one);
    item->setContentSize({100, 100});
    EXPECT_EQ(label->getContentSize(), one);
    // A new text measures the label again and gives its size to the item, which overrides the 100
    // x 100 set above.
    item->setString("买两个");
    EXPECT_EQ(label->getString(), "买两个");
    EXPECT_GT(label->getContentSize().width, one.width);
    EXPECT_EQ(item->getContentSize(), label->getContentSize());
    item->setColor({1, 2, 3});
    item->setOpacity(4);
    EXPECT_EQ(label->getColor(), (Rgb{1, 2, 3}));
    EXPECT_EQ(label->getOpacity(), 4);

    EXPECT_EQ(LabelItem::create(nullptr), nullptr);
    EXPECT_EQ(LabelItem::create(label), nullptr) << "it has an item already";
}

TEST_F(MenuTest, AnImageItemShowsThePictureOfItsState) {
    PictureFolder folder;
    folder.add("normal.png", 40, 20);
    folder.add("pressed.png", 60, 30);
    ImageItem* item = ImageItem::create("normal.png", "pressed.png", "missing.png");
    item->setPosition({500, 500});
    scene->addChild(item);
    item->setContentSize({100, 100});
    EXPECT_EQ(item->getDisabledPicture(), nullptr);

    // The item's lower left corner is at 500 - 50 = 450. The picture starts there in its own size
    // and is not stretched to the item's 100 points.
    auto expectShown = [&](Sprite* picture) {
        frame();
        ASSERT_EQ(drawn().size(), 1u);
        EXPECT_EQ(drawn()[0].texture, picture->getTexture());
        EXPECT_EQ(drawn()[0].bounds(), Rect({450, 450}, picture->getContentSize()));
        EXPECT_EQ(drawn()[0].corners[0].colour, Rgba(item->getColor(), item->getOpacity()));
    };
    expectShown(item->getNormalPicture());
    item->setColor({10, 20, 30});
    item->setOpacity(40);
    item->selected();
    expectShown(item->getSelectedPicture());
    // The item is still selected here, yet with no disabled picture it falls back to the normal
    // one, not to the pressed one.
    item->setEnabled(false);
    expectShown(item->getNormalPicture());
    EXPECT_EQ(ImageItem::create("normal.png", "", "")->getContentSize(), (Size{40, 20}));
}
