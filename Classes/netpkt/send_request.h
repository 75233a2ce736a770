// How a model's action ends: `return TestHarvest(field) && sendRequest(kHarvest(field, useGold));`
//
// Who presses twice on a slow line pays once: the same request isn't sent again before its answer has come.
// And while the answer to another may change what this one means, it is refused with a word to the player.
// What has no answer, or may come twice in a moment, goes out by Game::netSend().
#pragma once

#include "Classes/netpkt/requests.h"

namespace Tarnhold {

bool sendRequest(const NetPacket& packet);  // to the game server; false when it is refused
// The same, followed by a line for the server's log of what the player does.
bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail = 0);
// For questions, and for what the player says: when the connection is lost before the answer, it goes out
// again after the reconnect. Always true.
bool sendUntilAnswered(const NetPacket& packet);

// False, with a word to the player, while an answer is on its way that may change prices and purses.
bool testPricesAreKnown();

}  // namespace Tarnhold
