// A figure on the stand that a dialog keeps for it.
#pragma once

#include "foundation/refobject.h"
#include "foundation/xstring.h"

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
    // Any other, by its file of acts, with its feet that far above the stand's bottom.
    void show(engine::Node* stand, const XString& actFile, float scale, float feet);
    void leave();

private:
    REF<ActionShape> figure_;
};

}  // namespace Tarnhold
