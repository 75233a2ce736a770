// The way from a frame to its handler, alone and inside of batches, sound and damaged.
#include "Classes/netpkt/batch.h"

#include <zlib.h>

#include <algorithm>
#include <random>

#include "Classes/netpkt/message_table.h"
#include "Classes/netpkt/packets_generic.h"
#include "tests/netpkt/net_test.h"

using namespace Tarnhold;

namespace {

using Values = std::vector<int>;
// Frames go in through dispatch, and receive counts them and passes them to kTable. The entry for
// kBatchId unpacks with receive as its callback, so frames inside a batch take the same way as the
// batch itself. The values of id 47 gather here in order of arrival.
Values handled;
int framesSeen = 0;

// Declared ahead because kTable's batch entry names receive, and receive in turn uses kTable.
void receive(void* frame, int length);

void note(TcpClient*, NetPacket_Int& packet) {
    handled.push_back(packet.value);
}

constexpr MessageTable kTable = {
    {kBatchId, [](TcpClient*, NetReadStream& batch) { unpackBatch(batch, receive); }},
    {47, handle<NetPacket_Int, note>},
};

void receive(void* frame, int length) {
    ++framesSeen;
    kTable.dispatch(nullptr, frame, length);
}

// Takes a copy, as handlers get a pointer through which they could write. Count and values start
// afresh with each call; the count includes the outer frame.
Values dispatch(Bytes frame) {
    framesSeen = 0;
    receive(frame.data(), int(frame.size()));
    return std::exchange(handled, {});
}

Bytes number(int value) {
    return NetPacket_Int(47, value).frame();
}

// Not compressed, so that a cut falls where it is meant to: 7 bytes stand before the frames and 4 behind.
Bytes storedBatch(const Bytes& frames, size_t statedSize, size_t cut = 0) {
    // The 64 spare bytes leave room for what zlib adds around stored data; compress2 then sets
    // length to the size really used.
    Bytes packed(frames.size() + 64);
    uLongf length = packed.size();
    EXPECT_EQ(compress2(packed.data(), &length, frames.data(), frames.size(), 0), Z_OK);
    packed.resize(length - cut);
    // The stated size goes in front, low byte first, and may differ from the true one on purpose.
    return frameOf(kBatchId, join({{uint8_t(statedSize), uint8_t(statedSize >> 8)}, packed}));
}

TEST(MessageTable, OnlyAWholeBodyOfAKnownIdIsHandled) {
    EXPECT_EQ(dispatch(number(5)), Values{5});
    EXPECT_EQ(dispatch(frameOf(47)), Values{});
    // 47 + 512 has the same low byte as 47, so it would be handled if only one byte of the id
    // counted.
    for (uint16_t id : {0, 3, 430, 431, 47 + 512, 65535}) {
        EXPECT_EQ(dispatch(NetPacket_Int(id, 5).frame()), Values{}) << id;
    }
}

TEST(Batch, FramesComeInTheirOrderAndIdsOutOfRangeNotAtAll) {
    Bytes frames = join({number(1), frameOf(500, {1, 2}), frameOf(3), number(2)});
    for (const Bytes& batch : {packBatch(frames), storedBatch(frames, frames.size())}) {
        EXPECT_EQ(dispatch(batch), (Values{1, 2}));
        // The four are the batch, 1, id 3 and 2. Id 500 is dropped while unpacking, whereas id 3
        // reaches the table and finds no handler.
        EXPECT_EQ(framesSeen, 4);
    }
}

TEST(Batch, WhatStandsBeforeTheDamageCounts) {
    // Each number is a frame of 5 bytes, 15 together. A stated size of 12 leaves two whole frames
    // and 2 bytes; cutting 4 + 1 bytes takes the checksum and the last byte of the third frame.
    Bytes three = join({number(1), number(2), number(3)});
    const std::tuple<const char*, Bytes, Values> cases[] = {
        {"no size", frameOf(kBatchId, {9}), {}},
        {"no stream", frameOf(kBatchId, {200, 0}), {}},
        {"garbage", frameOf(kBatchId, {200, 0, 1, 2, 3, 4}), {}},
        {"size 0", storedBatch(three, 0), {}},
        {"size too small", storedBatch(three, 12), {1, 2}},
        {"size too large", storedBatch(three, 60000), {1, 2, 3}},
        {"stream cut", storedBatch(three, 15, 4 + 1), {1, 2}},
        {"length 0", packBatch(join({number(1), fromHex("2F 00 00 00"), number(2)})), {1}},
        {"length beyond the end", packBatch(join({number(1), fromHex("2F 00 06 00 02")})), {1}},
        {"half a header", packBatch(join({number(1), fromHex("2F 00")})), {1}},
    };
    for (const auto& [what, batch, values] : cases) {
        EXPECT_EQ(dispatch(batch), values) << what;
    }
}

TEST(Batch, BatchesNestFourDeep) {
    Bytes batch;
    // Built from the inside out, so 1 ends up outermost. The batch inside level 4 is not opened,
    // yet -4 behind it still counts.
    for (int depth = 6; depth >= 1; --depth) {
        batch = packBatch(join({number(depth), batch, number(-depth)}));
    }
    // The second round shows that the depth reached in the first is not carried over.
    for (int round = 0; round < 2; ++round) {
        EXPECT_EQ(dispatch(batch), (Values{1, 2, 3, 4, -4, -3, -2, -1}));
    }
}

TEST(Batch, TooMuchForOneFrameIsNotPacked) {
    EXPECT_FALSE(packBatch(Bytes(65535)).empty());
    EXPECT_TRUE(packBatch(Bytes(65536)).empty());
    Bytes noise(65535);
    // The size field of 16 bits can state 65535 but not 65536. Noise does not shrink, so with its
    // wrapping it outgrows a frame; the fixed seed gives the same bytes in each run.
    std::ranges::generate(noise, std::mt19937(1));
    EXPECT_TRUE(packBatch(noise).empty());
}

}  // namespace
