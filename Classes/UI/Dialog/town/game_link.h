// What the town and the battles do when the game server is lost, and when it is back.
#pragma once

namespace Tarnhold {

// True once the server has the hero back. Without one the player comes to the login screen.
bool followGameLink(int link, int event);
// A connection that was lost while a scene loaded has told only the one before it.
void offerToReconnectIfLost();
// Later the server tells only what changes.
void askWhatTheHudShows();

}  // namespace Tarnhold
