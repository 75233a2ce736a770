// How a screen before the town gives up when it has lost its server.
#pragma once

namespace Tarnhold {

// A box whose one button leads to the login screen; so does waiting.
void tellAndReturnToLogin(const char* text, float seconds = 5);

}  // namespace Tarnhold
