// Keeps a request from being sent twice: its button is disabled until the answer comes, or for ten seconds.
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
