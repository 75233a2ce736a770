// The screens between the start and the town. What an update has spoilt there gives way to what came with the
// game, or the player would never get to the next update.
#pragma once

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "engine/files.h"

namespace Tarnhold {

template <class Layer>
Layer* createOnWayIn(const XString& layout, engine::Node* scene) {
    if (auto* layer = UIXMLMgr::createLayerWithXmlByPath<Layer>(layout, scene)) return layer;
    return UIXMLMgr::createLayerWithXmlByPath<Layer>(engine::files().getAssetsFolder() + layout, scene);
}

}  // namespace Tarnhold
