// Keeps the game connection alive, and cuts one whose server has stopped answering.
#pragma once

namespace Tarnhold {

// From the moment the connection is up until it has closed. Doing either twice is harmless.
void InstallPingServerScheduler();
void UninstallPingServerScheduler();

void Ping_ClientMsgSend();    // a request waits for an answer
void Ping_ServerMsgReturn();  // any frame counts as one
bool Ping_IsWaiting();        // for the answer to the latest request, if it gets one
bool Ping_IsUnanswered();     // the server is slow

}  // namespace Tarnhold
