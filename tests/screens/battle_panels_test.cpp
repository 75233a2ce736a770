// What the battle's HUD shows beside bars and keys, and the dialogs around the fight.
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/battle/battle_result_layer.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/hud/ActivityAwardResultLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/LoadingLayer.h"
#include "Classes/UI/Dialog/shops/ChargeMainLayer.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/contest_tables.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/chest_rules.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "tests/screens/quiet_battle.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Node;

namespace {

enum Tag { kBossPanel = 1042, kCountdown = 1063, kTimeShort = 1066, kHurry = 1067 };

struct AskingController : BattleManager {
    int GetReviveGold() const override { return price; }
    bool BattleResultAward(int chest, int paid) override {
        asked += std::to_string(chest) + " for " + std::to_string(paid) + ";";
        return true;
    }

    int price = 0;
    std::string asked;
};

class BattlePanels : public TownScreenTest {
protected:
    void fight(const Change& prepare = {}) {
        logIn([&](ServerHero& hero) {
            hero.level = 20;
            if (prepare) prepare(hero);
        });
        controller = stl::shared_ptr<AskingController>::make();
        controller->autoFight = false;
        hero().battleManager = controller;
        scene = engine::make<QuietBattle>();
        engine::director().pushScene(scene);
        ASSERT_TRUE(runUntil([this] { return running<QuietBattle>() && !find<LoadingLayer>(); }));
        scene->begin();
        layer = scene->hud =
            UIXMLMgr::createLayerWithXmlByPath<CBattleMainLayer>(CBattleMainLayer::kLayout, scene);
        ASSERT_TRUE(layer);
        frame();
    }
    void TearDown() override {
        if (scene) hero().battleManager.reset();
        TownScreenTest::TearDown();
    }
    stl::shared_ptr<AskingController> controller;
    QuietBattle* scene = nullptr;
    CBattleMainLayer* layer = nullptr;
};

// ---- The fight

TEST_F(BattlePanels, ABossLosesOneBarAfterTheOther) {
    fight();
    const auto bars = [this] {
        std::string text;
        for (int tag = 1030; tag <= 1034; ++tag)
            text += std::to_string(int(findControl<CProgressTimer>(layer, tag)->getPercentage())) + " ";
        return text;
    };
    layer->onHpBarChanged(10);  // of nobody
    EXPECT_FALSE(shows(layer, kBossPanel));
    layer->initBossShow(7, "", 450, 100);
    EXPECT_EQ(bars(), "100 100 100 100 50 ");
    layer->onHpBarChanged(240);
    EXPECT_TRUE(shows(layer, kBossPanel));
    EXPECT_FLOAT_EQ(findControl<CProgressTimer>(layer, 1041)->getPercentage(), 60);
    frame(0.1f, 4);
    layer->onHpBarChanged(240);  // again and again, as he changes otherwise
    frame(0.1f, 2);
    EXPECT_TRUE(bars().starts_with("100 100 100 ") && bars().ends_with(" 0 ")) << bars();
    frame(0.1f, 11);
    EXPECT_TRUE(bars().starts_with("100 100 ") && bars().ends_with(" 0 0 ")) << bars();
    frame(0.1f, 11);
    EXPECT_EQ(bars(), "100 100 40 0 0 ");

    layer->onHpBarChanged(0);  // 0.4 s, 1 s, and 1 s for the last one
    frame(0.1f, 22);
    EXPECT_TRUE(shows(layer, kBossPanel));
    frame(0.1f, 5);
    EXPECT_FALSE(shows(layer, kBossPanel));

    layer->OnBossEnd(15000);
    EXPECT_EQ(text(findControl(layer->find(1130), 1101), 1), "15秒");

    layer->initBossShow(8, "", 3, 0);  // less life than bars
    EXPECT_EQ(bars(), "100 100 100 0 0 ");
}

TEST_F(BattlePanels, AFightCanBeCountedOut) {
    fight();
    enum { kPanel = 1300, kThree, kTwo, kOne, kBegin };
    for (int time = 0; time < 2; ++time) {
        layer->clock->ShowBattleBeginTimer();
        for (const int step : {kThree, kTwo, kOne, kBegin}) {
            frame(0.1f, step == kThree ? 3 : 9);
            EXPECT_TRUE(shows(layer, kPanel));
            EXPECT_EQ(shownOf(layer->find(kPanel), {kThree, kTwo, kOne, kBegin}), Tags({step}));
        }
        frame(0.1f, 12);
        EXPECT_FALSE(shows(layer, kPanel));
    }
}

TEST_F(BattlePanels, OnlyAFightFromItsBeginningHurriesThePlayer) {
    fight();
    layer->setBattleCounter(QuietBattle::kSeconds);
    EXPECT_TRUE(shows(layer, kCountdown));
    frame(1, 9);
    EXPECT_FALSE(shows(layer, kHurry));
    frame(1, 2);
    EXPECT_TRUE(shows(layer, kHurry));
    frame(1, 18);
    EXPECT_FALSE(shows(layer, kHurry) || shows(layer, kTimeShort));
    frame(1, 5);
    EXPECT_TRUE(shows(layer, kTimeShort));

    layer->reset();
    layer->setBattleCounter(QuietBattle::kSeconds - 1);
    frame(1, 35);
    EXPECT_FALSE(shows(layer, kHurry) || shows(layer, kTimeShort));
    layer->setBattleCounter(QuietBattle::kSeconds);
    layer->setResultLayer({});
    EXPECT_FALSE(shows(layer, kCountdown));
    frame(1, 35);
    EXPECT_FALSE(shows(layer, kHurry) || shows(layer, kTimeShort)) << "it is over";
}

TEST_F(BattlePanels, TheDeadAreOfferedWhatTheirBattleAllows) {
    fight();
    enum { kSeconds = 1101, kMeaning = 1103, kPrice = 1105, kBuy = 1108, kRise = 1109 };
    const struct {
        unsigned ms;
        bool inTower, autoFight;
        int price;
        Tags shown;
        const char* priceText;
    } cases[] = {
        {15000, false, false, 20, {kSeconds, kMeaning, kPrice, kBuy}, "20"},
        {15000, false, false, -500, {kSeconds, kMeaning, kPrice, kBuy}, "500"},
        {15000, false, false, 0, {kSeconds, kMeaning, kBuy}, ""},
        {3000, true, false, 20, {kSeconds, kMeaning}, ""},
        {0, false, false, 20, {kRise}, ""},
        {0, false, true, 20, {}, ""},
    };
    const Node* panel = layer->find(1100);
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.ms << ' ' << c.inTower << ' ' << c.autoFight << ' ' << c.price);
        controller->price = c.price;
        controller->autoFight = c.autoFight;
        layer->waits->showReviveInfo(true, c.ms, {}, c.inTower);
        EXPECT_TRUE(panel->isVisible());
        EXPECT_EQ(shownOf(panel, {kSeconds, kMeaning, kPrice, kBuy, kRise}), c.shown);
        if (*c.priceText) EXPECT_EQ(text(findControl(panel, kPrice), 1), c.priceText);
    }
    // Only while the panel is there do buttons get gestures.
    EXPECT_TRUE(engine::input().getDispatcher());
    layer->OnRevie();
    EXPECT_FALSE(engine::input().getDispatcher() || panel->isVisible());
}

// They are the town's as long as the fight loads.
TEST_F(BattlePanels, AHudThatIsBuiltLeavesTheGesturesAlone) {
    logIn([](ServerHero&) {});
    const auto* gestures = engine::input().getDispatcher();
    ASSERT_TRUE(gestures);
    fight();
    EXPECT_EQ(engine::input().getDispatcher(), gestures);
}

// Else it would lie over the fight, and no finger could close it.
TEST_F(BattlePanels, WhoRisesWhileHeRechargesIsBackInTheFight) {
    fight();
    layer->OnHeroDead(15000);
    ChargeMainLayer::openOver(*layer->getParent());
    ASSERT_TRUE(find<ChargeMainLayer>());
    layer->OnRevie();
    EXPECT_FALSE(find<ChargeMainLayer>());
}

TEST_F(BattlePanels, OnlyTheTowerSendsTheDeadAway) {
    fight();
    layer->OnHeroDead(1000);
    frame(1, 3);
    quieten();
    EXPECT_EQ(server.count(kLeaveBattle.id), 0);
    EXPECT_TRUE(layer->waits->isHeroDown());
    EXPECT_EQ(shownOf(layer->find(1100), {1101, 1103}), Tags()) << "no time is left to tell of";
    layer->OnRevie();
    layer->OnHeroTimePrisonDead(1000);
    ASSERT_TRUE(playUntil([this] { return server.count(kLeaveBattle.id) > 0; }));
    EXPECT_EQ(server.count(kLeaveBattle.id), 1);
}

TEST_F(BattlePanels, TheFirstFourBuffsAreShownAndThoseOfThePetKeepTheirPlaces) {
    fight();
    BuffAttribute plain, ofPet;
    ofPet.ofPet = true;
    const auto* grid = layer->find<CommonGrid>(1045);
    const auto cells = [&](const std::string& buffs) {
        controller->buffs.clear();
        for (char buff : buffs)
            controller->buffs.push_back({.key = 1, .record = buff == 'p' ? &ofPet : &plain});
        layer->buffs->flushBattleBuffGrid();
        std::string seen;
        for (const auto& cell : grid->getUnits())
            seen += cell->isVisible() ? 'b' : '-';
        return seen;
    };
    EXPECT_EQ(cells("bbbbb"), "bbbb");
    EXPECT_EQ(cells("bbb"), "bbb");
    EXPECT_EQ(cells(""), "");
    EXPECT_EQ(cells("pbb"), "-bb");

    layer->buffs->callbackPetDisappeared();
    EXPECT_EQ(layer->find<CommonGrid>(1044)->getUnitCount(), 0);
    layer->buffs->setPetDisapper();
    for (int i = 0; i < 2; ++i)  // the timer and the server may both tell of it
        layer->buffs->callbackPetDisappeared();
    EXPECT_EQ(layer->find<CommonGrid>(1044)->getUnitCount(), 1);
}

TEST_F(BattlePanels, WhatIsGainedInTheFightIsTold) {
    fight();
    screens<GoodsScreens>().awardInBattle({{103, 2}});
    const auto* notice = findControl<IconValueCtl>(layer, 100);
    ASSERT_TRUE(notice);
    EXPECT_TRUE(playUntil([&] { return notice->isVisible(); }));

    layer->awardItem("获得下列物品：", {{103, 2}, {501, 1}});
    const auto* list = find<ActivityAwardResultLayer>();
    ASSERT_TRUE(list);
    EXPECT_TRUE(list->isVisible());
    EXPECT_EQ(findControl<CommonGrid>(list, 2002)->getUnitCount(), 2);
    EXPECT_TRUE(play("wait 1\nshot award_in_battle.png"));
}

// ---- After it

TEST_F(BattlePanels, AWonStageTellsItsResultAndThenOpensTheChests) {
    fight();
    NetPacket_BattleCompleteResult won;
    won.seconds = 3725;
    won.stars = 3;
    controller->event(BattleEvent::bestCombo, 42);
    layer->setResultLayer(won);
    layer->ending->setTreasureBoxLayer();
    layer->ending->showResultLayer({});
    const auto* result = find<CBattleResultLayer>();
    ASSERT_TRUE(playUntil([&] { return shows(result, 30000); }));
    EXPECT_EQ(text(result, 11004), "01 : 02 : 05");
    EXPECT_EQ(text(result, 11005), "42");
    EXPECT_EQ(shownOf(result, {20001, 20002, 20003, 20004, 20005}), Tags({20001, 20002, 20003}));
    const auto* chests = find<CTreasureBoxLayer>();
    EXPECT_FALSE(chests->isVisible());

    // It shrinks into its middle, and the screen stays dark.
    const engine::Node* board = findControl(result, 99);
    const auto middle = [&] { return board->toWorld({300, 176}); };
    const engine::Point rest = middle();
    ASSERT_TRUE(playUntil([&] {
        EXPECT_NEAR(middle().x, rest.x, 1);
        EXPECT_EQ(result->getOpacity(), 255);
        return chests->isVisible();
    }));
    EXPECT_EQ(board->getScaleX(), 0);
    EXPECT_FALSE(result->isVisible());
}

TEST_F(BattlePanels, TheChestsLeadUpTheTowerAsLongAsItGoesOn) {
    fight();
    constexpr int kNextFloor = 11001;
    scene->unitsManager->kind = BattleKind::timePrison;
    layer->ending->setTreasureBoxLayer();
    auto& floor = hero().QuerySubject<QXTimePrisionSubject>()->todayFloor;
    const auto top = uint32_t(contestTables().prisonFloors.size()) - 1;
    for (const uint32_t passed : {top, top - 1}) {
        floor = passed;
        layer->ending->showTreasureBoxLayer();
        frame(0.1f, 25);
        EXPECT_EQ(shows(find<CTreasureBoxLayer>(), kNextFloor), passed < top);
    }
}

TEST_F(BattlePanels, TheWorldsBossLeavesNoChests) {
    fight();
    scene->unitsManager->kind = BattleKind::worldBoss;
    layer->setResultLayer({});
    layer->ending->setTreasureBoxLayer();
    layer->ending->showResultLayer({});
    const auto* result = find<CBattleResultLayer>();
    ASSERT_TRUE(playUntil([&] { return !result->isVisible(); }));
    frame(0.1f, 5);
    EXPECT_FALSE(find<CTreasureBoxLayer>()->isVisible());
}

TEST_F(BattlePanels, ChestsAskOnceTheyAreTappedAndShowWhatTheServerPutIn) {
    fight();
    BattleStageDLevelAttribute level;
    level.type = 2;
    level.canAddTimes = true;
    level.costGold = 50;
    scene->unitsManager->InitBattle(nullptr, &level, nullptr, 1);
    auto* gains =
        UIXMLMgr::createLayerWithXmlByPath<CMainGameFuncLayer>("ui/config/ui_config_main_func.xml", scene);
    scene->setLayer(SceneLayer_Function, gains);
    layer->ending->setTreasureBoxLayer();
    layer->ending->showTreasureBoxLayer();
    auto* chests = find<CTreasureBoxLayer>();
    engine::input().setDispatcher(QuarrymoorTouchDispatcher::create());
    ASSERT_TRUE(play("wait 1.3\ntap #12005"));
    EXPECT_EQ(controller->asked, "") << "it has dropped under the finger of who taps on after his victory";
    ASSERT_TRUE(play("tap #12002\ntap #12008"));
    EXPECT_EQ(controller->asked, "1 for 0;3 for 50;");
    chests->setCost(0, 0);
    ASSERT_TRUE(play("drag #12005 #12005 0.1\ndrag #12005 #12005 0.1"));  // a double click
    EXPECT_EQ(controller->asked, "1 for 0;3 for 50;0 for 1;");           // it stays a paid one

    const auto isOpen = [&](int tag) { return findControl<BattleChestCtl>(chests, tag)->GetBoxState(); };
    NetPacket_ResultAward award;
    award.item = {103, 2};
    award.chest = 1;
    layer->ending->showResultAward(award);
    EXPECT_TRUE(isOpen(12002));
    EXPECT_TRUE(app().effectHistory.contains(app().GetAudioRealPath("sound/treasure.wav")));
    EXPECT_TRUE(play("expect \"获得\" 5\ngone \"获得\" 5")) << "as a gain, too";
    layer->ending->showResultAward(award);
    EXPECT_TRUE(play("wait 0.5\ngone \"获得\"")) << "the server has only repeated it";
    award.paid = 1;
    for (int chest : {-1, 4, 1 << 30}) {
        award.chest = chest;
        layer->ending->showResultAward(award);
    }
    award.chest = 0;
    award.item.itemId = 999999;  // unknown
    layer->ending->showResultAward(award);
    EXPECT_FALSE(isOpen(12005));
    award.item.itemId = 103;
    scene->unitsManager->paidChests.count = 1;
    layer->ending->showResultAward(award);
    EXPECT_TRUE(isOpen(12005));

    // Once he may open no more, the others name no price.
    const auto priceOfOthers = [&] { return findControl<BattleChestCtl>(chests, 12008)->getGoldCost(); };
    const int more = paidChestsOf(level, leadHero()->get_VipLevel(), 0).more;
    for (const int opened : {more, more + 1}) {
        scene->unitsManager->paidChests.count = unsigned(opened);
        award.chest = 1;
        layer->ending->showResultAward(award);
        EXPECT_EQ(priceOfOthers() > 0, opened <= more) << opened;
    }

    const engine::Point above = findControl(chests, 11002)->toWorld({80, 60});
    const std::string slip = "tap " + std::to_string(above.x) + "," + std::to_string(above.y) + "\nwait 0.3";
    ASSERT_TRUE(play(slip));
    quieten();
    EXPECT_EQ(server.count(kLeaveBattle.id), 0) << "that would lose his free one";
    scene->unitsManager->freeChests.count = 1;
    layer->ending->showResultAward(award);
    ASSERT_TRUE(play(slip));
    EXPECT_TRUE(playUntil([this] { return server.count(kLeaveBattle.id) > 0; }));
}

}  // namespace
