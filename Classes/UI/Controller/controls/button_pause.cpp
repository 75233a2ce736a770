#include "Classes/UI/Controller/controls/button_pause.h"

#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/unanswered.h"
#include "engine/menu.h"

namespace Tarnhold {

namespace {

constexpr int kPauseTag = 10002;
constexpr float kPauseSeconds = 10, kMoreSeconds = 0.2f;

void resumeLater(engine::MenuItem& button, float seconds, const std::function<bool()>& goesOn) {
    const auto resume = [&button, goesOn] {
        if (goesOn && goesOn()) return resumeLater(button, kMoreSeconds, goesOn);
        button.setEnabled(true);
    };
    button.runAction(callAfter(seconds, resume))->setTag(kPauseTag);
}

}  // namespace

void pauseButton(engine::MenuItem& button, const std::function<bool()>& goesOn) {
    button.setEnabled(false);
    resumeLater(button, kPauseSeconds, goesOn);
    unansweredRequests().onFailure([paused = engine::Weak(&button)] {
        if (paused && paused->getActionByTag(kPauseTag)) resumeButton(*paused.get());
    });
}

void resumeButton(engine::MenuItem& button) {
    button.stopActionByTag(kPauseTag);
    button.setEnabled(true);
}

}  // namespace Tarnhold
