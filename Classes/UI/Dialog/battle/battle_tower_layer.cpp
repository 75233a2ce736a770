#include "Classes/UI/Dialog/battle/battle_tower_layer.h"

#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/tower/tower_buffs.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool CBattleTimePrisionLayer::initAfterCreate() {
    if (const auto prison = leadSubject(&HeroParts::timePrisionSubject))
        setPartText(this, kBuffsTag, prisonBuffsText(*prison));
    return true;
}

void CBattleTimePrisionLayer::SetFloor(unsigned floor) {
    setPartText(this, kFloorTag, translateFormat("光阴狱 第 %u 层", floor));
}

}  // namespace Tarnhold
