// What the fight and the server's messages have to tell the battle's scene and HUD.
#pragma once

#include "Classes/common/screen_events.h"

namespace Tarnhold {

enum ValueIconShow : unsigned;
struct NetPacket_BattleCompleteResult;
struct NetPacket_FlashMonster;
struct NetPacket_IntIntInt;
struct NetPacket_JJCBattleCompleteResult;
struct NetPacket_LoadBattlePlayer;
struct NetPacket_ResultAward;

// Named like the operations of CBattleScene that answer. It listens while it is ready.
struct BattleSceneScreens {
    ScreenEvent<bool /*halted*/> SetBattlePhase;
    ScreenEvent<const NetPacket_LoadBattlePlayer&> CreateOtherPlayer;
    ScreenEvent<unsigned /*battle id*/> DelPlayer;
    ScreenEvent<const NetPacket_FlashMonster&> FlashNewMonsters;
    ScreenEvent<unsigned /*area, from 1*/> GoToNextArea;
    ScreenEvent<> ShowTransDoor, GotoNextBattleScene;
    ScreenEvent<int /*progress*/> updateSucCondition;

    ScreenEvent<const NetPacket_BattleCompleteResult&> ShowCompleteResult;
    ScreenEvent<const NetPacket_JJCBattleCompleteResult&> ShowJJCCompleteResult;
    ScreenEvent<const NetPacket_ResultAward&> ShowResultAward;
    ScreenEvent<const NetPacket_IntIntInt& /*won, and where in town*/> ShowDuelResult;
    ScreenEvent<> ShowFailed;

    // The other way round: for the town's dialogs that send the player into battles.
    ScreenEvent<> OnBattleSceneExit;
};

// Named like those of CBattleMainLayer.
struct BattleHudScreens {
    ScreenEvent<int /*ms*/> OnHeroDead, OnHeroTimePrisonDead;
    ScreenEvent<> OnRevie;
    ScreenEvent<bool /*shown*/> updateHpRegain;
    ScreenEvent<ValueIconShow, int /*price*/> updateHpRegainGold;
    ScreenEvent<int /*life*/, int /*mana*/> potionDrunk;  // notices of both
    ScreenEvent<> updateHeroHp;
    ScreenEvent<> petBuffEnded;  // the first time the pet is gone, from then on its buffs are shown
};

}  // namespace Tarnhold
