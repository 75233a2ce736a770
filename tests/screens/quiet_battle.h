// A battle in which nobody fights, for what its HUD shows.
#pragma once

#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/map/scene_with_battle.h"
#include "Classes/rules/battle_pass_conditions.h"
#include "tests/game/play.h"

struct QuietBattle : Tarnhold::CBattleScene {
    static constexpr int kSeconds = 40;  // of the fight

    bool init() override {
        if (picturesFolder()) {
            mapScene = REF(new Tarnhold::SceneWithBattle);
            mapScene->AttachScene(this);
            mapScene->LoadScene("scene/field.xml");
        }
        return true;
    }
    // When the scene has loaded: until then it has no battle that it could begin by itself.
    void begin() {
        const REF limit(new Tarnhold::BattlePassCondition_TimeLimit);
        limit->seconds = kSeconds;
        record.passCondition = limit;
        unitsManager = Tarnhold::BattleUnitsManager::make();
        unitsManager->InitBattle(nullptr, nullptr, &record, 1);
    }

    Tarnhold::BattleSceneAttribute record;
};
