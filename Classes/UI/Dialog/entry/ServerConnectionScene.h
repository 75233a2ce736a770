// The screen on which the player picks a server: the remembered one on top, all that are listed below it.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonScene.h"

namespace Tarnhold {

class CommonPageScroll;
class ServerListUnitCtl;

class ServerConnectionLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(ServerConnectionLayer, CommonLayer);

    bool initAfterCreate() override;
    void onEnter() override;
    void backKeyPressed() override;

    void updateServerList();

private:
    void btnBackCallback(engine::Object* /*sender*/) { backKeyPressed(); }
    void showRememberedServer();

    ServerListUnitCtl* remembered_ = nullptr;
    CommonPageScroll* list_ = nullptr;
};

class ServerConnectionScene : public CommonScene {
public:
    static ServerConnectionScene* create() { return engine::make<ServerConnectionScene>(); }
    bool init() override;
    void onNetEvent(int link, int event) override;

    void updateServerList() { layer_->updateServerList(); }  // the list has arrived

private:
    ServerConnectionLayer* layer_ = nullptr;
};

}  // namespace Tarnhold
