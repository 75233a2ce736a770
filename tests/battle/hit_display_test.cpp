// The numbers and sparks that the HUD lends to the fight.
#include "Classes/UI/Dialog/battle/hit_display.h"

#include "engine/scene.h"
#include "tests/game/game_test.h"

using namespace Tarnhold;

namespace {

// The running scene is the stage: a number stays lent while it is a child there, and a spark burns
// there until it removes itself.
struct HitDisplayTest : GameTest {
    engine::Scene& stage() { return *running<engine::Scene>(); }
};

TEST_F(HitDisplayTest, ANumberIsLentAgainOnceItHasLeftTheMap) {
    HitDisplay display;
    display.load();
    std::set<engine::Node*> lent;
    for (int i = 0; i < 31; ++i) {  // one more than there are at first
        engine::Node* number = display.takeLabel(1);
        ASSERT_TRUE(number);
        stage().addChild(number);
        lent.insert(number);
    }
    EXPECT_EQ(lent.size(), 31u);
    // Any of the 31 would do; the others keep their parent, so this is the one number of its kind
    // that can come back.
    engine::Node* last = *lent.rbegin();
    last->removeFromParent();
    EXPECT_EQ(display.takeLabel(1), last);
    EXPECT_FALSE(lent.contains(display.takeLabel(0)));
    stage().removeAllChildren();
}

TEST_F(HitDisplayTest, SparksBurnOut) {
    HitDisplay display;
    display.load();
    for (int kind = 0; kind < 4; ++kind) {
        // A weak reference, so that the test does not itself keep the spark alive past its end.
        const engine::Weak<engine::Node> spark = display.makeSpark(kind);
        ASSERT_TRUE(spark);
        stage().addChild(spark.get());
        frame(0.1f);
        EXPECT_TRUE(spark) << kind;
        frame(0.1f, 4);
        EXPECT_FALSE(spark) << kind;
    }
}

TEST_F(HitDisplayTest, UnknownKindsAndMissingFilesGiveNothing) {
    // These lie just outside the kinds 0 to 3.
    for (int kind : {-1, 4}) {
        HitDisplay display;
        display.load();
        EXPECT_FALSE(display.takeLabel(kind) || display.makeSpark(kind));
    }
    // Emptied before load(), so that even the valid kind 0 finds no file.
    app().configDoc.Clear();
    HitDisplay display;
    display.load();
    EXPECT_FALSE(display.takeLabel(0) || display.makeSpark(0));
}

}  // namespace
