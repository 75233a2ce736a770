// Owners of counted objects.
#include "foundation/refobject.h"

#include <gtest/gtest.h>

namespace {

int alive = 0;

struct Plain : AuxIUnknown<Plain> {
    Plain() { ++alive; }
    Plain(const Plain& other) : AuxIUnknown(other) { ++alive; }
    ~Plain() override { --alive; }
};

struct Named : AuxIUnknown<Named> {
    static constexpr uint64_t InterfaceId = 77;
};

int count(ZoRErazevo* object) {
    object->AddRef();
    return object->Release();
}

TEST(Ref, TakesOverTheFirstReference) {
    REF<Plain> a(new Plain);
    EXPECT_EQ(count(a.get()), 1);
    REF<Plain> b = a, c = REF<Plain>::share(a.get());
    EXPECT_EQ(count(a.get()), 3);
    b = a;
    a = *&a;
    EXPECT_EQ(count(a.get()), 3);
    REF<ZoRErazevo> base = std::move(b);
    EXPECT_FALSE(b);
    EXPECT_EQ(count(a.get()), 3);
    REF<Plain> copy(new Plain(*a));
    EXPECT_EQ(count(copy.get()), 1);
    EXPECT_EQ(alive, 2);
    a = nullptr;
    c.reset();
    copy = nullptr;
    EXPECT_EQ(alive, 1);
    base.reset();
    EXPECT_EQ(alive, 0);
}

TEST(Ref, AnswersToItsInterface) {
    REF<Named> named(new Named);
    for (uint64_t iid : {uint64_t(0), Named::InterfaceId}) {
        void* out = nullptr;
        EXPECT_EQ(named->QueryInterface(iid, &out), 1);
        EXPECT_EQ(out, named.get());
        EXPECT_EQ(named->Release(), 1);
    }
    REF<Plain> plain(new Plain);
    void* out = &out;
    EXPECT_EQ(named->QueryInterface(1, &out), 0);
    EXPECT_EQ(out, nullptr);
    out = &out;
    EXPECT_EQ(plain->QueryInterface(0, &out), 0);
    EXPECT_EQ(out, nullptr);
}

}  // namespace
