// Lets the desktop program's player loose on a test's game.
#include "tests/game/play.h"

#include <cstdlib>
#include <sstream>

#include "Classes/handlers/netpkt_ping.h"
#include "host/player.h"
#include "tests/game/game_test.h"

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
    // Time flies, but never past an answer of the server.
    const auto nextFrame = [&] {
        FrameClock::pass(Player::kFrame);
        player.passUnwatchedFrame();
        if (Tarnhold::Ping_IsWaiting() && !GameStartTest::settle()) ADD_FAILURE() << "the server is silent";
    };
    return player.play(nextFrame, picturesFolder() ? picturesFolder() : "");
}
