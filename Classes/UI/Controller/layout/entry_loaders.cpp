// The control types of the screens before the town.
#include "Classes/UI/Controller/game/rows/RoleCreationUnitCtl.h"
#include "Classes/UI/Controller/game/rows/ServerListUnitCtl.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"

namespace Tarnhold {

void registerEntryControls(UIXMLMgr& layouts) {
    registerControl<ServerListUnitCtl>(layouts, "server_select_unit_ctl");
    registerControl<RoleCreationUnitCtl>(layouts, "role_creation_unit",
                                         {.background = kIconBackground, .tinted = false});
}

}  // namespace Tarnhold
