// A layer that shows one of its pages at a time, at first the first. What lies behind them, with a z-order
// below 0, always shows.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/scene.h"

namespace Tarnhold {

class CommonMultiLayer : public Tagged<engine::Layer> {
public:
    static CommonMultiLayer* create() { return engine::make<CommonMultiLayer>(); }

    void switchTo(int page) {  // from 0, in drawing order
        shown_ = page;
        sortChildren();
        for (const auto& child : *getChildren()) {
            if (child->getZ() >= 0) child->setVisible(page-- == 0);
        }
    }

    using Layer::addChild;
    void addChild(engine::Node* child, int z, int tag) override {
        Layer::addChild(child, z, tag);
        switchTo(shown_);
    }

private:
    int shown_ = 0;
};

}  // namespace Tarnhold
