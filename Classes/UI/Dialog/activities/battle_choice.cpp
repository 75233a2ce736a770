#include "Classes/UI/Dialog/activities/battle_choice.h"

#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"

namespace Tarnhold {

const BattleActivityUnit* battleAt(const BattleActivityAttribute* activity, int choice) {
    const BattleActivityUnitID* battle = activity ? rowOrNothing(activity->battles, choice) : nullptr;
    return battle ? theAtt.table<BattleActivityUnit>().find(battle->unit) : nullptr;
}

int levelOf(const BattleActivityUnit* battle) {
    return battle ? int(battle->mapId) : -1;
}

bool testFight(const BattleActivityUnit& battle) {
    const auto hero = leadHero();
    if (hero->get_Level() < battle.level) return refuse("等级不够不能进入");
    if (!hero->testPay(Money_Copper, battle.money) || !hero->testPay(Money_Gold, battle.gold)) return false;
    if (hero->GetSingleValue(SingleValue_Stamina) >= battle.stamina) return true;
    gameApp().notifyBuyStamina(true);
    return false;
}

void askForBattle(const NetPacket& request, engine::Object* button) {
    if (!sendRequest(request)) return;
    playConfiguredSound("Sound/OpenFight");
    if (auto* item = dynamic_cast<engine::MenuItem*>(button)) pauseButton(*item);
}

}  // namespace Tarnhold
