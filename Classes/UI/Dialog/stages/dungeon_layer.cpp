/*
 * Shows the hero's stamina and experience over a dungeon map and keeps them current while the
 * layer is visible. scenePath has to be set before setVisible(true), which prepares the scene's
 * files from it. The values are written once on showing and then again whenever the hero's event
 * names one of them.
 */
#include "Classes/UI/Dialog/stages/dungeon_layer.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/level_bar.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/map/scene.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/most_stamina.h"

namespace Tarnhold {

namespace {

enum Tag { kStaminaTag = 80003, kExperienceTag = 80005, kPercentTag = 80006 };

}  // namespace

const CallbackTable<DungeonLayer> DungeonLayer::callbacks = {
    {"rewardCallback", &DungeonLayer::rewardCallback},
    {"leaveCallback", &DungeonLayer::leaveCallback},
};

const CallbackTable<DungeonSelectUnitLayer> DungeonSelectUnitLayer::callbacks = {
    {"enterCallback", &DungeonSelectUnitLayer::enterCallback},
};

void DungeonLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // Ends the former subscription on hiding as well as on showing, so the hero has at most one
    // from this layer.
    values_ = {};
    if (!visible) {
        if (gameApp().mainScene) gameApp().mainScene->PlayMusic();
        return;
    }
    if (Scene::PrepareLoadScene(scenePath)) LoadingLayer::create();
    if (const auto hero = leadHero())
        values_ = hero->singleValueEvent.subscribe([this](auto kind, auto...) { OnSingleValue(kind); });
    // The event tells only of changes, so both values are filled in by hand the first time.
    OnSingleValue(SingleValue_Stamina);
    OnSingleValue(SingleValue_Exp);
}

void DungeonLayer::OnSingleValue(SingleValueClassify kind) {
    const auto hero = leadHero();
    if (!hero) return;
    XString text;
    if (kind == SingleValue_Stamina) {
        text.Format("%u/%u", hero->GetSingleValue(SingleValue_Stamina), mostStamina(*hero));
        setPartText(this, kStaminaTag, text);
    }
    const unsigned most = unsigned(hero->get_MaxExp());
    // Stamina is done by now and leaves here too. A maximum of 0 would divide by zero, and
    // experience above the maximum would overfill the bar; in both cases the old display stays.
    if (kind != SingleValue_Exp || most == 0 || hero->get_Exp() > most) return;
    // 350 of 1400 gives 25 and is written as "25.00%". Converting to float before multiplying by
    // 100 keeps large values from overflowing an integer.
    const float percent = float(hero->get_Exp()) * 100 / float(most);
    if (auto* bar = find<CProgressTimer>(kExperienceTag)) runLevelBar(*bar, percent);
    text.Format("%.2f%%", percent);
    setPartText(this, kPercentTag, text);
}

void DungeonLayer::leaveCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

}  // namespace Tarnhold
