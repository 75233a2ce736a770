// The server begins and ends battles.
#include "Classes/handlers/handlers.h"
#include "Classes/world/game.h"

namespace Tarnhold {

void ProcessPacket_EnterBattleScene(TcpClient*, NetPacket_EnterBattleScene& packet) {
    game().SwitchTo_GameBattleScene(packet);
}

void ProcessPacket_EnterNextBattleScene(TcpClient*, NetPacket_EnterNextBattleScene& packet) {
    game().SwitchTo_NextGameBattleScene(packet);
}

void ProcessPacket_LeaveBattleScene(TcpClient*, NetPacket_LeaveBattleScene& packet) {
    game().SwitchTo_LeaveBattleScene(packet);
}

void ProcessPacket_EnterWorldBoss(TcpClient*, NetPacket_EnterWroldBoss& packet) {
    game().SwitchTo_WorldBossScene(packet);
}

void ProcessPacket_EnterJJC_NpcRival(TcpClient*, NetPacket_EnterJJC_NpcRival& packet) {
    game().SwitchTo_JJCScene_NpcRival(packet);
}

void ProcessPacket_EnterJJC_HeroRival(TcpClient*, NetPacket_EnterJJC_HeroRival& packet) {
    game().SwitchTo_JJCScene_HeroRival(packet);
}

void ProcessPacket_EnterPK_HeroRival(TcpClient*, NetPacket_EnterPK_HeroRival& packet) {
    game().SwitchTo_PKScene_HeroRival(packet);
}

void ProcessPacket_EnterTimePrision(TcpClient*, NetPacket_EnterTimePrision& packet) {
    game().SwitchTo_TimePrisionScene(packet);
}

}  // namespace Tarnhold
