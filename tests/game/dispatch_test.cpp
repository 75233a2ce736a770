// The two connections' own tables, with real handlers at their ends.
#include "Classes/handlers/dispatch.h"
#include "Classes/netpkt/batch.h"
#include "tests/game/game_test.h"
#include "tests/netpkt/net_test.h"

using namespace Tarnhold;

namespace {

using DispatchTest = GameTest;

Bytes ping(uint64_t value) {
    NetPacket_Ping packet;
    packet.value = value;
    return packet.frame();
}

TEST_F(DispatchTest, ABatchReachesItsHandlersPastWhatNobodyKnows) {
    ASSERT_TRUE(connect());
    server.pushBytes(packBatch(join({ping(1), frameOf(500), frameOf(430), frameOf(10), packBatch(ping(2))})));
    EXPECT_TRUE(runUntil([] { return app().lastPingReply == 2; }));
}

TEST_F(DispatchTest, EachConnectionKnowsOnlyItsOwnMessages) {
    NetPacket_ListGameServer message;
    message.servers = server.world().servers;
    Bytes list = message.frame();

    for (Bytes frame : {ping(1), packBatch(list)}) {
        dispatchServerListMessage(&app().svrlistClient, frame.data(), int(frame.size()));
    }
    dispatchGameMessage(&app().gameClient, list.data(), int(list.size()));
    EXPECT_EQ(app().lastPingReply, 0u);
    EXPECT_TRUE(app().serverList.empty());

    dispatchServerListMessage(&app().svrlistClient, list.data(), int(list.size()));
    EXPECT_EQ(app().serverList.size(), 1u);
}

}  // namespace
