// Starts the showcase.
#include "host/showcase/showcase.h"

#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "engine/audio.h"
#include "engine/director.h"
#include "engine/files.h"
#include "engine/view.h"
#include "host/showcase/gate.h"

using namespace engine;

namespace showcase {

bool Showcase::onLaunch() {
    view().setDesign(kDesignSize, ResolutionPolicy::fill);
    input().setDispatcher(Tarnhold::QuarrymoorTouchDispatcher::create());

    Gate* gate = hero_.load("showcase/things.xml") ? Gate::create(hero_) : nullptr;
    if (!gate) return false;
    director().runScene(gate);
    audio().playMusic(files().getAssetsFolder() + "sound/qingshi.s3m", true);
    return true;
}

// Sounds are plain files; ours lie among the assets.
int Showcase::PlaySound(const XString& file, bool loop) {
    return audio().playEffect(files().getAssetsFolder() + file, loop);
}

}  // namespace showcase
