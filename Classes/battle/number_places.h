// Where the numbers that leap from wounds can be read.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

// The nearest to the wished one that is clear of the map's other numbers and in sight. Where none is, the
// hero's own number takes the place of the one that has stood the longest; anybody else's gets an empty one.
engine::Rect placeForNumber(engine::Node& number, engine::Rect wished, bool isOwn);

}  // namespace Tarnhold
