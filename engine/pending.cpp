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

// ---- drawing: renderer.cpp
Renderer& renderer() {
    static Renderer instance;
    return instance;
}
void Renderer::push(const Transform&) {}
void Renderer::pop() {}
void Renderer::pushOpacity(uint8_t) {}
void Renderer::popOpacity() {}
void Renderer::fill(const Rect&, Rgba) {}
void Renderer::setLineColour(uint32_t) {}
void Renderer::setLineWidth(float) {}
void Renderer::strip(const Point*, int) {}

// ---- touch: touch_search.cpp
uint32_t Node::qmOnNativeTouchEvent(Point, uint32_t event, Touch*) {
    return event & touchFlags_;
}

}  // namespace engine
