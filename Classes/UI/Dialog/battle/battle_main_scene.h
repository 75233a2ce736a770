// The scene of every kind of battle. It lies over the town while the battle lasts.
#pragma once

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/netpkt/packets_battle.h"

namespace Tarnhold {

class BattleSceneAttribute;
class BattleUnitsManager;
class CBattleMainLayer;
class GlobalBossLayer;

class CBattleScene : public CommonScene {
public:
    // Null when the battle cannot be set up.
    static CBattleScene* create(const NetPacket_EnterBattleScene& message);
    static CBattleScene* create(const NetPacket_EnterWroldBoss& message);
    static CBattleScene* create(const NetPacket_EnterJJC_NpcRival& message);
    static CBattleScene* create(const NetPacket_EnterJJC_HeroRival& message);
    static CBattleScene* create(const NetPacket_EnterPK_HeroRival& message);
    static CBattleScene* create(const NetPacket_EnterTimePrision& message);
    bool init() override;

    // The stage's next map is set up, and the fight on it begins once its files have loaded.
    virtual bool Init(const NetPacket_EnterNextBattleScene& message);
    virtual void ReInit();

    // These start to load files in the background: the map's, the units', and those of hits and deaths.
    void PreloadSources();
    virtual void PreloadBattleSource();
    static void PrepareLoadEffect();

    // While it is on stage it is the application's battleScene.
    void onEnter() override;
    void onExit() override;
    void onNetEvent(int link, int event) override;

    // A key of the game pad goes down or comes up: 100 to 103 the directions, 104 to 108 the buttons.
    virtual void OnMoveByKeyboard(int /*key*/) {}
    virtual void OnMoveStopByKeyboard(int /*key*/) {}

    // The HUD asks for these: after an animation the fight begins, and the tutorial's monsters show
    // themselves.
    void BattleBeginTimerStart();
    bool FlushNewbieMonster(int step);  // false when none is left

    bool isReady() const { return ready_; }
    const BattleSceneAttribute* getSceneRecord() const { return sceneRecord_; }
    GlobalBossLayer* getGlobalBossLayer() const { return bossLayer_; }  // only against the world boss

    XString GetSceneFileName() const;  // below scene/; empty without a map
    XString GetSceneXml() const;       // names the files that the battle needs beside its map's

    CBattleMainLayer* hud = nullptr;
    REF<Tarnhold::Scene> map;
    stl::shared_ptr<BattleUnitsManager> unitsManager;

protected:
    bool ready_ = false;  // messages of the fight count
    const BattleSceneAttribute* sceneRecord_ = nullptr;
    GlobalBossLayer* bossLayer_ = nullptr;
};

}  // namespace Tarnhold
