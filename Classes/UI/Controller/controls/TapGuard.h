// Watches what lies under a finger's last place. What has only just come there does not get the taps that
// were meant for what was there before.
#pragma once

#include <typeindex>
#include <vector>

#include "engine/node.h"

namespace Tarnhold {

class TapGuard {
public:
    // The finger comes down; positions are frame pixels.
    void watch(engine::Point position);
    void look();
    // The controls in that area mean something else from now on, though they are the same.
    void distrust(const engine::Node& area);

    // What lies there has not done so for long enough to be meant.
    bool guards(engine::Point position) const;
    // Since the finger came down, the node that took it has got a new meaning, or something new inside of it
    // there.
    bool isOutdated(const engine::Node* taker) const;

private:
    // Of those who take taps there, from the scene inwards.
    struct Taker {
        explicit Taker(engine::Node& node);
        bool isSame(const Taker& other) const;

        engine::Weak<engine::Node> node;
        std::type_index kind;
        int tag;
        engine::Rect box;  // in the world, like all here
    };
    using Takers = std::vector<Taker>;
    struct Change {
        engine::Rect box;
        int64_t time;
    };

    void findTakers(Takers& takers) const;
    void noteChange(engine::Rect box);

    engine::Point point_;
    Takers takers_, present_;
    std::vector<Change> changes_;
    engine::Weak<engine::Node> newcomer_;
    bool distrusts_ = false;
};

}  // namespace Tarnhold
