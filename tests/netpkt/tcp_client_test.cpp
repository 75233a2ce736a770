// A connection against a peer that the test plays by hand, byte by byte.
#include "Classes/netpkt/tcp_client.h"

#include <linux/sockios.h>
#include <sys/ioctl.h>

#include <algorithm>
#include <filesystem>

#include "tests/foundation/loopback.h"
#include "tests/netpkt/net_test.h"

using Tarnhold::TcpClient;
using State = TcpClient::State;
using namespace std::chrono_literals;

namespace {

// Plays the far end of a TcpClient over loopback with plain socket calls. The client's delegates
// append to events and frames, which the tests compare as a record of what happened in which
// order. Its connecting and receiving are driven by Update(), so the helpers call that until a
// condition holds. A test normally begins with connect(), which also accepts the connection and so
// gives peer its socket.
class TcpClientTest : public testing::Test {
protected:
    TcpClientTest() {
        client.connectDelegate = [this](TcpClient*, void*, int up) { events += up ? "up " : "failed "; };
        client.closeDelegate = [this](TcpClient*, void*, int wasUp) { events += wasUp ? "lost " : "over "; };
        client.receiveDelegate = [this](TcpClient*, void* frame, int length) {
            frames.emplace_back(static_cast<uint8_t*>(frame), static_cast<uint8_t*>(frame) + length);
            if (onFrame) onFrame();
        };
    }
    ~TcpClientTest() override { closePeer(); }

    [[nodiscard]] bool updateUntil(auto&& condition) {
        // The comma drops the result of Update(), so the condition alone decides, even after the
        // client has ended.
        return eventually([&] { return client.Update(), condition(); });
    }
    [[nodiscard]] bool updateUntil(State state) {
        return updateUntil([&] { return client.state() == state; });
    }

    void connect(const char* host = "127.0.0.1") {
        ASSERT_TRUE(client.Connect(host, uint16_t(listener.port())));
        takeConnection();
    }
    void takeConnection() {
        // The system completes a connection while it waits in the listener's queue, so the client
        // can be connected before accept() is called. The former peer is closed first, or its
        // descriptor would be lost when peer is overwritten.
        ASSERT_TRUE(updateUntil(State::connected));
        closePeer();
        peer = listener.accept();
    }
    void closePeer() {
        // Setting peer to -1 makes a second call do nothing; otherwise it could close a descriptor
        // number that has since been reused.
        if (peer >= 0) close(std::exchange(peer, -1));
    }

    void peerSends(const Bytes& bytes) {
        ASSERT_EQ(send(peer, bytes.data(), bytes.size(), MSG_NOSIGNAL), std::ssize(bytes));
    }
    // A few bytes, which the client takes in one Update().
    void deliver(const Bytes& bytes) {
        peerSends(bytes);
        int unconfirmed = -1;
        // SIOCOUTQ tells how many sent bytes the other side has not yet confirmed. At 0 they all
        // lie in the client's receive buffer, so a single Update() finds them together. Starting
        // from -1 keeps a failed ioctl from looking like 0.
        ASSERT_TRUE(eventually([&] { return ioctl(peer, SIOCOUTQ, &unconfirmed), unconfirmed == 0; }));
        EXPECT_TRUE(client.Update());
    }
    Bytes peerReceives(size_t length) {
        Bytes bytes(length);
        // Blocks until the full length has come or the connection ends. An error counts as 0
        // bytes, so a short or empty result means that no more will come.
        bytes.resize(size_t(std::max<ssize_t>(0, recv(peer, bytes.data(), length, MSG_WAITALL))));
        return bytes;
    }

    Listener listener;
    int peer = -1;
    std::string events;
    std::vector<Bytes> frames;
    std::function<void()> onFrame;
    // Declared after events, frames and onFrame, so it is destroyed before the things its
    // delegates use.
    TcpClient client;
    const Bytes first = frameOf(10, {1, 2, 3}), second = frameOf(300);
};

TEST_F(TcpClientTest, ConnectsByNameSendsAndCloses) {
    EXPECT_FALSE(client.Update());
    ASSERT_TRUE(client.Connect("localhost", uint16_t(listener.port())));
    // Refused while the attempt is under way. The peer's bytes below start with first, so nothing
    // of this or the other refused buffers was sent.
    EXPECT_FALSE(client.SendBuffer("early", 5));
    takeConnection();

    Bytes largest(65535, 7);
    EXPECT_FALSE(client.SendBuffer(largest.data(), 65536));
    EXPECT_FALSE(client.SendBuffer(largest.data(), -1));
    EXPECT_TRUE(client.SendBuffer(first.data(), 7));
    EXPECT_TRUE(client.SendBuffer(largest.data(), 65535));
    EXPECT_EQ(peerReceives(7 + 65535), join({first, largest}));

    client.sendCounter = 3;
    // Close reports "lost" at once, without an Update(), and also resets sendCounter. The second
    // call reports nothing.
    client.Close();
    client.Close();
    EXPECT_EQ(events, "up lost ");
    EXPECT_EQ(client.sendCounter, 0);
    EXPECT_EQ(peerReceives(1), Bytes());
}

TEST_F(TcpClientTest, AFailedAttemptReportsInTwoUpdates) {
    ASSERT_TRUE(client.Connect("127.0.0.1", 0));
    // The failure is told on the way into closing and the end one Update() later, after which
    // Update() returns false.
    ASSERT_TRUE(updateUntil(State::closing));
    EXPECT_EQ(events, "failed ");
    EXPECT_TRUE(client.Update());
    EXPECT_EQ(events, "failed over ");
    EXPECT_FALSE(client.Update());
}

TEST_F(TcpClientTest, FramesAreCutOutWhereverThePiecesEnd) {
    connect();
    // The last two bytes are half a header. The next piece brings the length, 7 with the header
    // included, and one byte of the body; only the third completes the frame.
    deliver(join({first, second, fromHex("0A 00")}));
    EXPECT_EQ(frames, (std::vector<Bytes>{first, second}));
    deliver(fromHex("07 00 01"));
    EXPECT_EQ(frames.size(), 2u);
    deliver(fromHex("02 03"));
    EXPECT_EQ(frames, (std::vector<Bytes>{first, second, first}));
}

TEST_F(TcpClientTest, TheLargestFramesFollowEachOther) {
    connect();
    std::vector<Bytes> sent;
    for (uint8_t i = 0; i < 20; ++i) {
        // 65531 bytes and the header make 65535, the most that the length field can state. Every
        // third frame has just 5 bytes, which shifts where the large ones begin.
        sent.push_back(frameOf(i, Bytes(i % 3 ? 65531 : 1, i)));
    }
    // A thread of its own, because send() blocks once the system's buffers are full, and they are
    // emptied only by the Update() calls below.
    std::jthread sender([&] { std::ranges::for_each(sent, [&](auto& frame) { peerSends(frame); }); });
    EXPECT_TRUE(updateUntil([&] { return frames.size() == sent.size(); }));
    EXPECT_TRUE(frames == sent);
}

TEST_F(TcpClientTest, AnImpossibleLengthDiscardsWhatIsHeldButNotTheConnection) {
    connect();
    // A length counts its header, so less than 4 is impossible. The frame before it is still
    // handled, the one behind it in the same piece is dropped, and later pieces are read as usual.
    for (uint8_t length : {0, 3}) {
        deliver(join({first, {10, 0, length, 0}, second}));
    }
    deliver(second);
    EXPECT_EQ(frames, (std::vector<Bytes>{first, first, second}));
    EXPECT_EQ(events, "up ");
}

TEST_F(TcpClientTest, ADelegateMayReopenOrCloseButNotUpdate) {
    connect();
    // Update() called from inside a delegate returns false, both before and after the reopening.
    // The frame second and the lone 0A belong to the old connection and must not turn up in the
    // new one.
    onFrame = [&] { EXPECT_TRUE(!client.Update() && client.Reconnect() && !client.Update()); };
    deliver(join({first, second, fromHex("0A")}));
    takeConnection();

    // Closing from the delegate stops the cutting too: of the two frames delivered, only second is
    // recorded.
    onFrame = [&] { client.Close(); };
    deliver(join({second, first}));
    EXPECT_EQ(frames, (std::vector<Bytes>{first, second}));
    EXPECT_EQ(events, "up lost up lost ");
    connect();
}

TEST_F(TcpClientTest, EndsWithItsPeerAfterHisLastFrames) {
    connect();
    // Data and end may both be waiting when the client looks, and the frame must be handed over
    // before the loss is reported.
    peerSends(first);
    closePeer();
    ASSERT_TRUE(updateUntil(State::closed));
    EXPECT_EQ(frames, std::vector<Bytes>{first});
    EXPECT_EQ(events, "up lost ");
}

TEST_F(TcpClientTest, CanOutliveThePeersLastWord) {
    client.endsWithPeer = false;
    connect();
    // Ends only the peer's sending direction. The end takes a place in the sequence like a byte,
    // so the wait below also covers its arrival.
    shutdown(peer, SHUT_WR);
    int unconfirmed = -1;
    ASSERT_TRUE(eventually([&] { return ioctl(peer, SIOCOUTQ, &unconfirmed), unconfirmed == 0; }));
    EXPECT_TRUE(client.Update() && client.Update());
    EXPECT_TRUE(client.isConnected());
}

TEST_F(TcpClientTest, AResetEndsItEvenSo) {
    client.endsWithPeer = false;
    connect();
    // Lingering for 0 seconds makes close() reset the connection instead of ending it in order.
    linger abrupt = {1, 0};
    setsockopt(peer, SOL_SOCKET, SO_LINGER, &abrupt, sizeof abrupt);
    closePeer();
    ASSERT_TRUE(updateUntil(State::closed));
    EXPECT_EQ(events, "up lost ");
}

TEST_F(TcpClientTest, SendingToAPeerWhoIsGoneRaisesNoSignal) {
    connect();
    closePeer();
    for (int i = 0; i < 50; ++i) {
        // The client learns of the loss in Update(), which is not called here, so SendBuffer still
        // returns true.
        EXPECT_TRUE(client.SendBuffer(first.data(), 7));
        std::this_thread::sleep_for(1ms);  // each a send of its own
    }
    EXPECT_TRUE(updateUntil(State::closed));
}

TEST_F(TcpClientTest, APeerWhoReadsLateLosesNothingAndHoldsUpNoClose) {
    connect();
    // 250 blocks of 65535 bytes are about 16 MB, sent before the peer reads any. SendBuffer has to
    // take them all without waiting, and as each block is a temporary it cannot merely keep a
    // pointer to it. The numbers 0 to 249 fit in a byte, so each block shows its place in the
    // order.
    constexpr int kBlocks = 250, kSize = 65535;  // more than the system's buffers take
    auto flood = [&] {
        for (int i = 0; i < kBlocks; ++i) {
            ASSERT_TRUE(client.SendBuffer(Bytes(kSize, uint8_t(i)).data(), kSize));
        }
    };
    flood();
    for (int i = 0; i < kBlocks; ++i) {
        ASSERT_TRUE(peerReceives(kSize) == Bytes(kSize, uint8_t(i))) << i;
    }
    // This time nobody reads, and Close must return with the data still unsent.
    flood();
    client.Close();
    EXPECT_EQ(events, "up lost ");
}

TEST_F(TcpClientTest, CloseDoesNotWaitForAHostThatDoesNotAnswer) {
    // Once the listener's queue is full, further attempts hear nothing.
    TcpClient others[12];
    for (TcpClient& other : others) {
        other.Connect("127.0.0.1", uint16_t(listener.port()));
    }
    ASSERT_TRUE(eventually([&] {
        return std::ranges::count_if(others,
                                     [](auto& other) { return other.Update(), other.isConnected(); }) > 8;
    }));
    // There is no Update() before Close, so this attempt never came up and reports "over" instead
    // of "lost". The others have no delegates and add nothing to events.
    client.Connect("127.0.0.1", uint16_t(listener.port()));
    auto start = std::chrono::steady_clock::now();
    client.Close();                                    // before its attempt has got anywhere
    std::ranges::for_each(others, &TcpClient::Close);  // some in the middle of theirs
    EXPECT_LT(std::chrono::steady_clock::now() - start, 10s);
    EXPECT_EQ(events, "over ");
}

TEST_F(TcpClientTest, LeavesNoDescriptorBehindAndTellsNobodyOfItsEnd) {
    // Reading the directory opens a descriptor itself, but it does so in both counts and cancels
    // out.
    auto descriptors = [] { return std::distance(std::filesystem::directory_iterator("/proc/self/fd"), {}); };
    connect();
    // Counted with one connection open, since each later connect() replaces both the client's
    // socket and the peer's.
    auto before = descriptors();
    for (int i = 0; i < 3; ++i) {
        connect();
    }
    events.clear();
    {
        // Destroyed with its attempt still open. Its delegate would write to events, so the empty
        // text shows that the destructor did not call it.
        TcpClient other;
        other.closeDelegate = client.closeDelegate;
        other.Connect("127.0.0.1", uint16_t(listener.port()));
    }
    EXPECT_EQ(descriptors(), before);
    EXPECT_EQ(events, "");
}

}  // namespace
