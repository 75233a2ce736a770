#include "Classes/UI/Dialog/SceneLogin/back_to_login.h"

#include "Classes/GameApp.h"
#include "Classes/UI/Dialog/Message/MessageLayer.h"
#include "foundation/translate.h"

namespace Tarnhold {

void tellAndReturnToLogin(const char* text, float seconds) {
    MessageLayer* box = MessageLayer::create(text);
    if (!box) return;
    box->setBtnText(MessageLayer::kButton1, translate("返回登录"), seconds);
    box->setMessageCallback([](unsigned) { gameApp().SwitchTo_LoginScene(false); });
}

}  // namespace Tarnhold
