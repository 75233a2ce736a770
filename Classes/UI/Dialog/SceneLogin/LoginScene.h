// The login screen: it names the remembered server and leads into the game or to the list of servers.
#pragma once

#include "Classes/UI/Controller/CommonLayer.h"
#include "Classes/UI/Controller/CommonScene.h"

namespace Tarnhold {

class CLoginLayer : public CommonLayer {
public:
    bool init() override;
    void onEnter() override;
    void backKeyPressed() override;

    void updateData();  // shows the remembered server; without one it asks for the list
};

class LoginScene : public CommonScene {
public:
    static LoginScene* create() { return engine::make<LoginScene>(); }
    bool init() override;
    void onNetEvent(int link, int event) override;
    int getSceneTag() const override { return 1000; }

    CLoginLayer* loginLayer = nullptr;
};

}  // namespace Tarnhold
