// Builds the comic's panels one after another, and starts the first fight.
#include "Classes/UI/Dialog/entry/NewbieScenes.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/entry/NewbieComicLayer.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/map/call_invoke_action.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

int countPanels() {
    const XmlNode* layouts = gameApp().configDoc.FindFirstNode("NewbieCommic");
    return layouts ? layouts->attribCount() : 0;
}

}  // namespace

bool NewbieComicScene::init() {
    gameApp().StopPlayMusic();
    // Not before it is on the stage: a comic without a panel to show is over at once.
    runAction(callAfter(0, [this] { ShowLayer(0); }));
    return true;
}

void NewbieComicScene::ShowLayer(int panel) {
    if (panel_) panel_->removeFromParent();
    if (panel < countPanels()) return switch_NewbieComicLayer(panel);
    gameApp().SwitchTo_RoleCreationScene();
    gameApp().PlayMusic(gameApp().configDoc.FindAttribValueEx("LoginScene/Music"), true);
}

void NewbieComicScene::switch_NewbieComicLayer(int panel) {
    const XString layout = gameApp().configDoc.FindAttribValueEx("NewbieCommic/Layer" + numberText(panel));
    // A panel without steps is over, and removed, as soon as it starts.
    const engine::Held<NewbieComicLayer> layer =
        UIXMLMgr::createLayerWithXmlByPath<NewbieComicLayer>(layout, this);
    panel_ = layer.get();
    if (layer && layer->initialize(panel)) return;
    logLine("NewbieComicScene::init() failed: failed to create NewbieComicLayer");
    ShowLayer(panel + 1);  // no tap would lead on from a panel that is missing
}

bool NewbieFightScene::init() {
    auto* player = UIXMLMgr::createLayerWithXmlByPath<MissionAnimateLayer>(
        "ui/config/ui_config_mission_animate_layer.xml", this);
    const std::optional<_GUID> fight = MissionAnimateLayer::firstFight();
    if (!fight) return false;
    if (player && player->SetId(*fight, true)) return true;
    logLine("NewbieFightScene::init() failed: failed to create MissionAnimateLayer");
    return false;
}

}  // namespace Tarnhold
