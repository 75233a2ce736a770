// Before a dungeon: the hero fights it once, or sweeps it several times.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class DungeonAttackLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(DungeonAttackLayer, CommonFullScreenFuncLayer);

    void OnShow(unsigned sceneId, const XString& sceneFile, const XString& title);

private:
    void attackOnceCallback(engine::Object* sender);
    void attackMultiCallback(engine::Object* sender);

    unsigned sceneId_ = 0;
    XString sceneFile_, title_;
};

}  // namespace Tarnhold
