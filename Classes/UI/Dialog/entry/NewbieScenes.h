// The two openings of the story. Each leads to the making of a hero.
#pragma once

#include "Classes/UI/Controller/controls/CommonScene.h"

namespace Tarnhold {

// A comic, panel by panel. The configuration names their layouts.
class NewbieComicScene : public CommonScene {
public:
    static NewbieComicScene* create() { return engine::make<NewbieComicScene>(); }
    bool init() override;

    void ShowLayer(int panel);  // in place of the present one; after the last the comic is over

private:
    void switch_NewbieComicLayer(int panel);

    engine::Weak<engine::Node> panel_;
};

// A fight that the player only watches: the cut-scene that the configuration names.
class NewbieFightScene : public CommonScene {
public:
    static NewbieFightScene* create() { return engine::make<NewbieFightScene>(); }
    bool init() override;
};

}  // namespace Tarnhold
