// Counts the hero's blows in a row.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class CBMPLabel;
class CommonLayer;

class ComboCounter : public engine::Node {
public:
    void findLabel(const CommonLayer& hud);
    void placeOver(const engine::Node& place);
    void updateContinueCount(int count);

    int best = 0;  // for the result

private:
    CBMPLabel* label_ = nullptr;
    engine::Node* panel_ = nullptr;  // comes and goes with the label
    engine::Point rest_;
};

}  // namespace Tarnhold
