// What blows cost, whom they interrupt, and what the server is told of them.
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_tables.h"
#include "Classes/map/action_shape.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/rules/skill_actions.h"
#include "Classes/rules/skill_effectors.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

using Rolls = BattleManager::Rolls;

class Blows : public BattleTest {
protected:
    // The life that a blow with these rolls takes.
    int lifeLost(const Fighter& attacker, const Fighter& target, unsigned hits, const Rolls& rolls) {
        const int before = target->life;
        EXPECT_TRUE(
            attacker->battleManager->AttackTarget(&blow, &blow.segments[0], target.get(), hits, rolls, 0));
        return before - target->life;
    }
    // The hit reports since the last time. All their fields are varints, so the list of those is the whole
    // body; a number with a sign is doubled.
    std::vector<std::string> takeReports() {
        quieten();
        std::vector<std::string> bodies;
        for (const Bytes& frame : server.received()) {
            NetReadStream stream(frame.data(), unsigned(frame.size()));
            if (stream.id() != kReportHits.id) continue;
            std::string& body = bodies.emplace_back();
            while (stream.left()) {
                body += (body.empty() ? "" : " ") + std::to_string(stream.ReadUInt64());
            }
        }
        server.forgetReceived();
        return bodies;
    }
    void strike(const Fighter& attacker) {
        const auto skill = learn(*attacker, blow);
        attacker->battleManager->CastSkill(skill);
        attacker->battleManager->SkillAttack(skill);
    }
};

TEST_F(Blows, CostWhatAttackAndDefenceLeave) {
    theAtt.initGlobalDatabase();
    const JJCHeatRate rates = battleTables().JJCHitList.at(0);
    ASSERT_EQ(rates.leastShare, 0.1f);
    const auto stage = BattleKind::stage, arena = BattleKind::arena, duel = BattleKind::duel,
               boss = BattleKind::worldBoss;
    const struct {
        int attack, defence;
        BattleKind kind;
        int extra, multiplier, expected;
        SkillClassify classify = SkillClassify_Active;
        bool physical = true;
    } cases[] = {
        {100, 30, stage, 0, 1000, 70},
        {100, 95, stage, 0, 1000, 11},  // a tenth and 1 at least
        {100, -5, stage, 0, 1000, 100},
        {0, 5, stage, 0, 1000, 1},
        {-50, 0, stage, 80, 1000, 30},
        {100, 30, stage, -20, 1000, 70},
        {100, 30, stage, 50, 1500, 180},
        {100, 30, stage, 0, -1, 70},
        {100, 30, arena, 0, 1000, int(70 * rates.duelShare)},
        {100, 95, duel, 0, 1000, 11},
        {100, 0, duel, 0, 1000, 10},
        {2000000000, 0, stage, 2000000000, 9000, INT32_MAX},
        {100, 30, stage, 777, 9000, 777, SkillClassify_Famous},
        {100, 30, boss, 777, 9000, 777, SkillClassify_Item},
        {100, 30, boss, 0, 9000, 0, SkillClassify_Item},
        {100, 30, stage, 10, 1000, 80, SkillClassify_Item},
        {100, 30, stage, 10, 1000, 10, SkillClassify_Active, false},  // he knows no magic, and they no ward
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.expected);
        const auto attacker = fighter(Side::kPlayers, {}, {.attack = c.attack});
        const auto target = fighter(Side::kMonsters, {}, {.defence = c.defence});
        battle->kind = c.kind;
        blow.classify = c.classify;
        blow.physical = c.physical;
        blow.damage = c.extra;
        blow.damageMultiplier = c.multiplier;
        EXPECT_EQ(attacker->battleManager->CountDamage(&blow, attacker.get(), target.get(),
                                                       c.kind == arena || c.kind == duel),
                  c.expected);
    }
}

TEST_F(Blows, CriticalHitsAddHalfAndTheLastPointOfLifeStays) {
    const struct {
        int critical, life;
        unsigned hits;
        Rolls rolls;
        int lost;
    } cases[] = {
        {0, 1000, 3, {49, 50, 49}, 400},   // 50 per mille
        {6000, 1000, 2, {524, 525}, 250},  // 525
        {-9000, 1000, 1, {49}, 150},
        {INT32_MAX, 1000, 1, {998}, 150},
        {0, 9000, 7, {0, 999, 999, 999, 999}, 800},  // the first roll comes again
        {0, 100, 5, {999, 999, 999, 999, 999}, 99},
        {0, 1, 1, {0}, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.lost);
        const auto attacker = fighter(Side::kPlayers, {}, {.critical = c.critical});
        const auto target = fighter(Side::kMonsters, {}, {.life = c.life});
        EXPECT_EQ(lifeLost(attacker, target, c.hits, c.rolls), c.lost);
    }

    blow.useItem = _String2Guid("00000005-0000-0000-0000-000000000001");
    const auto attacker = fighter(Side::kPlayers, {}, {.critical = 6000}),
               target = fighter(Side::kMonsters, {});
    EXPECT_EQ(lifeLost(attacker, target, 2, {0, 0}), 200) << "items never hit critically";
}

TEST_F(Blows, InterruptWhomTheyOverpower) {
    const struct {
        int power, stiff, roll;
        bool armoured, interrupted;
    } cases[] = {
        {0, 0, 999, false, true},    {50, 50, 999, false, true},       {0, 1, 0, false, false},
        {10, 100, 332, false, true}, {10, 100, 333, false, false},  // 10 / (10 + 20)
        {50, 10, 0, true, false},    {999999, 999998, 0, false, true}, {9999999, 999999, 0, false, false},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.power);
        SCOPED_TRACE(c.roll);
        const auto attacker = fighter(Side::kPlayers, {});
        const auto target = fighter(Side::kMonsters, {}, {.stiff = c.stiff});
        blow.stiff = c.power;
        blow.segments[0].stunTime = 300;
        target->superArmour = c.armoured;
        lifeLost(attacker, target, 1, {c.roll});
        EXPECT_EQ(target->hitStunned, c.interrupted);
        EXPECT_EQ(target->battleManager->IsCanAction(), !c.interrupted);
        target->updateBattle(0.2f);
        EXPECT_EQ(target->hitStunned, c.interrupted);
        target->updateBattle(0.1f);
        EXPECT_TRUE(!target->hitStunned && target->battleManager->IsCanMove());
    }
}

TEST_F(Blows, AnInterruptedCastIsOver) {
    const auto attacker = fighter(Side::kPlayers, {}), target = fighter(Side::kMonsters, {});
    blow.castTime = 500;
    blow.duration = 900;
    const auto skill = learn(*target, blow);
    ASSERT_EQ(target->battleManager->CastSkill(skill), Cast_Started);
    ASSERT_TRUE(skill->IsCasting());
    lifeLost(attacker, target, 1, {0});
    EXPECT_TRUE(skill->IsNotUse());
}

// ---- reports

TEST_F(Blows, AreReportedAsTheServerReadsThem) {
    logIn();
    beginOnGround();
    const auto effector = [](BattleBuffTarget target) {
        const REF state(new SkillEffector_BattleBuff);
        state->target = target;
        return state;
    };
    const auto moving = [](auto action, int distance) {
        action->mode = SkillActionAtt_Move::Mode::forward;
        action->distance = distance;
        return SkillSegmentAction{action};
    };
    // kind, battle, unit, origin, skill, cell, unused, cooldown, hits, faces left, its move; each hit with
    // its cell; the displaced, each with x and armour
    const struct {
        const char* what;
        std::function<void(QXBattleNpc& caster, QXBattleNpc& near, SkillSegmentAttribute& segment)> prepare;
        const char* report;
    } cases[] = {
        {"a hit", [](auto&, auto&, auto&) {}, "0 5 1001 15 3 9 15 3 0 30 1 0 0 1 16 3 0"},
        {"to the left, ahead and above",
         [](auto& caster, auto&, auto& segment) {
             lookLeft(caster);
             caster.battleManager->autoFight = false;  // else he turns to the nearest
             segment.origin = 8;
             segment.originHeight = 2;
         },
         "0 5 1001 15 3 9 15 3 0 30 1 2 0 2 7 4 0"},
        {"out of reach", [](auto&, auto&, auto& segment) { segment.originHeight = 90; },
         "0 5 1001 15 3 9 15 3 0 30 0 0 0 0"},
        {"harmless", [&](auto&, auto&, auto&) { blow.damageMultiplier = 0; },
         "0 5 1001 15 3 9 15 3 0 30 0 0 0 0"},
        {"harmless, but with an effect on whom it hits",
         [&](auto&, auto&, auto&) {
             blow.damageMultiplier = 0;
             blow.effector = effector(BattleBuffTarget_Struck);
         },
         "0 5 1001 15 3 9 15 3 0 30 1 0 0 1 16 3 0"},
        {"only an effect on himself",
         [&](auto&, auto&, auto&) {
             blow.segments.clear();
             blow.effector = effector(BattleBuffTarget_Caster);
         },
         "0 5 1001 15 3 9 15 3 0 30 0 0 0 0"},
        {"nobody that he could see", [&](auto&, auto& wolf, auto&) { wolf.setVisible(false); },
         "0 5 1001 15 3 9 15 3 0 30 0 0 0 0"},
        {"the segment moves him",
         [&](auto&, auto& wolf, auto& segment) {
             wolf.attackable = false;
             segment.actions = {moving(REF(new SkillActionAtt_AttackerMove), 64)};
         },
         "0 5 1001 15 3 9 15 3 0 30 0 0 1088 0"},
        {"the cast has moved him",
         [&](auto&, auto& wolf, auto&) {
             wolf.attackable = false;
             blow.castActions = {moving(REF(new SkillActionAtt_AttackerMove), 32)};
         },
         "0 5 1001 15 3 9 15 3 0 30 0 0 1024 0"},
        {"pushed",
         [&](auto&, auto& wolf, auto& segment) {
             segment.stunTime = 300;
             segment.actions = {moving(REF(new SkillActionAtt_InjuredMove), -100)};
             wolf.set_Location({512, 100}, false, false);
         },
         "0 5 1001 15 3 9 15 3 0 30 1 0 0 1 16 3 1 1 1224 0"},
        {"already stunned, in super armour, and pushed against the edge of the ground",
         [&](auto&, auto& wolf, auto& segment) {
             wolf.hitStunned = wolf.superArmour = true;
             segment.actions = {moving(REF(new SkillActionAtt_InjuredMove), -100)};
             wolf.set_Location({940, 100}, false, false);
         },
         "0 5 1001 15 3 9 15 3 0 30 1 0 0 1 16 3 1 1 1888 2"},
    };
    const SkillAttribute usual = blow;
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        battle->Destory();
        blow = usual;
        const auto caster = fighter(Side::kPlayers, {15, 3}), near = fighter(Side::kMonsters, {16, 3}),
                   far = fighter(Side::kMonsters, {7, 4});
        caster->set_Location({480, 100}, false, false);
        caster->cell = {15, 3};
        c.prepare(*caster, *near, blow.segments[0]);
        near->cell = {16, 3};
        strike(caster);
        EXPECT_EQ(takeReports(), std::vector<std::string>{c.report});
    }
}

TEST_F(Blows, OfAProjectileAreReportedFromWhereItIs) {
    logIn();
    beginOnGround();
    for (int spriteHit : {0, 1, 2}) {
        SCOPED_TRACE(spriteHit);
        battle->Destory();
        SkillSegmentAttribute& segment = blow.segments[0];
        segment.trail = SkillTrail_Line;
        segment.spriteHit = spriteHit;
        segment.spriteDistance = 200;
        segment.spriteTime = 1000;
        segment.spriteInterval = 350;
        const auto caster = fighter(Side::kPlayers, {15, 3});
        caster->set_Location({480, 100}, false, false);
        caster->cell = {15, 3};
        const auto wolf = fighter(Side::kMonsters, {16, 3});
        strike(caster);
        EXPECT_EQ(takeReports(), std::vector<std::string>{"0 5 1001 15 3 9 15 3 0 30 0 0 0 0"});
        for (int i = 0; i < 8; ++i)
            caster->battleManager->update_Sprite(0.1f);
        std::vector<std::string> expected{"1 5 1001 15 3 9 15 3 0 30 1 0 0 1 16 3 0"};
        if (spriteHit == 1) expected.push_back("1 5 1001 17 3 9 15 3 0 30 1 0 0 1 16 3 0");
        EXPECT_EQ(takeReports(), expected);
    }
}

TEST_F(Blows, HitTwentyAtMost) {
    logIn();
    const auto caster = fighter(Side::kPlayers, {15, 3});
    std::vector<Fighter> wolves;
    for (int i = 0; i < 22; ++i)
        wolves.push_back(fighter(Side::kMonsters, {16, 3}));
    wolves[3]->SetDead();
    strike(caster);
    const auto report = sent(kReportHits);
    ASSERT_EQ(report->hits.size(), 20u);
    EXPECT_EQ(report->hits[3].unit, 5u);
    EXPECT_TRUE(wolves[20]->life < 1000 && wolves[21]->life == 1000);

    NetPacket_SkillAttack tooMany;
    tooMany.hits.resize(21);
    const Bytes frame = tooMany.frame();
    NetReadStream stream(frame.data(), unsigned(frame.size()));
    EXPECT_FALSE(tooMany.ReadStream(stream));
}

TEST_F(Blows, OfADuelAreReportedByTheHeroAlone) {
    logIn();
    battle->kind = BattleKind::duel;
    const auto caster = fighter(Side::kPlayers, {15, 3}), rival = fighter(Side::kMonsters, {16, 3});
    strike(caster);
    EXPECT_LT(rival->life, 1000);
    EXPECT_EQ(takeReports(), std::vector<std::string>{});
    caster->unitType = UnitType::Hero;
    const uint32_t seed = rival->rand.GetSeed();
    strike(caster);
    EXPECT_EQ(takeReports().size(), 1u);
    for (int i = 0; i < 10; ++i)
        rival->rand.Rand1000();
    EXPECT_NE(seed, rival->rand.GetSeed());
    EXPECT_EQ(caster->rand.GetSeed(), rival->rand.GetSeed()) << "both sides draw five numbers a blow";
}

}  // namespace
}  // namespace Tarnhold
