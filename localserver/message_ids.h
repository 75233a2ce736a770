// The messages that the server sends, by the names that they have in messages.h.
#pragma once

#include <cstdint>
#include <string_view>

#include "Classes/netpkt/messages.h"

namespace localserver {

// A name that no message has doesn't compile.
consteval uint16_t messageId(std::string_view wanted) {
#define ID(id, name, Message) \
    if (wanted == #name) return id;
    GAME_MESSAGES(ID)
#undef ID
    throw "no message has this name";
}

}  // namespace localserver
