// While the hero's burst runs, a long stroke of a finger beside all controls makes him strike.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class BurstStrokes : public engine::Node {
public:
    void setBurstMode(int value);
    // Points are in the space of the HUD.
    bool begin(engine::Point point);  // false while no burst runs
    bool swipe(engine::Point point);
    void end() { isFree_ = false; }
    bool areAllowed() const { return areAllowed_; }

private:
    bool areAllowed_ = false, isFree_ = false;
    bool rightwards_ = false;
    float distance_ = 0;
    engine::Point last_;
};

}  // namespace Tarnhold
