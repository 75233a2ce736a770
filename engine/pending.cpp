// Places kept for parts of the engine that are being built: each goes when its real code lands.
#include "engine/application.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/label.h"
#include "engine/platform.h"
#include "engine/progress_timer.h"
#include "engine/view.h"

namespace engine {

// ---- sound: audio.cpp
Audio& audio() {
    static Audio instance;
    return instance;
}
void Audio::close() {}
int Audio::playEffect(const XString&, bool) {
    return 0;
}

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
