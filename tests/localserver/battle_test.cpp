// Battles as the server counts them: the client only reports whom its units have hit.
#include "localserver/battle.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/rule_families.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests.h"
#include "Classes/rules/battle_pass_conditions.h"
#include "Classes/subject/contests/qx_subject_duels.h"
#include "foundation/content.h"
#include "localserver/local_server.h"
#include "localserver/people.h"
#include "tests/localserver/client.h"

using namespace localserver;

namespace {

// The hero's blow costs a bandit 90 of his 200, a bandit's costs the hero 82 of his 300: 80, and
// the chance of a critical hit.
const std::map<std::string, const char*> kFiles = {
    {"db/heroattribute.xml",
     R"(<item ID="2" Guid="00000001-0000-0000-0000-000000000002" Profession="2"
        SkillId="00000007-0000-0000-0000-000000000005" Money="1000" Gold="50" Scene="gate.xml" Location="300; 40">
        <BD MaxLife="300" MaxMana="50" PhysicDamage="100" PhysicDefence="20"/></item>
        <item ID="3" Guid="00000001-0000-0000-0000-000000000003" Profession="3"
        SkillId="00000007-0000-0000-0000-000000000005" Money="1000" Gold="50" Scene="gate.xml" Location="300; 40">
        <BD MaxLife="300" MaxMana="50" PhysicDamage="100" PhysicDefence="20"/></item>)"},
    {"db/battlenpcattribute.xml",
     R"(<item ID="1" Guid="00000004-0000-0000-0000-000000000001">
        <BD MaxLife="200" PhysicDamage="100" PhysicDefence="10"/></item>
        <item ID="2" Guid="00000004-0000-0000-0000-000000000002" Classify="11">
        <BD MaxLife="20" PhysicDamage="100" PhysicDefence="10"/></item>
        <item ID="3" Guid="00000004-0000-0000-0000-000000000003" Classify="5"><BD MaxLife="900000"/></item>)"},
    {"db/skillattribute.xml", R"(<item ID="5" Guid="00000007-0000-0000-0000-000000000005" Physic="True"
        DamageMul="1000"><seg HitTimes="1"/><seg HitTimes="3"/></item>)"},
    {"db/battlesceneattribute.xml",
     R"(<item ID="11" Guid="00000026-0000-0000-0000-000000000011" BGScene="wood.xml" BornLocation="240;160">
        <PassCondition ID="0xC0B78A3B5260DAE7"/>
        <SceneArea0 ID="0x66B2CE8253A1715A" Area="1">
            <Flash M="00000004-0000-0000-0000-000000000001" C="1"/></SceneArea0>
        <Flash M="00000004-0000-0000-0000-000000000001" C="2"/></item>
        <item ID="12" Guid="00000026-0000-0000-0000-000000000012" BGScene="wood.xml" BornLocation="240;160">
        <PassCondition ID="0xC0B78A3B5260DAE7" Amount="1" Monster="00000004-0000-0000-0000-000000000002"/>
        <Flash M="00000004-0000-0000-0000-000000000001" C="1"/>
        <Flash M="00000004-0000-0000-0000-000000000002" C="1"/></item>
        <item ID="71" Guid="00000026-0000-0000-0000-000000000071" BGScene="wood.xml"/>
        <item ID="72" Guid="00000026-0000-0000-0000-000000000072" BGScene="wood.xml" BornLocation="480;160"/>)"},
    {"db/battlestagedlevelattribute.xml",
     R"(<item ID="1" Guid="00000025-0000-0000-0000-000000000001" BattleScens="11;" CostEnery="5"/>
        <item ID="21" Guid="00000025-0000-0000-0000-000000000021" BattleScens="11;12;" CostEnery="5" EXP="10"
        CoinCount="300" CostGold="10" CostCoin="40"
        NormalSet="00000010-0000-0000-0000-000000000001" GoldSet="00000010-0000-0000-0000-000000000002" TimeCondition1="60" TimeCondition2="90" LifeCondition1="80" LifeCondition2="50"/>
        <item ID="22" Guid="00000025-0000-0000-0000-000000000022" BattleScens="11;" PreBattle="21"
        PreBattleEv="5"/>
        <item ID="23" Guid="00000025-0000-0000-0000-000000000023" BattleScens="11;" MinLevel="2"/>)"},
    {"db/athleticsawardattribute.xml",
     R"(<item ID="1" Guid="00000018-0000-0000-0000-000000000001" Money="7" Prestige="3"/>)"},
    {"db/timeprisionsceneattribute.xml",
     R"(<item ID="1" Guid="00000027-0000-0000-0000-000000000001" BGScene="wood.xml">
        <Flash M="00000004-0000-0000-0000-000000000001" C="3"/></item>
        <item ID="2" Guid="00000027-0000-0000-0000-000000000002" BGScene="wood.xml">
        <Flash M="00000004-0000-0000-0000-000000000001" C="4"/></item>)"},
    {"db/csv/time_prision.csv", R"(floor
0,0,0,0,0,0,0,,,5,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0
1,1,0,0,0,0,0,,,5,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0
2,2,0,0,0,0,0,,,5,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0
3,3,0,0,0,0,0,,,5,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0,0
)"},
    {"db/itemsetattribute.xml",
     R"(<item ID="1" Guid="00000010-0000-0000-0000-000000000001">
        <item GuidItem="00000006-0000-0000-0000-000000000401" ItemCount="2" DropRate="1000"/></item>
        <item ID="2" Guid="00000010-0000-0000-0000-000000000002">
        <item GuidItem="00000006-0000-0000-0000-000000010014" ItemCount="30" DropRate="1000"/></item>)"},
    {"db/itemattribute.xml",
     R"(<item ID="401" Guid="00000006-0000-0000-0000-000000000401" Wallet="1" StackEnable="True"
        MaxStackDurable="99"/>
        <item ID="10014" Guid="00000006-0000-0000-0000-000000010014" Wallet="1" StackEnable="True"
        MaxStackDurable="99"/>
        <item ID="611" Guid="00000006-0000-0000-0000-000000000611" Classify="11">
        <Effector ID="1801244027612281558" Buff="00000008-0000-0000-0000-000000000001" Odds="250"/></item>)"},
    {"db/buffattribute.xml", R"(<item ID="1" Guid="00000008-0000-0000-0000-000000000001" Pet="True"/>
        <item ID="11" Guid="00000008-0000-0000-0000-000000000011"><E Classify="5" value="30; 0"/></item>)"},
    {"db/buddyattribute.xml", R"(<item ID="1" Guid="00000002-0000-0000-0000-000000000001" Lv="5"/>)"},
    {"db/global.xml",
     "<global><HpRegainList>-200, -500</HpRegainList><HpRegainItem>401</HpRegainItem></global>"},
    {"db/csv/global_boss_award.csv", R"(rank
,00000006-0000-0000-0000-000000000401,,,,,,,
9,3,0,0,0,0,0,0,0
)"},
    {"scene/wood.xml", R"(<Scene Size="2560;720" BattleOrigin="720;160" area="900;160"/>)"},
};

REF<ByteArray> readFile(const char* name, const char*, bool) {
    const auto file = kFiles.find(name);
    if (file == kFiles.end()) return nullptr;
    const bool isTable = strstr(name, "attribute.xml");
    return REF<ByteArray>(
        new ByteArray(isTable ? std::string("<t Version=\"1\">") + file->second + "</t>" : file->second));
}

constexpr uint32_t kBlow = 5;

class BattleTest : public testing::Test {
protected:
    BattleTest() {
        setContentReader(readFile);
        registerRuleFamilies();
        theAtt.unload();
        theAtt.initGlobalDatabase();
        server.emplace();
        client.emplace(server->gamePort());
        client->logIn();
        client->makeHero();
    }
    ~BattleTest() override {
        server.reset();
        theAtt.unload();
    }

    std::vector<MonsterFlash> enter(int level) {
        const Answers answers = client->ask(kEnterStage(level, 1));
        EXPECT_EQ(answers.ids(), "113 260") << "stamina, and the battle";
        const auto battle = answers.as<NetPacket_EnterBattleScene>(1);
        EXPECT_EQ(std::tuple(battle.heroUnit, battle.sceneId), std::tuple(Battle::kHero, 11u));
        instance = battle.instance;
        EXPECT_EQ(client->ask(kReadyToFight()).ids(), "285");
        return battle.monsters;
    }
    Answers strike(uint32_t attacker, std::vector<uint32_t> targets) {
        NetPacket_SkillAttack report;
        report.instance = instance;
        report.unit = attacker;
        report.skillId = kBlow;
        for (const uint32_t target : targets)
            report.hits.push_back({target, {}});
        return client->ask(report);
    }
    // With the skill's second segment, which hits three times. Rage grows with each blow (113).
    std::string slay(std::vector<uint32_t> targets) {
        cast(Battle::kHero);
        strike(Battle::kHero, {});
        return strike(Battle::kHero, std::move(targets)).ids();
    }
    void win() {
        slay({1, 2});
        client->ask(kAskForWave(1));
        slay({3});
        client->ask(kEnterStage(0, 0));
        client->ask(kReadyToFight());
        slay({4, 5});
    }
    Answers openChest(int chest, int paid) { return client->ask(kOpenChest(chest, paid)); }
    Hero hero() const { return *server->world().player.hero; }
    Answers hitHero() {
        cast(1);
        return strike(1, {Battle::kHero});
    }
    void cast(uint32_t unit) {
        NetPacket_CastSkill message;
        message.unit = unit;
        message.skillId = kBlow;
        EXPECT_EQ(client->ask(message).ids().find_first_not_of("398 "), std::string::npos)
            << "a duellist walks";
    }

    std::optional<LocalServer> server;
    std::optional<Client> client;
    uint32_t instance = 0;
};

// The client shows only the first one until it has fallen.
TEST_F(BattleTest, InTheFirstFightOfAllTheFirstEnemyLeavesMostRoom) {
    const auto monsters = enter(1);
    ASSERT_EQ(monsters.size(), 2u);
    EXPECT_GT(monsters[0].x, monsters[1].x);
}

TEST_F(BattleTest, AStageIsWonAreaByAreaAndSceneByScene) {
    const auto first = enter(21);
    ASSERT_EQ(first.size(), 2u);
    EXPECT_EQ((first[0].x + first[1].x) / 2, 720);
    EXPECT_EQ(strike(Battle::kHero, {1, 2}).ids(), "113");
    EXPECT_EQ(strike(Battle::kHero, {1}).ids(), "113 278") << "the second segment hits three times";
    EXPECT_EQ(client->ask(kAskForWave(2)).ids(), "") << "no such area";
    EXPECT_EQ(slay({2}), "113 278 297");

    const auto second = client->ask(kAskForWave(1)).as<NetPacket_FlashMonster>();
    ASSERT_EQ(second.monsters.size(), 1u);
    EXPECT_EQ(second.monsters[0].unit, 3u);
    EXPECT_EQ(second.monsters[0].x, 900 + 640);
    EXPECT_EQ(client->ask(kAskForWave(1)).ids(), "") << "it has come";
    EXPECT_EQ(client->ask(kEnterStage(0, 0)).ids(), "") << "the door is closed";
    EXPECT_EQ(slay({3}), "113 278 283");

    const auto next = client->ask(kEnterStage(0, 0)).as<NetPacket_EnterNextBattleScene>();
    EXPECT_EQ(next.sceneId, 12u);
    ASSERT_EQ(next.monsters.size(), 2u);
    client->ask(kReadyToFight());
    const Answers end = strike(Battle::kHero, {next.monsters[1].unit});
    EXPECT_EQ(end.ids().substr(0, 19), "113 278 292 284 112") << "the other one doesn't count";
    const auto result = end.as<NetPacket_BattleCompleteResult>(3);
    EXPECT_EQ(std::tuple(result.stars, result.firstKill), std::tuple(5u, 1u));
    EXPECT_EQ(hero().progress.grades.at(21), 5);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1300);
    EXPECT_EQ(client->ask(kLeaveBattle()).as<NetPacket_LeaveBattleScene>().result, 0u);
}

// The fox of a new hero is born with one.
TEST_F(BattleTest, APetsElixirWorksAsOftenAsItSays) {
    EXPECT_EQ(client->ask(kCarryPet(1)).ids(), "309");
    std::map<std::string, int> starts;
    for (int fight = 0; fight < 8; ++fight) {
        client->ask(kEnterStage(21, 1));
        ++starts[client->ask(kReadyToFight()).ids()];
        client->ask(kLeaveBattle());
    }
    EXPECT_EQ(starts, (std::map<std::string, int>{{"285", 6}, {"289 285", 2}}));
}

// Each new hero has one.
TEST_F(BattleTest, ABuddyHelpsAHeroWhoIsGrownEnough) {
    const auto defence = [&](int level, bool dismissed) {
        server->change([&](World& world) {
            world.player.hero->level = level;
            world.player.hero->companions.buddies[0].dismissed = dismissed;
        });
        client->ask(kEnterStage(21, 1));
        client->ask(kReadyToFight());
        const int figure = server->world().battle->hero().figures[BattleDataExClassify::PhysicDefence].x;
        client->ask(kLeaveBattle());
        return figure;
    };
    EXPECT_EQ(std::tuple(defence(4, false), defence(5, false), defence(5, true)), std::tuple(20, 50, 20));
}

TEST_F(BattleTest, AMasteredLevelOpensOneChestOfEachKindAndIsSweptForTickets) {
    enter(21);
    EXPECT_EQ(openChest(0, 0).ids(), "") << "not yet";
    win();
    const auto loot = [](const Answers& answers) {
        const auto award = answers.as<NetPacket_ResultAward>(answers.frames.size() - 1);
        return std::tuple(award.item.itemId, award.item.count, award.paid, award.chest, award.opened);
    };
    EXPECT_EQ(loot(openChest(2, 0)), std::tuple(401u, 2u, 0u, 2, 1u));
    EXPECT_EQ(openChest(3, 0).ids(), "") << "one is free";
    EXPECT_EQ(openChest(4, 1).ids(), "");
    EXPECT_EQ(loot(openChest(2, 1)), std::tuple(10014u, 30u, 1u, 2, 1u));
    EXPECT_EQ(openChest(2, 1).ids(), "");
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 40);
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 1000 + 300 - 40);
    client->ask(kLeaveBattle());

    const unsigned stamina = hero().GetSingleValue(SingleValue_Stamina);
    EXPECT_EQ(client->ask(kSweepOnce(22)).ids(), "") << "never won";
    const Answers once = client->ask(kSweepOnce(21));
    const auto sweep = once.as<NetPacket_Sweep>(once.frames.size() - 1);
    EXPECT_EQ(std::tuple(sweep.copper, sweep.experience, sweep.item.itemId), std::tuple(300, 10, 401u));
    const Answers tenTimes = client->ask(kSweepTenTimes(21));
    EXPECT_EQ(tenTimes.as<NetPacket_SweepTen>(tenTimes.frames.size() - 1).items.size(), 10u);
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Stamina), stamina - 11 * 5);
    EXPECT_EQ(hero().wallets.count(10014u), 30 - 11);
    EXPECT_EQ(hero().progress.today.passes[21], 12);
}

TEST_F(BattleTest, EnemiesKillTheHeroWhoMayRiseAndWhoLosesWhenHeLeaves) {
    enter(21);
    EXPECT_EQ(hitHero().as<NetPacket_Int>().value, 218);
    EXPECT_EQ(client->ask(kRevive()).ids(), "") << "he lives";
    hitHero();
    hitHero();
    EXPECT_EQ(hitHero().as<NetPacket_RoleDead>().unit, Battle::kHero);
    EXPECT_EQ(strike(Battle::kHero, {1}).ids(), "") << "he is a ghost";
    EXPECT_EQ(client->ask(kRevive()).ids(), "279");
    EXPECT_EQ(hitHero().as<NetPacket_Int>().value, 218);

    for (int i = 0; i < 3; ++i)
        hitHero();
    EXPECT_EQ(client->ask(kLeaveBattle()).as<NetPacket_LeaveBattleScene>().result, 1u);
    EXPECT_FALSE(hero().progress.grades.contains(21));
}

TEST_F(BattleTest, AHeroDrinksWhatHeHasBroughtAndThenPays) {
    constexpr unsigned kTonic = 401;
    server->change([](World& world) { world.player.hero->wallets.add(kTonic); });
    enter(21);
    hitHero();
    client->ask(kDrinkPotion());
    EXPECT_EQ(std::pair(hero().wallets.count(kTonic), hero().GetCurrency(Money_Copper)), std::pair(0, 1000));
    client->ask(kDrinkPotion());
    EXPECT_EQ(hero().GetCurrency(Money_Copper), 500);
}

TEST_F(BattleTest, TheTimeAlsoRunsOutForWhoLiesDead) {
    const auto& scene = *theAtt.table<BattleSceneAttribute>().find(11);
    static_cast<BattlePassCondition_KillMonsters&>(*scene.passCondition).seconds = 1;
    enter(21);
    server->change([](World& world) { world.battle->hero().life = 0; });
    EXPECT_TRUE(
        eventually([&] { return client->ask(kAskForWave(9)).ids().find("286") != std::string::npos; }));
    EXPECT_EQ(client->ask(kRevive()).ids(), "") << "he would pay for nothing";
}

TEST_F(BattleTest, AVictoryInTheArenaWinsThePlaceAndGivingUpDoesNot) {
    const auto rank = [&] { return hero().GetSingleValue(SingleValue_Rank); };
    client->ask(kAskForArenaRivals());
    EXPECT_EQ(rank(), 501u);
    const auto begin = [&](int rival, unsigned atStake) {
        const auto fight = client->ask(kChallengeArenaRival(rival)).as<NetPacket_EnterJJC_HeroRival>();
        EXPECT_EQ(std::tuple(fight.sceneId, fight.rivalName), std::tuple(71u, nameOfRival(atStake)));
        instance = fight.instance;
        client->ask(kReadyToFight());
    };
    // Whoever gives up has lost, and so has whoever leaves the game.
    const auto expectDefeat = [&](size_t reports) {
        EXPECT_EQ(std::pair(rank(), hero().arena.history.size()), std::pair(501u, reports));
        EXPECT_EQ(client->ask(kChallengeArenaRival(4)).ids(), "") << "he takes his breath";
        server->change([](World& world) { world.player.hero->arena.cooldownEnd = 0; });
    };
    begin(4, 497);
    EXPECT_EQ(client->ask(kRevive()).ids(), "");
    EXPECT_EQ(client->ask(kSurrender()).as<NetPacket_LeaveBattleScene>().result, 1u);
    expectDefeat(1);
    begin(4, 497);
    client->logIn();
    client->ask(kAskForSubject(0x7FFF0000));
    expectDefeat(2);

    begin(4, 497);
    server->change([](World& world) { world.battle->fighters.at(1).life = 1; });
    EXPECT_EQ(slay({1}), "113 278 288 113 341 113 139 140");
    EXPECT_EQ(rank(), 497u);
    EXPECT_EQ(hero().arena.challengesUsed, 3u);
    client->ask(kLeaveBattle());
    EXPECT_EQ(hero().arena.cooldownEnd, 0);

    begin(3, 494);
    for (int blow = 0; blow < 8; ++blow)
        hitHero();
    EXPECT_EQ(client->ask(kLeaveBattle()).as<NetPacket_LeaveBattleScene>().result, 1u);
    EXPECT_EQ(rank(), 497u);
}

TEST_F(BattleTest, APlaceInTheArenaEarnsItsAwardAtMidnight) {
    server->change([](World& world) {
        world.player.hero->stored(SingleValue_Rank) = 1;
        world.player.hero->fashionClassify = FashionClassify(2);
        --world.player.hero->day;
    });
    EXPECT_NE(client->ask(kAskForUnits()).ids().find("137"), std::string::npos) << "he hears of mail";
    const Mail mail = hero().society.mails.back();
    EXPECT_EQ(std::pair(mail.type, mail.attachments),
              std::pair(XString("AthleticsAward"), XString("c=7&r=3")));
    const int copper = hero().GetCurrency(Money_Copper);
    client->ask(kAcceptNotice(mail.id));
    EXPECT_EQ(hero().GetCurrency(Money_Copper), copper + 7);
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Reputation), 3u);

    const auto best = client->ask(kAskForArenaTopList()).as<NetPacket_AthleticsTopList>().entries;
    EXPECT_EQ(best[0].fashionOrNpc, 2u) << "the best are shown in their outfits";
}

TEST(ArenaOnFile, TheCooldownAndTheReportsOutliveTheServer) {
    Arena arena, later;
    arena.cooldownEnd = 1'900'000'000;
    arena.history = {"two", "one"};
    XmlNode element;
    XmlFields writer(element, false), reader(element, true);
    arena.fields(writer);
    later.fields(reader);
    EXPECT_EQ(std::tie(later.cooldownEnd, later.history), std::tie(arena.cooldownEnd, arena.history));
}

TEST_F(BattleTest, TheTowerIsClimbedFloorByFloor) {
    for (const uint32_t floor : {1u, 2u}) {
        const Answers answers = client->ask(kAttackNextFloor());
        const auto begin = answers.as<NetPacket_EnterTimePrision>();
        EXPECT_EQ(begin.floor, floor);
        EXPECT_EQ(begin.monsters.size(), 2 + floor);
        instance = begin.instance;
        client->ask(kReadyToFight());
        EXPECT_EQ(client->ask(kAttackNextFloor()).ids(), "") << "he is on a floor";
        std::vector<uint32_t> guards;
        for (const MonsterFlash& guard : begin.monsters)
            guards.push_back(guard.unit);
        EXPECT_NE(slay(guards).find("284 361 362 360"), std::string::npos);
        EXPECT_NE(openChest(0, 0).ids(), "");
    }
    client->ask(kLeaveBattle());
    EXPECT_EQ(client->ask(kAskForTowerTopList()).as<NetPacket_TimePrisionTopList>().ownRank, 3u);
    EXPECT_EQ(client->ask(kResetTower()).ids(), "113 359");
    EXPECT_EQ(client->ask(kResetTower()).ids(), "") << "once a day";
    EXPECT_EQ(std::tuple(hero().tower.best, hero().tower.today), std::tuple(2u, 0u));
}

TEST_F(BattleTest, APrizeForWhichTheBagHasNoRoomComesByMail) {
    enter(21);
    win();
    server->change([](World& world) {
        while (world.player.hero->wallets.add(401u))
            continue;
    });
    EXPECT_NE(openChest(2, 0).ids(), "");
    EXPECT_TRUE(std::string(hero().society.mails.back().attachments).ends_with("401*2"));
}

TEST_F(BattleTest, AGhostPaysToStrikeTheWorldBossAndTheVictorsGetMail) {
    EXPECT_EQ(client->ask(kEnterBossFight()).result(), INT32_MIN) << "he isn't there";
    server->change([](World& world) { world.bossStatus = 1; });
    instance = client->ask(kEnterBossFight()).as<NetPacket_EnterWroldBoss>().instance;
    EXPECT_EQ(client->ask(kBossFightEntered(0)).ids().substr(0, 15), "216 51 51 51 51");
    EXPECT_EQ(strike(Battle::kHero, {1}).ids().find("113"), std::string::npos) << "he is a ghost";
    EXPECT_NE(client->ask(kRevive()).ids().find("113 279"), std::string::npos);
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 45);
    EXPECT_NE(strike(Battle::kHero, {1}).ids().find("113 231"), std::string::npos);

    // He goes away, and the boss grows weak.
    client->ask(kLeaveBattle());
    const size_t mails = hero().society.mails.size();
    server->change([](World& world) { world.bossBattle->fighters.at(1).life = 1; });
    client->ask(kEnterBossFight());
    client->ask(kBossFightEntered(0));
    client->ask(kRevive());
    const std::string end = slay({1});
    EXPECT_NE(end.find("278 231"), std::string::npos) << end;
    EXPECT_NE(end.find("214"), std::string::npos) << end;
    EXPECT_EQ(hero().society.mails.size(), mails + 1);
}

TEST_F(BattleTest, InADuelTheServerPlaysTheOtherSide) {
    const auto duel = client->ask(kChallengeToDuel(0, "小满")).as<NetPacket_EnterPK_HeroRival>();
    EXPECT_EQ(std::tuple(duel.rivalName, duel.rivalUnit), std::tuple(XString("小满"), 1u));
    instance = duel.instance;
    client->ask(kReadyToFight());
    // He comes nearer, and strikes.
    std::string heard;
    EXPECT_TRUE(eventually([&] {
        heard += client->ask(kReportPosition(duel.heroX, duel.heroY)).ids() + " ";
        return heard.find("281") != heard.npos;
    }));
    EXPECT_LT(heard.find("398"), heard.find("274"));
    server->change([](World& world) { world.battle->fighters.at(1).life = 1; });
    EXPECT_NE(slay({1}).find("278 399"), std::string::npos);
}

TEST_F(BattleTest, TheStakeOfADuelGoesToTheWinner) {
    auto points = [&] { return hero().GetCurrency(Money_Skill); };
    server->change([](World& world) { world.player.hero->stored(Money_Skill) = 30; });
    for (const int stake : {31, -5})
        EXPECT_EQ(client->ask(kChallengeToDuel(stake, "小满")).result(), INT32_MIN) << stake;
    EXPECT_EQ(client->ask(kAnswerChallenge(1)).ids(), "") << "nobody has asked him";

    auto enterDuel = [&] {
        const Answers answers = client->ask(kChallengeToDuel(20, "小满"));
        ASSERT_EQ(answers.ids(), "113 266");
        instance = answers.as<NetPacket_EnterPK_HeroRival>(1).instance;
        client->ask(kReadyToFight());
    };
    enterDuel();
    server->change([](World& world) { world.battle->fighters.at(1).life = 1; });
    slay({1});
    EXPECT_EQ(std::pair(points(), hero().duels.today), std::pair(55, 1)) << "and five for the victory";

    enterDuel();
    EXPECT_EQ(client->ask(kLeaveBattle()).ids(), "262 118") << "and reads what would have helped";
    EXPECT_EQ(std::pair(points(), hero().duels.today), std::pair(35, 1));

    // Whoever calls out for an opponent finds one, who asks for no more than the hero has.
    server->change([](World& world) { world.player.hero->stored(Money_Skill) = 3; });
    const auto call = NetPacket_Msg::said(0, QXPKActivitySubject::kOpenChallenge, "林小满");
    for (const int consent : {0, 1}) {
        EXPECT_EQ(client->ask(call).as<NetPacket_IntString>().value, 3);
        EXPECT_EQ(client->ask(kAnswerChallenge(consent)).ids(), consent ? "113 266" : "");
    }
}

// Any answer may have been lost with the line. What the game knows it ignores.
TEST_F(BattleTest, AfterALostLineItTellsHowTheFightStands) {
    const auto resume = [&] {
        const Hero lin = hero();
        const Answers answers = client->ask(kResumeSession(lin.name, _Guid2StringA(lin.guid)));
        std::string ids;
        for (const Bytes& frame : answers.frames) {
            const int id = Iocp::NetHeader::of(frame.data()).id;
            if (id == 44 || (id >= 260 && id < 298)) ids += std::to_string(id) + " ";
        }
        return ids;
    };
    const auto ready = [&] { client->ask(kReadyToFight()); };
    EXPECT_EQ(resume(), "44 ") << "he is in town";
    client->ask(kEnterStage(21, 1));
    EXPECT_EQ(resume(), "279 281 260 ");
    client->ask(kLeaveBattle());
    enter(21);
    EXPECT_EQ(slay({1, 2}), "113 278 278 297");
    EXPECT_EQ(client->ask(kAskForWave(1)).ids(), "293");
    EXPECT_EQ(resume(), "278 278 279 281 285 ");
    EXPECT_EQ(client->ask(kAskForWave(1)).ids(), "293") << "he lacks the wave";
    EXPECT_EQ(client->ask(kAskForWave(1)).ids(), "");
    slay({3});
    EXPECT_EQ(resume(), "278 278 278 279 281 283 ");
    client->ask(kEnterStage(0, 0));
    EXPECT_EQ(resume(), "279 281 261 ");
    ready();
    slay({4, 5});
    EXPECT_EQ(resume(), "278 278 279 281 284 ");
    client->ask(kLeaveBattle());

    const struct {
        Bytes enter;
        const char *entered, *won;
    } others[] = {
        {kChallengeArenaRival(4).frame(), "279 281 265 ", "278 279 281 288 "},
        {kAttackNextFloor().frame(), "279 281 267 ", "278 278 278 279 281 284 "},
        {kChallengeToDuel(0, "小满").frame(), "279 281 266 ", "44 "},
    };
    for (const auto& fight : others) {
        SCOPED_TRACE(fight.entered);
        client->send(join({fight.enter, NetPacket_Ping().frame()}));
        client->hear(NetPacket_Ping().frame());
        EXPECT_EQ(resume(), fight.entered);
        ready();
        server->change([&](World& world) {
            instance = world.battle->instance;
            for (auto& [unit, fighter] : world.battle->fighters)
                fighter.life = std::min<int64_t>(fighter.life, unit == Battle::kHero ? fighter.life : 1);
        });
        slay({1, 2, 3});
        EXPECT_EQ(resume(), fight.won);
        client->ask(kLeaveBattle());
    }
    server->change([](World& world) { world.bossStatus = 1; });
    client->ask(kEnterBossFight());
    EXPECT_EQ(resume(), "278 263 ") << "he comes as a ghost";
}

TEST_F(BattleTest, ItsTimeStandsStillWhileTheLineIsDead) {
    enter(21);
    const auto time = [&] { return server->world().battle->now(); };
    const auto began = Clock::now(), before = time();
    client.reset();
    ASSERT_TRUE(eventually([&] { return server->connections(Port::game) == 0; }));
    const auto lost = Clock::now();
    std::this_thread::sleep_for(std::chrono::milliseconds(50));
    const auto pause = Clock::now() - lost;
    client.emplace(server->gamePort());
    const Hero lin = hero();
    client->ask(NetPacket_StringString(156, lin.name, _Guid2StringA(lin.guid)));
    EXPECT_LE(time() - before, Clock::now() - began - pause);
}

TEST_F(BattleTest, ABurstEndsWithItsLastBlowAlsoBetweenTwoScenes) {
    enter(21);
    server->change([](World& world) {
        world.player.hero->skills.xp = kBlow;
        world.player.hero->stored(SingleValue_XP) = 1000;
    });
    EXPECT_EQ(client->ask(kStartBurst()).ids(), "113 275") << "the rage is spent";
    server->change([](World& world) { world.battle->isRunning = false; });
    for (int blow = 1; blow < 10; ++blow)
        EXPECT_EQ(client->ask(kBurstBlow()).ids(), "") << blow;
    EXPECT_EQ(client->ask(kBurstBlow()).ids(), "275");
}

TEST_F(BattleTest, RefusesWhatAClientShouldNotAsk) {
    for (const int level : {22, 23}) {
        EXPECT_EQ(client->ask(kEnterStage(level, 1)).result(), INT32_MIN) << level;
    }
    EXPECT_EQ(client->ask(kEnterStage(99, 1)).ids(), "");
    for (const uint16_t id : {275, 277, 279, 280, 295})
        EXPECT_EQ(client->ask(NetPacket_Null(id)).ids(), "") << id;

    enter(21);
    EXPECT_EQ(strike(77, {1}).ids(), "");
    EXPECT_EQ(strike(1, {2, 77}).ids(), "") << "they don't hit each other";
    slay({1});
    EXPECT_EQ(strike(1, {Battle::kHero}).ids(), "") << "he is dead";
    EXPECT_EQ(slay({1}), "113");
    ++instance;
    EXPECT_EQ(strike(2, {Battle::kHero}).ids(), "") << "of another battle";
    EXPECT_EQ(client->ask(kStartBurst()).ids(), "") << "not in a rage yet";
}

}  // namespace
