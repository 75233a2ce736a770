// The HUD has a target panel and a talk button, but shows neither yet, and tracks no mission.
#include "Classes/UI/Controller/CTTFLabel.h"
#include "Classes/UI/Controller/MainFuncBtn.h"
#include "Classes/UI/Dialog/SceneMainGame/MainGameLayer.h"
#include "engine/actions.h"

namespace Tarnhold {

int CMainGameLayer::initTargetRoleArea() {
    targetPanel_ = getChildByTag(4350);
    talkButton_ = find<MainFuncBtn>(4360);
    return targetPanel_ ? 0 : 4350;
}

void CMainGameLayer::showSceneName(const XString& name) {
    auto* banner = find<CTTFLabel>(4750);
    if (!banner) return;
    banner->setString(name);
    banner->setVisible(true);
    banner->stopAllActions();
    banner->runAction(engine::Sequence::create(engine::Delay::create(2.8f), engine::Hide::create()));
}

// clang-format off
int CMainGameLayer::initMissionArea() { return 0; }
void CMainGameLayer::updateMainMissionTrack() {}
void CMainGameLayer::acquireTargetDetails() {}
// clang-format on

}  // namespace Tarnhold
