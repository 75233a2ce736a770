// A sky, a meadow, and a sun between them.
#include "host/demo.h"

#include "engine/director.h"
#include "engine/view.h"

using namespace engine;

namespace {

void addArea(Scene* scene, const Rect& area, Rgb colour) {
    Layer* layer = Layer::create(Rgba(colour, 255));
    layer->setPosition(area.origin());
    layer->setContentSize(area.size());
    scene->addChild(layer);
}

}  // namespace

bool Demo::onLaunch() {
    view().setDesign(kDesignSize, ResolutionPolicy::fill);
    Scene* scene = Scene::create();
    addArea(scene, {0, 240, 1280, 480}, {148, 196, 214});
    addArea(scene, {920, 480, 120, 120}, {250, 226, 150});
    addArea(scene, {0, 0, 1280, 240}, {118, 152, 92});
    director().runScene(scene);
    return true;
}
