// How fighters walk: by the stick, along paths, and against walls.
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/battle.h"
#include "engine/scheduler.h"
#include "tests/battle/battle_test.h"

namespace Tarnhold {
namespace {

using engine::Point;

// Allows one point of rounding on each axis.
#define EXPECT_AT(unit, X, Y)                        \
    do {                                             \
        EXPECT_NEAR((unit)->get_Location().x, X, 1); \
        EXPECT_NEAR((unit)->get_Location().y, Y, 1); \
    } while (false)

// Sets one walker on a small walled map, under a controller that reports to a listener. push()
// stands for the stick and HeroMove() for a path; either way battleMove.update() does the walking,
// and the tests read his place and the listener's notes.
class Movement : public BattleTest {
protected:
    // Notes the end of each walk: whether there was no way.
    struct Listener : Cloneable<Listener, BattleAIAction> {
        bool start(QXAIAction&, BattleManager&) const override { return true; }
        bool moveEnded(QXAIAction&, BattleManager&, bool stopped) const override {
            ends += stopped ? 'x' : 'e';
            return false;
        }
        // Mutable because moveEnded() is const. It holds one letter per walk, in order: "ex" is
        // one that arrived, then one without a way.
        mutable std::string ends;
    };

    // Walls are '#'; a cell has 32 points. The last row is at the bottom.
    void SetUp() override {
        BattleTest::SetUp();
        const std::string rows[] = {
            "########################", "########################", "##....................##",
            "##.......######.......##", "##.......######.......##", "##....................##",
            "##....................##", "##....................##", "##....................##",
            "########################",
        };
        std::vector<uint8_t> blocked(24 * 10 / 8);
        // Packs one bit per cell, lowest bit first, from the bottom left. The rows are flipped,
        // since the text begins at the top: cell 25 is rows[8][1], a wall, and sets bit 1 of byte
        // 3.
        for (size_t cell = 0; cell < 240; ++cell)
            blocked[cell / 8] |= uint8_t((rows[9 - cell / 24][cell % 24] == '#') << cell % 8);
        // Pads the 30 bytes with zeros to 32, a multiple of four.
        blocked.resize((blocked.size() + 3) / 4 * 4);
        writeContent("t/walls.xml",
                     std::string("<Scene Size='768;320'><Layer Index='5' Flags='1'/><Layer Index='4' "
                                 "Flags='1'><walktile Width='24' Height='10'>") +
                         PropertyGridEditor::PropertyConvert<decltype(blocked)>::ToString(blocked).c_str() +
                         "</walktile></Layer></Scene>");
        ground = REF(new SceneWithBattle);
        ground->AttachScene(running<engine::Scene>());
        ASSERT_TRUE(ground->LoadScene("t/walls.xml"));

        walker = fighter(Side::kPlayers, {});
        // At 100 points a second a step of 0.1 seconds covers 10 points, which the expected places
        // rely on.
        giveFigure(*walker);
        (*walker->battleData)[BattleDataExClassify::MoveSpeed].x = 100;
        walker->battleManager = controller;
        controller->Initialize(walker.get(), battle, nullptr, true);
        controller->AddAIAction(&listener);
    }
    void TearDown() override {
        // Let go before the base class cleans up; as a member he would otherwise last until the
        // fixture itself is destroyed.
        walker = nullptr;
        BattleTest::TearDown();
    }
    void stand(Point point) {
        walker->set_Location(point, true, false);
        listener.ends.clear();
    }
    // One step of 10 points with the stick at that angle.
    void push(float degrees) {
        walker->moving = true;
        walker->battleMove.SetMoveAngle(degrees * 3.14159f / 180);
        walker->battleMove.update(0.1f);
    }

    Fighter walker;
    stl::shared_ptr<BattleManager> controller = BattleManager::make();
    Listener listener;
};

TEST_F(Movement, AFighterOutlivesHisMap) {
    const REF figure(new ActionShape);
    ground->ShowFighter(walker, *figure);
    EXPECT_EQ(walker->scene, ground.get());
    // Once the map is gone the fighter must no longer point to it, and a step without a map must
    // not crash.
    ground = nullptr;
    EXPECT_FALSE(walker->scene);
    push(0);
}

TEST_F(Movement, TheStickLeadsAlongWalls) {
    const struct {
        Point from;
        float angle;
        Point to;
    } cases[] = {
        {{200, 100}, 0, {210, 100}},        {{200, 100}, 90, {200, 110}},
        {{200, 250}, 45, {210, 250}},                                      // a wall above
        {{200, 250}, 135, {190, 250}},      {{200, 250}, 80, {200, 250}},  // almost straight into it
        {{200, 255.5f}, 10, {210, 255.5f}}, {{66, 100}, 170, {66, 100}},   // a wall on the left
        {{66, 100}, 135, {66, 110}},        {{66, 100}, 225, {66, 90}},
        {{66, 34}, 225, {66, 34}},  // a corner
    };
    // A blocked step slides its full length along the wall. From (200, 250) at 45 degrees a free
    // step would end near (207, 257), inside the wall that begins at 256, so he goes to (210, 250)
    // instead. At 80 degrees too little of the push runs along the wall, and he stays.
    for (const auto& c : cases) {
        SCOPED_TRACE(c.angle);
        stand(c.from);
        push(c.angle);
        EXPECT_AT(walker, c.to.x, c.to.y);
        EXPECT_EQ(walker->cell.x, int(c.to.x) / 32);
        if (c.to.x != c.from.x) {
            EXPECT_EQ(walker->IsFaceLeft(), c.to.x < c.from.x);
        }
    }
    stand({200, 100});
    walker->canMove = false;
    push(0);
    EXPECT_AT(walker, 200, 100);
}

TEST_F(Movement, TheKeysForUpAndDownTurnNobodyRound) {
    stand({200, 100});
    for (const float ahead : {0, 180}) {
        push(ahead);
        // Just off the vertical: 90.24 degrees points a trace to the left and 270.72 a trace to
        // the right, so each would turn one of the two facings if the sign of x alone decided.
        for (const float aside : {90.24f, 270.72f}) {
            push(aside);
            EXPECT_EQ(walker->IsFaceLeft(), ahead == 180) << aside;
        }
    }
}

// However long its frames are.
TEST_F(Movement, APathLeadsRoundObstaclesAtTheSamePace) {
    const Point target{400, 240};
    std::vector<Point> places;
    for (const int framesASecond : {20, 1}) {
        stand({400, 100});
        EXPECT_TRUE(controller->HeroMove(target));
        // Two seconds, or 200 points. The way round the block takes at least about 245, so the
        // walk is not over yet.
        for (int i = 0; i < 2 * framesASecond; ++i) {
            walker->battleMove.update(1 / float(framesASecond));
            EXPECT_TRUE(walker->battleMove.IsValidPos(walker->get_Location()));
        }
        places.push_back(walker->get_Location());
        EXPECT_EQ(listener.ends, "");
    }
    EXPECT_LT((places[0] - places[1]).length(), 1);

    walker->battleMove.update(60);
    EXPECT_AT(walker, target.x, target.y);
    EXPECT_EQ(listener.ends, "e");
}

TEST_F(Movement, AWalkWithoutAWayEndsAtOnce) {
    stand({400, 100});
    controller->HeroMove({410, 90});
    walker->battleMove.update(1);
    EXPECT_AT(walker, 410, 90);
    EXPECT_EQ(listener.ends, "e");

    walker->scene = nullptr;
    controller->HeroMove({100, 100});
    // Without a map the walk fails inside HeroMove() itself, and the later update must not note it
    // again.
    EXPECT_EQ(listener.ends, "ex");
    walker->battleMove.update(1);
    EXPECT_EQ(listener.ends, "ex");
    EXPECT_FALSE(walker->battleMove.IsValidPos({100, 100}) || walker->battleMove.IsImmobile());
}

TEST_F(Movement, WhoStandsInAWallIsImmobile) {
    stand({400, 210});
    EXPECT_TRUE(walker->battleMove.IsImmobile());
    controller->Initialize(walker.get(), battle, nullptr, true);
    EXPECT_TRUE(controller->HasBattleState(BattleBuffState_Immobile));
    stand({400, 100});
    EXPECT_FALSE(walker->battleMove.IsImmobile());
    EXPECT_TRUE(walker->battleMove.TestPosMovable({600, 240}));
    EXPECT_FALSE(walker->battleMove.TestPosMovable({400, 210}));
}

TEST_F(Movement, InADuelTheServerHearsWhereTheHeroIs) {
    logIn();
    engine::advanceClock(0);
    battle->kind = BattleKind::duel;
    stand({200, 100});
    const auto reported = [this] {
        const auto report = sent(kReportPosition);
        // Empties the queue, so that a report is read once and the next call sees only newer ones.
        takeRequests();
        return report ? std::pair(report->value, report->value2) : std::pair(0, 0);
    };
    // The clock and the step are separate: push() walks 10 points here, whatever the clock gains.
    const auto walk = [&](float clock) {
        engine::advanceClock(clock);
        push(0);
        return reported();
    };
    const std::pair nothing(0, 0);
    EXPECT_EQ(walk(0.06f), nothing) << "a monster";
    walker->unitType = UnitType::Hero;
    EXPECT_EQ(walk(0.06f), nothing) << "his first step";
    EXPECT_EQ(walk(0.03f), nothing);
    // His first step as a hero left him at 220; 0.06 seconds and two steps later the first report
    // is due.
    EXPECT_EQ(walk(0.03f), std::pair(240, 100));
    EXPECT_EQ(walk(0.03f), nothing);
    walker->battleMove.Stop();
    walker->battleMove.update(0.1f);
    // He has not moved since 250, but the last report said 240, so stopping sends the final place
    // once.
    EXPECT_EQ(reported(), std::pair(250, 100)) << "where he stops";
    walker->battleMove.update(0.1f);
    EXPECT_EQ(reported(), nothing);
}

}  // namespace
}  // namespace Tarnhold
