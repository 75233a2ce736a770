// A layer that shows a map inside a dialog, as the story player does. A tap selects the unit under it.
#pragma once

#include "Classes/map/scene_with_role.h"
#include "engine/scene.h"

namespace Tarnhold {

class CopyLayer : public engine::Layer {
public:
    static CopyLayer* create() { return engine::make<CopyLayer>(); }
    bool init() override;

    bool LoadScene(const XString& path);  // in place of the present map; none when it can't be loaded
    SceneWithRole* get_Scene() const { return scene_.get(); }

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    REF<SceneWithRole> scene_;
};

}  // namespace Tarnhold
