#include "Classes/common/login_progress.h"

#include "Classes/world/game.h"
#include "engine/scheduler.h"

namespace Tarnhold {

LoginProgress& loginProgress() {
    static LoginProgress progress;
    return progress;
}

void LoginProgress::reach(Step step) {
    step_ = step;
    lastNews_ = engine::clockMilliseconds();
}

// Whoever plays already hears much that is no answer to another login.
void LoginProgress::heard() {
    const bool plays = game().getTownNode() || game().getBattleNode();
    if (!plays || step_ != Step::loggingIn) lastNews_ = engine::clockMilliseconds();
}

// How long connecting takes is the network's matter; it always ends with news.
LoginProgress::Step LoginProgress::step() const {
    constexpr int64_t kMostSilence = 10000;
    const bool silent = engine::clockMilliseconds() - lastNews_ >= kMostSilence;
    return silent && step_ != Step::connecting ? Step::none : step_;
}

}  // namespace Tarnhold
