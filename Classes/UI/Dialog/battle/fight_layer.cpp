// The layout is ui_config_fight.xml.
#include "Classes/UI/Dialog/battle/fight_layer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/hud/SystemMsgLayer.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

constexpr float kNormalSpeed = 0.9f, kDoubleSpeed = 2;

}  // namespace

const CallbackTable<FightLayer> FightLayer::callbacks = {
    {"btnAccelerate", &FightLayer::btnAccelerate},
    {"btnResult", &FightLayer::btnResult},
};

bool FightLayer::initAfterCreate() {
    engine::scheduler().setTimeScale(kNormalSpeed);
    UIXMLMgr::createLayerWithXmlByPath<SystemMsgLayer>("ui/config/ui_config_chat_system.xml", this);
    return true;
}

void FightLayer::btnAccelerate(engine::Object*) {
    const bool isFast = engine::scheduler().getTimeScale() > kNormalSpeed;
    engine::scheduler().setTimeScale(isFast ? kNormalSpeed : kDoubleSpeed);
}

}  // namespace Tarnhold
