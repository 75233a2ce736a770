// What the server's messages do to a battle on the screen, and what a battle leaves behind.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/icons/BuffUnitCtl.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/requests/town.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "engine/scheduler.h"
#include "tests/game/battle_switch.h"
#include "tests/ui/finger.h"

using namespace Tarnhold;

namespace {

enum Message : uint16_t {
    kPlayerLeaves = 229,
    kBossLife = 231,
    kBossVisible = 232,
    kShells = 233,
    kOtherRises = 234,
    kHeroRises = 279,
    kLife = 281,
    kDies = 282,
    kDoor = 283,
    kPhase = 285,
    kNextArea = 297,
    kResetPlace = 397,
    kRivalWalks = 398,
    kDuelEnds = 399,
};

class BattleScene : public BattleSwitch {
protected:
    using Side = BattleUnitsManager::Side;

    static BattleUnitsManager& battle() { return *app().get_Battle(); }
    static stl::shared_ptr<QXBattleUnit> unit(unsigned id) {
        return battle().FindBattleUnit(id, Side::kEitherSide);
    }
    void startFight() { receive(NetPacket_Int(kPhase, 0)); }

    static bool isTownLike() {
        return engine::scheduler().getTimeScale() == 1 && QuarrymoorTouchDispatcher::installed();
    }
    static NetPacket_LoadBattlePlayer player(uint32_t id, int32_t flags = 0) {
        NetPacket_LoadBattlePlayer message;
        message.unit = id;
        message.name = "Zhou";
        message.profession = 2;
        message.flags = flags;
        return message;
    }
};

TEST_F(BattleScene, AStageStandsStillUntilTheServerBeginsTheFight) {
    enter(stageMessage());
    EXPECT_EQ(unit(1001), app().leadHero);
    EXPECT_EQ(hero().get_Location(), (engine::Point{300, 176}));
    ASSERT_TRUE(unit(1));
    EXPECT_EQ(unit(1)->get_Location(), (engine::Point{700, 176}));
    EXPECT_GT(unit(1)->life, 0);

    const auto goes = [] {
        hero().battleManager->HeroMove(0.0f, false);
        const engine::Point before = hero().get_Location();
        frame(1 / 30.0f, 5);
        return hero().get_Location().x > before.x;
    };
    EXPECT_FALSE(goes());
    startFight();
    EXPECT_TRUE(goes());
    receive(NetPacket_Int(kPhase, 1));
    EXPECT_FALSE(goes());
}

TEST_F(BattleScene, AWayThatHeWentByHimselfDoesNotHoldTheHeroUp) {
    enter(stageMessage());
    startFight();
    const auto act = [] { return std::string(hero().GetActionShape()->get_ActName()); };
    for (const bool rests : {true, false}) {
        hero().battleManager->HeroMove(hero().get_Location() + engine::Point{0, 60});
        ASSERT_TRUE(!rests || playUntil([&] { return act() == Act::Idle; }));
        const float before = hero().get_Location().x;
        hero().battleManager->HeroMove(0.0f, false);
        frame(1 / 30.0f, 5);
        EXPECT_EQ(act(), Act::Run);
        EXPECT_GT(hero().get_Location().x, before);
    }
}

TEST_F(BattleScene, AGamePadSteersTheHero) {
    enum Key { kUnknown = 4, kUp = 19, kDown, kLeft, kRight, kBlow = 97 };
    constexpr int kPressed = 1, kReleased = 0;
    const auto use = [](std::initializer_list<std::pair<int, Key>> changes) {
        for (const auto& [state, key] : changes)
            app().OnStickKeyChange(state, key);
        const engine::Point before = hero().get_Location();
        frame(1 / 30.0f, 5);
        return hero().get_Location() - before;
    };
    use({{kPressed, kRight}});  // in town it does nothing
    enter(stageMessage());
    startFight();
    EXPECT_EQ(use({}), engine::Point());
    EXPECT_GT(use({{kPressed, kUp}}).y, 0);
    EXPECT_LT(use({{kPressed, kDown}}).y, 0);
    EXPECT_LT(use({{kPressed, kLeft}}).x, 0);
    EXPECT_GT(use({{kPressed, kRight}, {kPressed, kUnknown}}).x, 0);
    EXPECT_GT(use({{kReleased, kLeft}}).x, 0) << "that key was up all the time";
    use({{kReleased, kRight}});
    EXPECT_EQ(use({}), engine::Point());
    EXPECT_EQ(use({{kPressed, kLeft}, {kReleased, kLeft}}), engine::Point()) << "up again within a frame";

    hero().battleManager->OpenOrCloseAutoFight(true);
    use({{kPressed, kBlow}});
    EXPECT_FALSE(hero().battleManager->autoFight);

    battle().isOver = true;
    EXPECT_EQ(use({{kPressed, kRight}}), engine::Point()) << "he stands behind the result";
}

TEST_F(BattleScene, WavesComeAndTheDoorLeadsToTheNextMap) {
    enter(stageMessage());
    startFight();
    NetPacket_FlashMonster wave;
    wave.monsters = {{2, 1, 800, 176}, {3, 99999, 0, 0}, {4, 1, 0, 0}};
    receive(wave);
    EXPECT_TRUE(unit(2) && !unit(3) && !unit(4)) << "up to the first whom nobody knows";
    const auto struck = unit(2);
    receive(wave);
    EXPECT_EQ(unit(2), struck) << "a server may send a wave as often as it is asked for";

    NetPacket_EnterNextBattleScene next;
    next.sceneId = 12;
    next.monsters = {{1, 8, 900, 176}};
    NetPacket_BattleBuffAdd flames;
    flames.key = 5;
    flames.unit = 1001;
    flames.buffId = 1;
    receive(flames);
    const auto formerMap = app().battleScene->map;
    hero().SetLife(17);
    receive(next);
    finishLoading();
    EXPECT_TRUE(hero().HasEffect("BBuff5")) << "the buff lasts, and he has a new figure";
    EXPECT_EQ(takeRequests(), Ids{kReadyToFight.id});
    EXPECT_NE(app().battleScene->map, formerMap);
    EXPECT_EQ(battle().get_Scene(), app().battleScene->map.get());
    EXPECT_EQ(hero().scene, battle().get_Scene());
    EXPECT_EQ(hero().life, 17);
    EXPECT_EQ(battle().getBattleRoleMap(Side::kMonsters).size(), 1u);
}

TEST_F(BattleScene, AWaveThatComesTwiceLeadsNoFurther) {
    enter(stageMessage());
    startFight();
    const auto asksForWave = [this] {
        takeRequests();
        hero().set_Location({battle().get_Scene()->SceneSize.width - 300, 176}, false, false);
        frame(0.1f, 10);
        EXPECT_TRUE(settle());
        return std::ranges::count(takeRequests(), kAskForWave.id) != 0;
    };
    EXPECT_TRUE(asksForWave());
    NetPacket_FlashMonster wave;
    wave.monsters = {{2, 1, 800, 176}};
    receive(wave);
    receive(wave);
    EXPECT_TRUE(asksForWave()) << "for that of the second area";
}

TEST_F(BattleScene, ThoseWhomABossCallsAreNoAreasWave) {
    enter(stageMessage());
    startFight();
    NetPacket_FlashMonster called;
    called.monsters = {{2, 1, 800, 176}};
    receive(called);
    const auto asksForTheFirst = [this] {
        receive(NetPacket_Int(kNextArea, 1));
        hero().set_Location({float(battle().get_Scene()->area[0].first) + 10, 176}, false, false);
        takeRequests();
        frame(0.1f, 10);
        EXPECT_TRUE(settle());
        const bool asks = std::ranges::count(takeRequests(), kAskForWave.id) != 0;
        hero().set_Location({300, 176}, false, false);
        return asks;
    };
    EXPECT_FALSE(asksForTheFirst()) << "they still fight";
    for (unsigned monster : {1, 2})
        unit(monster)->battleManager->OnDead();
    EXPECT_TRUE(asksForTheFirst());
}

TEST_F(BattleScene, NothingTurnsHimRoundInTheDoor) {
    enter(stageMessage());
    startFight();
    receive(NetPacket_Null(kDoor));
    ASSERT_TRUE(runUntil([this] {
        hero().battleManager->HeroMove(0, false);
        frame();
        return hero().actionState == ActionState::toDoor;
    }));
    hero().battleManager->HeroMove(3.14f, false);
    frame(1 / 30.0f, 40);
    EXPECT_FALSE(hero().IsFaceLeft());
}

TEST_F(BattleScene, AnUnknownNextMapLeavesTheBattleForTheTown) {
    enter(stageMessage());
    receive(NetPacket_EnterNextBattleScene());
    EXPECT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
}

TEST_F(BattleScene, TheServerLetsAMonsterCast) {
    auto stage = stageMessage();
    stage.instance = 7;
    enter(stage);
    startFight();
    NetPacket_CastSkill_S2C cast;
    cast.unit = 1;
    cast.skillId = unit(1)->GetConfigSkill(0)->skill->ID;
    for (const auto& [instance, isOfThisBattle] : {std::pair(6, false), {7, true}, {0, true}}) {
        const auto skill = unit(1)->GetConfigSkill(0);
        skill->followUpWindow = 0;
        cast.instance = uint32_t(instance);
        receive(cast);
        EXPECT_EQ(skill->followUpWindow > 0, isOfThisBattle) << instance;
    }
}

TEST_F(BattleScene, TheServerDecidesAboutLifeBuffsAndChests) {
    enter(stageMessage());
    startFight();
    receive(NetPacket_Int(kLife, 55));
    EXPECT_EQ(hero().life, 55);
    receive(NetPacket_Int(kDies, 1));
    EXPECT_TRUE(unit(1)->IsDead());
    hero().battleManager->OnDead();
    EXPECT_TRUE(hero().IsDead());
    receive(NetPacket_Null(kHeroRises));
    EXPECT_FALSE(hero().IsDead());

    NetPacket_BattleBuffAdd buff;
    buff.key = 5;
    buff.unit = 1001;
    buff.buffId = 77;
    buff.count = 3;
    buff.seconds = 600;
    receive(buff);
    EXPECT_TRUE(hero().battleManager->HasBuff(5));
    const auto* cell = app().battleScene->hud->find<CommonGrid>(1045)->getUnit(0);
    const auto* time = findControl<TimeCountCtl>(cell, BuffUnitCtl::kTimeTag);
    EXPECT_TRUE(time->isVisible() && time->getLastSecs() > 500) << "the player sees how long he has it";
    NetPacket_BattleBuffCount none;
    none.key = 5;
    none.unit = 1001;
    receive(none);
    EXPECT_FALSE(hero().battleManager->HasBuff(5));

    NetPacket_ResultAward award;
    award.paid = 1;
    award.chest = award.opened = 2;
    receive(award);
    EXPECT_TRUE(battle().paidChests.count == 2 && battle().paidChests.opened[2]);
    EXPECT_EQ(battle().freeChests.count, 0u);
}

TEST_F(BattleScene, ADuelGivesBothPlayersTheirPlacesAndTheirDice) {
    NetPacket_EnterPK_HeroRival message;
    nameRival(message);
    message.rivalUnit = 7;
    message.heroX = 600;
    message.rivalX = 400;
    message.heroY = message.rivalY = 176;
    message.heroSeed = 5;
    message.rivalSeed = 6;
    message.rivalLife = 300;
    enter(message);
    EXPECT_EQ(hero().get_Location(), (engine::Point{600, 176}));
    EXPECT_TRUE(hero().IsFaceLeft());
    ASSERT_TRUE(unit(7));
    EXPECT_FALSE(unit(7)->battleManager->autoFight);
    EXPECT_EQ(unit(7)->life, 300);
    MyRand dice;
    dice.SetSeed(6);
    EXPECT_EQ(unit(7)->rand.Rand1000(), dice.Rand1000());

    receive(NetPacket_IntInt(kResetPlace, 500, 180));
    EXPECT_EQ(hero().get_Location(), (engine::Point{500, 180}));
    receive(NetPacket_IntIntInt(kDuelEnds, 5, 300, 60));
    EXPECT_TRUE(shows("你胜利了"));
    takeRequests();
    EXPECT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); })) << "by itself";
    EXPECT_EQ(heroPlace(), (engine::Point{300, 60}));
    EXPECT_EQ(takeRequests(), (Ids{kMapLoaded.id, kAskForUnits.id})) << "the server has ended it already";
}

TEST_F(BattleScene, ARivalMayGoWhileTheDuelLoads) {
    NetPacket_EnterPK_HeroRival message;
    nameRival(message);
    message.rivalUnit = 7;
    receive(message);
    receive(NetPacket_IntIntInt(kDuelEnds, 1, 300, 60));
    finishLoading();
    ASSERT_TRUE(running<CBattleScene>());
    EXPECT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
}

// His client tells of each step and blow as soon as the one before is over; the line now holds them up for a
// moment, and now doesn't.
TEST_F(BattleScene, ADuelistRunsAndStrikesOnAJitteringLine) {
    constexpr float kFrame = 0.01f;
    constexpr int kStep = 5, kBlow = 42;               // frames
    constexpr int kLate[] = {0, 4, 1, 3, 0, 2, 4, 0};  // frames
    NetPacket_EnterPK_HeroRival message;
    nameRival(message);
    message.rivalUnit = 7;
    message.heroX = 800;
    message.rivalX = 400;
    message.heroY = message.rivalY = 176;
    message.rivalLife = 300;
    message.rivalSkills = {0, 1001, 0};
    enter(message);
    startFight();
    const auto rival = unit(7);
    ASSERT_TRUE(rival);
    // Calls `arrive` with the number of each message, and `look` in every frame from the first one on.
    const auto play = [&](int interval, const auto& arrive, const auto& look) {
        int next = 0;
        for (int now = 0; next < 8; ++now) {
            if (now == next * interval + kLate[next]) arrive(next++);
            frame(kFrame);
            look();
        }
    };
    play(
        kStep, [&](int i) { receive(NetPacket_IntIntInt(kRivalWalks, 422 + 22 * i, 176, 7)); },
        [&] { EXPECT_EQ(rival->GetActionShape()->get_ActName(), Act::Run) << rival->get_Location().x; });
    frame(kFrame, 20);
    EXPECT_EQ(rival->GetActionShape()->get_ActName(), Act::Idle);
    EXPECT_EQ(rival->get_Location().x, 576);

    NetPacket_CastSkill_Player cast;
    cast.skillId = 1001;
    cast.unit = 7;
    cast.x = 576;
    cast.y = 176;
    int strokes = 0;
    play(
        kBlow,
        [&](int) {
            receive(cast);
            strokes += rival->GetSkillUnit(1001u)->IsCasting();
        },
        [] {});
    EXPECT_EQ(strokes, 8);
}

TEST_F(BattleScene, OthersFightTheWorldBossToo) {
    enter(bossMessage());
    EXPECT_TRUE(hero().IsDead()) << "he waits for his turn";
    ASSERT_TRUE(unit(1));
    EXPECT_FALSE(unit(1)->isVisible());
    receive(NetPacket_Int(kBossVisible, 1));
    receive(NetPacket_Int(kBossLife, 777));
    EXPECT_TRUE(unit(1)->isVisible());
    EXPECT_EQ(unit(1)->life, 777);

    receive(player(1002, NetPacket_LoadBattlePlayer::dead));
    ASSERT_TRUE(unit(1002));
    EXPECT_TRUE(unit(1002)->IsDead() && unit(1002)->GetActionShape()->IsGray());
    receive(NetPacket_Int(kOtherRises, 1002));
    EXPECT_FALSE(unit(1002)->IsDead() || unit(1002)->GetActionShape()->IsGray());
    receive(NetPacket_IntInt(kShells, 1002, 3));
    EXPECT_TRUE(unit(1002)->HasEffect("shell"));
    receive(NetPacket_IntInt(kShells, 1002, 0));
    EXPECT_FALSE(unit(1002)->HasEffect("shell"));
    receive(NetPacket_Int(kPlayerLeaves, 1002));
    EXPECT_FALSE(unit(1002));
}

TEST_F(BattleScene, WhoFallsInABlowAtTheWorldBossStrikesAgainWhenHeRises) {
    enter(bossMessage());
    receive(NetPacket_Int(kBossVisible, 1));
    receive(NetPacket_Int(kBossLife, 777));
    NetPacket_LoadBattlePlayer fellow = player(1002);
    fellow.skills[0] = 1001;
    receive(fellow);
    const auto strikes = [] { return unit(1002)->GetSkillUnit(1001u)->IsCasting(); };
    ASSERT_TRUE(playUntil(strikes));
    receive(NetPacket_Int(kDies, 1002));
    receive(NetPacket_Int(kOtherRises, 1002));
    EXPECT_TRUE(playUntil(strikes));
}

TEST_F(BattleScene, TheShellsThatAreLeftComeAlongToTheWorldBoss) {
    hero().EnableSubject(QXGlobalBossSubject::kName, false);
    hero().QuerySubject<QXGlobalBossSubject>()->SetShellCount(2);
    enter(bossMessage());
    EXPECT_TRUE(hero().HasEffect("shell"));
    EXPECT_TRUE(hero().battleManager->HasBuff(99));
    for (int i = 0; i < 2; ++i) {
        receive(NetPacket_IntInt(kShells, 1001, 0));
        EXPECT_FALSE(hero().HasEffect("shell") || hero().battleManager->HasBuff(99));
    }
}

// Messages for units that are not there, that are dead, or of another kind of battle.
TEST_F(BattleScene, NobodyIsHarmedByMessagesThatDoNotFit) {
    enter(stageMessage());
    startFight();
    unit(1)->battleManager->OnDead();
    NetPacket_CastSkill_Player cast;
    NetPacket_BattleBuffAdd buff;
    NetPacket_BattleBuffCount count;
    NetPacket_RoleDead dead;
    NetPacket_GlobalBoss_Damages blows;
    blows.damages = {1, 2};
    buff.buffId = 77;
    cast.skillId = 1;
    for (uint32_t id : {0u, 1u, 1001u, 5000u, ~0u}) {
        SCOPED_TRACE(id);
        cast.unit = buff.unit = count.unit = id;
        if (id != 1001) dead.unit = id;
        const auto number = int(id);
        for (const NetPacket* message :
             std::initializer_list<const NetPacket*>{&cast, &buff, &count, &dead, &blows})
            receive(*message);
        for (uint16_t kind : {kPlayerLeaves, kBossLife, kBossVisible, kOtherRises, kNextArea})
            receive(NetPacket_Int(kind, number));
        receive(NetPacket_IntInt(kShells, number, number));
        receive(NetPacket_IntInt(kResetPlace, number, number));
        receive(NetPacket_IntIntInt(kRivalWalks, number, number, number));
        receive(player(id));
        frame(1 / 30.0f, 3);
    }
    receive(NetPacket_IntIntInt(kDuelEnds, 1, 0, 0));
    receive(NetPacket_Null(kDoor));
    EXPECT_EQ(unit(1001), app().leadHero);
    EXPECT_FALSE(hero().IsDead() || shows("你胜利了"));
    EXPECT_LT(hero().get_Location().x, 400);
}

TEST_F(BattleScene, TheKeysWaitForTheFightToBegin) {
    constexpr int kRight = 103;
    enter(stageMessage());
    app().battleScene->OnMoveByKeyboard(kRight);
    EXPECT_FALSE(hero().moving);
    startFight();
    app().battleScene->OnMoveByKeyboard(kRight);
    EXPECT_TRUE(hero().moving);
}

TEST_F(BattleScene, AThumbThatIsEarlyOnTheStickNeedNotComeAgain) {
    enter(stageMessage());
    finger::down({196, 132});
    frame(0.05f, 3);
    EXPECT_FALSE(hero().moving) << "he would run on the spot";
    startFight();
    frame(0.05f, 3);
    EXPECT_TRUE(hero().moving);
    finger::up({196, 132});
    frame();
    EXPECT_FALSE(hero().moving);
}

// His last projectile hits when he has fallen. The chests need the gestures that the revival would take away.
TEST_F(BattleScene, AFallenWinnerIsShownHisVictory) {
    for (bool fallsFirst : {true, false}) {
        SCOPED_TRACE(fallsFirst);
        enter(stageMessage());
        startFight();
        NetPacket_RoleDead dies;
        dies.unit = hero().battleId;
        if (fallsFirst) receive(dies);
        const engine::Node* revival = app().battleScene->hud->find(1100);
        EXPECT_EQ(revival->isVisible(), fallsFirst);
        receive(NetPacket_BattleCompleteResult());
        if (!fallsFirst) receive(dies);
        receive(NetPacket_Null(kHeroRises));
        EXPECT_FALSE(revival->isVisible());
        EXPECT_TRUE(QuarrymoorTouchDispatcher::installed());
        leave();
    }
}

TEST_F(BattleScene, WhoWinsWhileTheMapLoadsHasHisGestures) {
    receive(stageMessage());
    receive(NetPacket_BattleCompleteResult());
    finishLoading();
    frame(0.1f, 25);
    startFight();
    EXPECT_TRUE(QuarrymoorTouchDispatcher::installed());
}

// ---- Left at any moment

TEST_F(BattleScene, LeavingInSlowMotionGivesTimeAndFingersBack) {
    enter(stageMessage());
    startFight();
    receive(NetPacket_BattleCompleteResult());
    EXPECT_LT(engine::scheduler().getTimeScale(), 1);
    leave();
    EXPECT_TRUE(isTownLike());
    frame(1, 5);
    EXPECT_TRUE(running<MainGameScene>() && isTownLike());
}

TEST_F(BattleScene, ALostConnectionInTheFightLeadsToTheLogin) {
    enter(stageMessage());
    startFight();
    server.hangUp();
    ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    engine::Weak<CBattleScene> left = app().battleScene;
    answerBox(MessageLayer::kButton2);
    ASSERT_TRUE(runUntil([&] { return !left; }));
    EXPECT_TRUE(isTownLike());
    EXPECT_FALSE(app().battleRuns || app().leadHero);
}

// The line was lost with the request on whose answer the fight waits.
TEST_F(BattleScene, AFightThatWaitsGoesOnAfterALostConnection) {
    const auto asksAgain = [&](int request) {
        server.misbehave({.ignore = {kResumeSession.id}});  // it does not know this hero
        server.hangUp();
        EXPECT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
        server.forgetReceived();
        answerBox(MessageLayer::kButton1);
        EXPECT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
        const Ids ids = takeRequests();
        const auto resumed = std::ranges::find(ids, kResumeSession.id);
        EXPECT_NE(resumed, ids.end());
        return std::find(resumed, ids.end(), request) != ids.end();
    };
    enter(stageMessage());
    EXPECT_TRUE(asksAgain(kReadyToFight.id));
    startFight();
    EXPECT_FALSE(asksAgain(kReadyToFight.id)) << "it has begun";
    receive(NetPacket_Null(kDoor));
    screens<BattleSceneScreens>().GotoNextBattleScene();
    EXPECT_TRUE(asksAgain(kEnterStage.id));
}

TEST_F(BattleScene, TheTowersNextFloorTakesTheHeroOutOfABlow) {
    auto floor = prisonMessage();
    floor.monsters = {{1, 1, 300, 176}};
    enter(floor);
    startFight();
    hero().battleManager->CastSkillByConfigIndex(0);
    frame(1 / 30.0f, 2);
    engine::Weak<CBattleScene> former = app().battleScene;
    const auto formerMonster = stl::weak_ptr<QXBattleUnit>(unit(1));
    enter(floor);
    EXPECT_FALSE(former || formerMonster.lock());
    EXPECT_EQ(hero().scene, app().battleScene->map.get());
    EXPECT_TRUE(hero().GetActionShape());
    startFight();
    frame(1 / 30.0f, 30);
    leave();
    EXPECT_TRUE(isTownLike());
}

TEST_F(BattleScene, ABattleThatNeverCameOnStageLetsGoOfTheHero) {
    receive(stageMessage());
    engine::Weak<CBattleScene> battle = app().battleScene;
    app().SwitchTo_GameMainScene(townMessage("east.xml", 700, 90), true);
    comeToRest();
    EXPECT_FALSE(battle || hero().battleManager);
    EXPECT_TRUE(isTownLike());
    EXPECT_EQ(hero().scene, app().mainScene->mapScene.get());
}

}  // namespace
