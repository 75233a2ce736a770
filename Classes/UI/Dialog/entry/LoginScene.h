// The login screen: it names the remembered server and leads into the game or to the list of servers.
// Accounts are typed into the platform's own dialogs.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/CommonScene.h"

namespace Tarnhold {

class CTTFLabel;

class CLoginLayer : public CommonLayer {
public:
    LAYOUT_CALLBACKS(CLoginLayer, CommonLayer);

    bool initAfterCreate() override;
    void onEnter() override;
    void backKeyPressed() override;

    void updateData();  // shows the remembered server; without one it asks for the list

    static inline bool introPlayed = false;  // only the first entry of a run takes its time

private:
    template <class Control>
    Control* findOrLog(int tag) const;
    void updateServerBtn();

    void presentTitle();
    void presentControl(engine::Node& control, float wait);
    void presentWelcome(float wait);

    void btnEnterCallback(engine::Object* sender);
    void btnServerListCallback(engine::Object* sender);
    void btnRegisterCallback(engine::Object* sender);
    void btnChgAccCallback(engine::Object* sender);
    void btnAutoRegisterCallback(engine::Object* sender);
    void btnChangesPwdCallback(engine::Object* sender);
    void btnCallback(engine::Object* sender);

    CTTFLabel* serverName_ = nullptr;
    CTTFLabel* welcome_ = nullptr;
    CommonLayer* announcement_ = nullptr;
    engine::Point serverBoxPlace_, welcomePlace_;  // where the layout has put them
};

class LoginScene : public CommonScene {
public:
    static constexpr const char* kLayout = "ui/config/ui_config_login.xml";

    static LoginScene* create() { return engine::make<LoginScene>(); }
    bool init() override;
    void onNetEvent(int link, int event) override;
    int getSceneTag() const override { return 1000; }

    CLoginLayer* loginLayer = nullptr;

private:
    static void offerServerList();
    static void onGotoSelectServerCallback(unsigned answer);
};

}  // namespace Tarnhold
