// The keyboard: who gets the typed text, and when it opens and closes.
#include <SDL_keyboard.h>

#include "engine/input.h"

namespace engine {

TextInputDelegate::~TextInputDelegate() {
    if (isAttached()) setReceiver(nullptr);
}

void TextInputDelegate::setReceiver(TextInputDelegate* receiver) {
    input().textReceiver_ = receiver;
    if (receiver) {
        SDL_StartTextInput();
    } else {
        SDL_StopTextInput();
    }
}

bool TextInputDelegate::isAttached() const {
    return input().textReceiver_ == this;
}

bool TextInputDelegate::attach() {
    if (!takesText()) return false;
    if (isAttached()) return true;
    Held<Object> held = dynamic_cast<Object*>(this);
    TextInputDelegate* present = input().textReceiver_;
    if (present && !present->detach()) return false;
    if (!mayAttach()) return false;
    setReceiver(this);
    return true;
}

// Whoever is asked may take the field off the stage, which closes the keyboard, too: that asks no second
// time.
bool TextInputDelegate::detach() {
    if (!isAttached()) return false;
    Held<Object> held = dynamic_cast<Object*>(this);
    setReceiver(nullptr);
    if (mayDetach()) return true;
    setReceiver(this);
    return false;
}

void TextInputDelegate::keyboardClosed() {
    if (!isAttached()) return;
    Held<Object> held = dynamic_cast<Object*>(this);
    setReceiver(nullptr);
    mayDetach();
}

}  // namespace engine
