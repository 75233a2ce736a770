// Every received message against frames that another implementation has made, whole and damaged.
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <set>

#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/packets.h"
#include "tests/wire/frames.h"
#include "tests/wire/printer.h"

using namespace Tarnhold;

// Counts the bytes that lists take.
static size_t allocated = 0;

void* operator new(size_t size, const std::nothrow_t&) noexcept {
    allocated += size;
    return malloc(size);
}
void* operator new(size_t size) {
    if (void* memory = operator new(size, std::nothrow)) return memory;
    throw std::bad_alloc();
}
[[gnu::noinline]] void operator delete(void* memory) noexcept {
    free(memory);
}
void operator delete(void* memory, size_t) noexcept {
    operator delete(memory);
}

namespace {

template <class Message>
bool read(const Bytes& frame) {
    Message message;
    return readFrame(message, frame);
}

template <class Message>
void check(const Bytes& frame, const std::string& line) {
    Message message;
    EXPECT_TRUE(readFrame(message, frame)) << line;
    Printer printer(message.id);
    message.fields(printer);
    EXPECT_EQ(printer.line, line);
    EXPECT_EQ(message.frame(), frame) << line;
}

struct Class {
    bool (*read)(const Bytes&);
    void (*check)(const Bytes&, const std::string&);
};

#define CLASS(id, name, Message) {id, {read<Message>, check<Message>}},
const std::map<int, Class> kClasses = {GAME_MESSAGES(CLASS) SERVER_LIST_MESSAGES(CLASS)};

int idOf(const Bytes& frame) {
    return Iocp::NetHeader::of(frame.data()).id;
}

// How long the line's last value is, if it is a text or a binary. It has no more bytes than that.
size_t lengthOfLastText(const std::string& line) {
    if (line.ends_with('"')) return line.size() - line.rfind(" \"", line.size() - 3);
    std::string last = line.substr(line.rfind(' ') + 1);
    return last.starts_with('x') ? last.size() / 2 : 0;
}

class wire : public testing::Test {
protected:
    struct Vector {
        Bytes frame;
        std::string line;
    };
    std::vector<Vector> vectors;

    void SetUp() override {
        const char* chosen = getenv("QUARRYMOOR_WIRE");
        std::string folder = chosen ? chosen : "tests/wire";
        std::ifstream frames(folder + "/frames.hex"), values(folder + "/values.txt");
        std::string hex, line;
        while (std::getline(frames, hex)) {
            ASSERT_TRUE(std::getline(values, line)) << "more frames than values";
            vectors.push_back({fromHex(hex), line});
            ASSERT_GE(vectors.back().frame.size(), sizeof(Iocp::NetHeader)) << line;
        }
        ASSERT_FALSE(std::getline(values, line)) << "more values than frames";
        ASSERT_FALSE(vectors.empty()) << "no vectors in " << folder;
    }
};

TEST_F(wire, EveryFrameGivesItsValuesAndIsWrittenAgainAsItCame) {
    for (auto& [frame, line] : vectors) {
        kClasses.at(idOf(frame)).check(frame, line);
    }
}

TEST_F(wire, EveryMessageHasFrames) {
    std::set<int> listed, found;
    for (auto& entry : kClasses) {
        listed.insert(entry.first);
    }
    for (auto& vector : vectors) {
        found.insert(idOf(vector.frame));
    }
    std::vector<int> differing;
    std::ranges::set_symmetric_difference(found, listed, std::back_inserter(differing));
    EXPECT_EQ(differing, std::vector<int>{});
}

// Only a text or a binary at the very end may be cut short without failing its message.
TEST_F(wire, AFrameThatIsCutShortIsRefused) {
    for (auto& [frame, line] : vectors) {
        for (size_t length = sizeof(Iocp::NetHeader); length < frame.size(); ++length) {
            bool accepted = kClasses.at(idOf(frame)).read(Bytes(frame.begin(), frame.begin() + length));
            ASSERT_LE(accepted ? frame.size() - length : 0, lengthOfLastText(line)) << line;
        }
    }
}

// Wherever a count may stand, a huge one is put: raw, as a varint and as a zig-zag varint.
TEST_F(wire, AHostileCountCostsNoMemory) {
    const Bytes counts[] = {fromHex("ffffff7f"), fromHex("00001000"), fromHex("efffffff0f"),
                            fromHex("cfffffff1f"), fromHex("07000002")};
    for (auto& [frame, line] : vectors) {
        for (size_t at = sizeof(Iocp::NetHeader); at < frame.size(); ++at) {
            for (auto& count : counts) {
                Bytes hostile = frame;
                hostile.insert(hostile.begin() + at, count.begin(), count.end());
                allocated = 0;
                kClasses.at(idOf(frame)).read(hostile);
                ASSERT_LT(allocated, 200 * hostile.size()) << "at " << at << " of " << line;
            }
        }
    }
}

}  // namespace
