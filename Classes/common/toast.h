// How a model says no.
#pragma once

namespace Tarnhold {

// Show the literal's translation, or a text that is ready to be read, and answer false: `return
// refuse("…");`.
bool refuse(const char* literal, unsigned seconds = 3);
bool refuseWith(const char* text, unsigned seconds = 3);

// The same for news that is no refusal.
void toast(const char* literal, unsigned seconds = 3);
void toastWith(const char* text, unsigned seconds = 3);
void closeToast();

// Offer to recharge, or to exchange gold for copper, and answer false.
bool refuseForGold();
bool refuseForCopper();

}  // namespace Tarnhold
