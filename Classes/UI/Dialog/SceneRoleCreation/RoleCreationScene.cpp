#include "Classes/UI/Dialog/SceneRoleCreation/RoleCreationScene.h"

#include "Classes/UI/Controller/UIMgr.h"
#include "Classes/UI/Dialog/SceneRoleCreation/RoleCreationLayer.h"
#include "foundation/log.h"

namespace Tarnhold {

bool RoleCreationScene::init() {
    layer =
        UIXMLMgr::createLayerWithXmlByPath<RoleCreationLayer>("ui/config/ui_config_role_creation.xml", this);
    if (layer && layer->initialize()) return true;
    logLine("RoleCreationScene::init() failed: failed to create RoleCreationLayer");
    return false;
}

}  // namespace Tarnhold
