// Scenes and layers.
#pragma once

#include "engine/node.h"

namespace engine {

class Scene : public Node {
public:
    static Scene* create() { return make<Scene>(); }
    Scene();
};

// Fills the screen and grows from its centre. With a colour whose alpha is above 0 it fills its box, and its
// opacity is that of the fill only. Without, its opacity fades the whole subtree; once both setColor and
// setOpacity were called on it, it fills its box while it has no children: a dimming mask or a flash.
class Layer : public FadingNode {
public:
    static Layer* create() { return make<Layer>(); }
    static Layer* create(Rgba fill) { return make<Layer>(fill); }
    Layer();
    using FadingNode::init;
    bool init(Rgba fill);

    void setColor(Rgb colour) override;
    void setOpacity(uint8_t opacity) override;
    void draw() override;

    // Key reports also set both key bits in the touch-flag word, so that keys find the layer on both routes.
    void reportKeys(bool on);
    bool reportsKeys() const { return reportsKeys_; }
    virtual void backKeyPressed() {}
    virtual void menuKeyPressed() {}

protected:
    bool fadesChildren() const override { return !filled_; }

private:
    bool filled_ = false, colourSet_ = false, opacitySet_ = false, reportsKeys_ = false;
};

}  // namespace engine
