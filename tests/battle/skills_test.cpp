// One skill of one unit: its cost and times, what the server hears of it, and whom it reaches.
#include "Classes/UI/Dialog/battle/battle_main_scene.h"
#include "Classes/netpkt/packets_battle.h"
#include "tests/battle/battle_test.h"
#include "tests/wire/frames.h"

namespace Tarnhold {
namespace {

using Cells = TPoint<int32_t>;
using State = QXSkillUnit::CastState;

class Skills : public BattleTest {
protected:
    void SetUp() override {
        BattleTest::SetUp();
        // The skill goes on reading blow after learn: tests below change its ID, cost or cooldown,
        // and the same skill obeys. These times are in milliseconds, while update takes seconds.
        blow.castTime = 250;
        blow.duration = 900;
        caster = fighter(Side::kMonsters, {300, 4});
        skill = learn(*caster, blow);
    }
    void TearDown() override {
        skill = nullptr;
        caster = nullptr;
        BattleTest::TearDown();
    }

    Fighter caster;
    stl::shared_ptr<QXSkillUnit> skill;
};

TEST_F(Skills, ACastIsReportedUnlessTheOtherSideOfADuelPlaysIt) {
    logIn();
    // Clears the requests after reading, so a later call can't find the report of an earlier cast.
    // Where nothing was reported it gives empty Bytes.
    const auto lastReport = [this] {
        const auto report = sent(kCastSkill);
        takeRequests();
        return report ? report->frame() : Bytes();
    };
    blow.ID = 300;
    battle->kind = BattleKind::duel;
    EXPECT_EQ(skill->CastSkill(battle), Cast_Started);
    EXPECT_EQ(lastReport(), Bytes());

    battle->kind = BattleKind::stage;
    skill->CastSkill(battle);
    // The skill, the battle, the unit, its cell, two that say nothing, the wind-up, and the facing.
    EXPECT_EQ(lastReport(), fromHex("1001 1000 b104 0a 02 b104 08 00 00 e903 00"));

    battle->kind = BattleKind::duel;
    // The type decides here, not the side: the caster stays in the monsters' party, yet as a Hero
    // his cast in a duel is reported. The frame differs from the stage's in its last byte, since
    // he now looks left.
    caster->unitType = UnitType::Hero;
    lookLeft(*caster);
    skill->CastSkill(battle);
    EXPECT_EQ(lastReport(), fromHex("1001 1000 b104 0a 02 b104 08 00 00 e903 04"));

    // Casts of others and casts ordered by the server are played without being reported back.
    skill->CastSkill_Others();
    skill->OnServerCastSkill();
    EXPECT_EQ(lastReport(), Bytes());
}

TEST_F(Skills, CostEnergyOrAShareOfIt) {
    const struct {
        unsigned mana;
        int left;
    } cases[] = {{30, 50}, {100, 0}, {10000, 80}, {35000, 60}, {110000, 0}, {4000000000, 0}};
    // Below 10000 the cost is a plain amount; from there on it is a share, with 100000 above that
    // for the whole. 35000 means 25000 / 100000 of 80, so 20 go and 60 stay; 10000 is a share of
    // nothing. A cost beyond what is there, 100 against 80, still starts the cast and leaves 0.
    for (const auto& c : cases) {
        caster->mana = 80;
        blow.mana = c.mana;
        EXPECT_EQ(skill->CastSkill(battle), Cast_Started);
        EXPECT_EQ(caster->mana, c.left) << c.mana;
    }
    caster->SetDead();
    EXPECT_EQ(skill->CastSkill(battle), Cast_NoEnergy);
}

// Each character is a tenth of a second: w winding up, r ready to strike, s striking, e a segment has ended.
TEST_F(Skills, StrikeSegmentAfterSegmentAndCoolDownFromTheFirstBlowOn) {
    blow.cooldown = 1000;
    blow.segments.resize(2);
    blow.segments[0].delay = 200;
    blow.segments[1].delay = 100;
    skill->CastSkill(battle);
    EXPECT_EQ(skill->TestCast(false), Cast_Started) << "it has not struck yet";
    std::string course;
    for (int i = 0; i < 8; ++i) {
        // Slightly more than a tenth, because sums of 0.1f may fall just short of 0.2 and shift a
        // letter. The wind-up of 250 ms ends in the third step, the first delay of 200 ms two
        // steps later, and the second delay of 100 ms one step after that.
        skill->update(0.1001f);
        course += skill->IsCasting() ? 'w' : skill->IsCastOver() ? 'r' : skill->IsAttackOver() ? 'e' : 's';
        // A segment that has ended leads to the next blow while GetCurSegment still gives one.
        // After the last it gives null, and the course stays at e.
        if (skill->IsCastOver() || (skill->IsAttackOver() && skill->GetCurSegment())) skill->Attack();
    }
    EXPECT_EQ(course, "wwrseeee");
    EXPECT_EQ(skill->TestCast(false), Cast_CoolingDown);
    // Reset(false) leaves the cooldown running. Five steps have passed since the first blow, about
    // 0.5 s; 0.3 more make 0.8, still short of 1000 ms, and the last 0.2 complete it.
    skill->Reset(false);
    skill->update(0.3f);
    EXPECT_EQ(skill->TestCast(false), Cast_CoolingDown);
    skill->update(0.2f);
    EXPECT_EQ(skill->TestCast(false), Cast_Started);
}

TEST_F(Skills, AFamousPersonHelpsOnceABattle) {
    blow.classify = SkillClassify_Famous;
    skill->CastSkill(battle);
    // The one use is spent by the strike, not by the cast, so the skill may still be cast here.
    EXPECT_EQ(skill->TestCast(true), Cast_Started);
    skill->Attack();
    skill->update(1);
    EXPECT_EQ(skill->TestCast(true), Cast_Refused);
    EXPECT_EQ(takeToast(), "该技能每场战斗只能使用一次");
    // Reset(true) gives the use back.
    skill->Reset(true);
    EXPECT_EQ(skill->TestCast(true), Cast_Started);
}

TEST_F(Skills, ByOrderOfTheServerStrikeAtOnce) {
    blow.cooldown = 500;
    skill->segmentIndex = 1;  // its last cast has struck just now
    EXPECT_TRUE(skill->OnServerCastSkill());
    // The order skips the wind-up of 250 ms and goes back to a segment that can strike. The
    // cooldown already holds, although Attack has not been called.
    EXPECT_TRUE(skill->IsCastOver() && skill->GetCurSegment());
    EXPECT_EQ(skill->TestCast(false), Cast_CoolingDown);

    skill->CastSkill_Others();
    EXPECT_EQ(skill->TestCast(false), Cast_CoolingDown);
    skill->update(0.1f);
    // An order that comes during the wind-up neither cuts it short nor starts it again: 0.25 - 0.1
    // leaves 0.15 on the timer, which counts down.
    skill->OnServerCastSkill();
    EXPECT_TRUE(skill->IsCasting());
    EXPECT_FLOAT_EQ(skill->phaseTimer, 0.15f);
}

// ---- ranges

TEST_F(Skills, ReachWhoseBodyTouchesTheArea) {
    // The area lies around (10, 10); the body stands on its cell.
    const struct {
        Cells target, body, range;
        bool hit;
    } cases[] = {
        {{13, 10}, {2, 1}, {4, 2}, true}, {{14, 10}, {2, 1}, {4, 2}, false},
        {{7, 10}, {2, 1}, {4, 2}, true},  {{13, 10}, {1, 1}, {4, 2}, false},
        {{10, 11}, {1, 1}, {4, 2}, true}, {{10, 12}, {1, 1}, {4, 2}, false},
        {{10, 4}, {1, 4}, {4, 2}, false}, {{10, 6}, {1, 4}, {4, 0}, true},
        {{10, 5}, {1, 4}, {4, 2}, true},
    };
    // Edges that touch count as a hit. Across, both are centred: the area covers 8 to 12, a body 2
    // wide at 13 begins at 12 and is hit, one 1 wide begins at 12.5 and is not. Upwards the body
    // starts at its cell: 4 high from 5 it ends at 9, where an area 2 high around 10 begins; from
    // 4 it ends at 8 and is missed.
    for (const auto& c : cases)
        EXPECT_EQ(QXSkillUnit::TestInRangeByPos_SR({10, 10}, c.target, c.body, c.range), c.hit)
            << c.target.x << " " << c.target.y;
}

TEST_F(Skills, ProjectilesReachAsFarAsTheyFly) {
    const auto enemy = fighter(Side::kPlayers, {});
    SkillSegmentAttribute& segment = blow.segments[0];
    segment.rangeWidth = segment.rangeHeight = 1;
    segment.spriteDistance = 320;
    segment.spriteRadius = 64;
    // Moves the enemy away step by step and gives the last distance at which he was still hit, or
    // -1 if he is missed even on the attacker's own cell.
    const auto farthest = [&](int trail, Cells step) {
        segment.trail = trail;
        enemy->cell = {};
        int reach = -1;
        for (; QXSkillUnit::TestInSpriteCastRange(&segment, {}, enemy.get()); ++reach)
            enemy->cell = {enemy->cell.x + step.x, enemy->cell.y + step.y};
        return reach;
    };
    EXPECT_EQ(farthest(SkillTrail_Line, {1, 0}), 6);
    EXPECT_EQ(farthest(SkillTrail_Line, {0, 1}), 1);
    EXPECT_EQ(farthest(SkillTrail_Circle, {-1, 0}), 3);
    EXPECT_EQ(farthest(SkillTrail_Circle, {0, 1}), 3);
    EXPECT_EQ(farthest(SkillTrail_FollowTarget, {1, 0}), 1);
}

TEST_F(Skills, TheCasterStandsOnHisSideOfTheTargetIfTheMapHasOne) {
    struct Battle : CBattleScene {
        bool init() override { return true; }
    };
    auto* scene = engine::make<Battle>();
    scene->map = REF(new SceneWithBattle);
    scene->map->SceneSize = {1280, 768};  // 40 cells wide
    app().battleScene = scene;
    SkillSegmentAttribute& segment = blow.segments[0];
    segment.origin = 3;
    segment.originHeight = 1;
    // The caster stops three cells from the target, on the side he comes from. From 1 towards 3
    // that would be cell 0, which does not count as a place, so he goes to 6 behind the target;
    // from 39 towards 37 it would be 40, past the edge, so he goes to 34.
    for (const auto& [me, target, place] :
         {std::tuple{1, 10, 7}, {1, 2, 5}, {1, 3, 6}, {1, 4, 1}, {20, 10, 13}, {39, 36, 39}, {39, 37, 34}}) {
        engine::Point way;
        EXPECT_TRUE(QXSkillUnit::GetMovePosBySkill(&segment, {me, 5}, {target, 5}, way));
        // The result is a way in points, not a place: from 1 to 7 it is 6 * 32 = 192. The height
        // of 1 takes him one cell down from the row both stand in.
        EXPECT_EQ(way, (engine::Point{float(place - me) * 32, -32})) << me << " to " << target;
    }
}

}  // namespace
}  // namespace Tarnhold
