// A town from which the server sends the hero into battles, and the messages that do it.
#pragma once

#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "tests/game/town_test.h"

namespace Tarnhold {

inline NetPacket_LeaveBattleScene leaveMessage(uint32_t showResult = 0, uint32_t result = 0) {
    NetPacket_LeaveBattleScene message;
    message.x = 300;
    message.y = 60;
    message.showResult = showResult;
    message.result = result;
    return message;
}

// Each in a scene that the sample tables have.
inline NetPacket_EnterBattleScene stageMessage() {
    NetPacket_EnterBattleScene message;
    message.heroUnit = 1001;
    message.difficultyId = message.sceneId = 11;
    message.monsters = {{1, 1, 700, 176}};
    return message;
}

inline NetPacket_EnterWroldBoss bossMessage() {
    NetPacket_EnterWroldBoss message;
    message.heroUnit = 1001;
    message.sceneId = 73;
    message.bossNpcId = 6;
    message.bossX = 900;
    return message;
}

inline NetPacket_EnterTimePrision prisonMessage() {
    NetPacket_EnterTimePrision message;
    message.heroUnit = 1001;
    message.sceneId = 1;
    return message;
}

void nameRival(auto& message) {
    message.heroUnit = 1001;
    message.sceneId = 71;
    message.rivalName = "Cao";
    message.rivalProfession = 1;
}

class BattleSwitch : public TownTest {
protected:
    void enter(const NetPacket& message) {
        receive(message);
        finishLoading();
        ASSERT_TRUE(running<CBattleScene>());
        EXPECT_EQ(app().battleScene.get(), running<CBattleScene>());
        frame(0.1f, 25);  // the calls before the fight
        requestsOnTheWay = takeRequests();
    }
    void leave(const NetPacket_LeaveBattleScene& message = leaveMessage()) {
        receive(message);
        ASSERT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
        EXPECT_TRUE(running<MainGameScene>());
    }
    // Until no put-off step and no overlay is left.
    static void comeToRest() {
        frame(1 / 30.0f, 10);
        finishLoading();
    }

    Ids requestsOnTheWay;
};

}  // namespace Tarnhold
