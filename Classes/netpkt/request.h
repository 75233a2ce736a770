// A request that the game sends: its name, the packet class that writes its body, and its id. They stand in
// requests/, a file a feature. An answer often has the id of its request: what the server sends stands in
// messages.h.
//
//     sendRequest(kHarvest(field, useGold));
//
// What carries more than a few plain values has a packet class of its own, which knows its id. Its request stands
// behind it.
#pragma once

#include "Classes/netpkt/packets_generic.h"

namespace Tarnhold {

template <class Message>
struct Request {
    using Packet = Message;

    uint16_t id = Message::ownId;

    Message operator()(const auto&... values) const { return Message(id, values...); }
};

}  // namespace Tarnhold
