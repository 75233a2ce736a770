// For a fixture that changes which dialogs the game has: the real table is back when it ends.
#pragma once

#include <algorithm>
#include <vector>

#include "Classes/UI/Dialog/hud/dialog_table.h"

class DialogTableKeeper {
public:
    ~DialogTableKeeper() { std::ranges::copy(real_, Tarnhold::dialogTable().begin()); }

private:
    const std::vector<Tarnhold::DialogKind> real_{Tarnhold::dialogTable().begin(),
                                                  Tarnhold::dialogTable().end()};
};
