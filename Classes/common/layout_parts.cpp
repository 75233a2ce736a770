// What figures on a map take from the layouts.
#include "Classes/common/layout_parts.h"

#include "Classes/world/game.h"

namespace Tarnhold {

engine::Node* createCommonControl(const char* name) {
    return game().createCommonControl(name);
}

void resizeControl(engine::Node* control, engine::Size size) {
    game().resizeControl(control, size);
}

const XString& vipRingFile(unsigned vipLevel) {
    return game().vipRingFile(vipLevel);
}

}  // namespace Tarnhold
