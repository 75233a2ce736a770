// When the HUD offers the guide by itself, and which of its steps.
#pragma once

#include <vector>

namespace Tarnhold {

// Rows of the guide's table, in its order: not yet shown to the hero, with their mission and the step before
// them as they ask.
std::vector<int> dueGuideRows(int ownerTag);

// Whom it leads on after each dialog. The others find their way from the town's entrance.
bool isBeginner();

}  // namespace Tarnhold
