// Binary blocks as text (Base64): how data files store bit masks and tables.
#pragma once

#include <cstddef>
#include <cstdint>
#include <vector>

#include "foundation/xstring.h"

struct RiDazi64Dezor {
    static XString Encode(const void* data, size_t length);
    // White space is skipped; the padding at the end may be missing.
    static std::vector<uint8_t> Decode(const char* text);
};
