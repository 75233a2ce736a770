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

// ---- time: scheduler.cpp, action.cpp
Scheduler& scheduler() {
    static Scheduler instance;
    return instance;
}
void Scheduler::schedule(Object*, TimerMethod, float, int, float, bool) {}
void Scheduler::unschedule(Object*, TimerMethod) {}
void Scheduler::unscheduleAll(Object*) {}
void Scheduler::scheduleUpdate(Node*) {}
void Scheduler::unscheduleUpdate(Node*) {}
void Scheduler::runAction(Node*, Action*) {}
void Scheduler::stopAction(Action*) {}
void Scheduler::stopAction(Node*, int) {}
void Scheduler::stopAllActions(Node*) {}
Action* Scheduler::findAction(const Node*, int) const {
    return nullptr;
}
void Scheduler::pause(Node*) {}
void Scheduler::resume(Node*) {}
void Scheduler::enter(Node*) {}
void Scheduler::leave(Node*) {}
void Scheduler::end(Node*) {}
void Scheduler::setTimeScale(float) {}
void Scheduler::stepTimers(float, float) {}
void Scheduler::stepActions(float) {}
void Scheduler::stepUpdates(float) {}
void Scheduler::startNewActions() {}
void Scheduler::endAll() {}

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
