// How many messages a second find their way from bytes to a handler that does nothing but count.
#include <cstdio>
#include <cstdlib>

#include "Classes/netpkt/batch.h"
#include "Classes/netpkt/message_table.h"
#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/packets.h"
#include "bench/measure.h"

using namespace Tarnhold;

namespace {

constexpr int kFrames = 1000, kRounds = 50;
int handled = 0;

template <class Message>
void count(TcpClient*, Message& packet) {
    asm volatile("" : : "r"(&packet) : "memory");  // every field is read
    ++handled;
}

void receive(void* frame, int length);

void receiveBatch(TcpClient*, NetReadStream& batch) {
    unpackBatch(batch, receive);
}

#define LINE(id, name, Class) {id, handle<Class, count<Class>>},
constexpr MessageTable kTable = {{kBatchId, receiveBatch}, GAME_MESSAGES(LINE)};
#undef LINE

void receive(void* frame, int length) {
    kTable.dispatch(nullptr, frame, length);
}

// Of ten messages in a crowded town, six are steps; one is a value, one a chat line, one a newcomer and one
// somebody who leaves.
Bytes townMessage(int number) {
    switch (number % 10) {
        case 0:
            return NetPacket_IntInt(113, 20, number).frame();
        case 3: {
            NetPacket_Msg chat;
            chat.sender = "林小满";
            chat.text.Format("城门口集合，还差%d个人", number);
            return chat.frame();
        }
        case 5: {
            NetPacket_LoadPlayer player;
            player.unit = uint32_t(number);
            player.name.Format("侠客%d", number);
            player.guild = "听雨楼";
            return player.frame();
        }
        case 8:
            return NetPacket_Int(47, number).frame();
        default:
            NetPacket_Server_MoveTo step;
            step.unit = uint32_t(number % 97);
            step.x = number * 37 % 3000;
            step.y = number * 11 % 300;
            return step.frame();
    }
}

double millisecondsFor(Bytes& frames) {
    handled = 0;
    double time = timeOf([&] {
        for (int round = 0; round < kRounds; ++round) {
            for (size_t at = 0, length; at < frames.size(); at += length) {
                length = Iocp::NetHeader::of(&frames[at]).length;
                receive(&frames[at], int(length));
            }
        }
    });
    if (handled == kFrames * kRounds) return time;
    fputs("messages were lost\n", stderr);
    exit(1);
}

}  // namespace

void measureMessages() {
    Bytes frames;
    for (int number = 0; number < kFrames; ++number) {
        Bytes frame = townMessage(number);
        frames.insert(frames.end(), frame.begin(), frame.end());
    }
    Bytes batch = packBatch(frames);
    auto [plain, batched] = compare(
        5, [&] { return millisecondsFor(frames); }, [&] { return millisecondsFor(batch); });
    auto millions = [](double milliseconds) { return kFrames * kRounds / milliseconds / 1e3; };
    report("A crowded town's messages, decoded and dispatched", millions(plain), "out of compressed batches",
           millions(batched), "M/s");
}
