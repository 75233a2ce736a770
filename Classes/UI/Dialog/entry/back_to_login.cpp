#include "Classes/UI/Dialog/entry/back_to_login.h"

#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/app/GameApp.h"
#include "engine/director.h"
#include "foundation/translate.h"

namespace Tarnhold {

void tellAndReturnToLogin(const char* text, float seconds) {
    MessageLayer* box = MessageLayer::create(text);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("返回登录"), seconds);
    // A new login screen would only ask for the list again, which may be what there is to tell of.
    box->setMessageCallback([](unsigned) {
        if (!dynamic_cast<LoginScene*>(engine::director().getRunningScene()))
            gameApp().SwitchTo_LoginScene(false);
    });
}

}  // namespace Tarnhold
