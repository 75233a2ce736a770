// The screen on which the player picks a server.
#pragma once

#include "Classes/UI/Controller/CommonScene.h"

namespace Tarnhold {

class ServerConnectionScene : public CommonScene {
public:
    static ServerConnectionScene* create() { return engine::make<ServerConnectionScene>(); }
    bool init() override;
    void onEnter() override;
    void onNetEvent(int link, int event) override;

    void updateServerList();  // the list has arrived
};

}  // namespace Tarnhold
