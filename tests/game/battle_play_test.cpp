// Whole battles against the local server, fought by the hero's own AI.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_pets.h"
#include "tests/game/lead_hero_test.h"
#include "tests/ui/finger.h"

using namespace Tarnhold;

namespace {

constexpr int kBlowKey = 1020;

class BattlePlay : public LeadHeroTest {
protected:
    void SetUp() override {
        LeadHeroTest::SetUp();
        server.change([](localserver::World& world) { world.weakEnemies = true; });
    }
    void enterAs(int level, const std::function<void()>& ask) {
        logIn([&](ServerHero& hero) { hero.level = level; });
        ask();
        ASSERT_TRUE(playUntil([] { return running<CBattleScene>() != nullptr; }));
    }
    // Until it holds; false after two minutes of the game's time.
    bool fightUntil(const std::function<bool()>& condition) {
        constexpr int kFramesEach = 10, kRounds = 360;
        for (int round = 0; round < kRounds; ++round) {
            if (!runUntil([] { return !find<LoadingLayer>() && !engine::director().isSwitchWaiting(); }))
                return false;
            if (condition()) return true;
            const auto controller = hero().battleManager;
            if (controller && !controller->autoFight) controller->OpenOrCloseAutoFight(true);
            frame(1 / 30.0f, kFramesEach);
            if (!settle()) return false;
        }
        return false;
    }
    // In the first fight, where he has walked up to it.
    void meetTheFirstMonster() {
        enterAs(30, [] { app().netSend(kEnterStage(1, 1)); });
        ASSERT_TRUE(playUntil([] { return !app().battleScene->isHalted(); }));
        FightGuide& guide = *app().battleScene->hud->guide;
        ASSERT_EQ(guide.newbieStep, 0);
        guide.newbieStep = 2;
        guide.FlushNewbieMonster();
    }
    void expectChestsAndReturn() {
        ASSERT_TRUE(fightUntil([] { return find<CTreasureBoxLayer>() != nullptr; }));
        app().get_Battle()->LeaveBattle();
        EXPECT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
        EXPECT_FALSE(app().battleRuns || hero().battleManager);
    }
};

TEST_F(BattlePlay, AStageIsFoughtFromMapToMapToItsChests) {
    enterAs(30, [] {
        hero().battleSchedule->SetSchedule(11, Evaluation_FiveStars);  // so its stories have been told
        app().netSend(kEnterStage(11, 1));
    });
    const auto* firstMap = app().battleScene->map.get();
    ASSERT_TRUE(fightUntil([&] { return app().battleScene->map.get() != firstMap; }));
    expectChestsAndReturn();
}

// He fights by himself here. A helper or the burst beats it without a key, too.
TEST_F(BattlePlay, TheFirstFightGoesOnWhenItsFirstMonsterFallsWithoutTheKey) {
    meetTheFirstMonster();
    expectChestsAndReturn();
}

// Without a number to reach, no count tells that the first one has fallen.
TEST_F(BattlePlay, TheFirstFightGoesOnWhereAllAreToBeBeaten) {
    const_cast<BattleSceneAttribute*>(theAtt.table<BattleSceneAttribute>().find(1u))->passCondition = {};
    meetTheFirstMonster();
    expectChestsAndReturn();
}

TEST_F(BattlePlay, AThumbThatIsEarlyOnAKeyNeedNotComeAgain) {
    enterAs(30, [] { app().netSend(kEnterStage(11, 1)); });
    ASSERT_TRUE(playUntil([] { return find<BattleBeginLayer>() != nullptr; }));
    const engine::Node& key = *app().battleScene->hud->find(kBlowKey);
    const engine::Point at = key.toWorld({30, 30});
    finger::down(at);
    EXPECT_TRUE(playUntil([] { return !app().battleScene->isHalted(); }));
    EXPECT_EQ(hero().actionState, ActionState::casting);
    finger::up(at);
    EXPECT_TRUE(playUntil([] { return hero().battleManager->IsCanAction(); }));
}

TEST_F(BattlePlay, WhoIsToFightByHimselfGoesOnFromWhereNobodyIsLeft) {
    enterAs(30, [] { app().netSend(kEnterStage(11, 1)); });
    ASSERT_TRUE(playUntil([] { return !app().battleScene->isHalted(); }));
    const auto battle = app().get_Battle();
    battle->ClearMonsters();
    screens<BattleSceneScreens>().GoToNextArea(1);
    const float from = hero().get_Location().x;
    frame(1 / 30.0f, 30);
    EXPECT_EQ(hero().get_Location().x, from);
    hero().battleManager->OpenOrCloseAutoFight(true);
    EXPECT_TRUE(playUntil([&] { return hero().get_Location().x >= battle->nextArea.x; }));
}

TEST_F(BattlePlay, NewsOfTheWorldBossLeavesTheMonstersOfAStageAlone) {
    enterAs(30, [] { app().netSend(kEnterStage(11, 1)); });
    const auto monster = app().get_Battle()->getBattleRoleMap(BattleUnitsManager::kMonsters).front();
    monster->SetLife(50);
    monster->setVisible(true);
    NetPacket_GlobalBoss_Info news;
    news.life = news.maxLife = 2'000'000;
    receive(news);
    EXPECT_EQ(monster->life, 50);
    EXPECT_TRUE(monster->isVisible());
}

TEST_F(BattlePlay, ThePetComesAlongUntilTheFightBegins) {
    enterAs(30, [] {
        hero().pets->Pet_Carry(1, false);
        app().netSend(kEnterStage(11, 1));
    });
    EXPECT_TRUE(hero().GetPetActionShape());
    EXPECT_TRUE(fightUntil([] { return !hero().GetPetActionShape(); }));
}

TEST_F(BattlePlay, AVipOpensMoreOfTheTrainingRoomsChests) {
    constexpr int kPaid = 1;
    enterAs(12, [] {
        NetPacket_BattleActivityServer request;
        request.battle = 1;
        request.activity = 8;
        app().netSend(request);
    });
    ASSERT_TRUE(fightUntil([] { return find<CTreasureBoxLayer>() != nullptr; }));
    const auto open = [this](int chest) {
        hero().battleManager->BattleResultAward(chest, kPaid);
        quieten();
        return app().get_Battle()->paidChests.count;
    };
    change([](ServerHero& hero) { hero.stored(Money_Gold) = 1000; });
    hero().ChgCurrency(Money_Gold, 1000);
    EXPECT_EQ(open(0), 1u);
    EXPECT_EQ(open(1), 2u);
    EXPECT_EQ(open(2), 2u);
    change([](ServerHero& hero) { hero.stored(SingleValue_VipLevel) = 4; });
    hero().ModifySingleValue(SingleValue_VipLevel, 4);
    EXPECT_EQ(findControl<CTTFLabel>(find<CTreasureBoxLayer>(), 107)->getString(), "当前可额外开启1次");
    EXPECT_EQ(open(2), 3u);
}

TEST_F(BattlePlay, ARivalInTheArenaIsBeaten) {
    enterAs(60, [] { app().netSend(kChallengeArenaRival(1)); });
    expectChestsAndReturn();
}

TEST_F(BattlePlay, AFloorOfTheTowerIsCleared) {
    enterAs(60, [] { EXPECT_TRUE(hero().timePrisionSubject->AttackNextFloor()); });
    EXPECT_NE(textsIn().find("光阴狱 第 1 层"), std::string::npos);
    expectChestsAndReturn();
}

}  // namespace
