// The order of a frame, the scene stack, and the order in which a run is taken down.
#include "engine/director.h"

#include <algorithm>
#include <thread>

#include "engine/application.h"
#include "engine/audio.h"
#include "engine/font.h"
#include "engine/platform.h"
#include "engine/renderer.h"
#include "engine/slow_frames.h"
#include "engine/statistics_display.h"
#include "engine/texture_cache.h"
#include "engine/view.h"
#include "foundation/log.h"

namespace engine {

using Clock = std::chrono::steady_clock;
using Seconds = std::chrono::duration<double>;

// In milliseconds. While the player waits, few frames come, and half of each is free. Else it is little, so
// that nothing on the screen stands still.
static double timeForLoads(double frameInterval) {
    return frameInterval > 0.05 ? frameInterval * 500 : 4;
}

// New letters, likewise.
static int roomForLetters(double frameInterval) {
    return frameInterval > 0.05 ? 400 : 40;
}

Director& director() {
    static Director& instance = *new Director;
    return instance;
}

// ---- the frame

bool Director::frame(double real, double stage) {
    SlowFrames& watch = slowFrames();
    watch.begin();
    switchScene();
    watch.finish("scene");

    input().deliver();
    watch.finish("touch");
    runPostedCalls();
    watch.finish("calls");
    textures().finishLoads(timeForLoads(frameInterval_));
    watch.finish("textures");

    scheduler().stepTimers(float(real), float(stage));
    watch.finish("timers");
    scheduler().stepActions(float(stage));
    scheduler().stepUpdates(float(stage));
    scheduler().startNewActions();
    watch.finish("actions");

    // While a switch waits, the last picture stays: the old scene would flash up without its overlay.
    bool draws = drawing_ && running_ && !isSwitchWaiting();
    if (draws) draw();
    watch.finish("drawing");
    emptyAutoreleasePool();
    watch.finish("clearing up");
    watch.end();
    return draws;
}

bool Director::frame(double dt) {
    advanceClock(dt);
    return frame(dt, dt);
}

void Director::draw() {
    Rect frame({}, view().getFrameSize());
    renderer().beginFrame(frame.size(), view().getDesignTransform(), frame);
    if (border_) border_->visit();
    renderer().pushClip({view().getVisibleOrigin(), view().getVisibleSize()});
    letterSheet().openFrame(roomForLetters(frameInterval_));
    if (running_) running_->visit();
    if (statistics_) statistics_->visit();
    letterSheet().closeFrame();
    renderer().popClip();
    renderer().endFrame();
}

// ---- the loop

void Director::run() {
    while (!endRequested_) {
        runFrame();
    }
}

void Director::runFrame(double step) {
    playFrame(step);
    if (step <= 0 && !endRequested_) waitForNextFrame();
}

bool Director::playFrame(double step) {
    view().pollEvents();

    Clock::time_point start = Clock::now();
    double real = std::exchange(timeForgotten_, false) ? 0 : Seconds(start - lastFrame_).count();
    lastFrame_ = start;
    const double used = processorTime();
    bool drew = step > 0 ? frame(step) : frame(real, getStageTime(real));
    costs_.add(processorTime() - used, drew ? renderer().getDrawCalls() : 0);
    if (drew) view().present();
    return drew;
}

// Where there is no time left to wait, the next frame begins at once.
void Director::waitForNextFrame() {
    auto interval = std::chrono::duration_cast<Clock::duration>(Seconds(frameInterval_));
    nextFrame_ = std::max(nextFrame_ + interval, Clock::now());
    std::this_thread::sleep_until(nextFrame_);
}

// After a stall only one frame interval passes on stage: a slow build would else swallow a dialog's entrance.
// But where every frame takes that long, nothing stalls. The few and light ones for which the player waits
// say nothing of the others.
double Director::getStageTime(double real) {
    const double interval = frameInterval_, most = 2 * usualIntervals_;
    if (interval <= 0.05)
        usualIntervals_ += 0.1 * (std::clamp(real / interval, 1.0, most) - usualIntervals_);
    return real > 0.25 && real > most * interval ? interval : real;
}

void Director::setFrameInterval(double seconds) {
    if (seconds <= 0) return;
    frameInterval_ = seconds;
    slowFrames().setInterval(seconds);
}

void Director::purgeCachedData() {
    fonts().purge();
    textures().purge();
}

void Director::showStatistics(bool shown) {
    if (shown == bool(statistics_.get())) return;
    statistics_ = shown ? StatisticsDisplay::create() : nullptr;
    if (!shown) return;
    statistics_->setAnchorPoint({});
    statistics_->setPosition(view().getVisibleOrigin() + Point{4, 4});
}

// ---- the scene stack

Scene* Director::getTopScene() const {
    return stack_.empty() ? nullptr : stack_.back().get();
}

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
    while (!stack_.empty()) {
        dropTopScene();
    }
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
    cleanUpDroppedScenes(running_);
}

// Callers may go on using them to the end of the frame. One that lost its place while it entered is still on
// stage: its turn comes with the next switch.
void Director::cleanUpDroppedScenes(const Scene* onStage) {
    for (const Held<Scene>& scene : std::exchange(dropped_, {})) {
        if (scene == onStage) {
            dropped_.push_back(scene);
        } else {
            scene->leaveParent(true);
        }
    }
}

void Director::dropAllScenes() {
    if (running_) running_->onExit();
    while (!stack_.empty()) {
        dropTopScene();
    }
    cleanUpDroppedScenes(nullptr);
    running_ = nullptr;
}

// ---- the end

// Dialogs die while the models that they watch still live; what all of them draw with goes last.
void Director::end() {
    endRequested_ = true;  // also when whoever drives the frames has just stopped
    input().cancelFingers();
    dropAllScenes();
    emptyAutoreleasePool();
    if (Application* application = Application::get()) application->exit();
    dropAllScenes();
    showStatistics(false);
    border_ = nullptr;
    emptyAutoreleasePool();

    input().end();
    scheduler().endAll();
    acceptPostedCalls(false);
    notifications().end();
    emptyAutoreleasePool();
    fonts().end();
    textures().end();
    audio().close();
    endRequested_ = false;
    frameInterval_ = kFirstInterval;
    usualIntervals_ = 1;
    drawing_ = timeForgotten_ = true;
}

}  // namespace engine
