// The clock of the desktop programs. A server shares it with the games that it starts, so that a script can
// bring midnight to all of them.
#pragma once

#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <ctime>
#include <string>

#include "Classes/common/device_clock.h"

class SharedClock {
public:
    // Moves on to the moment when the server's clock next shows this time of the day.
    static void moveTo(int secondOfDay) {
        using namespace Tarnhold;
        readClock = now;
        const int64_t shown = secondsNow() - beginOfDay(serverDay());
        *ahead_ += (secondOfDay - shown + kSecondsEachDay) % kSecondsEachDay;
    }

    // For the programs that this one starts; they join it. The game's hours are told for UTC+8, and come when
    // the player's own clock shows them.
    static void share() {
        const int memory = memfd_create("clock", MFD_CLOEXEC);
        if (memory < 0 || ftruncate(memory, sizeof(*ahead_)) != 0) return;
        const std::string path = "/proc/" + std::to_string(getpid()) + "/fd/" + std::to_string(memory);
        setenv(kVariable, path.c_str(), true);
        join();
        const time_t moment = time(nullptr);
        if (tm local; localtime_r(&moment, &local)) *ahead_ = local.tm_gmtoff - Tarnhold::kServersZone;
    }

    static void join() {
        const char* path = getenv(kVariable);
        const int memory = path ? open(path, O_RDWR | O_CLOEXEC) : -1;
        if (memory < 0) return;
        void* shared = mmap(nullptr, sizeof(*ahead_), PROT_READ | PROT_WRITE, MAP_SHARED, memory, 0);
        close(memory);
        if (shared == MAP_FAILED) return;
        ahead_ = static_cast<std::atomic<int64_t>*>(shared);
        Tarnhold::readClock = now;
    }

private:
    static constexpr char kVariable[] = "QUARRYMOOR_CLOCK";

    static time_t now(time_t*) { return Tarnhold::steadyTime(nullptr) + *ahead_; }

    inline static std::atomic<int64_t> own_ = 0;
    inline static std::atomic<int64_t>* ahead_ = &own_;  // seconds
};
