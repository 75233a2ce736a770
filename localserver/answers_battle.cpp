// Into a battle and out again. No monster waits there.
#include "Classes/netpkt/packets_battle.h"
#include "localserver/answers.h"

namespace localserver {

// The request names a difficulty level, which is played in the battle scene of the same number.
void answerEnterBattle(Session& session, const NetPacket_IntInt& request) {
    NetPacket_EnterBattleScene battle;
    battle.heroUnit = kHeroUnit;
    battle.instance = 1;
    battle.difficultyId = battle.sceneId = uint32_t(request.value);
    session.send(battle);
}

void answerLeaveBattle(Session& session, const NetPacket_Null&) {
    NetPacket_LeaveBattleScene back;
    back.x = session.hero().x;
    back.y = session.hero().y;
    session.send(back);
}

}  // namespace localserver
