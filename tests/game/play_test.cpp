// The scripted player is of use to other tests only if he can fail.
#include "tests/game/play.h"

#include "engine/label.h"
#include "tests/game/game_test.h"

namespace {

using PlayTest = GameTest;

TEST_F(PlayTest, HeSeesWhatIsShownAndNothingElse) {
    auto* label = engine::TextLabel::create("铜币");
    label->setPosition({640, 360});
    engine::director().getRunningScene()->addChild(label);
    EXPECT_TRUE(play("expect CommonScene\"铜币\"\nshot word.png"));
    EXPECT_FALSE(play("gone NoSuchClass"));
    label->setVisible(false);
    EXPECT_FALSE(play("expect \"铜币\""));
}

}  // namespace
