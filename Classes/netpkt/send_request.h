// How a model's action ends: `return TestHarvest(field) && sendRequest(kHarvest(field, useGold));`
//
// On a slow line, a request waits while one is on its way whose answer may change what it means or, unless it
// may be repeated, while its equal is: the player is told so, and his dialog stays open for him to press
// again. Each request says where it is declared what it needs and what it changes: waits.h tells how.
#pragma once

namespace Tarnhold {

struct NetPacket;

bool sendRequest(const NetPacket& packet);  // to the game server; false when it did not go out
// The same, followed by a line for the server's log of what the player does.
bool sendAndLog(const NetPacket& packet, unsigned logKind, unsigned logAction, unsigned logDetail = 0);
// For questions, and for what the player says: when the connection is lost before the answer, it goes out
// again after the reconnect.
bool sendUntilAnswered(const NetPacket& packet);

// False, with a word to the player, while an answer is on its way that may change prices and purses.
bool testPricesAreKnown();

}  // namespace Tarnhold
