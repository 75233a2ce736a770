// Joins the parts of the scene.
#include "host/showcase/gate.h"

#include "engine/audio.h"

namespace showcase {

bool Gate::init(Belongings& hero) {
    hero_ = &hero;
    street_ = Street::create();
    if (!street_) return false;
    addChild(street_);
    addChild(Hud::create(hero, {{"bag", "行囊", {this, &Gate::openBag}},
                                {"lantern", "昼夜", {this, &Gate::turnDay}},
                                {"qin", "琴声", {this, &Gate::turnMusic}}}));
    return Scene::init();
}

void Gate::openBag(Object*) {
    if (bag_) return;
    Bag* bag = Bag::create(*hero_);
    bag_ = bag;
    addChild(bag, 10);
}

void Gate::turnMusic(Object*) {
    silent_ = !silent_;
    silent_ ? audio().pauseMusic() : audio().resumeMusic();
}

}  // namespace showcase
