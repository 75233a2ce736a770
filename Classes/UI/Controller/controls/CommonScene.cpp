#include "Classes/UI/Controller/controls/CommonScene.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/app/GameApp.h"
#include "engine/scheduler.h"

namespace Tarnhold {
namespace {

// Its timer holds it.
class DelayedPurge : public engine::Object {
public:
    bool init() { return true; }
    void update(float) override { gameApp().PurgeCachedData(); }
};

}  // namespace

CommonScene* CommonScene::createWithXml(const char* path) {
    const XmlNode* root = uiXml().getXMLData(path);
    auto* scene = root ? engine::make<CommonScene>() : nullptr;
    if (!scene || !scene->initFromXml(root)) return nullptr;
    UIXMLMgr::createChildFromXml(scene, root);
    return scene;
}

bool CommonScene::initWithXml() {
    const XmlNode* root = uiXml().getSceneXMLByTag(getSceneTag());
    return root && UIXMLMgr::createChildFromXml(this, root);
}

// A scene takes no attributes from its layout's root.
bool CommonScene::initFromXml(const XmlNode*) {
    return engine::Scene::init();
}

NewsPlace CommonScene::newsPlaceOf(const engine::Node& layer) {
    const auto* screen = dynamic_cast<const CommonScene*>(layer.getParent());
    return screen ? screen->newsPlace() : NewsPlace();
}

void CommonScene::DelayRemoveUnusedTextures() {
    engine::scheduler().schedule(engine::make<DelayedPurge>(), &DelayedPurge::update, 0, 1, 3);
}

bool CommonScene::initBackScene(const char* path, bool withPopulace) {
    if (!path) return false;
    if (mapScene) mapScene->DetachScene();
    mapScene = REF(new SceneWithRole(withPopulace));
    mapScene->AttachScene(this);
    if (!mapScene->LoadScene(path)) mapScene.reset();
    return bool(mapScene);
}

void CommonScene::onEnter() {
    engine::Scene::onEnter();
    if (mapScene) mapScene->onEnter();
}

void CommonScene::onExit() {
    if (mapScene) mapScene->onExit();
    engine::Scene::onExit();
    if (!keepTextures) DelayRemoveUnusedTextures();
}

void CommonScene::cleanup() {
    if (const REF<SceneWithRole> map = std::move(mapScene)) {
        map->onExit();
        map->DetachScene();
    }
    engine::Scene::cleanup();
}

}  // namespace Tarnhold
