#include "Classes/UI/Controller/controls/button_pause.h"

#include "Classes/map/call_invoke_action.h"
#include "engine/menu.h"

namespace Tarnhold {

namespace {

constexpr int kPauseTag = 10002;
constexpr float kPauseSeconds = 10;

}  // namespace

void pauseButton(engine::MenuItem& button) {
    button.setEnabled(false);
    button.runAction(callAfter(kPauseSeconds, [&button] { button.setEnabled(true); }))->setTag(kPauseTag);
}

void resumeButton(engine::MenuItem& button) {
    button.stopActionByTag(kPauseTag);
    button.setEnabled(true);
}

}  // namespace Tarnhold
