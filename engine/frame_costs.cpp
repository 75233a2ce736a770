// Counts what frames cost.
#include "engine/frame_costs.h"

#include <algorithm>
#include <cmath>

namespace engine {

void FrameCosts::add(double milliseconds, int drawCalls) {
    ++frames_;
    sum_ += milliseconds;
    longest_ = std::max(longest_, milliseconds);
    drawCalls_ += drawCalls;
    ++columns_[std::min(size_t(milliseconds / kStep), columns_.size() - 1)];
}

double FrameCosts::getPercentile(double share) const {
    int64_t rest = std::llround(std::ceil(share * frames_));
    for (size_t i = 0; i + 1 < columns_.size(); ++i) {
        rest -= columns_[i];
        if (rest <= 0) return std::min(double(i + 1) * kStep, longest_);
    }
    return longest_;
}

}  // namespace engine
