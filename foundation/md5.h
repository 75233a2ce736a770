// The MD5 digest, by which an update server describes its files. It finds damage, not forgery.
#pragma once

#include <array>
#include <cstdint>
#include <string_view>

#include "foundation/xstring.h"

class Md5 {
public:
    Md5& add(std::string_view bytes);
    XString hex() const;  // of all bytes so far: 32 digits, in small letters

private:
    void mixBlock();

    std::array<uint32_t, 4> state_ = {0x67452301, 0xefcdab89, 0x98badcfe, 0x10325476};
    std::array<uint8_t, 64> block_ = {};
    uint64_t length_ = 0;
};
