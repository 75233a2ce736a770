// The frame of rows, cells and other controls that report a click to one listener.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

// The touch-flag word of the layout's "click".
constexpr uint32_t kClickWord = engine::touch::kItemWord & ~engine::touch::kSearchChildren;

// Offers a click that a control has acted on to the nodes around it, from the inside out. To refuse the click
// would not do, for it starts at the node that took the press; nor to refuse the press, which a dialog's mask
// would take, and the click with it.
inline void passClickOutwards(const engine::Node& control, engine::Point point, engine::Touch* touch) {
    using engine::touch::kClick;
    const engine::Point place = control.toWorld(point);
    for (engine::Held<engine::Node> node = control.getParent(); node; node = node->getParent()) {
        if (!(node->getTouchFlags() & kClick)) continue;
        if (node->qmOnNativeTouchEvent(node->toNode(place), kClick, touch)) return;
    }
}

// `class TopListUnit : public Clickable<CommonNode>`. The click is added to the base's touch-flag word, so
// buttons and icons inside the control still get theirs first.
template <class Base>
class Clickable : public Base {
public:
    Clickable() { this->setTouchFlags(this->getTouchFlags() | kClickWord); }

    // The listener is called with the control.
    template <class Target, class Owner>
    void setListener(Target* target, void (Owner::*method)(engine::Node*)) {
        listener_ = {target, method};
    }
    bool getEnable() const { return enabled_; }
    virtual void setEnable(bool enabled) { enabled_ = enabled; }

    uint32_t qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) override {
        if (event == engine::touch::kClick && enabled_) listener_(this);
        return event & this->getTouchFlags();
    }

private:
    engine::Callback<engine::Node*> listener_;
    bool enabled_ = true;
};

}  // namespace Tarnhold
