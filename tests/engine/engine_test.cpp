// The engine's test fixture.
#include "tests/engine/engine_test.h"

#include "engine/files.h"
#include "engine/input.h"
#include "engine/platform.h"

using namespace engine;

EngineTest::EngineTest() {
    view().open(1280, 720, View::Mode::nothing);
    auto backend = std::make_unique<RecordingBackend>();
    // The renderer takes over the backend; this plain pointer only looks on and is good for as
    // long as that backend stays installed.
    recording = backend.get();
    renderer().setBackend(std::move(backend));
    acceptPostedCalls(true);
    scene = Scene::create();
    director().runScene(scene);
    // A scene enters only in the next frame, so one frame is run here; with 0 seconds no time
    // passes for timers.
    frame(0);
}

EngineTest::~EngineTest() {
    // Objects waiting in the pool still count as living, so they go before the count is compared.
    emptyAutoreleasePool();
    view().close();
    files().end();
    EXPECT_EQ(Object::countLiving(), objectsBefore) << "something is still held after the end of the run";
}

void EngineTest::frame(float dt, int count) {
    for (int i = 0; i < count; ++i) {
        director().frame(dt);
    }
}

// Tests speak in design points while the input takes pixels of the window, hence the conversion.
void EngineTest::fingerDown(float x, float y, int finger) {
    Point pixel = view().toFrame({x, y});
    input().fingerDown(finger, pixel.x, pixel.y);
}

void EngineTest::fingerMove(float x, float y, int finger) {
    Point pixel = view().toFrame({x, y});
    input().fingerMove(finger, pixel.x, pixel.y);
}

void EngineTest::fingerUp(float x, float y, int finger) {
    Point pixel = view().toFrame({x, y});
    input().fingerUp(finger, pixel.x, pixel.y);
}

void EngineTest::tap(float x, float y) {
    fingerDown(x, y);
    // The frame in between delivers the press before the finger is lifted.
    frame();
    fingerUp(x, y);
    frame();
}

void EngineTest::backKey() {
    input().key(kKeypadBack);
    frame();
}

void EngineTest::type(const char* text) {
    input().text(text);
    frame();
}
