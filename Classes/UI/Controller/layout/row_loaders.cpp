// The control types of the rows of lists.
#include "Classes/UI/Controller/game/rows/TopListUnit.h"
#include "Classes/UI/Controller/game/rows/farm_rows.h"
#include "Classes/UI/Controller/game/rows/pet_rows.h"
#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"

namespace Tarnhold {

void registerRowControls(UIXMLMgr& layouts) {
    registerControl<StageUnitCtl>(layouts, "stage_choose_ctl");
    registerControl<BattleChestCtl>(layouts, "battle_chest_unit",
                                    {.background = kIconBackground, .tinted = false});
    registerControl<TopListUnit>(layouts, "jjc_list_unit", {.background = kIconBackground, .tinted = false});
    registerControl<ShootDayItemsUnitCtrl>(layouts, "shoot_day_unit",
                                           {.background = kIconBackground, .tinted = false});
    registerControl<RedeemItemUnitCtl>(layouts, "redeem_item_ctl");
    registerControl<PetChooseCtl>(layouts, "pet_choose_unit");
    registerControl<PetFollowCtl>(layouts, "pet_follow_unit");
    registerControl<PetInternalDanUnitCtl>(layouts, "pet_internaldan_ctl");
    registerControl<CFarmlandUnitCtl>(layouts, "farmland_unit");
    registerControl<CFarmHuntCtl>(layouts, "hunt_unit_ctl", {.ready = &CFarmHuntCtl::onAfterChildPrepared});
}

}  // namespace Tarnhold
