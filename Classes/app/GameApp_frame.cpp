// What the application does in every frame, and how many frames there are in a second.
#include "Classes/app/GameApp.h"
#include "Classes/files/qx_assemble.h"
#include "engine/platform.h"
#include "engine/scheduler.h"

namespace Tarnhold {

namespace {

constexpr int kBatteryCharging = 2, kBatteryFull = 5;

// Only the engine's scheduler holds it.
class GameAppScheduler : public engine::Object {
public:
    bool init() { return true; }
    void onFrame(float) { gameApp().mainLoop(); }
    void DoReconnect(float) { gameApp().DoReconnect(); }
    void onAnimationInterval(float) { gameApp().customAnimationInterval(); }
};

bool runsOnBattery() {
    int status = engine::getBatteryState() >> 8;
    return status != kBatteryCharging && status != kBatteryFull;
}

}  // namespace

void GameApp::startTimers() {
    auto* timers = engine::make<GameAppScheduler>();
    engine::scheduler().schedule(timers, &GameAppScheduler::onFrame);
    engine::scheduler().schedule(timers, &GameAppScheduler::DoReconnect, 0.5f);
    engine::scheduler().schedule(timers, &GameAppScheduler::onAnimationInterval, 2);
}

void GameApp::mainLoop() {
    gameClient.Update();
    svrlistClient.Update();
    if (assembleManager) assembleManager->Update();
}

void GameApp::customAnimationInterval() {
    if (frameIntervalHeld) return;
    setFrameInterval(lowEnergyMode && runsOnBattery() ? kLowEnergyFrameInterval : kFrameInterval);
}

}  // namespace Tarnhold
