// What the game derives its application object from.
#pragma once

#include <functional>

#include "foundation/xstring.h"

namespace engine {

class Application {
public:
    // Registers the one instance of the process.
    Application();
    virtual ~Application();
    static Application* get();
    // For other threads, which must not meet it half built: null before the launch and after the exit.
    static Application* getLaunched();

    // Launches, runs frames until the end is asked for, and takes everything down. 0 when it ran.
    // Whoever plays without hands runs the frames himself, in `play`.
    int run(const std::function<void()>& play = {});
    // The two ends of a run, for those who drive the frames themselves. An application that was never
    // launched has nothing to save: then exit() does nothing.
    bool launch();
    void exit();

    virtual bool onLaunch() = 0;  // false: the run ends at once, without onGameExit()
    virtual void onGameExit() {}
    virtual void onEnterBackground() {}
    virtual void onEnterForeground() {}
    virtual int PlaySound(const XString& file, bool loop);
    virtual void OnStickKeyChange(int /*state*/, int /*keyCode*/) {}
    virtual void setFrameInterval(double seconds);
    virtual XString getLanguage() const;
    virtual XString getPlatform() const;
};

}  // namespace engine
