// Who gets the typed text. The window opens its keyboard while there is somebody.
#include "engine/input.h"

namespace engine {

TextInputDelegate::~TextInputDelegate() {
    if (isAttached()) input().textReceiver_ = nullptr;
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
    input().textReceiver_ = this;
    return true;
}

// Whoever is asked may take the field off the stage, which closes the keyboard, too: that asks no second
// time.
bool TextInputDelegate::detach() {
    if (!isAttached()) return false;
    Held<Object> held = dynamic_cast<Object*>(this);
    input().textReceiver_ = nullptr;
    if (mayDetach()) return true;
    input().textReceiver_ = this;
    return false;
}

void TextInputDelegate::keyboardClosed() {
    if (!isAttached()) return;
    Held<Object> held = dynamic_cast<Object*>(this);
    input().textReceiver_ = nullptr;
    mayDetach();
}

}  // namespace engine
