// Keeps a request from being sent twice: its button is disabled until the answer comes, or for ten seconds.
#pragma once

namespace engine {
class MenuItem;
}

namespace Tarnhold {

void pauseButton(engine::MenuItem& button);
void resumeButton(engine::MenuItem& button);

}  // namespace Tarnhold
