// The kinds of projectiles: where they fly, when they may hit, and whom they take along.
#include "Classes/battle/qx_skillspriteunit.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

using engine::Point;

// A step of a projectile's end that takes so many seconds.
class Ending : public Cloneable<Ending, SkillActionAtt> {
public:
    explicit Ending(float seconds) : seconds(seconds) {}
    // This is how long the step keeps the projectile after its flight.
    float OnSpriteDead(QXSkillSpriteUnit*) const override { return seconds; }

    float seconds;
};

// Holds a caster and a skill segment whose values the tests change before the launch. Tests of
// flight step a projectile alone with fly(); those of hits go through SkillAttack() and
// battle->update(), so that the battle finds the targets itself.
class Projectiles : public BattleTest {
protected:
    using Projectile = stl::shared_ptr<QXSkillSpriteUnit>;

    // The caster stands at (640, 100). The projectile flies for a second, and hits every tenth of one.
    void SetUp() override {
        BattleTest::SetUp();
        beginOnGround();
        caster = fighterAt(Side::kPlayers, {640, 100});
        segment().rangeWidth = 2;
        segment().rangeHeight = 4;
        // 300 points in 1000 milliseconds make 300 points a second, or 15 in a step of 0.05.
        segment().spriteDistance = 300;
        segment().spriteRadius = 100;
        segment().spriteTime = 1000;
        segment().spriteInterval = 100;
    }
    void TearDown() override {
        caster = nullptr;
        BattleTest::TearDown();
    }
    Fighter fighterAt(int side, Point point) {
        const Fighter unit = fighter(side, {});
        const REF figure(new ActionShape);
        unit->SetActionShape(figure.get());
        unit->set_Location(point, true, false);
        return unit;
    }
    // Needs a segment in blow, so it must not be called after segments.resize(0).
    SkillSegmentAttribute& segment() { return blow.segments[0]; }

    Projectile launch(int trail) {
        segment().trail = trail;
        return QXSkillSpriteUnit::create(learn(*caster, blow));
    }
    static void fly(const Projectile& projectile, float seconds) {
        // The margin swallows what rounding leaves of the last step; comparing with 0 could add
        // one step too many.
        for (; seconds > 0.001f; seconds -= 0.05f)
            projectile->update(0.05f);
    }

    Fighter caster;
};

#define EXPECT_NEAR_POINT(actual, X, Y) \
    do {                                \
        const Point at = (actual);      \
        EXPECT_NEAR(at.x, X, 2);        \
        EXPECT_NEAR(at.y, Y, 2);        \
    } while (false)

TEST_F(Projectiles, EachKindFliesItsOwnWay) {
    // Relative to the caster, after so many tenths of a second.
    const struct {
        int trail;
        bool faceLeft;
        Point start, after3, after5, after9;
    } cases[] = {
        {SkillTrail_Line, false, {32, 64}, {122, 64}, {182, 64}, {302, 64}},
        {SkillTrail_Line, true, {-32, 64}, {-122, 64}, {-182, 64}, {-302, 64}},
        {SkillTrail_CarryingLine, false, {32, 64}, {122, 64}, {182, 64}, {302, 64}},
        {SkillTrail_ParaCurve, false, {32, 64}, {122, 148}, {182, 164}, {302, 100}},
        {SkillTrail_ParaCurve, true, {-32, 64}, {-122, 148}, {-182, 164}, {-302, 100}},
        {SkillTrail_Circle, true, {100, 64}, {0, 164}, {-87, 114}, {0, -36}},
        {SkillTrail_FollowTarget, true, {-32, 64}, {-62, 64}, {-82, 64}, {-122, 64}},
        {SkillTrail_WithAttacker, false, {0, 0}, {0, 0}, {0, 0}, {0, 0}},
    };
    // One cell of 32 points ahead and two up, hence the starts at (32, 64).
    segment().origin = 1;
    segment().originHeight = 2;
    // A line covers 90 points in 0.3 seconds. The curve adds an arch as high as the radius: 4 *
    // 100 * 0.3 * 0.7 = 84 above 64 gives 148. The circle takes the distance as degrees, 300 a
    // second: 0.5 seconds make 150 degrees, so x is 100 * cos 150 = -87 and y is 64 + 50 = 114. A
    // homing one without a target flies straight ahead at 100 points a second.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.trail);
        caster->GetActionShape()->SetFaceLeft(c.faceLeft);
        const Projectile projectile = launch(c.trail);
        ASSERT_TRUE(projectile);
        const Point from = caster->get_Location();
        EXPECT_NEAR_POINT(projectile->position - from, c.start.x, c.start.y);
        fly(projectile, 0.3f);
        EXPECT_NEAR_POINT(projectile->position - from, c.after3.x, c.after3.y);
        fly(projectile, 0.2f);
        EXPECT_NEAR_POINT(projectile->position - from, c.after5.x, c.after5.y);
        fly(projectile, 0.4f);
        EXPECT_NEAR_POINT(projectile->position - from, c.after9.x, c.after9.y);
        EXPECT_FALSE(projectile->IsOver());
        fly(projectile, 0.2f);
        EXPECT_TRUE(projectile->IsOver());
    }
}

TEST_F(Projectiles, SomeSegmentsLaunchNone) {
    for (int trail : {0, 3, 4, 9, -1})
        EXPECT_FALSE(launch(trail)) << trail;
    segment().spriteDragsCaster = true;
    EXPECT_FALSE(launch(SkillTrail_ParaCurve) || launch(SkillTrail_FollowTarget));
    // Taken back, so that the missing distance alone is the reason below.
    segment().spriteDragsCaster = false;
    segment().spriteDistance = 0;
    EXPECT_FALSE(launch(SkillTrail_ParaCurve));

    blow.segments.resize(0);
    EXPECT_FALSE(QXSkillSpriteUnit::create(learn(*caster, blow)) || QXSkillSpriteUnit::create(nullptr));
}

TEST_F(Projectiles, WithoutAFlightTimeHitOnceWhereTheyAre) {
    segment().spriteTime = 0;
    for (int trail : {SkillTrail_Line, SkillTrail_CarryingLine, SkillTrail_Circle, SkillTrail_ParaCurve,
                      SkillTrail_FollowTarget, SkillTrail_WithAttacker}) {
        SCOPED_TRACE(trail);
        const Projectile projectile = launch(trail);
        const Point start = projectile->position;
        projectile->update(0.05f);
        EXPECT_TRUE(projectile->IsEffectValid() && !projectile->IsOver());
        // A homing one still moves 5 points in this step, at 100 a second; hence the limit of 6.
        EXPECT_LT((projectile->position - start).length(), 6);
        projectile->update(0.05f);
        EXPECT_TRUE(projectile->IsOver());
    }
}

TEST_F(Projectiles, StayUntilTheirEndHasBeenShown) {
    // The longest end counts, not the sum: 1 + 0.4 seconds have passed by 1.5, while 1 + 0.2 + 0.4
    // would not have.
    segment().spriteDeadActions = {{REF(new Ending(0.2f))}, {REF(new Ending(0.4f))}};
    const Projectile projectile = launch(SkillTrail_Line);
    fly(projectile, 1.3f);
    EXPECT_FALSE(projectile->IsOver());
    fly(projectile, 0.2f);
    EXPECT_TRUE(projectile->IsOver());
}

TEST_F(Projectiles, StandStillForAMomentWhenTheyHit) {
    const Projectile projectile = launch(SkillTrail_Line);
    fly(projectile, 0.3f);
    const float x = projectile->position.x;
    projectile->SetAttackPhase(0.19f);
    fly(projectile, 0.15f);
    EXPECT_TRUE(projectile->IsFrozen());
    EXPECT_EQ(projectile->position.x, x);
    // 0.04 seconds of the pause are left here, yet both steps count in full: 2 * 15 = 30 points.
    fly(projectile, 0.1f);
    EXPECT_FALSE(projectile->IsFrozen());
    EXPECT_NEAR(projectile->position.x, x + 30, 1);
}

TEST_F(Projectiles, ALineDragsItsCasterAsFarAsTheGroundGoes) {
    segment().spriteDragsCaster = true;
    // The first has room for all 300 points; the other two stop at the edge of the ground, at 940
    // and 332.
    for (const auto& [from, left, end] :
         {std::tuple{500.0f, false, 800.0f}, {800.0f, false, 940.0f}, {440.0f, true, 332.0f}}) {
        caster->set_Location({from, 100}, true, false);
        caster->GetActionShape()->SetFaceLeft(left);
        const Projectile projectile = launch(SkillTrail_Line);
        fly(projectile, 1.1f);
        EXPECT_NEAR_POINT(caster->get_Location(), end, 100);
        // The flight is over, so the caster can be moved and is not pulled back.
        caster->set_Location({600, 100}, true, false);
        fly(projectile, 0.1f);
        EXPECT_NEAR_POINT(caster->get_Location(), 600, 100);
    }
    // He still faces left from the last case, so the start would be 340 - 2 * 32 = 276, past the
    // edge at 332.
    segment().origin = 2;
    caster->set_Location({340, 100}, true, false);
    EXPECT_FALSE(launch(SkillTrail_Line)) << "it would begin in the wall";
}

TEST_F(Projectiles, ACirclingOneIsSeenAroundTheFigureOfWhoCharges) {
    const Projectile projectile = launch(SkillTrail_Circle);
    projectile->shape = REF(new ActionShape);
    // Location and figure are now 200 points apart: the projectile's position goes by the one and
    // its shape by the other. After 0.05 seconds the circle has turned 15 degrees, which leaves it
    // 97 points aside, within the tolerance of 10.
    caster->set_Location({840, 100}, false, false);  // his figure follows
    fly(projectile, 0.05f);
    EXPECT_NEAR(projectile->position.x, 940, 10);
    EXPECT_NEAR(projectile->shape->get_Location().x, 740, 10);
}

TEST_F(Projectiles, AHomingOneTurnsAfterItsTarget) {
    const Fighter target = fighterAt(Side::kMonsters, {640, 200});
    segment().spriteTime = 5000;
    const Projectile projectile = launch(SkillTrail_FollowTarget);
    EXPECT_FALSE(projectile->SetTarget(nullptr));
    EXPECT_TRUE(projectile->SetTarget(target));
    fly(projectile, 0.2f);
    EXPECT_NEAR_POINT(projectile->position, 640, 120);
    EXPECT_FALSE(projectile->IsEffectValid());
    // Level with the projectile now, so it turns right and needs two seconds for the 200 points.
    target->set_Location({840, 120}, true, false);
    fly(projectile, 1);
    EXPECT_NEAR_POINT(projectile->position, 740, 120);
    fly(projectile, 1);
    EXPECT_TRUE(projectile->IsEffectValid());
    EXPECT_NEAR(projectile->position.x, 840, 33);
    EXPECT_EQ(projectile->cell.y, 3);

    target->SetDead();
    // With the target dead it keeps its last direction and speed: 50 points in half a second.
    const float x = projectile->position.x;
    fly(projectile, 0.5f);
    EXPECT_NEAR(projectile->position.x, x + 50, 1);
}

// The life that each of two wolves on its way loses in hits of 100.
TEST_F(Projectiles, HitOnceOrAgainAndAgainOrOnlyTheFirst) {
    blow.useItem = _String2Guid("00000005-0000-0000-0000-000000000001");  // so that none is critical
    // With 0 each wolf is hit once. With 1 the hits repeat every 0.1 seconds, or 30 points of
    // flight, and four land while a wolf is in reach. With 2 the nearer wolf takes the only hit.
    for (const auto& [hits, lost, lostBehind] : {std::tuple{0, 100, 100}, {1, 400, 400}, {2, 100, 0}}) {
        SCOPED_TRACE(hits);
        const Fighter near = fighterAt(Side::kMonsters, {740, 100}),
                      behind = fighterAt(Side::kMonsters, {860, 100});
        near->battleManager->AddBattleState(BattleBuffState_SuperArmour, -1);
        segment().rangeWidth = 3;
        segment().spriteHit = hits;
        segment().trail = SkillTrail_Line;
        caster->battleManager->SkillAttack(learn(*caster, blow));
        for (int i = 0; i < 24; ++i)
            battle->update(0.05f);
        EXPECT_EQ(1000 - near->life, lost);
        EXPECT_EQ(1000 - behind->life, lostBehind);
        // Otherwise the wolves of this case would stand in the way of the next shot.
        battle->ClearMonsters();
    }
}

TEST_F(Projectiles, ACarryingLineTakesTheStunnedAlong) {
    // The stun of 0.5 seconds outlasts the 0.1 between hits, so repeated hits keep the wolf
    // stunned along the way.
    segment().stunTime = 500;
    segment().trail = SkillTrail_CarryingLine;
    segment().spriteHit = 1;
    const Fighter wolf = fighterAt(Side::kMonsters, {640, 100}),
                  bear = fighterAt(Side::kMonsters, {640, 100});
    bear->battleManager->AddBattleState(BattleBuffState_SuperArmour, -1);
    caster->set_Location({540, 100}, true, false);
    caster->battleManager->SkillAttack(learn(*caster, blow));
    for (int i = 0; i < 24; ++i)
        battle->update(0.05f);
    // The wolf ends a cell of 32 points beyond the full flight from 540; the bear's armour keeps
    // him where he stood.
    EXPECT_NEAR_POINT(wolf->get_Location(), 540 + 300 + 32, 100);
    EXPECT_NEAR_POINT(bear->get_Location(), 640, 100);
}

}  // namespace
}  // namespace Tarnhold
