// Base64 with the standard alphabet and "=" as padding, without line breaks.
#include "foundation/base64.h"

#include <array>

namespace {

constexpr char alphabet[] = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

// Padding and foreign characters count as 0.
constexpr auto values = [] {
    std::array<uint8_t, 128> table{};
    for (uint8_t i = 0; i < 64; ++i)
        table[size_t(alphabet[i])] = i;
    return table;
}();

constexpr bool isSkipped(char c) {
    return c == ' ' || (c >= 0x07 && c <= 0x0D);
}

}  // namespace

XString RiDazi64Dezor::Encode(const void* data, size_t length) {
    auto in = static_cast<const uint8_t*>(data);
    XString text;
    char* out = text.GetBufferSetLength(int((length + 2) / 3 * 4));
    for (; length >= 3; length -= 3, in += 3) {
        *out++ = alphabet[in[0] >> 2];
        *out++ = alphabet[(in[0] & 3) << 4 | in[1] >> 4];
        *out++ = alphabet[(in[1] & 15) << 2 | in[2] >> 6];
        *out++ = alphabet[in[2] & 63];
    }
    if (length > 0) {
        const uint8_t second = length == 2 ? in[1] : 0;
        *out++ = alphabet[in[0] >> 2];
        *out++ = alphabet[(in[0] & 3) << 4 | second >> 4];
        *out++ = length == 2 ? alphabet[(second & 15) << 2] : '=';
        *out++ = '=';
    }
    return text;
}

std::vector<uint8_t> RiDazi64Dezor::Decode(const char* text) {
    std::vector<uint8_t> data;
    data.reserve(strlen(text) / 4 * 3 + 2);
    char group[4];
    int count = 0;
    auto append = [&](int bytes) {
        uint32_t bits = 0;
        for (char c : group)
            bits = bits << 6 | values[c & 0x7F];
        for (int i = 0; i < bytes; ++i)
            data.push_back(uint8_t(bits >> (16 - 8 * i)));
        count = 0;
    };
    for (; *text; ++text) {
        if (isSkipped(*text)) continue;
        group[count++] = *text;
        if (count == 4) append((group[2] & 0x7F) == '=' ? 1 : (group[3] & 0x7F) == '=' ? 2 : 3);
    }
    if (count > 0) {
        const int bytes = count - 1;
        while (count < 4)
            group[count++] = '=';
        append(bytes);
    }
    return data;
}
