// The thief hunt, the stamina handout, the world boss and the login gifts share the glow of two HUD buttons.
// Whichever ends leaves it on for the others.
#pragma once

namespace Tarnhold {

// Of the thief hunt and the world boss.
inline bool isRunningState(int state) {
    return state == 1 || state == 4;
}

// False, too, for a hero without the activity.
bool thiefHuntRests();
bool staminaHandoutRests();

void lightActivityButtons(bool on = true);
void dimActivityButtonsUnlessGiftWaits();
void dimActivityButtonsIfIdle();  // and only while the two above rest

}  // namespace Tarnhold
