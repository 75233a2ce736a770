// The run of a program, from its launch to its end.
#include "engine/application.h"

#include <atomic>
#include <cstdlib>

#include "engine/audio.h"
#include "engine/director.h"
#include "engine/platform.h"
#include "foundation/log.h"

namespace engine {

namespace {

Application* current = nullptr;
std::atomic<Application*> launched = nullptr;

}  // namespace

Application::Application() {
    if (current) logLine("a second application object takes the place of the first");
    current = this;
}

Application::~Application() {
    if (current == this) current = nullptr;
    if (launched == this) launched = nullptr;
}

Application* Application::get() {
    return current;
}

Application* Application::getLaunched() {
    return launched;
}

int Application::run(const std::function<void()>& play) {
    bool runs = launch();
    if (runs) play ? play() : director().run();
    director().end();
    return runs ? 0 : 1;
}

bool Application::launch() {
    acceptPostedCalls(true);
    if (!onLaunch()) return false;
    launched = this;
    return true;
}

void Application::exit() {
    if (launched != this) return;
    launched = nullptr;
    onGameExit();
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
