// What is special about a duel: both players see the same fight, each on his own device.
#include "Classes/battle/battle_duel.h"

#include "Classes/battle/battle_rival.h"
#include "Classes/common/question.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_generic.h"

namespace Tarnhold {

bool BattleUnitsManager_PK::InitHeroRival(const NetPacket_EnterPK_HeroRival& message) {
    const auto rival = findRival(*this);
    if (!rival || !becomeHero(*rival, message.rivalProfession, message.rivalName, message.rivalStats,
                              message.rivalSkills, message.rivalLife))
        return false;
    rival->set_Location({float(message.rivalX), float(message.rivalY)}, true, false);
    if (ActionShape* figure = rival->GetActionShape())
        figure->SetFaceLeftOrRight(message.heroX < message.rivalX);
    return true;
}

void BattleUnitsManager_PK::SynPlayerPos(const NetPacket_IntIntInt& message) {
    const auto rival = findRival(*this);
    const auto controller = rival ? rival->battleManager : nullptr;
    if (controller && rival->battleId == uint32_t(message.value3))
        controller->HeroMove({float(message.value), float(message.value2)});
}

void BattleUnitsManager_PK::LeaveBattle() {
    isOver ? leave() : ask("战斗尚未结束，现在离开将视为认输，确定要离开吗？", leave);
}

}  // namespace Tarnhold
