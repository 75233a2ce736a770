// The game on a desktop.
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "host/desktop.h"

int main(int count, char** words) {
    return runOnDesktop(count, words, []() -> std::unique_ptr<engine::Application> {
        auto game = std::make_unique<Tarnhold::GameApp>();
        Tarnhold::GetRealAuth();
        return game;
    });
}
