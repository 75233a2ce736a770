// What the server says as the line breaks is lost. After the reconnect the fight goes on all the same.
#include <set>

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/requests/hero.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_chat.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_chat.h"
#include "localserver/battle.h"
#include "tests/game/lead_hero_test.h"

using namespace Tarnhold;
using namespace std::chrono_literals;

namespace {

class LostLine : public LeadHeroTest {
protected:
    using Units = std::set<unsigned>;

    void SetUp() override {
        LeadHeroTest::SetUp();
        logIn([](ServerHero& lin) { lin.level = 20; });
    }
    void enterStage() {
        app().netSend(kEnterStage(11, 1));
        awaitFight();
    }
    static bool isFighting() {
        return running<CBattleScene>() && !running<CBattleScene>()->isHalted() && !find<LoadingLayer>();
    }
    void awaitFight() {
        ASSERT_TRUE(playUntil(isFighting));
        // Each has an entrance, until which he can't be hurt.
        ASSERT_TRUE(playUntil([this] { return enemiesOfThePlayer() == enemiesOfTheServer(); }));
        quieten();
    }
    // The server handles it, and its answers never arrive.
    void askInVain(const NetPacket& request) {
        server.misbehave({.delay = 1h});
        app().netSend(request);
        ASSERT_TRUE(runUntil([&] { return server.count(request.id) > 0; }));
        server.change([](localserver::World&) {});  // by now it has been handled
    }
    // One blow at all enemies.
    NetPacket_SkillAttack deadlyBlow() {
        NetPacket_SkillAttack blow;
        server.change([&](localserver::World& world) {
            blow.instance = world.battle->instance;
            blow.unit = world.battle->kHero;
            blow.skillId = world.player.hero->skills.keys[0];
            for (auto& [unit, fighter] : world.battle->fighters) {
                if (unit == world.battle->kHero) continue;
                fighter.life = 1;
                blow.hits.push_back({unit, {}});
            }
        });
        return blow;
    }
    void loseLine() {
        app().gameClient.Close();
        server.misbehave({});
        ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    }
    void reconnect() {
        takeBox(MessageLayer::kButton1);
        ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
        quieten();
        frame(1 / 30.0f, 60);
        quieten();
    }
    static stl::shared_ptr<QXBattleUnit> anEnemy() { return app().get_Battle()->getBattleRoleMap(0).at(0); }
    static Units enemiesOfThePlayer() {
        Units units;
        for (const auto& unit : app().get_Battle()->getBattleRoleMap(0))
            if (unit->life > 0) units.insert(unit->battleId);
        return units;
    }
    Units enemiesOfTheServer() {
        Units units;
        server.change([&](localserver::World& world) {
            for (const auto& [unit, fighter] : world.battle->fighters)
                if (unit != world.battle->kHero && fighter.isAlive()) units.insert(unit);
        });
        return units;
    }
};

TEST_F(LostLine, AKillIsKnownAfterTheReconnect) {
    enterStage();
    askInVain(deadlyBlow());
    loseLine();
    reconnect();
    EXPECT_EQ(enemiesOfThePlayer(), enemiesOfTheServer());
}

TEST_F(LostLine, ANewOutfitIsWornAfterTheReconnect) {
    askInVain(kChangeFashion(2));
    loseLine();
    reconnect();
    EXPECT_EQ(hero().fashionClassify, 2u);
}

TEST_F(LostLine, ASkillIsOnItsNewKeyAfterTheReconnect) {
    const auto& skills = *hero().skillSubject;
    const auto skill = skills.GetConfigSkill(1);
    ASSERT_TRUE(skill && skill != skills.GetConfigSkill(4));
    askInVain(kSetSkillKey(int32_t(skill->skill->ID), 4));
    loseLine();
    reconnect();
    EXPECT_EQ(skills.GetConfigSkill(4), skill);
    EXPECT_FALSE(skills.GetConfigSkill(1));
}

TEST_F(LostLine, TheWayIntoAFightLeadsThereAfterTheReconnect) {
    askInVain(kEnterStage(11, 1));
    EXPECT_TRUE(running<MainGameScene>());
    loseLine();
    reconnect();
    awaitFight();
}

TEST_F(LostLine, WhoLosesItWhileAFightLoadsIsAskedOnce) {
    app().netSend(kEnterStage(11, 1));
    ASSERT_TRUE(runUntil([] { return find<LoadingLayer>() != nullptr; }));
    loseLine();
    ASSERT_TRUE(playUntil([] { return running<CBattleScene>() && find<MessageLayer>(); }));
    reconnect();
    awaitFight();
    EXPECT_FALSE(find<MessageLayer>(app().mainScene.get())) << "he would meet it after the fight";
}

// The server would never hear of what it costs.
TEST_F(LostLine, TheFightStandsStillWithoutTheLine) {
    enterStage();
    const int life = anEnemy()->life;
    anEnemy()->AddLife(-5);
    loseLine();
    EXPECT_TRUE(app().battleScene->isHalted());
    reconnect();
    EXPECT_FALSE(app().battleScene->isHalted());
    EXPECT_EQ(anEnemy()->life, life) << "nobody has heard of that blow";
}

TEST_F(LostLine, AFightsTimeStandsStillWithIt) {
    app().netSend(NetPacket_Null(357));
    awaitFight();
    const auto* countdown = find<TimeCountCtl>(app().battleScene->hud->find(1063));
    const unsigned left = countdown->getLastSecs();
    loseLine();
    frame(1, 60);
    reconnect();
    EXPECT_NEAR(countdown->getLastSecs(), left, 4);
}

// Else he could never burst again.
TEST_F(LostLine, TheEndOfABurstIsKnownAfterTheReconnect) {
    server.change([](localserver::World& world) {
        world.player.hero->skills.xp = 1401;
        world.player.hero->stored(SingleValue_XP) = 1000;
    });
    enterStage();
    app().netSend(kStartBurst());
    quieten();
    int bursts = -1;
    const auto told = heroController()->event.subscribe([&](BattleEvent event, int value) {
        if (event == BattleEvent::xpBurst) bursts = value;
    });
    server.change([](localserver::World& world) {
        ASSERT_GT(world.battle->burstBlows, 1);
        world.battle->burstBlows = 1;
        for (auto& [unit, fighter] : world.battle->fighters)
            fighter.life = fighter.own[BattleDataExClassify::MaxLife].x = 1'000'000;
    });
    askInVain(kBurstBlow());
    loseLine();
    reconnect();
    EXPECT_EQ(bursts, 0);
}

// Else the next one would cost more than it says.
TEST_F(LostLine, AnOpenChestIsKnownAfterTheReconnect) {
    app().netSend(kChallengeArenaRival(4));
    awaitFight();
    app().netSend(deadlyBlow());
    ASSERT_TRUE(playUntil([] { return app().get_Battle()->isOver; }));
    askInVain(kOpenChest(1, 0));
    loseLine();
    reconnect();
    const auto& chests = app().get_Battle()->freeChests;
    EXPECT_EQ(std::pair(chests.count, chests.opened[1]), std::pair(1u, true));
}

// Else it would cost more than it says.
TEST_F(LostLine, TheNextPotionHasItsPriceAfterTheReconnect) {
    server.change([](localserver::World& world) { world.player.hero->stored(Money_Copper) = 100'000; });
    enterStage();
    hero().life = 1;
    CBattleMainLayer& hud = *app().battleScene->hud;
    engine::Node* potion = hud.find(BattleKeys::kPotionTag);
    ASSERT_NE(textsIn(potion).find("2000"), std::string::npos);
    server.misbehave({.delay = 1h});
    hud.keys->holdKey(0, potion);
    ASSERT_TRUE(runUntil([&] { return server.count(kDrinkPotion.id) > 0; }));
    server.change([](localserver::World&) {});  // by now it has been handled
    loseLine();
    reconnect();
    EXPECT_NE(textsIn(potion).find("5000"), std::string::npos) << textsIn(potion);
}

TEST_F(LostLine, EveryKindOfFightIsFoundAndLeftAfterTheReconnect) {
    server.change([](localserver::World& world) { world.bossStatus = QXGlobalBossSubject::Fighting; });
    const NetPacket_Int arena = kChallengeArenaRival(4);
    const NetPacket_Null tower = kAttackNextFloor(), boss = kEnterBossFight();
    const NetPacket_IntString duel = kChallengeToDuel(0, "小满");
    for (const NetPacket* enter : std::initializer_list<const NetPacket*>{&arena, &tower, &duel, &boss}) {
        SCOPED_TRACE(enter->id);
        server.forgetReceived();
        askInVain(*enter);
        loseLine();
        reconnect();
        ASSERT_TRUE(playUntil(isFighting));
        askInVain(kLeaveBattle());
        loseLine();
        reconnect();
        ASSERT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
        EXPECT_FALSE(app().battleScene || hero().battleManager);
    }
}

// He has risen before the world boss, and fallen anew: to rise at once costs gold again.
TEST_F(LostLine, WhoFightsByHimselfDoesNotPayToRiseAfterTheReconnect) {
    server.change([](localserver::World& world) {
        world.bossStatus = QXGlobalBossSubject::Fighting;
        world.player.hero->stored(Money_Gold) = 50;
    });
    app().netSend(kEnterBossFight());
    ASSERT_TRUE(playUntil(isFighting));
    quieten();
    heroController()->OpenOrCloseAutoFight(true);
    const auto setLife = [&](int64_t life) {
        server.change([life](localserver::World& world) { world.battle->hero().life = life; });
    };
    setLife(1);
    server.misbehave({.delay = 1h});
    screens<WorldBossScreens>().reviveReady();
    ASSERT_TRUE(runUntil([&] { return server.count(kRevive.id) > 0; }));
    setLife(0);
    loseLine();
    reconnect();
    EXPECT_EQ(serverHero().GetCurrency(Money_Gold), 50);
}

// On those panels nothing can be pressed again.
TEST_F(LostLine, WhomTheGameLeadsOutOfAFightIsInTownAfterTheReconnect) {
    server.change([](localserver::World& world) { world.bossStatus = QXGlobalBossSubject::Fighting; });
    const auto fallInTheTower = [] { app().battleScene->hud->OnHeroTimePrisonDead(1000); };
    const auto outliveTheBoss = [this] {
        server.change([](localserver::World& world) { world.bossStatus = QXGlobalBossSubject::Beaten; });
        receive(NetPacket_Int(214, QXGlobalBossSubject::Beaten));
        screens<WorldBossScreens>().ended(1000);
    };
    const std::pair<NetPacket_Null, std::function<void()>> fights[] = {{kAttackNextFloor(), fallInTheTower},
                                                                       {kEnterBossFight(), outliveTheBoss}};
    for (const auto& [enter, end] : fights) {
        SCOPED_TRACE(enter.id);
        app().netSend(enter);
        ASSERT_TRUE(playUntil(isFighting));
        server.forgetReceived();
        server.misbehave({.ignore = {kLeaveBattle.id}});
        end();
        ASSERT_TRUE(playUntil([this] { return server.count(kLeaveBattle.id) > 0; }));
        loseLine();
        reconnect();
        ASSERT_EQ(server.count(kLeaveBattle.id), 2);
        EXPECT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
    }
}

TEST_F(LostLine, TheReconnectDoesNotAnnounceAgainWhatTheHeroKnows) {
    int lines = 0;
    const auto chat = hero().chat->get_Chat(Chat_System)->event.subscribe([&](ChatEvent event, auto&&...) {
        lines += event == ChatEvent::ModuleNotice;
    });
    const auto linesOfNews = [&] {
        lines = 0;
        receive(NetPacket_Int(214, QXGlobalBossSubject::Fighting));
        receive(NetPacket_IntInt(330, 1, GameActivity_ThiefHuntStarted));
        receive(NetPacket_Int(406, localserver::DynastyWar::running));
        return std::exchange(lines, 0);
    };
    server.change([](localserver::World& world) {
        world.bossStatus = QXGlobalBossSubject::Fighting;
        world.thiefHunt = 1;
        world.war.stage = localserver::DynastyWar::running;
    });
    EXPECT_EQ(linesOfNews(), 3);
    loseLine();
    reconnect();
    EXPECT_EQ(lines, 0);
    EXPECT_EQ(linesOfNews(), 3) << "each later word counts";
}

TEST_F(LostLine, WhoHasLeftTheFightIsInTownAfterTheReconnect) {
    enterStage();
    askInVain(kLeaveBattle());
    EXPECT_TRUE(running<CBattleScene>());
    loseLine();
    reconnect();
    ASSERT_TRUE(playUntil([] { return running<MainGameScene>() && hero().GetActionShape(); }));
    EXPECT_FALSE(app().battleScene || hero().battleManager);
}

}  // namespace
