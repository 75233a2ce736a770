// Measures what a player feels: one line a measurement, with a peer's figure from the same run beside it.
// Arguments choose measurements by name; without any, all of them run.
#include <sys/wait.h>
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>

#include "bench/measure.h"

void report(const char* what, double value, const char* peer, double peerValue, const char* unit) {
    printf("%-64s %7.3f %s    %-36s %7.3f %s\n", what, value, unit, peer, peerValue, unit);
    fflush(stdout);
}

// In a process of its own, so that no measurement meets the heap or the settings that another has left.
static bool runApart(void (*run)()) {
    const pid_t child = fork();
    if (child == 0) {
        run();
        exit(0);
    }
    int status = 0;
    return child > 0 && waitpid(child, &status, 0) == child && status == 0;
}

int main(int count, char** names) {
    if (count == 2 && strcmp(names[1], "window") == 0) return openEmptyWindow() ? 0 : 1;
    const struct {
        const char* name;
        void (*run)();
    } measurements[] = {
        {"start", measureStart},       {"sprites", measureSprites},     {"tree", measureTree},
        {"labels", measureLabels},     {"documents", measureDocuments}, {"tables", measureTables},
        {"messages", measureMessages}, {"paths", measurePaths},         {"town", measureTown},
        {"battle", measureBattle},     {"hero", measureHero},           {"dialog", measureDialog},
        {"list", measureList},         {"hud", measureBattleHud},       {"fight", measureFight},
    };
    for (const auto& measurement : measurements) {
        bool chosen = count == 1;
        for (int i = 1; i < count; ++i)
            chosen |= strcmp(names[i], measurement.name) == 0;
        if (chosen && !runApart(measurement.run)) {
            fprintf(stderr, "%s: the measurement failed\n", measurement.name);
            return 1;
        }
    }
}
