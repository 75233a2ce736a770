#include "Classes/UI/Controller/CommonScene.h"

namespace Tarnhold {

bool CommonScene::initBackScene(const char* path) {
    if (!path) return false;
    if (mapScene) mapScene->DetachScene();
    mapScene = REF(new SceneWithRole);
    mapScene->AttachScene(this);
    if (!mapScene->LoadScene(path)) mapScene.reset();
    return bool(mapScene);
}

}  // namespace Tarnhold
