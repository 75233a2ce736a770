// What the dialogs of the battle activities share: the battle that is chosen, and the way into it.
#pragma once

#include "engine/object.h"

namespace Tarnhold {

class BattleActivityAttribute;
class BattleActivityUnit;
struct NetPacket;

const BattleActivityUnit* battleAt(const BattleActivityAttribute* activity, int choice);  // or null
int levelOf(const BattleActivityUnit* battle);  // of difficulty, on which it is fought; -1 without a battle

// Has he the level, the money and the stamina? Else he is told what he lacks.
bool testFight(const BattleActivityUnit& battle);

// The button waits for the server then.
void askForBattle(const NetPacket& request, engine::Object* button);

}  // namespace Tarnhold
