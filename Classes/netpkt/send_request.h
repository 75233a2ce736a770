// How a model's action ends: `return TestHarvest(field) && sendRequest(NetPacket_Int(kHarvest, field));`
#pragma once

namespace Tarnhold {

struct NetPacket;

bool sendRequest(const NetPacket& packet);  // to the game server; always true
// The same, followed by a line for the server's log of what the player does.
bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail = 0);

}  // namespace Tarnhold
