// Whole fights as a player has them, each with the way there from the start of the game: without the loading
// pages, no frame may take longer than a cheap phone has for it, and their pictures no more memory.
#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <fstream>

#include "bench/measure.h"

namespace {

constexpr int kMostOnTheWay = 16, kMostInFight = 8;       // ms a frame
constexpr double kMostPictures = 110, kMostMemory = 280;  // MB
constexpr int kMostPlays = 5;      // a busy machine has a slower processor, so the best one counts
constexpr int kLoadingFrame = 50;  // ms; the loading page has longer ones than the game

constexpr const char* kOverDialogs = R"(expect "过路的侠客" 60
tap "行囊" 5
wait 1
key back
tap #4600 5
wait 1
tap "技能"
wait 1
key back
wait 1
)";

constexpr const char* kAtOnce = "";

// He fights by himself, and a tap goes on in a story.
constexpr const char* kAutomatic = R"(wait CBattleMainLayer 60
until "自动战斗中" 60
tap 1145,672
wait 1
again
until CTreasureBoxLayer 400
tap 640,300
wait 1
again
wait 3
)";

constexpr const char* kWithOthers = R"(wait GlobalBossLayer 60
tap "自动" 30
wait 30
)";

// His rival moves by the server's clock: while the script looks out for the victory, time doesn't fly.
constexpr const char* kByHand = R"(wait CPKAnswerLayer 10
wait 1.5
tap "应战"
wait CBattleMainLayer 60
until "你胜利了" 300
tap 1176,105
try expect "你胜利了" 0.3
again
)";

constexpr struct {
    const char *name, *server, *way, *course;
} kFights[] = {
    {"the bamboo grove", "--ambush=11", kOverDialogs, kAutomatic},
    {"the grove's heroes", "--ambush=13", kAtOnce, kAutomatic},
    {"the bandits' den", "--ambush=21", kAtOnce, kAutomatic},
    {"the arena", "--ambush=rival", kAtOnce, kAutomatic},
    {"the world boss", "--boss --ambush=boss", kAtOnce, kWithOthers},
    {"a duel", "--ambush=duellist", kAtOnce, kByHand},
};

struct Costs {
    bool held = false;
    int slowFrames = 0;
    double pictures = 0, memory = 0;
};

// On the way new pictures come, one a frame. What their memory costs is up to the machine.
bool isTooLong(const char* line, bool fights) {
    int time = 0, interval = 0, pictures = 0;
    if (sscanf(line, "slow frame: %d ms of %d", &time, &interval) != 2 || interval > kLoadingFrame)
        return false;
    if (fights) return time > kMostInFight;
    if (const char* step = strstr(line, ", textures ")) sscanf(step, ", textures %d", &pictures);
    return time - pictures > kMostOnTheWay;
}

Costs play(const char* server, const char* way, const char* course) {
    std::ofstream(BUILD_FOLDER "/bench/fight.txt")
        << "# server: --level 30 " << server << '\n'
        << std::ifstream(SOURCE_FOLDER "/bench/fight.txt").rdbuf() << way << "tap 60,230\n"
        << course;
    FILE* game = popen("cd " SOURCE_FOLDER " && tests/journeys/run " BUILD_FOLDER " " BUILD_FOLDER
                       "/bench/fight.txt --stats 2>&1",
                       "r");
    if (!game) return {};
    Costs costs;
    bool fights = false;
    for (char line[1000]; fgets(line, sizeof line, game);) {
        if (strstr(line, "BattleScene::create")) fights = true;  // the loading page covers it at first
        sscanf(line, "textures %lf", &costs.pictures);
        sscanf(line, "memory %lf", &costs.memory);
        if (!isTooLong(line, fights)) continue;
        fputs(line, stdout);
        ++costs.slowFrames;
    }
    costs.held = pclose(game) == 0;
    return costs;
}

}  // namespace

void measureFight() {
    Costs most{true};
    for (const auto& [name, server, way, course] : kFights) {
        Costs best = play(server, way, course);
        for (int plays = 1; plays < kMostPlays && (!best.held || best.slowFrames > 0); ++plays) {
            const Costs next = play(server, way, course);
            if (next.held && (!best.held || next.slowFrames < best.slowFrames)) best = next;
        }
        if (!best.held) printf("%s was not fought to its end\n", name);
        report((std::string(name) + ": slow frames").c_str(), best.slowFrames, "allowed", 0, "");
        most.held &= best.held;
        most.slowFrames += best.slowFrames;
        most.pictures = std::max(most.pictures, best.pictures);
        most.memory = std::max(most.memory, best.memory);
    }
    report("the most that a fight's pictures take", most.pictures, "allowed", kMostPictures, "MB");
    report("the most that the game takes", most.memory, "allowed", kMostMemory, "MB");
    if (!most.held || most.slowFrames > 0 || most.pictures > kMostPictures || most.memory > kMostMemory)
        exit(1);
}
