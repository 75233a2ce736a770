// The camera shows a newcomer round the town, from stop to stop, while the HUD is away.
#include "Classes/UI/Controller/controls/move_camera_action.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/split_string.h"

namespace Tarnhold {

namespace {

constexpr float kSecondsPerStop = 1;

}  // namespace

void MainGameScene::SetOverlookScene() {
    m_vecOverlookPoints.clear();
    const XmlNode* stops = gameApp().configDoc.FindFirstNode("OverlookLocation");
    for (std::vector<int> place; stops;) {
        const std::string name = "Location" + std::to_string(m_vecOverlookPoints.size());
        if (SplitStringToIntVector(stops->FindAttribValue(name.c_str()), ',', place) < 2) break;
        m_vecOverlookPoints.push_back({float(place[0]), float(place[1])});
    }
    setTouchFlags(0);
    m_pMainGameLayer->setVisible(false);
    schedule(&MainGameScene::UpdateOverlookScene, kSecondsPerStop);
}

void MainGameScene::UpdateOverlookScene(float) {
    if (m_nOverlookIndex < m_vecOverlookPoints.size()) {
        const engine::Point stop = m_vecOverlookPoints[m_nOverlookIndex++];
        if (const Camera* camera = mapScene ? mapScene->get_Camera() : nullptr)
            runAction(MoveCameraAction::create(kSecondsPerStop, stop - camera->point));
        return;
    }
    unschedule(&MainGameScene::UpdateOverlookScene);
    m_nOverlookIndex = 0;
    setTouchFlags(getTouchFlags() | engine::touch::kItemWord);
    m_pMainGameLayer->setVisible(true);
    if (gameApp().leadHero) m_pMainGameLayer->openLeadLayerForMainMissionTrack(0, 0);
}

}  // namespace Tarnhold
