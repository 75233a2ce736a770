#include "Classes/UI/Dialog/famous/famous_story.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/mission_animate_attribute.h"

namespace Tarnhold {

namespace {

// It lies beside his portrait.
XString figureOf(const FamousAttribute& person) {
    return person.icon.Left(person.icon.ReverseFind('/') + 1) + "figure.act";
}

}  // namespace

MissionAnimateLayer* playStory(const _GUID& story, const std::function<void(StorySteps&)>& prepare,
                               const Tovic::Delegate<void()>& finished) {
    engine::Node* hud = gameApp().getHudNode();
    if (!hud || !story) return nullptr;
    auto* player = UIXMLMgr::createLayerWithXmlByPath<MissionAnimateLayer>(
        "ui/config/ui_config_mission_animate_layer.xml", hud);
    if (!player) return nullptr;
    if (!player->SetId(story, false)) {
        player->removeFromParent();
        return nullptr;
    }
    player->onFinished = [player, finished] {
        gameApp().popTopmostUI(player);
        player->removeFromParent();
        finished();
    };
    prepare(player->get_Steps());
    gameApp().pushCenterUI(player, kNoArea);
    player->PlayStep(0);
    return player;
}

void letSpeak(MissionAnimateAttribute_SingleTalk& step, const FamousAttribute& person) {
    step.head = person.icon;
    step.name = person.Name;
    for (MissionAnimate_Role& actor : step.actors) {
        if (actor.file != "hero") actor.file = figureOf(person);
    }
}

}  // namespace Tarnhold
