// What every screen of the game is: a scene that hears of the connections and may show a map.
#pragma once

#include "Classes/map/scene_with_role.h"
#include "engine/scene.h"

namespace Tarnhold {

class CommonScene : public engine::Scene {
public:
    enum Link { kGameLink = 0, kServerListLink = 1 };
    enum NetEvent { kConnectFailed = -1, kConnected = 0, kClosed = 1 };

    virtual void onNetEvent(int /*link*/, int /*event*/) {}  // told to the running scene only
    virtual int getSceneTag() const { return 0; }

    // Shows that map in place of the present one; none when it cannot be loaded.
    virtual bool initBackScene(const char* path);

    // The map comes and goes with the screen.
    void onEnter() override;
    void onExit() override;
    void cleanup() override;

    REF<SceneWithRole> mapScene;
};

}  // namespace Tarnhold
