// What the HUD does as dialogs open over it and close, and its buttons that decide which one opens.
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/guide_choice.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/qx_playerunit.h"

namespace Tarnhold {

namespace {

enum ButtonTag {
    kBefriendTag = 4354,
    kDetailsTag = 4355,
    kWhisperTag = 4356,
    kChallengeTag = 4357,
    kChatTag = 4500,
    kToggleTag = 4600,
};

}  // namespace

void CMainGameLayer::backKeyPressed() {
    if (WaitingNote::takeBackDialog()) {
        asker_ = nullptr;  // another player's details come with many answers
        return;
    }
    isEmpty() ? AuthBack() : closeTopmostUI();
}

// The guide lies above all dialogs, and its target now below one.
void CMainGameLayer::onDialogOpens() {
    CLeadInfoLayer::HideStepOf(this);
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
        isReading() ? tellInTurn() : openLeadLayerForMainMissionTrack(0, 0);
    }));
}

void CMainGameLayer::btnCallback(engine::Object* sender) {
    const engine::Node* button = sender ? sender->asNode() : nullptr;
    if (!button) return;
    const auto target = targetUnit_.lock();
    const XString name = target ? target->get_ShowName() : XString();
    switch (button->getTag()) {
        case kBefriendTag:
            return openSocietyDialog(0, name, 0);
        case kDetailsTag:
            return acquireTargetDetails();
        case kWhisperTag:
            return openPrivateChatDialog(name);
        case kChallengeTag:
            if (!target) return;
            openPKApplyDialog(name);
            if (gameApp().mainScene) gameApp().mainScene->onTargetUnitChanged({});
            return;
        case kChatTag:
            return openChatDialog();
        case kToggleTag:
            return setFuncBtnOpenOrClose(!areFuncBtnsOpen());
    }
}

void CMainGameLayer::btnScdbtnFriendCallback(engine::Object*) {
    setMainBtnEffect(OpenMainBtn_Friends, false);
    const auto target = targetUnit_.lock();
    const bool isPlayer = dynamic_cast<const QXPlayerUnit*>(target.get());
    openSocietyDialog(0, isPlayer ? target->get_Name() : XString(), 0);
}

void CMainGameLayer::openChatDialog() {
    if (chatFlashes_) {
        chatDialog_->setChannel(Chat_Private);
        stopChatAnimate({});
    }
    pushFullscreenUI(chatDialog_, kNoArea);
}

}  // namespace Tarnhold
