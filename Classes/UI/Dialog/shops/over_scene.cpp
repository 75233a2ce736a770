#include "Classes/UI/Dialog/shops/over_scene.h"

#include "Classes/app/GameApp.h"

namespace Tarnhold {

bool closeOverScene(CommonLayer& dialog) {
    if (dialog.getParent() == gameApp().getHudNode()) return false;
    dialog.retain();  // to the end of the frame: its button is still at work
    dialog.autorelease();
    dialog.removeSoftly();
    return true;
}

void closeAllOver(engine::Node& scene) {
    for (const auto children = scene.getChildren(); engine::Node * child : *children) {
        auto* dialog = child->getZ() == kOverSceneZ ? dynamic_cast<CommonLayer*>(child) : nullptr;
        if (dialog) closeOverScene(*dialog);
    }
}

}  // namespace Tarnhold
