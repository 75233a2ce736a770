// A layer that shows of its children only what lies inside its own box.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/renderer.h"
#include "engine/scene.h"

namespace Tarnhold {

class CommonClipLayer : public Tagged<engine::Layer> {
public:
    static CommonClipLayer* create() { return engine::make<CommonClipLayer>(); }

    void visit() override {
        if (!isVisible()) return;
        engine::renderer().pushClip(getTransform()(engine::Rect({}, getContentSize())));
        Layer::visit();
        engine::renderer().popClip();
    }
};

}  // namespace Tarnhold
