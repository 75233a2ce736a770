// A request that the game sends: its name, the packet class that writes its body, and its id. They stand in
// requests/, a file a feature. An answer often has the id of its request: what the server sends stands in
// messages.h.
//
//     sendRequest(kHarvest(field, useGold));
//
// Behind the id stands what it waits for on a slow line, if that is more than an equal one: waits.h.
//
// What carries more than a few plain values has a packet class of its own, which knows both. Its request stands
// behind it.
#pragma once

#include "Classes/netpkt/packets_generic.h"

namespace Tarnhold {

template <class Message>
struct Request {
    using Packet = Message;

    uint16_t id = Message::ownId;
    Waits waits = Message::ownWaits;

    Message operator()(const auto&... values) const {
        Message request(id, values...);
        request.waits = waits;
        return request;
    }
};

}  // namespace Tarnhold
