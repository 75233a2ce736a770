// The settings dialog; its layout is ui_config_set_up.xml.
#include "Classes/UI/Dialog/settings/SetUpLayer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "engine/director.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kMusicTag = 12001,
    kChangePasswordTag = 12003,
    kLowEnergyTag = 12004,
    kNobodyTag = 12005,
    kManyTag = 12006,
    kSomeTag = 12007,
    kBindAccountTag = 12101,
};

}  // namespace

const CallbackTable<CSetUpLayer> CSetUpLayer::callbacks = {
    {"sound", &CSetUpLayer::checkboxSoundCallback},
    {"energy", &CSetUpLayer::checkboxEnergyCallback},
    {"radio", &CSetUpLayer::radioCallback},
    {"ResetGoldInfo", &CSetUpLayer::btnResetGoldInfoCallback},
    {"ReturnLogin", &CSetUpLayer::btnReturnLoginCallback},
    {"ExitGame", &CSetUpLayer::btnExitGameCallback},
    {"BindAcc", &CSetUpLayer::btnBindAccCallback},
};

// A layout may leave out any of the controls.
bool CSetUpLayer::initAfterCreate() {
    music_ = find<CheckBoxButton>(kMusicTag);
    lowEnergy_ = find<CheckBoxButton>(kLowEnergyTag);
    crowds_ = {
        {{find<CRadioBtn>(kNobodyTag), 0}, {find<CRadioBtn>(kManyTag), 50}, {find<CRadioBtn>(kSomeTag), 20}}};
    for (int tag : {kChangePasswordTag, kBindAccountTag})
        showPart(this, tag, false);

    GameApp& app = gameApp();
    if (music_) music_->setChecked(app.canPlayMusic);
    if (lowEnergy_) lowEnergy_->setChecked(app.lowEnergyMode);
    if (app.mainScene) {
        // A number that has no button becomes the last choice.
        const auto chosen =
            std::ranges::find(crowds_, app.mainScene->m_nHideOrShowOtherPlayers, &Crowd::players);
        if (CRadioBtn* button = (chosen == crowds_.end() ? crowds_.back() : *chosen).button)
            button->activateBtn(true, true);
    }
    return true;
}

void CSetUpLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible) CLeadInfoLayer::Close(nullptr);
}

void CSetUpLayer::checkboxSoundCallback(engine::Object*) {
    if (music_) gameApp().set_CanPlayMusic(music_->getChecked());
}

void CSetUpLayer::checkboxEnergyCallback(engine::Object*) {
    if (lowEnergy_) gameApp().set_LowEnergyModel(lowEnergy_->getChecked());
}

void CSetUpLayer::radioCallback(engine::Object* sender) {
    const auto chosen = std::ranges::find(crowds_, sender, &Crowd::button);
    if (chosen == crowds_.end() || !gameApp().mainScene) return;
    gameApp().mainScene->setHideOrShowOtherPlayers(chosen->players);
    for (const Crowd& other : crowds_) {
        if (other.button && other.button != sender) other.button->activateBtn(false, false);
    }
}

// Every question about spending gold is asked again.
void CSetUpLayer::btnResetGoldInfoCallback(engine::Object*) {
    gameApp().profileDoc.DelNode("Affirm", true);
    gameApp().saveProfile();
}

void CSetUpLayer::btnReturnLoginCallback(engine::Object*) {
    readLayoutsAhead(Soon::next, {LoginScene::kLayout});
    if (auto* box = MessageLayer::create(translate("确定要返回登录界面么？"), MessageLayer::kBothButtons))
        box->setMainButton(0)->setMessageCallback(&CSetUpLayer::onReturnLoginConfirmCallback);
}

// The dialog may be gone by now.
void CSetUpLayer::onReturnLoginConfirmCallback(unsigned answer) {
    if (!(answer & MessageLayer::kButton1)) return;
    GameExitAuth(false);
    gameApp().SwitchTo_LoginScene(false);
    LoadingLayer::m_bFirst = false;
}

void CSetUpLayer::btnExitGameCallback(engine::Object*) {
    GameExitAuth(true);
    engine::director().requestEnd();
}

}  // namespace Tarnhold
