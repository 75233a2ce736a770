// Checks the data below db/ as the game would load it.
#pragma once

#include <string>
#include <vector>

namespace Tarnhold {

// One line for each reference that leads nowhere (GUIDs, IDs, pictures), each table that is empty or loses
// records, each attribute or list that nothing reads, and each place where a hero would not get on. The
// registry must not have loaded anything else.
std::vector<std::string> faultsOfTheData();

}  // namespace Tarnhold
