// Frames as the tests spell them.
#pragma once

#include <string>

#include "Classes/netpkt/packet.h"

namespace Tarnhold {

// Blanks may stand between the bytes.
inline Bytes fromHex(std::string hex) {
    std::erase(hex, ' ');
    Bytes bytes;
    for (size_t i = 0; i < hex.size(); i += 2) {
        bytes.push_back(uint8_t(std::stoi(hex.substr(i, 2), nullptr, 16)));
    }
    return bytes;
}

inline bool readFrame(NetPacket& packet, const Bytes& frame) {
    NetReadStream stream(frame.data(), unsigned(frame.size()));
    return packet.ReadStream(stream);
}

}  // namespace Tarnhold
