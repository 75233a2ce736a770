// Whose names are seen where many stand close together.
#pragma once

namespace Tarnhold {

class SceneWithRole;

// A player's name fades where it would lie over that of the hero, a resident or a player nearer to him.
void fadeCoveredNames(const SceneWithRole& map);

}  // namespace Tarnhold
