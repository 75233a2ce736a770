// The hero's countdowns. They run on while he is away; whoever set one looks whether it has ended.
#pragma once

#include <cstdint>
#include <vector>

namespace Tarnhold {
class XmlFields;
}

namespace localserver {

// A kind is a TimePoolClassify.
struct Timers {
    struct Timer {
        int kind = 0, length = 0;
        int64_t end = 0;

        void fields(Tarnhold::XmlFields& x);
    };

    void set(int kind, int seconds);  // 0 takes it away
    int secondsLeft(int kind) const;  // 0 after its end, and without it

    bool hasEnded(int kind) const;  // and is still there

    int secondsToNextEnd();  // 0 when none runs

    std::vector<Timer> running;
};

}  // namespace localserver
