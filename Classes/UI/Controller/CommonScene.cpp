#include "Classes/UI/Controller/CommonScene.h"

namespace Tarnhold {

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
}

void CommonScene::cleanup() {
    if (const REF<SceneWithRole> map = std::move(mapScene)) {
        map->onExit();
        map->DetachScene();
    }
    engine::Scene::cleanup();
}

}  // namespace Tarnhold
