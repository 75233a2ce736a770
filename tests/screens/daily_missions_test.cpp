// The daily missions: how far each is done, its award, and the way to its goals.
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Dialog/activities/daily_mission_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/subject/missions/qx_subject_mission_daily.h"
#include "engine/menu.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr uint16_t kCounter = 242;

class DailyMissions : public TownScreenTest {
protected:
    void open(const std::map<int, int>& counters) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 25;
            for (const auto& [counter, count] : counters)
                hero.progress.today.counters[size_t(counter)] = count;
        });
        openDailyMissionDialog();
        quieten();
        frame(0.1f, 5);
        ASSERT_TRUE(dialog());
    }
    static DailyMissionLayer* dialog() { return find<DailyMissionLayer>(); }
    // The goals' progress, then the completion.
    static std::string progress() {
        std::string all;
        for (int i = 0; i < 4; ++i)
            all += text(findControl<CommonPageScroll>(dialog(), 102)->getUnit(i), 2) + " ";
        return all + text(dialog(), 105);
    }
    static bool canClaim() { return findControl<engine::MenuItem>(dialog(), 103)->isEnabled(); }
};

TEST_F(DailyMissions, AnAwardIsTakenOnceItsGoalsAreReached) {
    open({{DailyCounter_Forge, 7}, {DailyCounter_Stamina, 1}});
    EXPECT_EQ(progress(), "1/1 5/5 1/1 0/1 75%");
    EXPECT_FALSE(canClaim());
    EXPECT_EQ(shownOf(dialog(), {106, 107, 108}), Tags{108});

    change([](ServerHero& hero) { hero.progress.today.counters[DailyCounter_TreasureShop] = 1; });
    receive(NetPacket_IntInt(kCounter, DailyCounter_TreasureShop, 1));
    EXPECT_TRUE(canClaim());
    EXPECT_EQ(shownOf(dialog(), {106, 107, 108}), Tags{106});
    ASSERT_TRUE(play("expect \"勤练不辍100%\"\ntap \"领取\""));
    quieten();
    EXPECT_FALSE(canClaim());
    EXPECT_EQ(shownOf(dialog(), {106, 107, 108}), Tags{107});
    EXPECT_TRUE(play("tap \"急公好义\"\nexpect \"声望X40\""));
    EXPECT_EQ(progress(), "0/1 0/1 0/3 1/2 0%");
}

class OddDailyMissions : public DailyMissions {
    void SetUp() override {
        std::string missions = R"(<table><item ID="1" Describe="two" Award="9"><A ActionType="7" Num="1"/>
                                  <A ActionType="99" Num="1"/></item>)";
        for (int counter = 0; counter < 25; ++counter) {
            const std::string id = std::to_string(counter + 10), type = std::to_string(counter);
            missions += "<item ID=\"" + id + "\" Guid=\"00000021-0000-0000-0000-0000000000" + id +
                        "\"><A ActionType=\"" + type + "\" Num=\"9\"/></item>";
        }
        writeContent("db/missiondailyattribute.xml", missions + "</table>");
        DailyMissions::SetUp();
    }

protected:
    // What the button of the first goal says or opens.
    std::string wayTo(int counter) {
        auto* missions = findControl<CommonPageScroll>(dialog(), 101);
        findControl<engine::MenuItem>(missions->getUnit(counter + 1), 3)->activate();
        findControl<engine::MenuItem>(findControl<CommonPageScroll>(dialog(), 102)->getUnit(0), 3)
            ->activate();
        quieten();
        frame(0.1f, 3);
        std::string said = takeToast() + takeBox();
        if (said.empty() && !dialog()->isVisible()) said = "opened";
        hud().closeAllUI();
        frame(0.1f, 5);
        openDailyMissionDialog();
        quieten();
        return said;
    }
};

TEST_F(OddDailyMissions, EmptyGoalsAreDoneAndUnknownCountersNever) {
    open({{DailyCounter_Arena, 1}});
    EXPECT_EQ(progress(), "1/1 0/1 0/0 0/0 75%");
    EXPECT_EQ(text(dialog(), 104), "");
    EXPECT_FALSE(canClaim());
}

TEST_F(OddDailyMissions, EachGoalLeadsSomewhereOrSaysWhyNot) {
    open({});
    const std::pair<int, const char*> cases[] = {
        {4, "鬼雾农场暂未开启"},
        {22, "恶食坊暂未开启"},
        {6, "墓地暂未开启"},
        {15, "矿场暂未开启"},
        {23, "地魂暂未开启"},
        {24, "命魂暂未开启"},
        {0, ""},
        {14, ""},
        {7, "opened"},
        {16, "opened"},
        {21, "opened"},
        {20, "提 示\n当前不是活动时间\n确定\n确定"},
    };
    for (const auto& [counter, expected] : cases)
        EXPECT_EQ(wayTo(counter), expected) << counter;
}

using SmallEnglishDailyMissions = SmallEnglish<DailyMissions>;

TEST_F(SmallEnglishDailyMissions, CanBeRead) {
    open({{DailyCounter_Forge, 2}});
    ASSERT_TRUE(play("shot daily_missions_en.png"));
    for (const char* text : {"每日任务", "今日目标", "在鬼市买东西", "前往", "完成", "领取"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
}

}  // namespace
