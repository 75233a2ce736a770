// The parts of a panel that grows about its middle with the list in it.
#pragma once

#include <vector>

#include "engine/node.h"

namespace Tarnhold {

class GrowingPanel {
public:
    // How much of the growth lifts a part, and how much makes it higher.
    struct Rule {
        float rises, stretches;
    };
    static constexpr Rule kFrame{-0.5f, 1}, kAtTop{1, 0}, kInMiddle{0.5f, 0}, kStretched{0, 1};

    // Remembers them as the layout has them. False, with a log line, when one is missing.
    bool findParts(const engine::Node& dialog, std::initializer_list<std::pair<int /*tag*/, Rule>> parts);
    void growBy(float height) const;  // beyond the layout's

private:
    struct Part {
        engine::Node* node;
        Rule rule;
        engine::Point position;
        engine::Size size;
    };

    std::vector<Part> parts_;
};

}  // namespace Tarnhold
