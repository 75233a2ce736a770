// The loading page stays over a town until its first view is complete: nobody sees names above empty shadows.
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"

namespace Tarnhold {

namespace {

constexpr float kMostSecondsCovered = 4;  // then whoever is missing comes late

}  // namespace

// It takes up where the page over the loading of the map has ended.
void MainGameScene::CoverUntilComplete() {
    everybodyIsNamed_ = false;
    secondsCovered_ = 0;
    LoadingLayer::m_bRand = false;
    LoadingLayer* page = LoadingLayer::create(nullptr, 0, this);
    if (!page) return m_pMainGameLayer->banner->showSceneName({});
    page_ = page;
    page->m_bFades = true;
    page->m_progressPoll = [this, areFilesLoaded = page->m_progressPoll](int& done, int& total) {
        return (areFilesLoaded(done, total) && everybodyIsNamed_) || secondsCovered_ > kMostSecondsCovered;
    };
    page->m_finishEvent += [this](int&, int&) {
        m_pMainGameLayer->banner->showSceneName({});
        return true;
    };
}

void MainGameScene::OnAllUnitsAnnounced() {
    everybodyIsNamed_ = true;
    if (!mapScene) return;
    mapScene->EndRollCall();
    mapScene->set_HideOrShowOtherPlayers(m_nHideOrShowOtherPlayers);
}

}  // namespace Tarnhold
