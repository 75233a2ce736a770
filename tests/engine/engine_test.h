// Runs the engine without a screen: a test drives single frames, moves made-up fingers and looks at what
// would have been drawn. Nothing may stay alive afterwards.
#pragma once

#include <gtest/gtest.h>

#include "engine/director.h"
#include "engine/renderer.h"
#include "engine/scene.h"
#include "engine/view.h"

class EngineTest : public testing::Test {
protected:
    EngineTest();
    // What the fixture of a test holds itself goes before this looks for objects that are left.
    ~EngineTest() override;
    // The members of a test's fixture still live while the scenes are taken down.
    void TearDown() override { engine::director().end(); }

    // Whole frames of `dt` seconds each, taken as it is.
    static void frame(float dt = 1 / 60.0f, int count = 1);
    // All quads of the last frame.
    const std::vector<engine::RecordingBackend::Quad>& drawn() const { return recording->quads; }

    // Design points. Each takes effect in the next frame; a tap runs two frames, one for each way.
    static void fingerDown(float x, float y, int finger = 0);
    static void fingerMove(float x, float y, int finger = 0);
    static void fingerUp(float x, float y, int finger = 0);
    static void tap(float x, float y);
    // Runs the frame in which it arrives.
    static void backKey();
    static void type(const char* text);

    engine::Scene* scene = nullptr;  // empty, and running when the test begins

private:
    int objectsBefore = engine::Object::countLiving();
    engine::RecordingBackend* recording = nullptr;
};
