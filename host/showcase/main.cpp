// The engine's showcase on a desktop.
#include "host/desktop.h"
#include "host/showcase/showcase.h"

int main(int count, char** words) {
    return runOnDesktop(count, words, []() -> std::unique_ptr<engine::Application> {
        return std::make_unique<showcase::Showcase>();
    });
}
