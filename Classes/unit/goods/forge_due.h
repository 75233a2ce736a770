// For which of the worn pieces something can be done now: for the red dots.
#pragma once

namespace Tarnhold {

class QXEquipableUnit;

// It trails its wearer by some levels, and he can pay the next step.
bool shouldForge(const QXEquipableUnit& unit, unsigned slot);
// It is strong enough for its next grade, and he has all that this takes.
bool shouldAdvance(const QXEquipableUnit& unit, unsigned slot);
// It has an empty socket, and there are gems in the bag.
bool shouldSetGem(const QXEquipableUnit& unit, unsigned slot);

}  // namespace Tarnhold
