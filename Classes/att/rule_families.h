// Makes the classes of all rule families known to their factories.
#pragma once

namespace Tarnhold {

// Call it at the launch, before anything reads a table: the factories have no lock.
void registerRuleFamilies();

}  // namespace Tarnhold
