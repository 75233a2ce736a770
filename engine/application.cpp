// The run of a program, from its launch to its end.
#include "engine/application.h"

#include <cstdlib>
#include <utility>

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/platform.h"
#include "foundation/log.h"

namespace engine {

namespace {

Application* current = nullptr;

}  // namespace

Application::Application() {
    if (current) logLine("a second application object takes the place of the first");
    current = this;
}

Application::~Application() {
    if (current == this) current = nullptr;
}

Application* Application::get() {
    return current;
}

int Application::run(const std::function<void()>& play) {
    bool runs = launch();
    if (runs) play ? play() : director().run();
    director().end();
    return runs ? 0 : 1;
}

bool Application::launch() {
    acceptPostedCalls(true);
    return launched_ = onLaunch();
}

void Application::exit() {
    if (std::exchange(launched_, false)) onGameExit();
}

int Application::PlaySound(const XString& file, bool loop) {
    return audio().playEffect(file, loop);
}

void Application::setFrameInterval(double seconds) {
    director().setFrameInterval(seconds);
}

XString Application::getLanguage() const {
    const char* language = std::getenv("LANG");
    return language ? language : "";
}

XString Application::getPlatform() const {
    return "linux";
}

}  // namespace engine
