// Moves an experience bar to what has been reached within the level.
#pragma once

#include <algorithm>

#include "engine/actions.h"
#include "engine/progress_timer.h"

namespace Tarnhold {

// A bar that would have to sink has seen a new level: it runs full first.
inline void runLevelBar(engine::ProgressTimer& bar, float percent) {
    using namespace engine;
    const float filled = std::min(percent, 100.f);
    bar.stopAllActions();
    if (bar.getPercentage() > filled + 0.01f) {
        bar.runAction(Sequence::create(ProgressTo::create(1, 100), ProgressFromTo::create(1, 0, filled)));
    } else {
        bar.runAction(ProgressTo::create(1, filled));
    }
}

}  // namespace Tarnhold
