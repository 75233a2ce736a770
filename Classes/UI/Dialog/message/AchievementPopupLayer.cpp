// The banner of an achievement.
#include "Classes/UI/Dialog/message/AchievementPopupLayer.h"

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/map/call_invoke_action.h"
#include "engine/director.h"
#include "foundation/log.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr char kLayout[] = "ui/config/ui_config_achievement_popup.xml";
constexpr int kTag = 9101, kTextTag = 9110;

}  // namespace

AchievementPopupLayer* AchievementPopupLayer::create(const char* text, unsigned seconds, bool modal) {
    Node* scene = director().getRunningScene();
    if (!scene) return nullptr;
    if (Node* shown = scene->getChildByTag(kTag)) shown->removeFromParent();
    if (!text || !*text) return nullptr;

    auto* popup = UIXMLMgr::createLayerWithXmlByPath<AchievementPopupLayer>(kLayout, scene);
    if (!popup) {
        logLine("AchievementPopupLayer::create faild: cannot createLayerWithXmlByPath[%s]", kLayout);
        return nullptr;
    }
    setPartText(popup, kTextTag, text);
    const uint32_t word = popup->getTouchFlags();
    popup->setTouchFlags(modal ? word | touch::kItemWord | touch::kScrollWord : word & ~touch::kBackKey);
    popup->floor_ = popup->getPosition();
    popup->update(0);
    popup->scheduleUpdate();
    if (seconds > 0) popup->runAction(callAfter(float(seconds), [popup] { popup->removeFromParent(); }));
    return popup;
}

bool AchievementPopupLayer::isShown() {
    const Node* scene = director().getRunningScene();
    return scene && scene->getChildByTag(kTag);
}

void AchievementPopupLayer::update(float) {
    setPosition(floor_ + CommonScene::newsPlaceOf(*this).shift);
}

}  // namespace Tarnhold
