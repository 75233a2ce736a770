// The server begins and ends battles.
#include "Classes/app/GameApp.h"
#include "Classes/handlers/handlers.h"

namespace Tarnhold {

void ProcessPacket_EnterBattleScene(TcpClient*, NetPacket_EnterBattleScene& packet) {
    gameApp().SwitchTo_GameBattleScene(packet);
}

void ProcessPacket_EnterNextBattleScene(TcpClient*, NetPacket_EnterNextBattleScene& packet) {
    gameApp().SwitchTo_NextGameBattleScene(packet);
}

void ProcessPacket_LeaveBattleScene(TcpClient*, NetPacket_LeaveBattleScene& packet) {
    gameApp().SwitchTo_LeaveBattleScene(packet);
}

void ProcessPacket_EnterWorldBoss(TcpClient*, NetPacket_EnterWroldBoss& packet) {
    gameApp().SwitchTo_WorldBossScene(packet);
}

void ProcessPacket_EnterJJC_NpcRival(TcpClient*, NetPacket_EnterJJC_NpcRival& packet) {
    gameApp().SwitchTo_JJCScene_NpcRival(packet);
}

void ProcessPacket_EnterJJC_HeroRival(TcpClient*, NetPacket_EnterJJC_HeroRival& packet) {
    gameApp().SwitchTo_JJCScene_HeroRival(packet);
}

void ProcessPacket_EnterPK_HeroRival(TcpClient*, NetPacket_EnterPK_HeroRival& packet) {
    gameApp().SwitchTo_PKScene_HeroRival(packet);
}

void ProcessPacket_EnterTimePrision(TcpClient*, NetPacket_EnterTimePrision& packet) {
    gameApp().SwitchTo_TimePrisionScene(packet);
}

}  // namespace Tarnhold
