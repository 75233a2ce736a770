// What grids, lists and wheels do alike with the nodes that they hold.
#pragma once

#include <vector>

#include "engine/node.h"

namespace engine {
class ScrollView;
}

namespace Tarnhold {

// Of a control that takes taps and slides itself: its children get none.
constexpr uint32_t kPickerWord =
    (engine::touch::kScrollWord | engine::touch::kClick) & ~engine::touch::kSearchChildren;

using NodeList = std::vector<engine::Held<engine::Node>>;

engine::Node* nodeAt(const NodeList& nodes, int index);  // or null
int indexOfTag(const NodeList& nodes, int tag);          // the first; -1 without one

// Scales a node of another size to this one. A side of 0 stays as it is.
void stretchTo(engine::Node& node, engine::Size size);

// Stands in for the visit of a node that draws nothing itself and lies somewhere below `window`: children
// that are scrolled out of view are left out.
void visitChildrenInView(engine::Node& node, const engine::ScrollView& window);

}  // namespace Tarnhold
