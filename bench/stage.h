// The engine without a screen: it does all that a frame needs, and what it would draw is dropped.
#pragma once

#include "engine/director.h"
#include "engine/renderer.h"
#include "engine/scene.h"

class Stage {
public:
    Stage();
    ~Stage();
    static void frame() { engine::director().frame(1 / 60.0); }

    engine::Scene* scene;
};
