// What the game tells about its use: that it was started, and which features the player tries.
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/netpkt/requests/connection.h"
#include "engine/platform.h"
#include "foundation/log.h"

namespace Tarnhold {

// Without a network it is left to the next call.
void GameApp::PostRunMeNotify() {
    if (runMeNotified || engine::getNetState() == 0) return;
    runMeNotified = true;
    logLine("NotifyRunMe");
    NotifyRunMe(configDoc.FindAttribValueEx("NotifyRunMe/Url"), engine::getDeviceDescript(), platformWord());
}

void GameApp::WriteOperateLog(unsigned kind, unsigned action, unsigned detail) {
    netSend(kLogAction(int32_t(kind), int32_t(action), int32_t(detail)));
}

}  // namespace Tarnhold
