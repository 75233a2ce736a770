// The pet that the hero carries, as it strolls to and fro on a stage.
#pragma once

#include "foundation/refobject.h"

namespace engine {
class Node;
}

namespace Tarnhold {

class ActionShape;
class QXPetUnit;

class WalkingPet {
public:
    WalkingPet();
    ~WalkingPet();

    // In place of the one before; without a pet the stage is empty.
    void show(engine::Node* stage, const QXPetUnit* pet);

private:
    REF<ActionShape> figure_;
};

}  // namespace Tarnhold
