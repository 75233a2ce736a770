// Shared models, and classes made by number.
#include <gtest/gtest.h>

#include "foundation/factory.h"
#include "foundation/shared_ptr.h"

namespace {

struct Model {
    explicit Model(int value = 0) : value(value) {}
    virtual ~Model() = default;
    int value;
};

struct Farewell : Model {
    ~Farewell() override;
};
struct {
    stl::shared_ptr<Farewell> object;
    stl::weak_ptr<Farewell> weak;
    bool empty = false;
} owner;
Farewell::~Farewell() {
    stl::shared_ptr<Farewell> copy = owner.object;
    stl::shared_ptr<Model> base = owner.object;
    owner.empty = !copy && !base && !owner.weak.lock();
}

TEST(SharedPtr, SharesAndLetsGo) {
    auto a = stl::shared_ptr<Model>::make(5);
    stl::weak_ptr<Model> weak = a;
    stl::shared_ptr<Model> b = a, adopted(new Farewell);
    a = nullptr;
    EXPECT_EQ(b->value, 5);
    EXPECT_EQ(weak.lock(), b);
    EXPECT_NE(b, adopted);
    b = *&b;
    b.reset();
    EXPECT_FALSE(weak.lock());
}

TEST(SharedPtr, NobodyRevivesADyingObject) {
    auto* storage = new stl::shared_ptr<Farewell>(stl::shared_ptr<Farewell>::make());
    owner.object = *storage;
    owner.weak = *storage;
    delete storage;
    std::destroy_at(&owner.object);  // as when the owner's own destructor runs
    EXPECT_TRUE(owner.empty);
    std::construct_at(&owner.object);
}

struct Effector : AuxIUnknown<Effector> {
    virtual int id() const { return 0; }
};
template <int N>
struct Numbered : Effector {
    int id() const override { return N; }
};

TEST(Factory, MakesTheFirstClassOfANumber) {
    auto& factory = TovicFactoryT<uint64_t, Effector>::GetInstance();
    factory.Register<Numbered<1>>(0xF000000000000001, "one");
    factory.Register<Numbered<2>>(0xF000000000000001, "two");
    factory.Register<Numbered<3>>(3, "three");
    REF<Effector> made = factory.Create(0xF000000000000001);
    ASSERT_TRUE(made);
    EXPECT_EQ(made->id(), 1);
    EXPECT_EQ(made->AddRef(), 2);
    made->Release();
    EXPECT_FALSE(factory.Create(1));
    ASSERT_EQ(factory.displayNames().size(), 2u);
    EXPECT_EQ(factory.displayNames()[0].second, "one");
    EXPECT_EQ(factory.displayNames()[1].first, 3u);
}

}  // namespace
