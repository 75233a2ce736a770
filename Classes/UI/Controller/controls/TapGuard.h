// When a tap counts: when the player can have meant what lies under his finger.
// - It was on the screen before the finger came down.
// - Where it has come under a finger, or has changed by itself, he has had the time to read it.
// - It is still there, and the same, when it gets the click.
// - It doesn't fly by: a finger on a list that glides only stops it.
// - The second half of a double tap belongs to whoever got the first, not to whatever lies there then.
// In a fight, whose keys take each finger at once, none of this holds.
#pragma once

#include <array>
#include <optional>
#include <span>
#include <typeindex>
#include <vector>

#include "engine/node.h"
#include "engine/scheduler.h"

namespace Tarnhold {

// Marks in the touch-flag word of what costs something at once, or is the end of something.
// No finger beside it means it.
constexpr uint32_t kOnlyItself = engine::touch::kFlag;
// No tap means it that goes on from elsewhere, or that closes the description of something else.
constexpr uint32_t kCostly = kOnlyItself >> 1;
void mark(engine::Node* node, uint32_t marks, bool on = true);  // null does nothing

// Positions are frame pixels.
class TapGuard {
public:
    static constexpr int64_t kSameHandMilliseconds = 60;  // two thumbs that take turns are never that quick

    // What lies there takes a finger that came down at that time.
    bool takesPress(engine::Point position, int64_t time);
    // Who took that finger's press still takes the click, and nobody gets it who has only just come. It goes
    // inwards from `captured` or, when the other finger has taken over, from the scene.
    bool takesClick(int finger, const engine::Node* taker, const engine::Node* captured);

    // The latest tap isn't the first of a quick series on one spot: he may only want to get on.
    bool isHurrying() const { return series_.taps > 1; }
    // The first one has cost gold: the second half of a double click doesn't pay again.
    void notePayment() { series_.hasPaid = true; }

    void watch(int finger, engine::Point position, int64_t time);  // it comes down there
    void slide(int finger, engine::Node* taker);                   // and moves that
    void passFrame();                                              // once in each
    // The controls of that page mean something else from now on, though they are the same.
    void turnPage(const engine::Node& page, bool mustBeRead);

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
    // Where a finger has come down last, and what has changed there since.
    struct Place {
        engine::Point point;
        Takers takers;
        Nodes all;  // at the last change, also what they cover
        engine::Weak<engine::Node> newcomer;
        engine::Weak<engine::Node> list;  // whose rows it moves there itself
        bool isPageTurned = false;
        bool stopsList = false;
    };
    // Quick taps on one spot.
    struct Series {
        int64_t began = 0, time = 0;  // the latest one's
        engine::Point point;
        int taps = 0;
        std::optional<Taker> first;  // who got the first one
        bool hasChanged = false;     // what lies there, since then
        bool hasPaid = false;
    };
    struct Change {
        engine::Rect box;
        int frames = 0;  // since then: the first one draws it, with the second one its picture is there
        int64_t shownAt = engine::clockMilliseconds();

        bool isNewsAt(int64_t time) const;
    };

    static void findTakers(engine::Point point, Takers& takers);
    static Nodes findAll(engine::Point point);
    void look(Place& place);
    void noteFirstNotIn(const Nodes& nodes, std::span<const Taker> takers, const engine::Node* list);
    void noteChange(engine::Rect box);
    bool belongsToFirst(engine::Node& taker, int64_t time) const;
    bool goesOn(engine::Node* taker, engine::Point point, int64_t time) const;

    std::array<Place, 2> places_;  // of the two fingers
    Series series_;                // of either
    Takers present_;
    std::vector<Change> changes_;
};

}  // namespace Tarnhold
