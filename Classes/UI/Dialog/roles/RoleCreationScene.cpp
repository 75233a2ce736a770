#include "Classes/UI/Dialog/roles/RoleCreationScene.h"

#include "Classes/UI/Dialog/entry/way_in.h"
#include "Classes/UI/Dialog/roles/RoleCreationLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/question.h"
#include "foundation/log.h"

namespace Tarnhold {

bool RoleCreationScene::init() {
    layer = createOnWayIn<RoleCreationLayer>("ui/config/ui_config_role_creation.xml", this);
    if (layer && layer->initialize()) return true;
    logLine("RoleCreationScene::init() failed: failed to create RoleCreationLayer");
    return false;
}

// A connection that was lost since the login, during the comic for one, has told only the scene before.
void RoleCreationScene::onEnter() {
    CommonScene::onEnter();
    if (!gameApp().account.IsEmpty() && gameApp().gameClient.state() == TcpClient::State::closed)
        onNetEvent(kGameLink, kClosed);
}

// The login has ended with the connection, and without one the server makes no hero.
void RoleCreationScene::onNetEvent(int link, int event) {
    if (link == kGameLink && event != kConnected) tellAndReturnToLogin("与游戏服务器的连接已断开");
}

}  // namespace Tarnhold
