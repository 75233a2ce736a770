// The file checksum: the table of the common CRC-32, but shifted the other way and without inversion.
#include "foundation/crc32.h"

#include <array>
#include <cstdint>

namespace {

constexpr auto table = [] {
    std::array<uint32_t, 256> entries{};
    for (uint32_t i = 0; i < 256; ++i) {
        uint32_t x = i;
        for (int bit = 0; bit < 8; ++bit)
            x = x & 1 ? (x >> 1) ^ 0xEDB88320 : x >> 1;
        entries[i] = x;
    }
    return entries;
}();

}  // namespace

unsigned CRC32_Generate(unsigned crc, const unsigned char* data, unsigned length) {
    for (unsigned i = 0; i < length; ++i)
        crc = table[crc >> 24] ^ (crc << 8 | data[i]);
    return crc;
}
