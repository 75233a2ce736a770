#include "Classes/UI/Controller/game/rows/GlobalMapUnitCtl.h"

#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/world_attribute.h"
#include "engine/menu.h"

namespace Tarnhold {

const CallbackTable<GlobalMapUnitCtl> GlobalMapUnitCtl::callbacks = {
    {"btnCallback", &GlobalMapUnitCtl::btnCallback},
};

GlobalMapUnitCtl::GlobalMapUnitCtl() {
    setTouchFlags(getTouchFlags() | kClickWord);
}

void GlobalMapUnitCtl::SetUnit(const GlobalMapAttribute* place) {
    if (!place) return;
    place_ = place;
    if (auto* button = find<engine::MenuItem>(kButtonTag); button && !place->picture.IsEmpty())
        NodeUtil::createBgImage(button, place->picture);
}

void GlobalMapUnitCtl::SetLocked(bool locked) {
    showPart(this, kLockTag, locked);
    if (auto* button = find<engine::MenuItem>(kButtonTag)) button->setEnabled(!locked);
}

}  // namespace Tarnhold
