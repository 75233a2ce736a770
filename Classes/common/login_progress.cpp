#include "Classes/common/login_progress.h"

#include "engine/scheduler.h"

namespace Tarnhold {

LoginProgress& loginProgress() {
    static LoginProgress progress;
    return progress;
}

void LoginProgress::reach(Step step) {
    step_ = step;
    heard();
}

void LoginProgress::heard() {
    lastNews_ = engine::clockMilliseconds();
}

// How long connecting takes is the network's matter; it always ends with news.
LoginProgress::Step LoginProgress::step() const {
    constexpr int64_t kMostSilence = 10000;
    const bool silent = engine::clockMilliseconds() - lastNews_ >= kMostSilence;
    return silent && step_ != Step::connecting ? Step::none : step_;
}

}  // namespace Tarnhold
