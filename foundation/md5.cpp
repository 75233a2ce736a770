// MD5: four rounds of sixteen steps over each block of 64 bytes.
#include "foundation/md5.h"

#include <bit>
#include <cmath>

namespace {

// What a step adds is the fraction of the sine of its number.
std::array<uint32_t, 64> sineTable() {
    std::array<uint32_t, 64> table;
    for (size_t step = 0; step < table.size(); ++step)
        table[step] = uint32_t(std::ldexp(std::fabs(std::sin(double(step + 1))), 32));
    return table;
}

// A round takes the block's words in strides, and its rotations in turn.
constexpr struct {
    size_t firstWord, stride;
    int rotations[4];
} kRounds[] = {
    {0, 1, {7, 12, 17, 22}}, {1, 5, {5, 9, 14, 20}}, {5, 3, {4, 11, 16, 23}}, {0, 7, {6, 10, 15, 21}}};

uint32_t blend(size_t round, uint32_t b, uint32_t c, uint32_t d) {
    if (round == 0) return (b & c) | (~b & d);
    if (round == 1) return (d & b) | (~d & c);
    return round == 2 ? b ^ c ^ d : c ^ (b | ~d);
}

}  // namespace

Md5& Md5::add(std::string_view bytes) {
    for (char byte : bytes) {
        block_[length_++ % block_.size()] = uint8_t(byte);
        if (length_ % block_.size() == 0) mixBlock();
    }
    return *this;
}

void Md5::mixBlock() {
    static const std::array<uint32_t, 64> sines = sineTable();
    const auto words = std::bit_cast<std::array<uint32_t, 16>>(block_);
    static_assert(std::endian::native == std::endian::little);
    auto [a, b, c, d] = state_;
    for (size_t step = 0; step < sines.size(); ++step) {
        const auto& round = kRounds[step / 16];
        const uint32_t sum =
            a + blend(step / 16, b, c, d) + sines[step] + words[(round.firstWord + round.stride * step) % 16];
        a = d, d = c, c = b;
        b += std::rotl(sum, round.rotations[step % 4]);
    }
    state_ = {state_[0] + a, state_[1] + b, state_[2] + c, state_[3] + d};
}

// The last block ends with the number of bits.
XString Md5::hex() const {
    Md5 padded = *this;
    padded.add("\x80");
    while (padded.length_ % block_.size() != 56)
        padded.add({"", 1});
    const auto bits = std::bit_cast<std::array<char, 8>>(length_ * 8);
    padded.add({bits.data(), bits.size()});

    XString digits;
    for (uint8_t byte : std::bit_cast<std::array<uint8_t, 16>>(padded.state_)) {
        for (int half : {byte >> 4, byte & 15})
            digits += "0123456789abcdef"[half];
    }
    return digits;
}
