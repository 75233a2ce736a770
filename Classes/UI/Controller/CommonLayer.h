// What every dialog and panel is: a layer that hears of the back key and the menu key.
#pragma once

#include "engine/scene.h"

namespace Tarnhold {

class CommonLayer : public engine::Layer {
public:
    uint32_t qmOnNativeTouchEvent(engine::Point, uint32_t event, engine::Touch*) override {
        if (event == engine::touch::kBackKey) backKeyPressed();
        if (event == engine::touch::kMenuKey) menuKeyPressed();
        return event & getTouchFlags();
    }
};

}  // namespace Tarnhold
