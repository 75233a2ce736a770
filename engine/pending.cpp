// Places kept for parts of the engine that are being built: each goes when its real code lands.
#include "engine/application.h"
#include "engine/director.h"
#include "engine/label.h"
#include "engine/progress_timer.h"
#include "engine/view.h"

namespace engine {

// ---- text: text_input.cpp
TextInputDelegate::~TextInputDelegate() {
    if (isAttached()) input().textReceiver_ = nullptr;
}
bool TextInputDelegate::attach() {
    input().textReceiver_ = this;
    return true;
}
bool TextInputDelegate::detach() {
    input().textReceiver_ = nullptr;
    return true;
}
bool TextInputDelegate::isAttached() const {
    return input().textReceiver_ == this;
}
void TextInputDelegate::keyboardClosed() {
    detach();
}

}  // namespace engine
