// The way into the time prison, and its dialogs.
#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/rows/offer_rows.h"
#include "Classes/UI/Dialog/activities/game_activity_layer.h"
#include "Classes/UI/Dialog/activities/item_set_list_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/tower/tower_floor_unit.h"
#include "Classes/UI/Dialog/tower/tower_layer.h"
#include "Classes/UI/Dialog/tower/tower_ten_floors_layer.h"
#include "Classes/UI/Dialog/tower/tower_top_list_layer.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr int kAttack = 33006, kReset = 33007;

class TowerScreens : public TownScreenTest {
protected:
    void enterTown(const Change& prepare) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            prepare(hero);
        });
        takeRequests();
    }
    void enterTower(uint32_t best, uint32_t today) {
        enterTown([&](ServerHero& hero) {
            hero.stored(Money_Gold) = 1000;
            hero.tower.best = best;
            hero.tower.today = today;
        });
        openTower();
    }
    static void openTower() {
        hud().closeAllUI();
        openTimePrisionDialog();
        frame(0.1f, 5);
    }

    static std::string label(int tag) { return text(find<CTimePrisionLayer>(), tag); }
    static CMenuTTFLabel* button(int tag) {
        return findControl<CMenuTTFLabel>(find<CTimePrisionLayer>(), tag);
    }
    // From below; the next one is in brackets.
    static std::string floors() {
        std::string floors;
        for (int slot = 33020; slot <= 33025; ++slot) {
            const engine::Node* node = findControl(find<CTimePrisionLayer>(), slot);
            if (!node->isVisible()) continue;
            const std::string number = text(node, TimePrisionFloorUnit::kNumberTag);
            floors += shows(node, TimePrisionFloorUnit::kCurrentTag) ? "(" + number + ")" : number;
            floors += ' ';
        }
        return floors;
    }
};

TEST_F(TowerScreens, TheFloorsAroundTheNextOneAreShown) {
    enterTower(20, 0);
    const struct {
        unsigned today;
        const char* floors;
    } cases[] = {{0, "(1) 2 3 "}, {2, "1 2 (3) 4 5 "}, {9, "7 8 9 (10) 11 12 "}, {20, "17 18 19 (20) "}};
    for (const auto& [today, expected] : cases) {
        receive(NetPacket_Int(361, int(today)));
        EXPECT_EQ(floors(), expected);
    }
    EXPECT_EQ(label(33001) + label(33002), "20层20层");
    button(kAttack)->activate();
    EXPECT_EQ(takeToast(), "已达到顶层了！");
    EXPECT_TRUE(button(kAttack)->isEnabled());
}

TEST_F(TowerScreens, APassedFloorSinksAndMakesHimStronger) {
    enterTower(3, 1);
    EXPECT_EQ(label(33010), "攻击：+2%生命：+5%");
    const engine::Node* next = findControl(find<CTimePrisionLayer>(), 33023);
    const float height = next->getPosition().y;
    receive(NetPacket_Int(362, 2));
    receive(NetPacket_IntInt(364, 4, 30));
    EXPECT_EQ(floors(), "1 2 (3) 4 5 ");
    EXPECT_EQ(label(33002), "2层");
    EXPECT_EQ(label(33010), "攻击：+5%防御：+2%\n生命：+5%");
    EXPECT_GT(next->getPosition().y, height);
    frame(0.1f, 10);
    EXPECT_EQ(next->getPosition().y, height);
}

TEST_F(TowerScreens, TheAttackWaitsForItsBattle) {
    enterTower(0, 0);
    button(kAttack)->activate();
    EXPECT_FALSE(button(kAttack)->isEnabled());
    EXPECT_EQ(sent(kLogAction)->value, 18);
    ASSERT_TRUE(playUntil([] { return bool(app().battleScene); }));
    winBattle();
    EXPECT_EQ(floors(), "1 (2) 3 4 ");
    EXPECT_TRUE(button(kAttack)->isEnabled());
}

TEST_F(TowerScreens, AnAttackThatFailsCanBeTriedAgainAtOnce) {
    enterTower(0, 0);
    const std::pair<const char*, std::function<void()>> failures[] = {
        {"the server refuses",
         [] {
             NetPacket_IntString refusal(9, INT_MIN, "人满了");
             ProcessPacket_Error(nullptr, refusal);
         }},
        {"the line is lost", [] { app().gameClient.Close(); }},
    };
    server.misbehave({.ignore = {kAttackNextFloor.id}});
    for (const auto& [why, fail] : failures) {
        quieten();
        button(kAttack)->activate();
        EXPECT_FALSE(button(kAttack)->isEnabled());
        fail();
        EXPECT_TRUE(button(kAttack)->isEnabled()) << why;
    }
}

TEST_F(TowerScreens, AGiftTellsWhatItMayHold) {
    enterTower(3, 2);
    ASSERT_TRUE(play(R"(tap #33025#106 2
wait CItemSetlistLayer"稀有收获" 2
wait 0.5
shot gift.png)"));
    EXPECT_EQ(findControl<CommonGrid>(find<CItemSetlistLayer>(), 1002)->getUnitCount(), 9);
}

TEST_F(TowerScreens, TenFloorsAreBoughtAtOnce) {
    enterTower(10, 0);
    const auto askForTen = [] { ASSERT_TRUE(play(R"(tap CTimePrisionLayer"一键挑战" 2)")); };
    askForTen();
    EXPECT_EQ(takeToast(), "需要挑战到十一层之后才可开启一键挑战");
    receive(NetPacket_Int(360, 20));
    change([](ServerHero& hero) { hero.tower.best = 20; });

    askForTen();
    ASSERT_TRUE(play(R"(wait TimePrisonTenGuanLayer"当前可挑战到10层" 2
wait 0.5
tap TimePrisonTenGuanLayer#9011
wait 0.3
shot ten_floors.png
tap "开始挑战"
gone TimePrisonTenGuanLayer 2)"));
    quieten();
    EXPECT_EQ(floors(), "8 9 10 (11) 12 13 ");
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 1000 - 100 - 85);
    askForTen();
    EXPECT_EQ(takeToast(), "今日挑战次数已用尽");
}

// What is on its way may change it.
TEST_F(TowerScreens, TenFloorsAreOfferedAtAKnownPrice) {
    enterTower(20, 0);
    auto& tower = *find<CTimePrisionLayer>();
    ASSERT_TRUE(hero().timePrisionSubject->AttackRandomFloor(false));
    (tower.*tower.getMenuSelectorFunc("btnRandom"))(nullptr);
    EXPECT_EQ(takeToast(), "请稍候");
    quieten();
    (tower.*tower.getMenuSelectorFunc("btnRandom"))(nullptr);
    EXPECT_EQ(takeToast(), "今日挑战次数已用尽");
}

TEST_F(TowerScreens, ADayIsBegunAnewOnce) {
    enterTower(8, 5);
    button(kReset)->activate();
    EXPECT_NE(takeBox(MessageLayer::kButton1).find("要花费30元宝重置今天的进度吗?"), std::string::npos);
    quieten();
    EXPECT_EQ(floors(), "(1) 2 3 ");
    EXPECT_EQ(label(33001) + label(33002), "8层0层");
    EXPECT_FALSE(button(kReset)->isEnabled());
    EXPECT_EQ(hero().GetCurrency(Money_Gold), 970);
    openTower();
    EXPECT_FALSE(button(kReset)->isEnabled());
    receive(NetPacket_Int(359, 0));
    EXPECT_TRUE(button(kReset)->isEnabled());
}

TEST_F(TowerScreens, WhoeverHasNoFloorIsNotOnTheList) {
    enterTower(4, 0);
    ASSERT_TRUE(play(R"(tap CTimePrisionLayer"排行榜" 2
wait CTimePrisionTopListLayer"温子舟" 5)"));
    NetPacket_TimePrisionTopList list;
    list.ownRank = 2;
    list.entries[0] = {"Mei", 12};
    list.entries[1] = {"Lin", 0};
    receive(list);
    const auto* dialog = find<CTimePrisionTopListLayer>();
    const auto* rows = findControl<CommonGrid>(dialog, 33103);
    const auto row = [&](int place) {
        std::string texts;
        for (int tag : {100, 101, 102})
            texts += text(rows->getUnitByTag(place), tag) + " ";
        return texts + text(findControl(rows->getUnitByTag(place), 103), 1);
    };
    EXPECT_EQ(row(0), "1 Mei 12 200");
    EXPECT_EQ(row(1), "2 -- -- 150");
    EXPECT_EQ(row(49), "50 -- -- 5");
    EXPECT_EQ(text(dialog, 33101), "2");
}

// ---- The activities that lead there

TEST_F(TowerScreens, TheActivitiesAreListedByLevelAndLeadIn) {
    enterTown([](ServerHero& hero) {
        hero.level = 28;
        hero.stored(Money_Gold) = 50;
    });
    openHelperDialog(1);
    openGameActivity();
    frame(0.1f, 5);
    const auto* rows = findControl<CommonGrid>(find<CGameActivityLayer>(), 20024);
    std::string names;
    for (const engine::Node* row : rows->getUnits())
        names += text(row, 102) + (findControl<CMenuTTFLabel>(row, 6)->isEnabled() ? " " : "- ");
    EXPECT_EQ(names, "练功房 后羿射日 抓捕逃犯 膜拜宗主 宝石猎人 灵兽岛 摸金 截教来袭 血战光阴狱 以武会友- ");

    ASSERT_TRUE(play(R"(tap GameActivityCtl#8"+" 2)"));
    quieten();
    receive(NetPacket_IntInt(330, 8, GameActivity_Finished));
    EXPECT_EQ(text(rows->getUnitByTag(8), 4), "1/3");
    receive(NetPacket_IntInt(330, 0, GameActivity_Cleared));
    frame(0.1f, 1);
    EXPECT_EQ(text(rows->getUnitByTag(8), 4), "0/2") << "a new day";
    ASSERT_TRUE(play(R"(tap GameActivityCtl#1"进入" 2
                        wait CTimePrisionLayer 2)"));
    hud().closeTopmostUI();
    ASSERT_TRUE(play(R"(wait 1
                        tap GameActivityCtl#8"进入" 2
                        gone CGameActivityLayer 5)"))
        << "he sets out to the host of the battle";
}

TEST_F(TowerScreens, AnActivityIsEnteredWhileItsListIsHidden) {
    enterTown([](ServerHero&) {});
    ASSERT_TRUE(hud().getDialog<CGameActivityLayer>());
    receive(NetPacket_IntInt(330, 1, GameActivity_Enter));
    frame(0.1f, 5);
    EXPECT_TRUE(find<CTimePrisionLayer>());
}

}  // namespace
