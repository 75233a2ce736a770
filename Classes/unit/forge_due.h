// Which of the worn pieces is worth forging now: for the red dots.
#pragma once

namespace Tarnhold {

class QXEquipableUnit;

// It trails its wearer by some levels, and he can pay the next step.
bool shouldForge(const QXEquipableUnit& unit, unsigned slot);

}  // namespace Tarnhold
