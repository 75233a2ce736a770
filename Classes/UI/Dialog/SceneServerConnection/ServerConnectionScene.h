// The screen on which the player picks a server.
#pragma once

#include "Classes/UI/Controller/CommonScene.h"
#include "engine/scroll_view.h"

namespace Tarnhold {

class ServerConnectionScene : public CommonScene {
public:
    static ServerConnectionScene* create() { return engine::make<ServerConnectionScene>(); }
    bool init() override;
    void onEnter() override;
    void onNetEvent(int link, int event) override;

    void updateServerList();  // the list has arrived

private:
    engine::ScrollView* list_ = nullptr;
};

}  // namespace Tarnhold
