// Hash codes that tell letter case apart and differ by their type.
#include "foundation/xhashstring.h"

#include <array>

namespace tovic_singlebyte {

namespace {

// Computes three hash codes for a text from a table of pseudo-random numbers made at compile time.
// Each code reads its own row of the table, so one text gets codes that are independent of each
// other. FlushHashcode must run again after the text changes, as the codes are stored.
constexpr int rows = 5;

constexpr auto table = [] {
    std::array<uint32_t, rows * 256> entries{};
    uint32_t seed = 0x00100001;
    const auto next = [&] { return (seed = (seed * 125 + 3) % 0x2AAAAB) & 0xFFFF; };
    for (size_t column = 0; column < 256; ++column) {
        for (size_t row = 0; row < rows; ++row) {
            // The order of these calls and of both loops decides every entry; another order
            // changes all hash codes.
            const uint32_t high = next(), low = next();
            entries[row * 256 + column] = high << 16 | low;
        }
    }
    return entries;
}();

uint32_t hashcode(const char* text, size_t type) {
    uint32_t a = 0x7FED7FED, b = 0xEEEEEEEE;
    for (; *text; ++text) {
        // Unsigned, or bytes from 0x80 on would give a negative column.
        const uint8_t ch = uint8_t(*text);
        a = table[type * 256 + ch] ^ (a + b);
        b = ch + a + b + (b << 5) + 3;
    }
    // An empty text gives 0x7FED7FED, the value that the codes of a default-made XHashString start
    // with.
    return a;
}

}  // namespace

uint32_t XHashString::FlushHashcode() {
    for (size_t type = 0; type < 3; ++type)
        codes[type] = hashcode(*this, type);
    return codes[2];
}

}  // namespace tovic_singlebyte
