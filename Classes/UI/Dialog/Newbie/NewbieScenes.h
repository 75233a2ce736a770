// The opening of the story for a new hero: a comic, then a first fight.
#pragma once

#include "Classes/UI/Controller/CommonScene.h"

namespace Tarnhold {

class NewbieComicScene : public CommonScene {
public:
    static NewbieComicScene* create() { return engine::make<NewbieComicScene>(); }
    bool init() override;
};

class NewbieFightScene : public CommonScene {
public:
    static NewbieFightScene* create() { return engine::make<NewbieFightScene>(); }
    bool init() override;
};

}  // namespace Tarnhold
