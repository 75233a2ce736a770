// A request that the game sends: its name, the packet class that writes its body, and its id. They stand in
// requests/, a file a feature. An answer often has the id of its request: what the server sends stands in
// messages.h.
//
//     sendRequest(kHarvest(field, useGold));
//
// What carries more than a few plain values has a packet class of its own, which knows its id.
#pragma once

#include "Classes/netpkt/packets_generic.h"

namespace Tarnhold {

template <class Message>
struct Request {
    using Packet = Message;

    uint16_t id;

    Message operator()(const auto&... values) const { return Message(id, values...); }
};

// The base of a packet class that only one request has: `struct NetPacket_Plant : RequestPacket<kPlant> {`.
template <auto request>
using RequestPacket = Packet<typename decltype(request)::Packet, request.id>;

}  // namespace Tarnhold
