// A fight as a player has it, begun right after his login: no frame may take longer than a cheap phone has, and
// the pictures no more memory.
#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "bench/measure.h"

namespace {

constexpr double kMostMemory = 150;  // MB

}  // namespace

void measureFight() {
    FILE* game =
        popen("cd " SOURCE_FOLDER " && tests/journeys/run " BUILD_FOLDER " bench/fight.txt --stats 2>&1", "r");
    if (!game) exit(1);
    int slow = 0;
    double memory = 0;
    bool fights = false;
    for (char line[1000]; fgets(line, sizeof line, game);) {
        if (strstr(line, "begins.png")) fights = true;
        if (strstr(line, "over.png")) fights = false;
        sscanf(line, "textures %lf", &memory);
        if (!fights || !strstr(line, "slow frame")) continue;
        fputs(line, stdout);
        ++slow;
    }
    const bool held = pclose(game) == 0;
    report("a stage from its beginning: frames of more than 8 ms", slow, "allowed", 0, "");
    report("the most that its pictures take", memory, "allowed", kMostMemory, "MB");
    if (!held || slow > 0 || memory > kMostMemory) exit(1);
}
