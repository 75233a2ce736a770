// A job on its own thread, joined or left to run on.
#include "Classes/common/thread.h"

#include <future>

#include "tests/netpkt/net_test.h"

using Tarnhold::Thread;

namespace {

TEST(Thread, TakesItsNextJobOnlyAfterAJoin) {
    std::atomic<int> runs = 0;
    auto job = [&] { ++runs; };
    Thread thread;
    EXPECT_NE(thread.Join(), 0);
    EXPECT_FALSE(thread.Start(nullptr));
    ASSERT_TRUE(thread.Start(job));
    ASSERT_TRUE(eventually([&] { return runs == 1; }));
    EXPECT_FALSE(thread.Start(job));
    EXPECT_EQ(thread.Join(), 0);
    EXPECT_TRUE(thread.Start(job));
    EXPECT_EQ(thread.Join(), 0);
    EXPECT_EQ(runs, 2);
}

TEST(Thread, AJobOutlivesItsThreadObject) {
    std::promise<void> go;
    auto done = std::make_shared<std::atomic<bool>>();
    Thread().Start([done, start = go.get_future().share()] {
        start.wait();
        *done = true;
    });
    go.set_value();
    EXPECT_TRUE(eventually([&] { return *done && done.use_count() == 1; }));
}

}  // namespace
