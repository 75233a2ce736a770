// The scene stack, the frame, and the way to everything that lives as long as the program runs.
#pragma once

#include <atomic>
#include <chrono>
#include <vector>

#include "engine/frame_costs.h"
#include "engine/input.h"
#include "engine/scene.h"
#include "engine/scheduler.h"

namespace engine {

class Director {
public:
    // The stack changes at once, the stage at the start of the next frame; until then the running scene is
    // the old one. Scenes that lose their place stay valid until the stage has changed.
    Scene* getRunningScene() const { return running_; }  // null before the first
    Scene* getTopScene() const;                          // the one that runs in the next frame
    void runScene(Scene* scene);                         // replaces the top one
    void replaceAllScenes(Scene* scene);
    void pushScene(Scene* scene);
    void popScene();
    // The running scene is on its way out: it is not drawn any more.
    bool isSwitchWaiting() const { return !stack_.empty() && stack_.back() != running_; }

    // Any thread. 1/30 s at first.
    void setFrameInterval(double seconds);
    double getFrameInterval() const { return frameInterval_; }

    void purgeCachedData();
    void showStatistics(bool shown);
    // What shows where the design space leaves the frame bare. It is placed like a scene.
    void setBorder(Node* border) { border_ = border; }

    // Any thread: the frame finishes, then everything is taken down in order.
    void requestEnd() { endRequested_ = true; }
    bool isEndRequested() const { return endRequested_; }

    // Frames in real time until the end is asked for.
    void run();
    // One of them: takes the window's events, shows the new picture and waits until the next one is due. With
    // a step above 0 just that time passes, and nobody waits.
    void runFrame(double step = 0);
    // Its two halves, for a host that shows the pictures itself. True when there is a new one.
    bool playFrame(double step = 0);
    void waitForNextFrame();
    // The next frame counts 0 s: the loop stood still, or the graphics were lost.
    void forgetTime() { timeForgotten_ = true; }
    const FrameCosts& getCosts() const { return costs_; }

    // One frame; true when it drew a new picture. The loop measures `real` and applies the stall rule to get
    // `stage`; a test chooses one dt, and the clock follows it.
    bool frame(double real, double stage);
    bool frame(double dt);
    // All else goes on without it.
    void setDrawing(bool on) { drawing_ = on; }
    // The running scene as it is now.
    void draw();
    // Takes down scenes, application, caches and sound in that order; then a new run may start.
    void end();

private:
    bool mayComeOn(const Scene* scene) const;
    void putOnTop(Scene* scene);
    void dropTopScene();
    void switchScene();
    void cleanUpDroppedScenes(const Scene* onStage);
    void dropAllScenes();
    double getStageTime(double real);

    std::vector<Held<Scene>> stack_, dropped_;
    Held<Scene> running_;
    static constexpr double kFirstInterval = 1.0 / 30;
    std::atomic<double> frameInterval_{kFirstInterval};
    std::atomic<bool> endRequested_{false};
    double usualIntervals_ = 1;  // that a frame takes: more than one on a slow phone
    bool drawing_ = true, timeForgotten_ = true;
    std::chrono::steady_clock::time_point lastFrame_, nextFrame_;
    FrameCosts costs_;
    Held<Node> statistics_, border_;  // null: not shown
};

Director& director();

}  // namespace engine
