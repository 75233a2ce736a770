// The words of a body against bytes worked out by hand, and bodies that end too soon.
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/packets_generic.h"
#include "tests/netpkt/net_test.h"

using namespace Tarnhold;

namespace {

// Checks the number, text and list forms of the packet streams in both directions. Expected bytes
// are hex texts: written collects what a NetWriteStream puts out, and Body wraps such a text in a
// frame and opens a NetReadStream on it. Whole packets are compared through frame() and
// ReadStream.
Bytes written(auto&& write) {
    Bytes bytes;
    NetWriteStream stream(bytes);
    write(stream);
    return bytes;
}

struct Body {
    explicit Body(const char* text) : frame(frameOf(122, fromHex(text))) {}

    Bytes frame;
    // Must stay behind frame: members are initialised in the order of declaration, and the stream
    // reads the frame's bytes.
    NetReadStream stream{frame.data(), unsigned(frame.size())};
};

TEST(Codec, UnsignedNumbersTakeTheFewestBytes) {
    // The one bits at the low end of the first byte tell how many bytes follow; a zero bit ends
    // them, and the value sits above, low byte first. So 300 is 300 * 4 + 1 = 0x04B1, written B1
    // 04. Each byte adds 7 bits up to 8 bytes; from 2^56 on, FF stands before all eight bytes of
    // the value.
    const std::pair<uint64_t, const char*> cases[] = {
        {0, "00"},
        {1, "02"},
        {127, "FE"},
        {128, "01 02"},
        {300, "B1 04"},
        {16383, "FD FF"},
        {16384, "03 00 02"},
        {UINT32_MAX, "EF FF FF FF 1F"},
        {(1ull << 56) - 1, "7F FF FF FF FF FF FF FF"},
        {1ull << 56, "FF 00 00 00 00 00 00 00 01"},
        {UINT64_MAX, "FF FF FF FF FF FF FF FF FF"},
    };
    for (auto [value, text] : cases) {
        EXPECT_EQ(written([value = value](auto& w) { w.WriteUInt64(value); }), fromHex(text));
        Body body(text);
        EXPECT_EQ(body.stream.ReadUInt64(), value);
        EXPECT_FALSE(body.stream.failed() || body.stream.left()) << text;
    }
    // 05 announces one more byte, and 0x0005 without its two low bits is 1.
    EXPECT_EQ(Body("05 00").stream.ReadUInt64(), 1u);  // longer than need be
}

TEST(Codec, SignedNumbersAreFoldedInTheirOwnWidth) {
    // A value v of 0 or more becomes 2v, a negative one -2v - 1, so small numbers of either sign
    // stay short. -100 becomes 199, and 199 * 4 + 1 = 0x031D gives 1D 03.
    const std::pair<int32_t, const char*> cases[] = {
        {-1, "02"},
        {1, "04"},
        {-64, "FE"},
        {64, "01 02"},
        {-100, "1D 03"},
        {INT32_MAX, "CF FF FF FF 1F"},
        {INT32_MIN, "EF FF FF FF 1F"},
    };
    for (auto [value, text] : cases) {
        EXPECT_EQ(NetPacket_Int(7, value).frame(), frameOf(7, fromHex(text)));
        // Both widths give the same bytes for values that fit in 32 bits.
        EXPECT_EQ(NetPacket_Int64(7, value).frame(), frameOf(7, fromHex(text)));
        int32_t read = 0;
        Body(text).stream.svar(read);
        EXPECT_EQ(read, value);
    }
    int64_t wide = 0;
    int32_t narrow = 0;
    // The bytes hold 2^33 - 1, which unfolds to -2^32. The narrow read cuts to 32 bits first,
    // leaving 0xFFFFFFFF, which unfolds to INT32_MIN; unfolding before the cut would give 0.
    Body("EF FF FF FF 3F").stream.svar(wide);
    Body("EF FF FF FF 3F").stream.svar(narrow);
    EXPECT_EQ(wide, -4294967296);
    EXPECT_EQ(narrow, INT32_MIN);
    EXPECT_EQ(NetPacket_Int64(7, INT64_MIN).frame(), frameOf(7, Bytes(9, 0xFF)));
}

TEST(Codec, ANumberThatRunsShortIsZeroAndFails) {
    // 01 asks for 2 bytes, 7F for 8 and FF for 9, and each text has fewer. The failed read also
    // uses up what is left, so nothing later can be read out of step.
    for (const char* text : {"", "01", "7F 01 02 03 04 05 06", "FF 01 02 03 04 05"}) {
        Body body(text);
        EXPECT_EQ(body.stream.ReadUInt64(), 0u) << text;
        EXPECT_TRUE(body.stream.failed()) << text;
        EXPECT_EQ(body.stream.left(), 0u) << text;
    }
    uint32_t word = 0;
    EXPECT_TRUE(Body("01 02 03").stream.u32(word).failed());
    EXPECT_FALSE(Body("01 02 03 04").stream.u32(word).failed());
    EXPECT_EQ(word, 0x04030201u);
}

TEST(Codec, TextsKeepEveryByteAndAreCutAtTheEndOfTheBody) {
    // The length is folded like a number: 3 becomes 6. The last 00 is the empty second text.
    EXPECT_EQ(NetPacket_StringString(7, XString("a\0c", 3), "").frame(),
              frameOf(7, fromHex("06 61 00 63 00")));

    // 14 states a length of 10, but three bytes remain: the text is cut to those without failing.
    // The next read finds not even a length, so it fails and empties the text.
    Body body("14 61 00 63");
    XString text;
    EXPECT_FALSE(body.stream.text(text).failed());
    EXPECT_EQ(text.view(), std::string_view("a\0c", 3));
    EXPECT_TRUE(body.stream.text(text).failed());
    EXPECT_TRUE(text.IsEmpty());
}

TEST(Codec, APacketTakesTheIdOfItsFrameAndNeedsAllItsFields) {
    NetPacket_IntInt packet(6);
    Body whole("04 01 02"), longer("04 01 02 FF"), shorter("04 01");
    EXPECT_TRUE(packet.ReadStream(whole.stream));
    // Id 6 gives way to the frame's 122. 04 is 1, and 01 02 is 128, unfolded to 64; the extra FF
    // in longer is ignored.
    EXPECT_EQ(std::tuple(packet.id, packet.value, packet.value2), std::tuple(122, 1, 64));
    EXPECT_TRUE(packet.ReadStream(longer.stream));
    EXPECT_FALSE(packet.ReadStream(shorter.stream));
}

TEST(Codec, TheArenasRankingMayHaveFewerPlaces) {
    NetPacket_AthleticsTopList ranking;
    // The first body names Ann and Bo, and the place after them keeps an empty name. The second
    // ends before its second name, so the read fails.
    Body two("02 04 00 06 41 6E 6E 01 02 04 00 04 42 6F 02"), broken("02 04 00 06 41 6E 6E 01 02 04");
    EXPECT_TRUE(ranking.ReadStream(two.stream));
    EXPECT_EQ(ranking.entries[1].name, "Bo");
    EXPECT_EQ(ranking.entries[2].name, "");
    EXPECT_FALSE(ranking.ReadStream(broken.stream));
}

TEST(Codec, ACountThatTheBodyCannotHoldReadsNothing) {
    std::vector<uint32_t> numbers;
    // The count claims 4294967295 numbers with two bytes left. It must be refused before memory is
    // set aside, hence the look at the capacity.
    EXPECT_TRUE(Body("FF FF FF FF 02 04").stream.list(Count::u32, numbers).failed());
    EXPECT_EQ(numbers.capacity(), 0u);
    EXPECT_FALSE(Body("02 00 00 00 02 04").stream.list(Count::u32, numbers).failed());
    EXPECT_EQ(numbers, (std::vector<uint32_t>{1, 2}));
}

TEST(Codec, ScramblingUsesOneKeyAndUndoesItself) {
    const Bytes plain = fromHex("00 61 FF");
    Bytes first = plain, second = plain;
    NetPacket::MixEncrypt(first.data(), 2, 0);
    NetPacket::MixEncrypt(second.data(), 2, 1);
    EXPECT_NE(first[0], 0);
    EXPECT_NE(first[0], second[0]);
    // The zero byte turns into the key itself, so first[0] reveals it, and the next byte must be
    // 0x61 combined with the same key. FF lies beyond the length of 2 and stays.
    EXPECT_EQ(first, (Bytes{first[0], uint8_t(0x61 ^ first[0]), 0xFF}));
    NetPacket::MixEncrypt(first.data(), 2, 0);
    EXPECT_EQ(first, plain);
}

}  // namespace
