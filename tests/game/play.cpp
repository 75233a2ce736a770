// Lets the desktop program's player loose on a test's game.
#include "tests/game/play.h"

#include <cstdlib>
#include <sstream>

#include "host/player.h"

const char* picturesFolder() {
    return getenv("PICTURES");
}

bool play(const std::string& script) {
    std::istringstream lines(script);
    auto steps = readScript("script", lines);
    if (!steps) return false;
    if (!picturesFolder()) std::erase_if(*steps, [](const Step& step) { return step.kind == Step::shot; });

    Player player;
    player.take("script", std::move(*steps));
    return player.play([&] { player.passUnwatchedFrame(); }, picturesFolder() ? picturesFolder() : "");
}
