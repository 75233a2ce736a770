// The mark that something has been claimed comes down like a stamp.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

void stampDown(engine::Node& mark);
// With a burst of light, which the second node shows.
void stampDown(engine::Node& mark, engine::Node& audience);

}  // namespace Tarnhold
