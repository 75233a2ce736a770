// Notifications by name, and what a desktop answers in place of a phone.
#include <gtest/gtest.h>

#include "engine/node.h"
#include "engine/platform.h"

using namespace engine;

namespace {

class Listener : public Object {
public:
    // Counts first, then removes, then adds, all while the centre may still be going through its
    // observers.
    void hear() {
        ++heard;
        if (victim) notifications().remove("ring", victim);
        if (newcomer) notifications().add("ring", Callback<>(newcomer.get(), &Listener::hear));
    }
    // Makes destruction itself change the list of observers, even when the centre has just caused
    // it by dropping its last reference.
    ~Listener() override { notifications().remove("ring", partner); }

    int heard = 0;
    Object* victim = nullptr;
    Object* partner = nullptr;
    Held<Listener> newcomer;
};

class NodeListener : public Node {
public:
    void hear() { ++heard; }
    int heard = 0;
};

struct NotificationsTest : testing::Test {
    ~NotificationsTest() override {
        // The centre keeps plain observers alive, so it has to let go of them before the living
        // objects are counted.
        notifications().end();
        EXPECT_EQ(Object::countLiving(), objectsBefore);
    }
    static Held<Listener> listener() {
        Held<Listener> made = makeHeld<Listener>();
        return made;
    }
    static void listen(Listener* listener, const char* name = "ring") {
        notifications().add(name, Callback<>(listener, &Listener::hear));
    }

    int objectsBefore = Object::countLiving();
};

TEST_F(NotificationsTest, ObserversComeAndGoDuringAPost) {
    Held<Listener> first = listener(), second = listener(), third = listener(), deaf = listener();
    listen(first);
    listen(second);
    listen(third);
    listen(deaf, "other");
    first->victim = second;
    third->victim = third;
    third->newcomer = listener();
    // The first removes the second before its turn. The third removes itself and adds a newcomer,
    // which has to wait: a post reaches those who were there when it began, unless they have been
    // removed since.
    notifications().post("ring");
    EXPECT_EQ(first->heard, 1);
    EXPECT_EQ(second->heard, 0) << "removed before its turn";
    EXPECT_EQ(third->heard, 1);
    EXPECT_EQ(third->newcomer->heard, 0) << "came after the post began";
    notifications().post("ring");
    EXPECT_EQ(first->heard, 2);
    EXPECT_EQ(third->heard, 1) << "removed itself";
    EXPECT_EQ(third->newcomer->heard, 1);
    EXPECT_EQ(deaf->heard, 0);
}

// The centre holds plain objects, so removing one can destroy it, and its destructor removes the next.
TEST_F(NotificationsTest, DestructorsMayRemoveObservers) {
    Held<Listener> first = listener(), second = listener(), third = listener();
    listen(first);
    listen(second);
    listen(third);
    first->victim = second;
    second->partner = third;
    Listener* last = third;
    // Now the centre alone holds the second and the third. Removing the second destroys it, its
    // destructor removes and destroys the third, and just the first is left, hence the + 1 below.
    second = nullptr;
    third = nullptr;
    EXPECT_EQ(last->heard, 0);
    notifications().post("ring");
    EXPECT_EQ(Object::countLiving(), objectsBefore + 1);
}

TEST_F(NotificationsTest, NodesAreNotKeptAlive) {
    auto* node = new NodeListener;
    notifications().add("ring", Callback<>(node, &NodeListener::hear));
    notifications().post("ring");
    EXPECT_EQ(node->heard, 1);
    node->release();
    // There is nothing to check after this: the post must simply skip the dead node and not call
    // into it.
    notifications().post("ring");
}

TEST(Device, SettingsAnswerForThePhone) {
    // The battery state is kept above the low eight bits, so the shift brings it down; 5 is the
    // answer when nothing is set.
    EXPECT_EQ(getBatteryState() >> 8, 5);
    EXPECT_EQ(getNetState(), 1);
    setenv("QUARRYMOOR_BATTERY", "2", 1);
    setenv("QUARRYMOOR_NET", "0", 1);
    EXPECT_EQ(getBatteryState() >> 8, 2);
    EXPECT_EQ(getNetState(), 0);
    // The environment belongs to the whole process, so the settings are taken back before other
    // tests run.
    unsetenv("QUARRYMOOR_BATTERY");
    unsetenv("QUARRYMOOR_NET");
    EXPECT_EQ(getDeviceDescript().Find("Linux "), 0);
    EXPECT_EQ(getClipboardText(), "");
}

}  // namespace
