// A unit's animated figure on a map.
#pragma once

#include "engine/node.h"
#include "foundation/refobject.h"

namespace Tarnhold {

class ActionShape : public AuxIUnknown<ActionShape> {
public:
    explicit ActionShape(engine::Node* node) : node_(node) {}

    engine::Node* get_Node() const { return node_; }
    engine::Point get_Location() const { return node_->getPosition(); }  // of its feet
    float GetHitY() const;                                               // where blows land, above the feet

private:
    engine::Held<engine::Node> node_;
};

}  // namespace Tarnhold
