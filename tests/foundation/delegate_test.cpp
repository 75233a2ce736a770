// Delegates, events whose handlers change them, and calls put off.
#include "foundation/delegate.h"

#include <gtest/gtest.h>

#include <optional>

using namespace Tovic;

namespace {

struct Base {
    virtual ~Base() = default;
    virtual int name() { return 1; }
    int add(int a, const char* text) { return sum += a + int(strlen(text)); }
    int sum = 0;
};
struct Derived : Base {
    int name() override { return 2; }
};

int one() {
    return 1;
}
int two() {
    return 2;
}

using Number = Delegate<int()>;

TEST(Delegate, CallsAndComparesWhatItCalls) {
    Derived a, b;
    Base& sameAsA = a;
    EXPECT_EQ(Number(&a, &Base::name)(), 2);
    EXPECT_EQ(Number(one)(), 1);

    auto closure = [](int a, int b) { return Number([a, b] { return a + b; }); };
    auto withGap = [](char a, int b) { return Number([a, b] { return a + b; }); };
    struct ByText {
        XString text;
        int operator()() const { return text.GetLength(); }
        bool operator==(const ByText&) const = default;
    };
    auto nothing = [] { return 0; };
    auto mutableEmpty = [](auto...) mutable { return 0; };

    const std::vector<std::pair<Number, Number>> equal = {
        {Number(), nullptr},
        {one, one},
        {{&a, &Base::name}, {&sameAsA, &Base::name}},
        {closure(1, 2), closure(1, 2)},
        {ByText{"text"}, ByText{"text"}},
        {nothing, nothing},
        {mutableEmpty, mutableEmpty},
    };
    for (size_t i = 0; i < equal.size(); ++i) {
        EXPECT_EQ(equal[i].first, equal[i].second) << i;
        for (size_t k = 0; k < i; ++k)
            EXPECT_NE(equal[i].first, equal[k].first) << i << k;
    }
    EXPECT_NE(Number(one), Number(two));
    EXPECT_NE(Number(&a, &Base::name), Number(&b, &Base::name));
    EXPECT_NE(closure(1, 2), closure(1, 3));
    EXPECT_NE(closure(1, 2), closure(2, 2));
    EXPECT_NE(Number(ByText{"text"}), Number(ByText{"other"}));
    const Number gap = withGap(1, 2), copy = gap;
    EXPECT_EQ(gap, copy);
    EXPECT_NE(gap, withGap(1, 2)) << "nobody knows what is in between";
}

TEST(Delegate, MayBeReplacedByItsOwnCallback) {
    Delegate<void()> callback;
    std::string result;
    callback = [&callback, &result, text = std::string("captured, and longer than a small text")] {
        callback = nullptr;
        result = text;
    };
    callback();
    EXPECT_FALSE(callback);
    EXPECT_EQ(result, "captured, and longer than a small text");
}

struct Event : testing::Test {
    MultDelegate<void(int)> event;
    std::string calls;

    auto note(intptr_t name) {
        return [this, name](int) { calls += char(name); };
    }
    std::string fire() {
        calls.clear();
        event(0);
        return calls;
    }
};

TEST_F(Event, KeepsEqualHandlersOnceAndInOrder) {
    EXPECT_EQ(fire(), "");
    for (char name : {'a', 'b', 'a', 'c'})
        event += note(name);
    event += nullptr;
    EXPECT_EQ(fire(), "abc");
    event -= note('b');
    event -= note('x');
    EXPECT_EQ(fire(), "ac");
    MultDelegate<void(int)> other;
    other += note('z');
    event.swap(other);
    EXPECT_EQ(fire(), "z");
    event.clear();
    EXPECT_EQ(fire(), "");
}

// What a handler changes counts from the next call on, for nested calls too.
TEST_F(Event, HandlersMayChangeTheEvent) {
    const struct {
        std::function<void()> change;
        const char *during, *next;
    } cases[] = {
        {[&] { event -= note('b'); }, "ab", "a"},
        {[&] { event += note('c'); }, "ab", "abc"},
        {[&] { event.clear(); }, "ab", ""},
        {[&] {
             event += note('c');
             event -= note('b');
             event += note('d');
         },
         "ab", "acd"},
        {[&] {
             event.clear();
             event += note('n');
             event(0);  // the list of the outer call: a, the changing handler again, b
         },
         "aabb", "n"},
    };
    for (const auto& c : cases) {
        event.clear();
        bool changed = false;
        event += note('a');
        Delegate<void(int)> change = [&](int) {
            if (!std::exchange(changed, true)) c.change();
        };
        event += change;
        event += note('b');
        EXPECT_EQ(fire(), c.during);
        EXPECT_EQ(fire(), c.next);
    }
}

TEST_F(Event, HandlersMayDestroyTheEvent) {
    auto dying = std::make_optional<MultDelegate<void(int)>>();
    *dying += [&](int) { dying.reset(); };
    *dying += note('b');
    (*dying)(0);
    EXPECT_FALSE(dying);
    EXPECT_EQ(calls, "b");
}

TEST_F(Event, ASubscriptionEndsWithItsOwner) {
    Subscription a = event.subscribe(note('a')), b = event.subscribe(note('b'));
    event += note('c');
    EXPECT_EQ(fire(), "abc");
    a = event.subscribe(note('a'));  // a dialog that is shown again
    EXPECT_EQ(fire(), "abc");
    a = nullptr;
    EXPECT_EQ(fire(), "bc");

    event.clear();
    b = nullptr;
    event += [&](int) { b = nullptr; };
    b = event.subscribe(note('b'));
    EXPECT_EQ(fire(), "");  // its owner is gone, so it must not be called any more
    EXPECT_EQ(fire(), "");

    {
        MultDelegate<void(int)> shortLived;
        b = shortLived.subscribe(note('b'));
    }
    b = nullptr;
}

// A dialog that lives in its own handler: the event changes again while it lets the handler go.
TEST_F(Event, AHandlerMayTakeOthersWithIt) {
    struct Dialog {
        Subscription own;
    };
    auto dialog = std::make_shared<Dialog>();
    Subscription outer = event.subscribe([dialog](int) {});
    dialog->own =
        event.subscribe([&, text = std::string("longer than a small text")](int) { calls += text; });
    for (char name : {'a', 'b', 'c'})
        event += note(name);
    dialog = nullptr;
    outer = nullptr;
    EXPECT_EQ(fire(), "abc");
}

TEST(AsynchDelegate, KeepsItsArguments) {
    Base object;
    std::string text = "four";
    AsynchDelegate later(&object, &Base::add, 10, text.c_str());
    text = "other text";
    AsynchInvoke& call = later;
    call.Invoke();
    EXPECT_EQ(object.sum, 14);
    EXPECT_EQ(later.RetInvoke(), 28);
    AsynchDelegate<int(int)>(nullptr, 1).Invoke();
}

}  // namespace
