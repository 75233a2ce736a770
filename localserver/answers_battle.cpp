// Into a battle and out again. No monster waits there, so whoever comes back has won.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/netpkt/packets_battle.h"
#include "localserver/answers.h"

namespace localserver {

// The request names a difficulty level, which is played in the last battle scene whose number isn't higher.
void answerEnterBattle(Session& session, const NetPacket_IntInt& request) {
    NetPacket_EnterBattleScene battle;
    battle.heroUnit = kHeroUnit;
    battle.instance = 1;
    battle.difficultyId = uint32_t(request.value);
    for (const BattleSceneAttribute& scene : theAtt.table<BattleSceneAttribute>()) {
        if (scene.ID <= battle.difficultyId) battle.sceneId = scene.ID;
    }
    session.stageLevel = battle.difficultyId;
    session.send(battle);
}

void answerLeaveBattle(Session& session, const NetPacket_Null&) {
    NetPacket_LeaveBattleScene back;
    back.x = session.hero().x;
    back.y = session.hero().y;
    session.send(back);
    passStageLevel(session, std::exchange(session.stageLevel, 0), Evaluation_FiveStars);
}

}  // namespace localserver
