// The screen on which a new player picks a profession and a name.
#pragma once

#include "Classes/UI/Controller/controls/CommonScene.h"

namespace Tarnhold {

class RoleCreationLayer;

class RoleCreationScene : public CommonScene {
public:
    static RoleCreationScene* create() { return engine::make<RoleCreationScene>(); }
    bool init() override;
    void onEnter() override;
    void onNetEvent(int link, int event) override;

    RoleCreationLayer* layer = nullptr;
};

}  // namespace Tarnhold
