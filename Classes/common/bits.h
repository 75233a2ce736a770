// Masks with a bit for each profession, step or kind.
#pragma once

#include <concepts>
#include <limits>

namespace Tarnhold {

// A bit that the mask has no room for is clear: such numbers come from the server and from tables.
template <std::unsigned_integral Mask>
constexpr bool hasBit(Mask mask, long long bit) {
    return bit >= 0 && bit < std::numeric_limits<Mask>::digits && (mask >> bit & 1);
}

// In a mask whose last bit stands for all further ones, too.
template <std::unsigned_integral Mask>
constexpr bool hasBitOrLast(Mask mask, long long bit) {
    constexpr long long kLast = std::numeric_limits<Mask>::digits - 1;
    return hasBit(mask, bit < kLast ? bit : kLast);
}

}  // namespace Tarnhold
