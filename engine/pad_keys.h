// What the game hears of a game pad's keys, and of a keyboard's that stand for them.
#pragma once

#include <vector>

namespace engine {

// The game follows one key of each kind, and takes one change of it a frame. So it hears of the key that went
// down last, in every frame anew: it may have been unable to follow before. When that one comes up, the one
// before it counts again.
class PadKeys {
public:
    void change(int code, bool down);
    void forgetAll() { *this = {}; }

    // Once a frame: `tell(state, code)`, where state 0 is a key that has come up.
    template <class Tell>
    void report(const Tell& tell) {
        for (Kind& kind : kinds_) {
            const int before = kind.told;
            kind.told = kind.next();
            if (kind.told || before) tell(kind.told != 0, kind.told ? kind.told : before);
        }
    }

private:
    struct Kind {
        int next();

        std::vector<int> down;  // the last one counts
        int fresh = 0;          // went down since the last frame, and may be up again
        int told = 0;
    };
    Kind kinds_[2];  // directions, buttons
};

}  // namespace engine
