// A battle on the screen, with nothing but a HUD that lends its numbers and the spark t/cut.tpxml.
#pragma once

#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/app/GameApp.h"

namespace Tarnhold {

struct LendingBattle : CBattleScene {
    struct Hud : CBattleMainLayer {
        bool init() override { return true; }
    };

    bool init() override {
        for (const char* spark : {"Hit0", "Hit1", "Hit2", "Hit3"})
            gameApp().configDoc.AddAttribEx(XString("BattleEffect/") + spark) = "t/cut.tpxml";
        hud = engine::make<Hud>();
        addChild(hud);
        return true;
    }
};

}  // namespace Tarnhold
