// A hero's figure on the stand that a dialog keeps for it.
#pragma once

#include "foundation/refobject.h"

namespace engine {
class Node;
}

namespace Tarnhold {

class ActionShape;
class FashionAttribute;

class StandFigure {
public:
    StandFigure();
    ~StandFigure();

    // In place of the one before. Without a stand or an outfit nobody stands there.
    void show(engine::Node* stand, const FashionAttribute* outfit, float scale);

private:
    REF<ActionShape> figure_;
};

}  // namespace Tarnhold
