#include "Classes/unit/hero/lead_hero.h"

#include "Classes/common/player_name.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

stl::shared_ptr<HeroParts> leadHero() {
    return leadUnit();
}

stl::shared_ptr<QXHeroUnit> leadUnit() {
    return game().get_LeadPlayer();
}

stl::shared_ptr<BattleManager> heroController() {
    const auto hero = leadUnit();
    return hero ? hero->battleManager : nullptr;
}

bool isHeroHimself(const XString& name) {
    const auto hero = leadUnit();
    return hero && !name.IsEmpty() &&
           (isSameName(name, hero->get_Name()) || isSameName(name, hero->get_ShowName()));
}

bool isHeroToTheLetter(const XString& name) {
    const auto hero = leadUnit();
    return hero && name == hero->get_ShowName();
}

}  // namespace Tarnhold
