// Which steps of the guide the HUD may offer by itself.
#pragma once

#include <vector>

namespace Tarnhold {

// Rows of the guide's table, in its order: not yet shown to the hero, with their mission and the step before
// them as they ask.
std::vector<int> dueGuideRows(int ownerTag);

}  // namespace Tarnhold
