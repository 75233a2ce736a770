// From a frame's id to the function that reads its body and handles it.
#pragma once

#include <array>
#include <initializer_list>

#include "Classes/netpkt/messages.h"
#include "Classes/netpkt/packet.h"
#include "Classes/netpkt/tcp_client.h"

namespace Tarnhold {

class MessageTable {
public:
    using Receiver = void (*)(TcpClient*, NetReadStream&);
    struct Line {
        uint16_t id;
        Receiver receiver;
    };

    constexpr MessageTable(std::initializer_list<Line> lines) {
        for (const Line& line : lines) {
            receivers_.at(line.id) = line.receiver;  // an id above kLastMessageId does not compile
        }
    }

    // A frame whose id has no line is dropped.
    void dispatch(TcpClient* client, const void* frame, int length) const {
        NetReadStream stream(frame, unsigned(length));
        if (stream.id() <= kLastMessageId && receivers_[stream.id()]) receivers_[stream.id()](client, stream);
    }

private:
    std::array<Receiver, kLastMessageId + 1> receivers_ = {};
};

// The receiver of a message with a packet class. A body that runs short never reaches the handler.
template <class Message, void (*handler)(TcpClient*, Message&)>
void handle(TcpClient* client, NetReadStream& stream) {
    Message packet;
    if (packet.ReadStream(stream)) handler(client, packet);
}

}  // namespace Tarnhold
