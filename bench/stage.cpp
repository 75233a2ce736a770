// The engine without a screen.
#include "bench/stage.h"

#include "engine/view.h"

using namespace engine;

namespace {

// Sets the engine up around one empty scene and takes it down again. The constructor opens the
// view, installs the given backend, or one that merely counts batches, and runs a first frame in
// which no time passes. The destructor ends the director before it closes the view.
class DroppingBackend : public RenderBackend {
public:
    void beginFrame(Size) override {}
    int draw(const BatchList& list) override { return int(list.batches.size()); }
    uint32_t createTexture(const Image&) override { return 1; }
    void updateTexture(uint32_t, int, int, const Image&) override {}
    void deleteTexture(uint32_t) override {}
    void contextLost() override {}
};

}  // namespace

Stage::Stage(std::unique_ptr<RenderBackend> backend) {
    view().open(1280, 720, View::Mode::nothing);
    if (!backend) backend = std::make_unique<DroppingBackend>();
    renderer().setBackend(std::move(backend));
    scene = Scene::create();
    director().runScene(scene);
    director().frame(0);
}

Stage::~Stage() {
    director().end();
    view().close();
}
