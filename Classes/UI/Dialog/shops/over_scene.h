// A dialog where the HUD is out of sight, as in a battle: it lies over the scene.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"

namespace Tarnhold {

constexpr int kOverSceneZ = 0x3FFFFFFF;

template <class Dialog>
Dialog* openOver(engine::Node& scene, const char* layout) {
    auto* dialog = UIXMLMgr::createLayerWithXmlByPath<Dialog>(layout, &scene);
    if (!dialog) return nullptr;
    scene.reorder(dialog, kOverSceneZ);
    dialog->setVisible(true);
    return dialog;
}

bool closeOverScene(CommonLayer& dialog);  // false for one that lies on the HUD
void closeAllOver(engine::Node& scene);  // before gestures, which they need, give way to the fight's fingers

}  // namespace Tarnhold
