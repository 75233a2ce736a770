// How a model asks the player, or tells him what he must not miss.
#include "Classes/common/question.h"

#include "Classes/world/game.h"
#include "foundation/translate.h"

namespace Tarnhold {

void tell(const char* literal) {
    tellWith(translate(literal));
}

void tellWith(const char* text, const char* caption, const char* button) {
    game().tell(text, caption, button);
}

void tellNextFrameWith(const XString& text) {
    game().tellNextFrame(text);
}

void ask(const char* literal, const Agreed& agreed) {
    askWith(translate(literal), agreed);
}

void askWith(const char* text, const Agreed& agreed) {
    game().ask(text, agreed);
}

void askForGoldWith(const char* text, unsigned price, const char* setting, const Agreed& agreed,
                    const char* yes, const char* name) {
    game().askForGold(text, price, setting, agreed, yes, name);
}

void tellAndReturnToLogin(const char* literal, float seconds) {
    game().tellAndReturnToLogin(translate(literal), seconds);
}

}  // namespace Tarnhold
