// The achievements' dialog: which step each row shows, and the claiming of its gift.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/missions/achievement_unit_layer.h"
#include "Classes/UI/Dialog/missions/achievements_layer.h"
#include "Classes/netpkt/packets_activity.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Achievements : public TownScreenTest {
protected:
    // Type 3, of the second group, has steps at 5, 30 and 100 stages.
    void open(int stagesPassed, int giftsTaken = 0) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 12;
            hero.progress.achievements[3] = stagesPassed;
            hero.progress.gifts[3] = giftsTaken;
        });
        openAchievementsDialog();
        quieten();
        ASSERT_TRUE(play("wait 0.5"));
    }

    static std::vector<AchievementPreviewUnit*> rows() {
        std::vector<AchievementPreviewUnit*> rows;
        for (engine::Node* row : findControl<CommonGrid>(find<CAchievementUnitLayer>(), 102)->getUnits())
            rows.push_back(dynamic_cast<AchievementPreviewUnit*>(row));
        return rows;
    }
    // As "title 30% claimable".
    static std::string first() {
        const AchievementPreviewUnit* row = rows().at(0);
        return text(row, 404) + " " + text(row, 403) + (row->GetButtonEnable() ? " claimable" : "");
    }
    static void claim(const std::string& then) {
        ASSERT_TRUE(play("tap AchievementPreviewUnit#401"));
        EXPECT_TRUE(playUntil([&] { return first() == then; })) << first();
    }
};

TEST_F(Achievements, AreClaimedStepByStep) {
    open(30);
    EXPECT_EQ(first(), "升到10级 100% claimable");
    ASSERT_TRUE(play("shot achievements.png\ntap \"副本\"\nexpect \"通关5次\" 2\nshot achievements_two.png"));
    EXPECT_EQ(first(), "通关5次 100% claimable");
    takeRequests();
    CAchievementsLayer::RequestAchievementData();
    EXPECT_EQ(takeRequests(), Ids{NetPacket_Achievement().id});
    const int gold = hero().GetCurrency(Money_Gold);
    claim("通关30次 100% claimable");
    EXPECT_EQ(hero().GetCurrency(Money_Gold), gold + 5);
    claim("通关100次 30%");
    const auto* groups = find<CAchievementsLayer>()->find<CommonGrid>(30003);
    EXPECT_FALSE(shows(groups->getUnit(1), 99)) << "no more gifts";
    EXPECT_TRUE(play("shot achievements_claimed.png"));
}

TEST_F(Achievements, ACompleteOneStaysUntilItsPageIsOpenedAgain) {
    open(120, 0b11);
    ASSERT_TRUE(play("tap \"副本\"\nexpect \"通关100次\" 2"));
    claim("通关100次 100%");
    ASSERT_TRUE(play("tap \"角色\" 9\nexpect \"升到10级\" 2\ntap \"副本\" 9\nexpect \"捉住草上飞1次\" 2"));
    EXPECT_EQ(first(), "捉住草上飞1次 0%");
}

TEST_F(Achievements, AGiftWaitsWhileTheBagIsFull) {
    open(0);
    const int gold = hero().GetCurrency(Money_Gold);
    change([](ServerHero& hero) {
        while (hero.wallets.add(101u)) {
        }
    });
    ASSERT_TRUE(play("tap AchievementPreviewUnit#401\nexpect \"背包空间不足\" 5"));
    takeBox(1);
    EXPECT_EQ(first(), "升到10级 100% claimable");
    EXPECT_EQ(hero().GetCurrency(Money_Gold), gold);
    change([](ServerHero& hero) { hero.wallets = {}; });
    claim("升到20级 60%");
    EXPECT_EQ(hero().GetCurrency(Money_Gold), gold + 5);
}

// In the order that the table asks for, and beginning with one that has a gift.
TEST_F(Achievements, ALongListBeginsWithAGift) {
    std::string table = "<table>";
    for (int type = 1; type <= 9; ++type) {
        const std::string number = std::to_string(type);
        table += "<item Id='" + number + "' Guid='00000043-0000-0000-0000-00000000000" + number + "' type='" +
                 number + "' group='1' OrderId='" + std::to_string((type + 1) % 9) + "'><node name='" +
                 number + "' Num='50' Coin='7' Gold='0'/></item>";
    }
    writeContent("db/achievementattribute.xml", table + "</table>");
    open(50);
    ASSERT_EQ(rows().size(), 9u);
    EXPECT_EQ(first(), "8 0%");
    const auto top = [](const engine::Node* node) {
        return node->toWorld({0, node->getContentSize().height}).y;
    };
    const auto* window = find<CAchievementUnitLayer>()->find<CommonScrollLayer>(100);
    const float windowTop = window->toWorld({0, window->getViewSize().height}).y;
    EXPECT_NEAR(top(rows()[4]), windowTop, 1) << "the fifth is of type 3";
    EXPECT_EQ(text(rows()[4], 406), "7") << "copper, as there is no gold";
    EXPECT_TRUE(play("shot achievements_long.png"));
}

using SmallEnglishAchievements = SmallEnglish<Achievements>;

TEST_F(SmallEnglishAchievements, CanBeRead) {
    open(100);
    for (const char* text : {"成就", "角色", "领取"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
    EXPECT_TRUE(play("shot achievements_en_role.png\ntap " + quoted("副本") +
                     "\nwait 0.5\nshot achievements_en.png"));
}

}  // namespace
