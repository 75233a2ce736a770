// Keeps a request from being sent twice: the button that has just sent it is disabled until the answer comes,
// the server refuses or the line is lost; or for ten seconds.
#pragma once

#include <functional>

namespace engine {
class MenuItem;
}

namespace Tarnhold {

// A request with many answers may go on for longer.
void pauseButton(engine::MenuItem& button, const std::function<bool()>& goesOn = {});
void resumeButton(engine::MenuItem& button);

}  // namespace Tarnhold
