// Every message against frames that were made elsewhere, whole and damaged.
#include <gtest/gtest.h>

#include <fstream>
#include <map>
#include <set>
#include <typeindex>

#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/requests.h"
#include "localserver/answer_table.h"
#include "tests/wire/fields.h"
#include "tests/wire/frames.h"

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
    LineReader(line).compare(message);
    EXPECT_EQ(message.frame(), frame) << line;
}

struct Class {
    std::type_index type;
    bool (*read)(const Bytes&);
    void (*check)(const Bytes&, const std::string&);
};
using Classes = std::map<int, Class>;

#define CLASS(id, name, Message) {id, {typeid(Message), read<Message>, check<Message>}},
const Classes kReceived = {GAME_MESSAGES(CLASS) SERVER_LIST_MESSAGES(CLASS)};

template <class... Messages>
Classes classesOf(const Request<Messages>&... requests) {
    return {{requests.id, {typeid(Messages), read<Messages>, check<Messages>}}...};
}

// Requests whose packet classes no received message has.
const Classes kSent =
    classesOf(kLogIn, kChangePassword, kReplayMatch, kCreateHero, kUseGoods, kInlayGem, kForgeMagicEquip,
              kAdvanceEquipment, kStartFriendBattle, kCastSkill, kReportHits, kTakeAptitudes, kGiveToFamous,
              kTrainSpirit, kTakeLandReward, kEnterBattleActivity, kAskForStorePages, kAskForStoreGoods);

// How long the line's last value is, if it is a text or a binary. It has no more bytes than that.
size_t lengthOfLastText(const std::string& line) {
    if (line.ends_with('"')) return line.size() - line.rfind(" \"", line.size() - 3);
    std::string last = line.substr(line.rfind(' ') + 1);
    return last.starts_with('x') ? last.size() / 2 : 0;
}

class Wire : public testing::Test {
protected:
    struct Vector {
        Bytes frame;
        std::string line;
        Class message;
    };
    std::vector<Vector> vectors;

    void SetUp() override {
        load("tests/wire", kReceived);
        load("tests/wire/requests", kSent);
    }

    void load(const std::string& folder, const Classes& classes) {
        std::ifstream frames(folder + "/frames.hex"), values(folder + "/values.txt");
        std::string hex, line;
        std::set<int> found;
        while (std::getline(frames, hex)) {
            ASSERT_TRUE(std::getline(values, line)) << "more frames than values";
            Bytes frame = fromHex(hex);
            ASSERT_GE(frame.size(), sizeof(Iocp::NetHeader)) << line;
            int id = Iocp::NetHeader::of(frame.data()).id;
            ASSERT_TRUE(classes.contains(id)) << "no such message: " << line;
            found.insert(id);
            vectors.push_back({frame, line, classes.at(id)});
        }
        ASSERT_FALSE(std::getline(values, line)) << "more values than frames";
        for (auto& entry : classes) {
            EXPECT_TRUE(found.contains(entry.first)) << folder << " has no frames of message " << entry.first;
        }
    }
};

TEST_F(Wire, EveryFrameGivesEachMemberItsValueAndIsWrittenAgainAsItCame) {
    for (auto& [frame, line, message] : vectors) {
        message.check(frame, line);
    }
}

TEST_F(Wire, EveryRequestsPacketClassHasFrames) {
    std::set<std::type_index> known;
    for (auto& vector : vectors) {
        known.insert(vector.message.type);
    }
#define ANSWERED(request, who, answer) \
    EXPECT_TRUE(known.contains(typeid(decltype(request)::Packet))) << #request;
    LOCAL_SERVER_ANSWERS(ANSWERED)
}

// Only a text or a binary at the very end may be cut short without failing its message, and the arena's
// ranking between two places.
TEST_F(Wire, AFrameThatIsCutShortIsRefused) {
    for (auto& [frame, line, message] : vectors) {
        if (message.type == typeid(NetPacket_AthleticsTopList)) continue;
        for (size_t length = sizeof(Iocp::NetHeader); length < frame.size(); ++length) {
            bool accepted = message.read(Bytes(frame.begin(), frame.begin() + length));
            ASSERT_LE(accepted ? frame.size() - length : 0, lengthOfLastText(line)) << line;
        }
    }
}

// Wherever a count may stand, a huge one is put: raw, as a varint and as a zig-zag varint.
TEST_F(Wire, AHostileCountCostsNoMemory) {
    const Bytes counts[] = {fromHex("ffffff7f"), fromHex("00001000"), fromHex("efffffff0f"),
                            fromHex("cfffffff1f"), fromHex("07000002")};
    for (auto& [frame, line, message] : vectors) {
        for (size_t at = sizeof(Iocp::NetHeader); at < frame.size(); ++at) {
            for (auto& count : counts) {
                Bytes hostile = frame;
                hostile.insert(hostile.begin() + at, count.begin(), count.end());
                allocated = 0;
                message.read(hostile);
                ASSERT_LT(allocated, 200 * hostile.size()) << "at " << at << " of " << line;
            }
        }
    }
}

}  // namespace
