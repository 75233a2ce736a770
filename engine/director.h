// The scene stack, the frame, and the way to everything that lives as long as the program runs.
#pragma once

#include "engine/input.h"
#include "engine/scene.h"
#include "engine/scheduler.h"

namespace engine {

class Director {
public:
    // The stage changes at the start of the next frame; until then the running scene is the old one.
    Node* getRunningScene() const { return running_; }  // null before the first
    void runScene(Scene* scene);                        // replaces the top one
    void replaceAllScenes(Scene* scene);
    void pushScene(Scene* scene);
    void popScene();

    // Any thread. 1/30 s at first.
    void setFrameInterval(double seconds);
    double getFrameInterval() const;

    void purgeCachedData();
    void showStatistics(bool shown);

    // Any thread: the frame finishes, then everything is taken down in order.
    void requestEnd();
    bool isEndRequested() const;

    // One frame. The loop measures `real` and applies the stall rule to get `stage`; a test chooses one dt,
    // and the clock follows it.
    void frame(double real, double stage);
    void frame(double dt) { frame(dt, dt); }
    void setDrawing(bool on) { drawing_ = on; }
    // Takes down scenes, application, caches and sound in that order; then a new run may start.
    void end();

private:
    Held<Scene> running_;
    bool drawing_ = true;
};

Director& director();

}  // namespace engine
