// How a model's action ends: `return TestHarvest(field) && sendRequest(NetPacket_Int(kHarvest, field));`
#pragma once

namespace Tarnhold {

struct NetPacket;

bool sendRequest(const NetPacket& packet);  // to the game server; always true

}  // namespace Tarnhold
