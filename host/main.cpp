// The game on a desktop.
#include <cstdlib>

#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "host/desktop.h"

int main(int count, char** words) {
    return runOnDesktop(count, words, []() -> std::unique_ptr<engine::Application> {
        auto game = std::make_unique<Tarnhold::GameApp>();
        Tarnhold::GetRealAuth();
        // Who logs out takes the desktop away first, and that ends the program inside of a call to it.
        atexit([] {
            if (engine::Application::getLaunched()) Tarnhold::gameApp().saveProfile();
        });
        return game;
    });
}
