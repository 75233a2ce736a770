// What the HUD does as dialogs open over it and close, and whom the player asks there and talks to.
#include <algorithm>
#include <utility>

#include "Classes/UI/Controller/controls/swing.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/guide_choice.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr Point kBesideName{-50, -20};  // of the talk button

// The talk button stands to the left of its place, and where it would cover the hero's name there, below that
// or above it.
void keepOwnNameLegible(Node& button) {
    constexpr float kMostOfName = 60, kLineOfName = 16;  // from its middle
    const auto hero = leadUnit();
    if (!hero) return;
    Point name;
    hero->GetNameWorldPos(name);
    name = button.getParent()->toNode(name) - button.getPosition();
    const Size size = button.getContentSize();
    const bool covers = std::abs(name.x + size.width / 2) < size.width / 2 + kMostOfName &&
                        std::abs(name.y) < size.height / 2 + kLineOfName;
    const float gap = kLineOfName / size.height;
    button.setAnchorPoint({1, !covers ? 0.5f : name.y > 0 ? 1 + gap : -gap});
}

}  // namespace

void CMainGameLayer::backKeyPressed() {
    if (WaitingNote::takeBackDialog()) {
        asker_ = nullptr;  // another player's details come with many answers
        return;
    }
    isEmpty() ? AuthBack() : closeTopmostUI();
}

// The guide lies above all dialogs, and its target now below one: also when he returns from a fight to it.
void CMainGameLayer::onDialogOpens() {
    CLeadInfoLayer::HideStepOf(this, gameApp().mainScene.get());
}

void CMainGameLayer::onDialogOpened(bool fullscreen) {
    closeScdBtns(!fullscreen);
    const MainGameScene* town = gameApp().mainScene.get();
    if (town && town->m_pMainFuncLayer) town->m_pMainFuncLayer->makeRoomForDialog();
}

void CMainGameLayer::onDialogsChanged(unsigned areas) {
    cornerMask_ = areas;
    showCorner(areas & ~kUnfoldedAreas);
    runAction(callAfter(CommonLayer::kPopSeconds, [this] {  // a closed dialog is still shrinking away
        if (!isEmpty()) return CLeadInfoLayer::ShowStepOf(getTopmostUI());
        const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, false);
        if ((guide && guide->isVisible()) || !isBeginner()) return;
        news->isReading() ? news->tellInTurn() : openLeadLayerForMainMissionTrack(0, 0);
    }));
}

// ---- Other players

void CMainGameLayer::acquireTargetDetails() {
    const auto unit = target->unit.lock();
    if (dynamic_cast<const QXPlayerUnit*>(unit.get())) requestDetailsOf(unit->get_ShowName());
}

// They come with many answers, one after the other: a second press would begin anew.
void CMainGameLayer::requestDetailsOf(const XString& player) {
    constexpr uint16_t kQuestions[] = {kViewPlayer.id, kViewBuddy.id, kViewPets.id, kViewSubject.id,
                                       kViewEquipment.id};
    const auto isOnItsWay = [](uint16_t question) { return unansweredRequests().awaits(question); };
    const bool isSame = std::exchange(asked_, player) == player && awaitsDetails();
    asker_ = isEmpty() ? this : getTopmostUI();
    if (!isSame || std::ranges::none_of(kQuestions, isOnItsWay)) sendUntilAnswered(kViewPlayer(player));
    WaitingNote::awaitDialog();
}

bool CMainGameLayer::awaitsDetails() const {
    return asker_.get() == this || isStacked(asker_.get());
}

// ---- Residents

void CMainGameLayer::ShowTalkToNpcBtn(const QXPopulaceUnit* npc) {
    if (!talkButton_) return;
    talkButton_->setValid(npc != nullptr);
    if (!npc) return;

    Point name;
    npc->GetNameWorldPos(name);
    talkButton_->setPosition(toNode(name) + kBesideName);
    keepOwnNameLegible(*talkButton_);
    if (status->area && !status->area->isVisible()) return;  // it comes back with that area
    talkButton_->setVisible(true);
    swing<property::Scale>(*talkButton_, MainFuncBtn::kSizeSwingTag, [](property::Scale::Value home) {
        return Sequence::create(ScaleTo::create(0, home * 0.5f), ScaleTo::create(0.2f, home * 1.2f),
                                ScaleTo::create(0.05f, home));
    });
}

InteractiveLayer* CMainGameLayer::getInteractiveLayer() {
    if (!talkDialog_ && (talkDialog_ = InteractiveLayer::create(this))) talkDialog_->setVisible(false);
    return talkDialog_;
}

void CMainGameLayer::followMainMission() {
    CLeadInfoLayer::Close(nullptr);
    if (!talkDialog_ || !isStacked(talkDialog_)) return missions->followMainMission();
    talkDialog_->setVisible(false);
    forgetAllUI();
}

}  // namespace Tarnhold
