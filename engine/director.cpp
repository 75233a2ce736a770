// The order of a frame, the scene stack, and the order in which a run is taken down.
#include "engine/director.h"

#include <algorithm>

#include "engine/application.h"
#include "engine/audio.h"
#include "engine/font.h"
#include "engine/platform.h"
#include "engine/renderer.h"
#include "engine/texture_cache.h"
#include "engine/view.h"
#include "foundation/log.h"

namespace engine {

Director& director() {
    static Director& instance = *new Director;
    return instance;
}

// ---- the frame

void Director::frame(double real, double stage) {
    switchScene();

    input().deliver();
    runPostedCalls();
    textures().finishLoads();

    scheduler().stepTimers(float(real), float(stage));
    scheduler().stepActions(float(stage));
    scheduler().stepUpdates(float(stage));
    scheduler().startNewActions();

    // While a switch waits, the last picture stays: the old scene would flash up without its overlay.
    if (drawing_ && running_ && !isSwitchWaiting()) draw();
    emptyAutoreleasePool();
}

void Director::draw() {
    renderer().beginFrame(view().getFrameSize(), view().getDesignTransform(), view().getViewport());
    running_->visit();
    renderer().endFrame();
}

void Director::setFrameInterval(double seconds) {
    if (seconds > 0) frameInterval_ = seconds;
}

void Director::purgeCachedData() {
    fonts().purge();
    textures().purge();
}

void Director::showStatistics(bool) {}

// ---- the scene stack

bool Director::mayComeOn(const Scene* scene) const {
    if (!scene) {
        logLine("no scene to show");
    } else if (std::find(stack_.begin(), stack_.end(), scene) != stack_.end()) {
        logLine("the scene is on the stack already");
    } else {
        return true;
    }
    return false;
}

void Director::runScene(Scene* scene) {
    if (!mayComeOn(scene)) return;
    if (!stack_.empty()) dropTopScene();
    putOnTop(scene);
}

void Director::replaceAllScenes(Scene* scene) {
    if (!scene) return logLine("no scene to show");
    while (!stack_.empty())
        dropTopScene();
    putOnTop(scene);
}

void Director::pushScene(Scene* scene) {
    if (mayComeOn(scene)) putOnTop(scene);
}

void Director::popScene() {
    if (stack_.size() < 2) return logLine("the only scene can't be popped");
    dropTopScene();
}

void Director::putOnTop(Scene* scene) {
    stack_.push_back(scene);
    std::erase(dropped_, scene);  // it may have been dropped in this very frame
}

void Director::dropTopScene() {
    dropped_.push_back(stack_.back());
    stack_.pop_back();
}

// The old scene leaves, then the new one counts as running, then it enters: its hook may build an overlay on
// the running scene.
void Director::switchScene() {
    if (isSwitchWaiting()) {
        Held<Scene> next = stack_.back();
        if (running_) running_->onExit();
        scheduler().setTimeScale(1);  // a fight can be left in the middle of slow motion
        running_ = next;
        running_->onEnter();
    }
    cleanUpDroppedScenes();
}

// Callers may go on using them to the end of the frame.
void Director::cleanUpDroppedScenes() {
    for (const Held<Scene>& scene : std::exchange(dropped_, {})) {
        scene->leaveParent(true);
    }
}

void Director::dropAllScenes() {
    if (running_) running_->onExit();
    while (!stack_.empty())
        dropTopScene();
    cleanUpDroppedScenes();
    running_ = nullptr;
}

// ---- the end

// Dialogs die while the models that they watch still live; what all of them draw with goes last.
void Director::end() {
    dropAllScenes();
    emptyAutoreleasePool();
    if (Application* application = Application::get()) application->exit();
    dropAllScenes();
    emptyAutoreleasePool();

    input().end();
    scheduler().endAll();
    dropPostedCalls();
    notifications().end();
    emptyAutoreleasePool();
    fonts().end();
    textures().end();
    audio().close();
    endRequested_ = false;
}

}  // namespace engine
