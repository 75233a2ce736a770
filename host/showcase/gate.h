// The scene at the town gate: street, HUD and bag.
#pragma once

#include "host/showcase/bag.h"
#include "host/showcase/hud.h"
#include "host/showcase/street.h"

namespace showcase {

class Gate : public Scene {
public:
    static Gate* create(Belongings& hero) { return make<Gate>(hero); }
    using Scene::init;
    bool init(Belongings& hero);

private:
    void openBag(Object*);
    void turnDay(Object*) { street_->turnDay(); }
    void turnMusic(Object*);

    Belongings* hero_ = nullptr;
    Street* street_ = nullptr;
    Weak<Bag> bag_;
    bool silent_ = false;
};

}  // namespace showcase
