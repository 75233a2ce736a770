// How a model asks the player, or tells him what he must not miss: in a box over whatever is on the screen.
#pragma once

#include "foundation/delegate.h"

namespace Tarnhold {

// Like toast and toastWith: `tell` and `ask` show the literal's translation, those named "With" a text that
// is ready to be read.

// He closes it with its one button, which has the layout's text unless another is given.
void tell(const char* literal);
void tellWith(const char* text, const char* caption = nullptr, const char* button = nullptr);
void tellNextFrameWith(const XString& text);  // on whatever scene is shown then

// What he says yes to. Nothing follows from a no.
using Agreed = Tovic::Delegate<void()>;
void ask(const char* literal, const Agreed& agreed);
void askWith(const char* text, const Agreed& agreed);
// For his gold. Once he has chosen not to be asked again, which his profile keeps under `setting`, it is yes
// at once. `yes` is what the button says, if not only that; by `name` a settings screen can list his answer.
void askForGoldWith(const char* text, unsigned price, const char* setting, const Agreed& agreed,
                    const char* yes = "确 定", const char* name = nullptr);

// Its one button leads to the login screen; so does waiting.
void tellAndReturnToLogin(const char* literal, float seconds = 5);

}  // namespace Tarnhold
