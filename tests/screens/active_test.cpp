// Activeness: its chests, and where each task leads.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Dialog/activities/active_layer.h"
#include "Classes/UI/Dialog/activities/active_ways.h"
#include "Classes/UI/Dialog/activities/item_set_list_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/contests.h"
#include "engine/menu.h"
#include "tests/screens/dialog_table_keeper.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class Activeness : public TownScreenTest {
protected:
    void open(int points, int level = 25) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = level;
            hero.progress.today.activeness[Active_Tea] = points;
            hero.progress.completed = {1, 2};
        });
        reopen();
    }
    void reopen() {
        openActiveDialog();
        frame(0.1f, 4);
        ASSERT_TRUE(dialog());
        takeRequests();
    }
    static CActiveLayer* dialog() { return find<CActiveLayer>(); }
    static const engine::Node* chest(int number) { return findControl(dialog(), 1000 + number); }
    static Tags claimable() {
        Tags numbers = {0, 1, 2, 3};
        std::erase_if(numbers, [](int number) { return !shows(chest(number), 4); });
        return numbers;
    }
};

TEST_F(Activeness, PointsOpenEachChestOnce) {
    open(85);
    EXPECT_EQ(claimable(), (Tags{0, 1, 2}));
    EXPECT_EQ(text(findControl(dialog(), 200), 2), "85活跃度");
    const auto* tasks = findControl<CommonGrid>(dialog(), 2004);
    const engine::Node* tea = tasks->getUnitByTag(Active_Tea);
    EXPECT_EQ(tasks->getUnits().back(), tea) << "what is done comes last";
    EXPECT_EQ(text(tea, 4) + text(tasks->getUnit(0), 4), "(1/1)(0/1)");
    EXPECT_EQ(text(tasks->getUnitByTag(Active_Tower), 6), "28级开启");

    ASSERT_TRUE(play("shot active.png\ntap CActiveLayer\"50活跃度\"\nexpect CItemSetlistLayer 1"));
    quieten();
    EXPECT_EQ(claimable(), (Tags{0, 2}));
    EXPECT_EQ(serverHero().progress.today.activeChests, 2);
    hud().closeTopmostUI();
    frame(0.1f, 5);
    takeRequests();
    ASSERT_TRUE(play("shot active_taken.png\ntap CActiveLayer\"50活跃度\"\ntap CActiveLayer\"120活跃度\""));
    EXPECT_EQ(takeRequests(), Ids{kOpenActiveChest.id})
        << "the taken chest asks for nothing, the server refuses the last one";
    EXPECT_EQ(serverHero().progress.today.activeChests, 2);
}

TEST_F(Activeness, BeyondTheLastChestTheBarIsFull) {
    open(500, 10);
    EXPECT_EQ(text(findControl(dialog(), 200), 2), "120活跃度");
    ASSERT_TRUE(play("tap CActiveLayer\"20活跃度\"\nwait 0.3"));
    EXPECT_EQ(takeRequests(), Ids{}) << "at this level there is nothing in it yet";
    EXPECT_FALSE(find<CItemSetlistLayer>());
    NetPacket_Active midnight;
    midnight.operation = midnight.clear;
    receive(midnight);
    EXPECT_EQ(text(findControl(dialog(), 200), 2), "0活跃度");
}

TEST_F(Activeness, NewsLeaveTheListWhereHeReadsIt) {
    open(0);
    auto* list = findControl<CommonScrollLayer>(dialog(), 2002);
    const float top = list->getContentOffset().y;
    list->setContentOffset({0, top + 100});
    NetPacket_EnableSubject news;
    news.name = "Active";
    news.xml = "<s><active curnum='20' ntype='0'/></s>";
    receive(news);
    frame(0.1f, 1);
    EXPECT_EQ(text(findControl(dialog(), 200), 2), "20活跃度");
    EXPECT_EQ(list->getContentOffset().y, top + 100);
}

// ---- The ways. Every dialog is there, as an empty layer.

class WaysToTasks : public Activeness {
protected:
    static CommonLayer* buildPlain(const char*, engine::Node* parent) {
        CommonLayer* layer = CommonLayer::create();
        parent->addChild(layer);
        return layer;
    }
    void SetUp() override {
        Activeness::SetUp();
        for (DialogKind& kind : dialogTable()) {
            const std::string_view name = kind.className;
            if (name != "CActiveLayer" && name != "CGameActivityLayer" &&
                name != "CGameEveryDayActivityLayer")
                kind.factory = {&typeid(CommonLayer), &buildPlain};
        }
    }
    // What is said, else the new dialog on top; "goes" when activeness has been closed for no dialog.
    std::string wayTo(unsigned kind) {
        if (!dialog()) reopen();
        leadToTask(kind, *dialog());
        quieten();
        frame(0.1f, 3);
        const std::string said = takeToast();
        std::string outcome = said;
        for (const DialogKind& one : dialogTable()) {
            const CommonLayer* opened = hud().findDialog(one.className);
            if (outcome.empty() && one.className != "CActiveLayer" && hud().isStacked(opened))
                outcome = one.className;
        }
        if (outcome == said && !hud().isStacked(dialog())) outcome += "goes";
        if (outcome.empty()) outcome = "stays";
        hero().unitMove.Stop();  // whoever he meets would close the next dialog
        hud().closeAllUI();
        frame(0.1f, 3);
        return outcome;
    }

private:
    DialogTableKeeper keeper_;
};

TEST_F(WaysToTasks, LeadToDialogsAndToThoseWhoHostABattle) {
    open(0, 40);
    const std::pair<unsigned, const char*> cases[] = {
        {Active_Stages, "goes"},
        {Active_TrainingRoom, "先去云州城，再找岳横goes"},
        {Active_Tower, "CTimePrisionLayer"},
        {Active_Tea, "不到开放时间"},
        {Active_SignIn, "CTotalLoginAwardLayer"},
        {Active_Arena, "AthleticsLayer"},
        {Active_SpiritForGold, "OriginalspiritLayer"},
        {Active_GatherElixir, "CPetLayer"},
        {Active_ComposeGem, "CEquipmentForgeLayer"},
        {Active_Visit, "CFamousLayer"},
        {Active_Worship, "请先加入宗门！"},
        {Active_ExchangeCoin, "ExchangeCoinLayer"},
        {Active_ThiefHunt, "CGameEveryDayActivityLayer"},
        {Active_ReplayStage, "stays"},
        {Active_Duel, "CPKActivityLayer"},
        {Active_Count, "stays"},
    };
    for (const auto& [kind, expected] : cases)
        EXPECT_EQ(wayTo(kind), expected) << kind;

    takeRequests();
    EXPECT_EQ(wayTo(Active_WorldBoss), "goes");
    EXPECT_TRUE(std::ranges::count(takeRequests(), kEnterBossFight.id)) << "the server lets him in";

    receive(NetPacket_IntInt(324, 1, 1));
    receive(NetPacket_IntInt(112, 11, 3));
    EXPECT_EQ(wayTo(Active_Tea), "CFixTimeActivityLayer");
    EXPECT_EQ(wayTo(Active_ReplayStage), "goes");
}

TEST_F(WaysToTasks, LeadTheYoungToTheStagesOfAnEarlierTown) {
    open(0, 13);
    leadToTask(Active_Stages, *dialog());
    EXPECT_TRUE(hero().unitMove.IsMoving());
}

TEST_F(WaysToTasks, AreClosedToTheYoung) {
    open(0, 13);
    for (const unsigned kind : {Active_GemHunter, Active_Tower, Active_Arena, Active_ThiefHunt, Active_Duel})
        EXPECT_EQ(wayTo(kind), "该功能尚未开放") << kind;
    EXPECT_EQ(wayTo(Active_Tombs), "摸金25级开启");
    for (const unsigned kind : {Active_WorldBoss, Active_Invasion})
        EXPECT_EQ(wayTo(kind), "级别不够") << "the activity itself refuses him";
    EXPECT_EQ(wayTo(Active_Worship), "请先加入宗门！");
}

using SmallEnglishActiveness = SmallEnglish<Activeness>;

TEST_F(SmallEnglishActiveness, CanBeRead) {
    open(55);
    ASSERT_TRUE(play("wait 0.3\nshot active_en.png"));
    for (const char* text : {"活跃度", "前往"})
        EXPECT_TRUE(play("expect " + quoted(text))) << text;
}

}  // namespace
