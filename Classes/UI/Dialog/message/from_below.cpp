// Shows what models and handlers, who know no dialog, have to say and to ask.
#include <cstdlib>

#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/message/TipInfoLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/map/call_invoke_action.h"
#include "engine/director.h"
#include "engine/scheduler.h"
#include "foundation/translate.h"

namespace Tarnhold {

void toastWith(const char* text, unsigned seconds) {
    TipInfoLayer::create(text, seconds);
}

void closeToast() {
    TipInfoLayer::closeTip();
}

void tell(const char* literal) {
    tellWith(translate(literal));
}

void tellWith(const char* text, const char* caption, const char* button) {
    MessageLayer* box = MessageLayer::create(text, MessageLayer::kButton1, caption);
    if (box && button) box->setBtnText(MessageLayer::kButton1, button);
}

void tellNextFrameWith(const XString& text) {
    engine::scheduler().runFreeAction(engine::Node::create(), callAfter(0.01f, [text] { tellWith(text); }));
}

void ask(const char* literal, const Agreed& agreed) {
    askWith(translate(literal), agreed);
}

// What a model asks about discards or spends something: neither answer is the main one.
void askWith(const char* text, const Agreed& agreed) {
    MessageLayer* box = MessageLayer::create(text, MessageLayer::kBothButtons);
    if (!box) return;
    box->setMainButton(0)->setMessageCallback([agreed](unsigned answer) {
        if (answer & MessageLayer::kButton1) agreed();
    });
}

void askForGoldWith(const char* text, unsigned price, const char* setting, const Agreed& agreed,
                    const char* yes) {
    if (atoi(gameApp().profileDoc.FindAttribValueEx(setting)) != 0) return agreed();
    MessageLayer* box = MessageWithValueLayer::create(text, ValueIcon_Gold, price, nullptr, false);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate(yes));
    box->setMessageCallback([setting, agreed](unsigned answer) {
        if (!(answer & MessageLayer::kButton1)) return;
        if (answer & MessageLayer::kDontAskAgain) gameApp().profileDoc.AddAttribEx(setting) = "1";
        agreed();
    });
}

void tellAndReturnToLogin(const char* literal, float seconds) {
    MessageLayer* box = MessageLayer::create(translate(literal));
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("返回登录"), seconds);
    // A new login screen would only ask for the list again, which may be what there is to tell of.
    box->setMessageCallback([](unsigned) {
        if (!dynamic_cast<LoginScene*>(engine::director().getRunningScene()))
            gameApp().SwitchTo_LoginScene(false);
    });
}

}  // namespace Tarnhold
