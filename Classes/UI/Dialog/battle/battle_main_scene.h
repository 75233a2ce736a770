// The scene of every kind of battle. It lies over the town while the battle lasts.
#pragma once

#include "Classes/UI/Controller/controls/CommonScene.h"
#include "Classes/UI/Dialog/battle/battle_cast.h"
#include "Classes/map/scene_with_battle.h"
#include "Classes/netpkt/packets_battle.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class BattleManager;
class BattleSceneAttribute;
class BattleStageDLevelAttribute;
class BattleUnitsManager;
class CBattleMainLayer;
struct NetPacket_IntIntInt;

class CBattleScene : public CommonScene {
    // ---- How each kind of battle is set up: battle_main_scene.cpp
public:
    // Null when the battle cannot be set up.
    static CBattleScene* create(const NetPacket_EnterBattleScene& message);
    static CBattleScene* create(const NetPacket_EnterWroldBoss& message);
    static CBattleScene* create(const NetPacket_EnterJJC_NpcRival& message);
    static CBattleScene* create(const NetPacket_EnterJJC_HeroRival& message);
    static CBattleScene* create(const NetPacket_EnterPK_HeroRival& message);
    static CBattleScene* create(const NetPacket_EnterTimePrision& message);
    CBattleScene();
    ~CBattleScene() override;

    using CommonScene::init;
    bool init(const NetPacket_EnterBattleScene& message);
    bool init(const NetPacket_EnterWroldBoss& message);
    bool init(const NetPacket_EnterJJC_NpcRival& message);
    bool init(const NetPacket_EnterJJC_HeroRival& message);
    bool init(const NetPacket_EnterPK_HeroRival& message);
    bool init(const NetPacket_EnterTimePrision& message);

    // The stage's next map is set up, and the fight on it begins once its files have loaded.
    bool Init(const NetPacket_EnterNextBattleScene& message);

    bool isReady() const { return ready_; }

    CBattleMainLayer* hud = nullptr;  // null when its layout is missing: the battle goes on without it
    REF<SceneWithBattle> map;
    stl::shared_ptr<BattleUnitsManager> unitsManager;
    BattleCast cast{*this};

private:
    template <class Units, class Controller>
    bool setUp(const auto& message, const BattleSceneAttribute* scene,
               const BattleStageDLevelAttribute* level = nullptr);
    bool showMap();
    void CreateMainLayer();
    bool setUpRival(bool placed, auto initRival);
    bool finishSetUp(unsigned heroId);
    void showHero(unsigned battleId, bool newBattle);

    const BattleSceneAttribute* sceneRecord_ = nullptr;
    stl::shared_ptr<BattleManager> heroController_;  // that it has given him

    // ---- Files, which load in the background: battle_main_scene_files.cpp
public:
    void PreloadSources();             // the map's
    void PreloadBattleSource();        // the units'
    static void PrepareLoadEffect();   // of hits, deaths and famous persons
    XString GetSceneFileName() const;  // below scene/; empty without a map
    XString GetSceneXml() const;       // names the files that the battle needs beside its map's

    // ---- Its time on stage: battle_main_scene_stage.cpp
public:
    // While it is on stage it is the application's battleScene.
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void onNetEvent(int link, int event) override;
    NewsPlace newsPlace() const override { return {{-118, 0}, 480}; }  // between the stick and the keys

    // Time runs at its usual speed, and fingers make gestures, as everywhere else in the game.
    static void restoreControls();

    void ReInit();                 // the files have loaded: the fight is about to begin
    void BattleBeginTimerStart();  // the HUD's animation has ended

    // Until the server begins the fight, and while the line is dead: what happens then would not count.
    bool isHalted() const;

    void warnOfBoss();  // as soon as the fight is on: until then a page or a story may lie over it

    // A key of the game pad goes down or comes up: 100 to 103 the directions, 104 to 108 the buttons.
    void OnMoveByKeyboard(int key);
    void OnMoveStopByKeyboard(int key);

private:
    void SetBattlePhase(bool halted);
    void showTimeLeft();
    void haltTime();
    void goOnCounting();
    void takeFingers();
    void takeTouches();
    bool isAgainstWorldBoss() const;
    void listenToMessages();
    void askToGoOn(void (*request)());

    bool ready_ = false;  // messages of the fight count
    bool halted_ = false;
    bool bossToAnnounce_ = false;
    void (*askedToGoOn_)() = nullptr;  // the request on whose answer the fight waits
    bool countsDown_ = true;
    int64_t startSecond_ = 0;  // of the fight; 0: it has not begun
    int64_t lostSecond_ = 0;   // when the line broke; 0: it is there
    int directionKey_ = 0;
    engine::Weak<engine::Node> beginCalls_;
    engine::Weak<engine::Action> countdown_;
    Tovic::Subscriptions messages_;

    // ---- The course of the battle and its end: battle_main_scene_course.cpp
private:
    void FlashNewMonsters(const NetPacket_FlashMonster& message);
    void GoToNextArea(unsigned area);
    void ShowTransDoor();
    void GotoNextBattleScene();
    void updateSucCondition(int progress);
    void setAreaTransition(bool on);
    bool isStoryDue(const _GUID& story) const;

    void ShowCompleteResult(const NetPacket_BattleCompleteResult& message);
    void ShowJJCCompleteResult(const NetPacket_JJCBattleCompleteResult& message);
    void ShowResultAward(const NetPacket_ResultAward& message);
    void ShowDuelResult(const NetPacket_IntIntInt& message);
    void ShowFailed();
};

}  // namespace Tarnhold
