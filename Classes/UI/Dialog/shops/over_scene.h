// A dialog where the HUD is out of sight, as in a battle: it lies over the scene.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"

namespace Tarnhold {

template <class Dialog>
Dialog* openOver(engine::Node& scene, const char* layout) {
    constexpr int kAboveAll = 0x3FFFFFFF;
    auto* dialog = UIXMLMgr::createLayerWithXmlByPath<Dialog>(layout, &scene);
    if (!dialog) return nullptr;
    scene.reorder(dialog, kAboveAll);
    dialog->setVisible(true);
    return dialog;
}

bool closeOverScene(CommonLayer& dialog);  // false for one that lies on the HUD

}  // namespace Tarnhold
