// The server's news of a duel: who asks for one, where the players stand, and who has won.
#include "Classes/battle/battle_duel.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/common/hud_screens.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "Classes/world/game.h"

namespace Tarnhold {

namespace {

stl::shared_ptr<BattleUnitsManager_PK> duel() {
    return std::dynamic_pointer_cast<BattleUnitsManager_PK>(game().get_Battle());
}

}  // namespace

void ProcessPacket_Challenge_PK(TcpClient*, NetPacket_IntString& packet) {
    screens<HudScreens>().openPKAnswerDialog(packet.text, packet.value);
}

void ProcessPacket_Challenge_ResetPos(TcpClient*, NetPacket_IntInt& packet) {
    const auto hero = leadHero();
    if (hero && duel()) hero->unit().set_Location({float(packet.value), float(packet.value2)}, true, false);
}

void ProcessPacket_Challenge_SynPos(TcpClient*, NetPacket_IntIntInt& packet) {
    if (const auto fight = duel()) fight->SynPlayerPos(packet);
}

void ProcessPacket_Challenge_Finish(TcpClient*, NetPacket_IntIntInt& packet) {
    if (duel()) screens<BattleSceneScreens>().ShowDuelResult(packet);
}

}  // namespace Tarnhold
