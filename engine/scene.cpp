// Scenes and layers.
#include "engine/scene.h"

#include "engine/renderer.h"
#include "engine/view.h"

namespace engine {

Scene::Scene() {
    setAnchorPoint({0.5f, 0.5f});
    ignoreAnchor(true);
    setContentSize(kDesignSize);
}

Layer::Layer() {
    setAnchorPoint({0.5f, 0.5f});
    ignoreAnchor(true);
    setContentSize(kDesignSize);
}

bool Layer::init(Rgba fill) {
    filled_ = fill.a > 0;
    if (filled_) {
        setColor(fill.rgb());
        setOpacity(fill.a);
    }
    return FadingNode::init();
}

void Layer::setColor(Rgb colour) {
    FadingNode::setColor(colour);
    colourSet_ = true;
}

void Layer::setOpacity(uint8_t opacity) {
    FadingNode::setOpacity(opacity);
    opacitySet_ = true;
}

void Layer::draw() {
    if (filled_) {
        renderer().fill(Rect({}, getContentSize()), tint());
    } else if (colourSet_ && opacitySet_ && getChildCount() == 0) {
        renderer().fill(Rect({}, getContentSize()), Rgba(getColor(), 255));  // already faded with its subtree
    }
}

void Layer::reportKeys(bool on) {
    reportsKeys_ = on;
    if (on) setTouchFlags(getTouchFlags() | touch::kKeys);
}

}  // namespace engine
