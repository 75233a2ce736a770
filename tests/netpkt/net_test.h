// What the tests of connections share: frames made by hand, and patience.
#pragma once

#include <gtest/gtest.h>

#include "tests/eventually.h"
#include "tests/wire/frames.h"

using Tarnhold::Bytes;
using Tarnhold::fromHex;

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
