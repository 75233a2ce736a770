// A picture and a name in a place that stays in view.
#include "Classes/UI/Controller/game/icons/CeremonyIconCtl.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/sprite.h"

namespace Tarnhold {

void CeremonyIconCtl::setIcon(const XString& path) {
    auto* icon = find<engine::Sprite>(kIconTag);
    if (icon) icon->setVisible(true);
    picture_.showOn(icon, path);
}

void CeremonyIconCtl::setName(const XString& text) {
    showPartText(this, kNameTag, text);
}

void CeremonyIconCtl::setVisible(bool visible) {
    showPart(this, kIconTag, visible);
    showPart(this, kNameTag, visible);
}

}  // namespace Tarnhold
