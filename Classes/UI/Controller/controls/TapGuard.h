// Watches what lies under a finger's last place. What has only just come there does not get the taps that
// were meant for what was there before.
#pragma once

#include <span>
#include <typeindex>
#include <vector>

#include "engine/node.h"
#include "engine/scheduler.h"

namespace Tarnhold {

class TapGuard {
public:
    // The finger comes down; positions are frame pixels.
    void watch(engine::Point position);
    void look();
    void passFrame();  // once in each
    // The controls in that area mean something else from now on, though they are the same.
    void distrust(const engine::Node& area);

    // What lies there had not been seen for long enough by then to be meant.
    bool guards(engine::Point position, int64_t time) const;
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
    using Nodes = std::vector<engine::Weak<engine::Node>>;
    struct Change {
        engine::Rect box;
        int frames = 0;  // since then: the first one draws it, with the second one its picture is there
        int64_t shownAt = engine::clockMilliseconds();

        bool isNewsAt(int64_t time) const;
    };

    void findTakers(Takers& takers) const;
    Nodes findAll() const;  // also what they cover
    void noteFirstNotIn(const Nodes& nodes, std::span<const Taker> takers);
    void noteChange(engine::Rect box);

    engine::Point point_;
    Takers takers_, present_;
    Nodes all_;  // at the last change
    std::vector<Change> changes_;
    engine::Weak<engine::Node> newcomer_;
    bool distrusts_ = false;
};

}  // namespace Tarnhold
