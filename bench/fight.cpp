// A fight as a player has it, begun right after his login: after its loading page no frame may take longer
// than a cheap phone has for it, and its pictures no more memory.
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "bench/measure.h"

namespace {

constexpr double kMostMemory = 125;  // MB
constexpr int kMostPlays = 3;        // a busy machine has a slower processor, so the best one counts

struct Fight {
    bool held = false;
    int slowFrames = 0;
    double memory = 0;
};

Fight playFight() {
    FILE* game = popen(
        "cd " SOURCE_FOLDER " && tests/journeys/run " BUILD_FOLDER " bench/fight.txt --stats 2>&1", "r");
    if (!game) return {};
    Fight fight;
    bool counts = false;
    for (char line[1000]; fgets(line, sizeof line, game);) {
        if (strstr(line, "begins.png")) counts = true;
        if (strstr(line, "over.png")) counts = false;
        sscanf(line, "textures %lf", &fight.memory);
        if (!counts || !strstr(line, "slow frame")) continue;
        fputs(line, stdout);
        ++fight.slowFrames;
    }
    fight.held = pclose(game) == 0;
    return fight;
}

}  // namespace

void measureFight() {
    Fight best = playFight();
    for (int plays = 1; best.held && best.slowFrames > 0 && plays < kMostPlays; ++plays) {
        const Fight next = playFight();
        if (next.slowFrames < best.slowFrames) best = next;
    }
    report("a fight after its loading page: frames of more than 8 ms", best.slowFrames, "allowed", 0, "");
    report("the most that its pictures take", best.memory, "allowed", kMostMemory, "MB");
    if (!best.held || best.slowFrames > 0 || best.memory > kMostMemory) exit(1);
}
