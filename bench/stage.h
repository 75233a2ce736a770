// The engine without a screen: it does all that a frame needs, and what it would draw is dropped, or handed
// to another backend.
#pragma once

#include "engine/director.h"
#include "engine/renderer.h"
#include "engine/scene.h"

class Stage {
public:
    explicit Stage(std::unique_ptr<engine::RenderBackend> backend = nullptr);
    ~Stage();
    static void frame() { engine::director().frame(1 / 60.0); }

    engine::Scene* scene;
};
