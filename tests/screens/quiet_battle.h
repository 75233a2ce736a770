// A battle in which nobody fights, for what its HUD shows.
#pragma once

#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/scene_with_battle.h"
#include "tests/game/play.h"

struct ShortBattle : Tarnhold::BattleUnitsManager {
    static constexpr int kSeconds = 40;
    unsigned GetTimeCondition() const override { return kSeconds; }
};

struct QuietBattle : Tarnhold::CBattleScene {
    bool init() override {
        unitsManager = stl::shared_ptr<ShortBattle>::make();
        if (picturesFolder()) {
            mapScene = REF(new Tarnhold::SceneWithBattle);
            mapScene->AttachScene(this);
            mapScene->LoadScene("scene/field.xml");
        }
        return true;
    }
    void ReInit() override {}
};
