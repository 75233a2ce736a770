// What can be done with a player whose card or row was tapped.
#pragma once

#include "engine/node.h"
#include "foundation/xstring.h"

namespace Tarnhold {

// The panel with the buttons lies middle on middle, wherever in the dialog the two are.
void placeOver(engine::Node& panel, const engine::Node& card);
// The buttons that can be seen come one after the other.
void popInButtons(const engine::Node& panel, int firstTag, int count);

void viewPlayer(const XString& name, const char* ifOneself = "这是自己");
void befriendPlayer(const XString& name);
// Says no when he's a friend already, or the list of friends is full.
void askForFriendship(const XString& name);

}  // namespace Tarnhold
