// Shows what models and handlers, who know no dialog, have to say and to ask.
#include <cstdlib>

#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/map/call_invoke_action.h"
#include "engine/director.h"
#include "engine/scheduler.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

void inNextFrame(const Tovic::Delegate<void()>& call) {
    engine::scheduler().runFreeAction(engine::Node::create(), callAfter(0.01f, call));
}

}  // namespace

void GameApp::showToast(const char* text, unsigned seconds) {
    TipInfoLayer::create(text, seconds);
}

void GameApp::closeToast() {
    TipInfoLayer::closeTip();
}

void GameApp::tell(const char* text, const char* caption, const char* button) {
    MessageLayer* box = MessageLayer::create(text, MessageLayer::kButton1, caption);
    if (box && button) box->setBtnText(MessageLayer::kButton1, button);
}

void GameApp::tellUntilRead(const XString& text, const XString& caption) {
    MessageLayer* box = MessageLayer::create(text, MessageLayer::kButton1, caption);
    if (box) box->setMissedCallback([=, this] { inNextFrame([=, this] { tellUntilRead(text, caption); }); });
}

void GameApp::tellNextFrame(const XString& text) {
    inNextFrame([=, this] { tellUntilRead(text, {}); });
}

// What a model asks about discards or spends something: neither answer is the main one.
void GameApp::ask(const char* text, const Tovic::Delegate<void()>& agreed) {
    MessageLayer* box = MessageLayer::create(text, MessageLayer::kBothButtons);
    if (!box) return;
    box->setMainButton(0)->setMessageCallback([agreed](unsigned answer) {
        if (answer & MessageLayer::kButton1) agreed();
    });
}

void GameApp::askForGold(const char* text, unsigned price, const char* setting,
                         const Tovic::Delegate<void()>& agreed, const char* yes, const char* name) {
    if (atoi(profileDoc.FindAttribValueEx(setting)) != 0) return agreed();
    MessageLayer* box = MessageWithValueLayer::create(text, ValueIcon_Gold, price, nullptr, false);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate(yes));
    box->setMessageCallback([=, this](unsigned answer) {
        if (!(answer & MessageLayer::kButton1)) return;
        if (answer & MessageLayer::kDontAskAgain) {
            profileDoc.AddAttribEx(setting) = "1";
            const XString key = setting;
            if (name) profileDoc.AddAttribEx(key.Left(key.ReverseFind('/')) + "/Name") = translate(name);
        }
        agreed();
    });
}

void GameApp::tellAndReturnToLogin(const char* text, float seconds) {
    MessageLayer* box = MessageLayer::create(text);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("返回登录"), seconds);
    // A new login screen would only ask for the list again, which may be what there is to tell of.
    box->setMessageCallback([this](unsigned) {
        if (!dynamic_cast<LoginScene*>(engine::director().getRunningScene())) SwitchTo_LoginScene(false);
    });
}

// ---- What figures on a map take from the layouts

engine::Node* GameApp::createCommonControl(const char* name) {
    return UIXMLMgr::createCommonCtrlByName(name);
}

void GameApp::resizeControl(engine::Node* control, engine::Size size) {
    NodeUtil::resizeWithBackground(control, size);
}

const XString& GameApp::vipRingFile(unsigned vipLevel) const {
    return uiXml().VipRingImgPath[int64_t(vipLevel) - 1];
}

}  // namespace Tarnhold
