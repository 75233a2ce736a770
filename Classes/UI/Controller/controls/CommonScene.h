// What every screen of the game is: a scene that a layout may fill, that hears of the connections and may
// show a map.
#pragma once

#include <array>

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "Classes/map/scene_with_role.h"
#include "engine/scene.h"
#include "foundation/xml.h"

namespace Tarnhold {

enum GameLogicSceneLayerClassify {
    SceneLayer_Main = 0,      // the HUD
    SceneLayer_Function = 1,  // above it; descriptions of items open here
    SceneLayer_Top = 2,
};

// Where news pass that can't be tapped: on the middle of the lower edge, or this far from it.
struct NewsPlace {
    engine::Point shift;
    float width = 720;
};

class CommonScene : public Tagged<engine::Scene> {
public:
    enum Link { kGameLink = 0, kServerListLink = 1 };
    enum NetEvent { kConnectFailed = -1, kConnected = 0, kClosed = 1 };

    static CommonScene* createWithXml(const char* path);
    bool initWithXml();  // from the layout that scene_path_config.xml names for its tag

    virtual void onNetEvent(int /*link*/, int /*event*/) {}  // told to the running scene only
    bool initFromXml(const XmlNode* root);
    virtual int getSceneTag() const { return 0; }
    // Clear of all buttons, and of what dialogs have to read.
    virtual NewsPlace newsPlace() const { return {}; }
    static NewsPlace newsPlaceOf(const engine::Node& layer);  // on the scene that it fills
    // Shows that map in place of the present one; none when it cannot be loaded.
    bool initBackScene(const char* path, bool withPopulace);

    engine::Node* getLayer(GameLogicSceneLayerClassify slot) const { return layers_[slot].get(); }
    void setLayer(GameLogicSceneLayerClassify slot, engine::Node* layer) { layers_[slot] = layer; }

    // The map comes and goes with the screen.
    void onEnter() override;
    void onExit() override;
    void cleanup() override;

    // In three seconds, when the next screen holds what it shows.
    static void DelayRemoveUnusedTextures();

    REF<SceneWithRole> mapScene;
    bool keepTextures = false;  // else leaving the screen purges the caches

private:
    std::array<engine::Weak<engine::Node>, 3> layers_;
};

}  // namespace Tarnhold
