#include "Classes/UI/Dialog/shops/over_scene.h"

#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/app/GameApp.h"

namespace Tarnhold {

bool closeOverScene(CommonLayer& dialog) {
    if (dialog.getParent() == gameApp().mainLayer.get()) return false;
    dialog.retain();  // to the end of the frame: its button is still at work
    dialog.autorelease();
    dialog.removeSoftly();
    return true;
}

}  // namespace Tarnhold
