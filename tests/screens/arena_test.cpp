// The arena's dialog.
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/common/device_clock.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

using ArenaDialog = TownScreenTest;

TEST_F(ArenaDialog, WhoHasNoChallengeLeftIsNotAskedToPayForTheNext) {
    logInUndisturbed([](ServerHero& hero) {
        hero.level = 20;
        hero.stored(Money_Gold) = 100;
        hero.arena.challengesUsed = 5;
        hero.arena.cooldownEnd = secondsFromNow(600);
    });
    openAthleticsDialog();
    EXPECT_TRUE(play("expect #80811\"2\" 5")) << "what one more costs";
    for (const char* way : {"tap AthleticsLayer\"立即冷却\" 5", "tap AthleticsUnit 5\ntap \"挑战\" 2"}) {
        EXPECT_TRUE(play(way));
        EXPECT_EQ(takeToast(), "挑战次数已经使用完毕") << way;
        EXPECT_EQ(takeBox(), "");
    }
}

TEST_F(ArenaDialog, ShowsHisStrengthAsItIsNow) {
    logInUndisturbed(20);
    openAthleticsDialog();
    quieten();
    const std::string before = textsIn(findDialog("AthleticsLayer"));
    hero().skillSubject->battleShare[BattleDataExClassify::PhysicDamage].x += 100;
    hero().skillSubject->StrikeDirty(nullptr);
    quieten();
    EXPECT_NE(textsIn(findDialog("AthleticsLayer")), before);
}

}  // namespace
