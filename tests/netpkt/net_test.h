// What the tests of connections share: bytes as text, and patience.
#pragma once

#include <gtest/gtest.h>

#include <chrono>
#include <sstream>
#include <thread>

#include "Classes/netpkt/packet.h"

using Tarnhold::Bytes;

// "01 FE"
inline Bytes hex(const char* text) {
    Bytes bytes;
    std::istringstream words(text);
    for (unsigned byte; words >> std::hex >> byte;) {
        bytes.push_back(uint8_t(byte));
    }
    return bytes;
}

inline Bytes join(std::initializer_list<Bytes> pieces) {
    Bytes all;
    for (const Bytes& piece : pieces) {
        all.insert(all.end(), piece.begin(), piece.end());
    }
    return all;
}

inline Bytes frameOf(uint16_t id, const Bytes& body = {}) {
    size_t length = body.size() + 4;
    return join({{uint8_t(id), uint8_t(id >> 8), uint8_t(length), uint8_t(length >> 8)}, body});
}

// False after a minute.
[[nodiscard]] bool eventually(auto&& condition) {
    auto end = std::chrono::steady_clock::now() + std::chrono::minutes(1);
    while (!condition()) {
        if (std::chrono::steady_clock::now() > end) return false;
        std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    return true;
}
