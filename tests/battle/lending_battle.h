// A battle on the screen, with nothing but a HUD that lends plain labels and the spark t/cut.tpxml.
#pragma once

#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/map/tpxml_animate.h"
#include "engine/actions.h"

namespace Tarnhold {

struct LendingBattle : CBattleScene {
    struct Hud : CBattleMainLayer {
        bool init() override { return true; }
        // The label's tag is its kind.
        engine::Node* getValidDamageLabel(int kind) override {
            auto* label = engine::TextLabel::create("");
            label->setAnchorPoint({0.5f, 0});
            label->setTag(kind);
            return label;
        }
        engine::Node* getValidBeAttackEffect(int index) override {
            if (index >= 4) return nullptr;
            auto* spark = engine::Sprite::create();
            TpxmlAnimate* film = TpxmlAnimate::CreateWithFile("t/cut.tpxml");
            film->playOn(*spark, engine::Sequence::create(film, engine::Remove::create()));
            return spark;
        }
    };

    bool init() override {
        hud = engine::make<Hud>();
        addChild(hud);
        return true;
    }
};

}  // namespace Tarnhold
