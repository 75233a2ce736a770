#include "Classes/unit/shells.h"

#include "Classes/att/battle_tables.h"
#include "Classes/unit/qx_unit.h"

namespace Tarnhold {

void showShells(QXUnit& unit, bool on) {
    constexpr unsigned kShellsRow = 203;
    constexpr int kInFront = 1000;
    // By this name others see that he is protected.
    constexpr char kEffect[] = "shell";
    if (!on) return unit.DelEffect(kEffect);
    if (const auto* row = rowOrNothing(battleTables().buffStates, kShellsRow))
        unit.AddEffect(kEffect, row->effect, EffectPlace::Foot, kInFront);
}

}  // namespace Tarnhold
