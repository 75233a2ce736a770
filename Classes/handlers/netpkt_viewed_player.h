// Another player's details, which come one message at a time.
#pragma once

namespace Tarnhold {

struct NetPacket;

// The next question about him. None is asked once the hero wants to look at somebody else: its answer doesn't
// say whom it is about.
void askOnAboutPlayer(const NetPacket& question);

}  // namespace Tarnhold
