#include "engine/pad_keys.h"

#include <utility>

namespace engine {

namespace {

constexpr int kFirstDirection = 19, kLastDirection = 22;

}  // namespace

void PadKeys::change(int code, bool down) {
    Kind& kind = kinds_[code < kFirstDirection || code > kLastDirection];
    std::erase(kind.down, code);
    if (!down) return;
    kind.down.push_back(code);
    kind.fresh = code;
}

int PadKeys::Kind::next() {
    const int tapped = std::exchange(fresh, 0);
    return tapped ? tapped : down.empty() ? 0 : down.back();
}

}  // namespace engine
