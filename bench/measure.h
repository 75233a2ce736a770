// How measurements are taken and printed.
#pragma once

#include <algorithm>
#include <array>
#include <vector>

#include "engine/slow_frames.h"

template <class Work>
double timeOf(Work&& work) {
    double start = engine::processorTime();
    work();
    return engine::processorTime() - start;
}

// Each run answers its milliseconds; the result is the median of each. They take turns, so that all of them
// meet the same machine, but each stays for a while: a game's frames follow upon its own frames, too.
template <class... Runs>
std::array<double, sizeof...(Runs)> compare(int turns, Runs&&... runs) {
    constexpr int kStay = 10;
    std::array<std::vector<double>, sizeof...(Runs)> times;
    for (int i = 0; i < turns * kStay; i += kStay) {
        auto* next = times.data();
        auto take = [&](auto& run) {
            for (int repeat = 0; repeat < kStay; ++repeat)
                next->push_back(run());
            ++next;
        };
        (take(runs), ...);
    }
    std::array<double, sizeof...(Runs)> medians;
    for (size_t run = 0; run < times.size(); ++run) {
        auto middle = times[run].begin() + turns * kStay / 2;
        std::nth_element(times[run].begin(), middle, times[run].end());
        medians[run] = *middle;
    }
    return medians;
}

// One line: what was measured, and beside it the figure to compare it with.
void report(const char* what, double value, const char* peer, double peerValue, const char* unit = "ms");

void measureStart();
bool openEmptyWindow();  // the program that the game's start is compared with
void measureSprites();
void measureTree();
void measureLabels();
void measureDocuments();
void measureMessages();
void measureTables();
void measurePaths();
void measureTown();
void measureBattle();
void measureFight();
void measureHero();
void measureDialog();
void measureBattleHud();
void measureList();
