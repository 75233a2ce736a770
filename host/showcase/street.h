// The street before the town gate: scenery, petals in the wind, and people.
#pragma once

#include "host/showcase/townsman.h"

namespace showcase {

class Street : public Node {
public:
    static Street* create() { return make<Street>(); }
    bool init() override;

    // Night falls, or a new day begins.
    void turnDay();

private:
    Sprite *sky_ = nullptr, *ground_ = nullptr;
    std::vector<Sprite*> lights_;
    std::vector<Townsman*> people_;
    bool night_ = false;
};

}  // namespace showcase
