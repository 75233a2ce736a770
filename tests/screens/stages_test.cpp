// The way to a battle of the story: the map's wheel, the difficulty levels, and what must be right before the
// hero sets out. Then what sweeping and awards show.
#include "Classes/netpkt/requests/stages.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/forge/equipment_forge_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/stages/battle_dlevel_choose_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/UI/Dialog/stages/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/stages/fight_result_layer.h"
#include "Classes/UI/Dialog/stages/gear_for_fight.h"
#include "Classes/UI/Dialog/stages/sweep_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/role_attribute.h"
#include "Classes/common/renewals.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/subject/stages/qx_subject_battle_schedule.h"
#include "Classes/unit/hero/hero_mail.h"
#include "Classes/unit/hero/qx_tipinfo.h"
#include "engine/menu.h"
#include "tests/ui/finger.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;
using engine::Point;

namespace {

class Stages : public TownScreenTest {
protected:
    using Map = CBattleStageChooseLayer;
    using Levels = CBattleDLevelChooseLayer;

    void openMap(const Change& prepare = {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.progress.completed = {1, 2, 3};
            hero.progress.grades = {{11, 5}, {12, 3}};
            if (prepare) prepare(hero);
        });
        openBattleStageChooseDialog();
        frame(0.1f, 10);
        takeRequests();
    }
    static void openLevels(unsigned stage) {
        find<Map>()->openDLevChoose(stage);
        frame(0.1f, 5);
    }
    static BattleDlevChooseCtl* levelCell(int level) {
        return dynamic_cast<BattleDlevChooseCtl*>(findControl<CommonGrid>(&hud(), 44001)->getUnit(level));
    }
    static void tapLevel(int level) {
        levelCell(level)->qmOnNativeTouchEvent({}, engine::touch::kClick, nullptr);
    }
    static void press(int tag) { findControl<engine::MenuItem>(&hud(), tag)->activate(); }
    using TownScreenTest::text;
    static std::string text(int tag) { return TownScreenTest::text(&hud(), tag); }

    static float turnOf(int layer) {
        return findControl(find<Map>(), Map::kFirstLayerTag + layer)->getRotation();
    }
    static void drag(float from, float to) {
        finger::down({from, 360});
        frame();
        finger::move({to, 360});
        frame();
    }
    static void release(float at) {
        finger::up({at, 360});
        frame();
    }
};

TEST_F(Stages, TheLandFollowsAFingerAtAThirdAndRollsOnByAllOfItsWay) {
    openMap();
    constexpr float kWay = 9.5247f;  // degrees from x = 800 to x = 400, 2400 above the hub
    drag(800, 400);
    for (const int layer : {0, 3, 7})
        EXPECT_NEAR(turnOf(layer), 22 - kWay * (1 + 0.13f * float(layer)) / 3, 0.01f) << layer;
    release(400);
    frame(0.1f, 20);
    for (const int layer : {0, 3})
        EXPECT_NEAR(turnOf(layer), 22 - kWay * (1 + 0.13f * float(layer)) * 4 / 3, 0.01f) << layer;

    const auto* stage = findControl(find<Map>(), Map::kFirstUnitTag);
    EXPECT_NEAR(stage->toWorld({100, 0}).y, stage->toWorld({}).y, 0.1f) << "its name is level";

    // A finger stops it where it is, and nothing turns it further than to its end.
    drag(1200, 100);
    release(100);
    frame(0.1f);
    finger::down({640, 60});
    frame();
    const float caught = turnOf(3);
    frame(0.1f, 10);
    EXPECT_EQ(turnOf(3), caught);
    finger::up({640, 60});
    for (int i = 0; i < 3; ++i) {
        drag(1200, 100);
        release(100);
        frame(0.1f, 20);
    }
    for (const int layer : {0, 3, 7})
        EXPECT_FLOAT_EQ(turnOf(layer), -22) << layer;
}

// Else the bag would open after whatever fight comes next.
TEST_F(Stages, WhoLeavesTheMapNoLongerWantsHisMaterial) {
    openMap();
    app().mainScene->m_strPendingUICommand = "Info 1 0";
    ASSERT_TRUE(play("key back"));
    EXPECT_STREQ(app().mainScene->m_strPendingUICommand, "");
}

TEST_F(Stages, TheLevelThatTheHeroIsLedToIsMarkedAndChosen) {
    openMap();
    hud().closeAllUI();
    CMissionTrackLayer::ShowMaterial(theAtt.table<BattleStageDLevelAttribute>().find(12));
    frame(0.1f, 10);
    const auto* stage = findControl(&hud(), Map::kFirstUnitTag + 1);
    EXPECT_EQ(shownOf(stage, {StageUnitCtl::kHighlightTag, StageUnitCtl::kMaterialTag}).size(), 2u);
    openLevels(1);
    for (const int level : {0, 1, 2}) {
        const auto* cell = levelCell(level);
        EXPECT_EQ(cell->getChoose(), level == 1);
        EXPECT_EQ(shows(cell, BattleDlevChooseCtl::kMaterialTag), level == 1);
    }
    hud().closeAllUI();
    openBattleStageChooseDialog();
    EXPECT_FALSE(shows(stage, StageUnitCtl::kHighlightTag));
}

TEST_F(Stages, TheGuideLeadsABeginnerOnlyIntoAnOpenLevel) {
    openMap([](ServerHero& hero) {
        hero.level = 9;
        hero.progress.missions = {{102, 0}};  // that has him try a harder one
        hero.progress.grades = {{11, 3}};
    });
    const struct {
        unsigned ledTo;
        BattleEvaluation stars, harderStars;  // of the first two levels
        const char* words;                    // null: it is silent
        int level;                            // at which it points; -1: at the way in
    } cases[] = {{11, Evaluation_ThreeStars, Evaluation_None, "点这里", -1},
                 {12, Evaluation_ThreeStars, Evaluation_None, "先拿四星", 0},
                 {13, Evaluation_ThreeStars, Evaluation_ThreeStars, "先拿四星", 1},
                 {12, Evaluation_FourStars, Evaluation_OneStar, "点这里", -1},  // he has tried it
                 {12, Evaluation_FourStars, Evaluation_None, "换个难度", 1},
                 {12, Evaluation_FourStars, Evaluation_None, "点这里", -1},
                 {13, Evaluation_FourStars, Evaluation_FourStars, nullptr, -1}};  // from level 11 on
    for (const auto& [ledTo, stars, harderStars, words, level] : cases) {
        SCOPED_TRACE(std::to_string(ledTo) + " " + std::to_string(stars) + " " + std::to_string(harderStars));
        hero().battleSchedule->SetSchedule(11, stars);
        hero().battleSchedule->SetSchedule(12, harderStars);
        hud().closeAllUI();
        CMissionTrackLayer::ShowMaterial(theAtt.table<BattleStageDLevelAttribute>().find(ledTo));
        frame(0.1f, 10);
        openLevels(1);
        ASSERT_TRUE(play(words ? "expect CLeadInfoLayer\"" + std::string(words) + "\" 5"
                               : "wait 1\ngone CLeadInfoLayer"));
        if (!words) continue;
        const auto* target = level < 0 ? findControl(&hud(), 44000) : levelCell(level);
        EXPECT_NEAR(findControl(find<CLeadInfoLayer>(), 201)->toWorld({}).x, target->toWorld({}).x, 1);
    }

    // Nor does it send him into one that he only looks at.
    hero().battleSchedule->SetSchedule(12, Evaluation_None);
    for (const auto stars : {Evaluation_ThreeStars, Evaluation_FourStars}) {
        hero().battleSchedule->SetSchedule(11, stars);
        tapLevel(1);
        EXPECT_EQ(find<CLeadInfoLayer>()->isVisible(), stars == Evaluation_FourStars);
    }
}

TEST_F(Stages, TheArrowToAFightComesBackWhenTheSweepsAreClosed) {
    openMap([](ServerHero& hero) { hero.level = 9; });
    openLevels(1);
    EXPECT_TRUE(play(R"(expect "点这里" 5
                        tap "扫荡"
                        expect CSweepLayer 5
                        gone "点这里"
                        key back
                        expect "点这里" 5)"));
}

TEST_F(Stages, WhatALevelGivesDependsOnHowWellItWasPassed) {
    openMap();
    openLevels(1);
    const struct {
        int level;
        const char *award, *extra, *attempts;
    } cases[] = {{0, "副本掉落", "扫荡", ""},
                 {1, "副本掉落", "宗门援助", "挑战次数:0/5"},
                 {2, "首杀奖励", "宗门援助", "挑战次数:0/3"}};
    hero().battleSchedule->SetSweepSchedule(11, 2);
    for (const auto& c : cases) {
        tapLevel(c.level);
        EXPECT_EQ(text(204), c.award) << c.level;
        EXPECT_EQ(text(45002), c.extra) << c.level;
        EXPECT_EQ(text(45000), c.attempts) << c.level;
        EXPECT_EQ(shows(&hud(), 43003), c.level == 2);
    }
}

TEST_F(Stages, NewsLeaveTheDropsWhereHeLooksThrough) {
    openMap();
    openLevels(1);
    auto* drops = findControl<CommonPageScroll>(&hud(), 45001);
    ASSERT_GT(drops->getPageCount(), 1);
    drops->setChoosedPageIndex(1, true, true);
    ++stateRenewals;
    frame(0.1f, 2);
    EXPECT_EQ(drops->getChoosedPageIndex(), 1);
    openLevels(1);
    EXPECT_EQ(drops->getChoosedPageIndex(), 0);
}

TEST_F(Stages, TheHeroSetsOutWithAllThatHeCanWearAndPay) {
    constexpr unsigned kAxe = 101, kBetterAxe = 102, kTea = 501;
    openMap([](ServerHero& hero) {
        hero.profession = 1;
        hero.stored(SingleValue_Stamina) = 10;
        hero.wallets = {};
        for (const unsigned item : {kTea, kBetterAxe, kAxe})
            hero.wallets.add(item);
    });
    openLevels(1);
    tapLevel(2);
    press(44000);
    EXPECT_EQ(takeToast(), "前一难度4星以上才能进入本关卡");
    change([](ServerHero& hero) { hero.stored(SingleValue_Stamina) = 9; });
    hero().stored(SingleValue_Stamina) = 9;
    tapLevel(1);
    press(44000);
    EXPECT_NE(takeBox(), "");
    EXPECT_FALSE(sent(kEnterStage));

    tapLevel(0);
    press(44000);
    EXPECT_TRUE(find<Levels>()->isHiding());
    const auto enter = sent(kEnterStage);
    ASSERT_TRUE(enter);
    EXPECT_EQ(enter->value, 11);
    EXPECT_EQ(enter->value2, 1);
    EXPECT_EQ(serverHero().wallets.at({WalletClassify::Equipment, 1})->itemId, kBetterAxe);
    tellOfNewGear();
    EXPECT_EQ(takeToast(), "已穿上开山斧");
}

TEST_F(Stages, APrizeIsShownAndWaitsInTheMailWhileTheBagIsFull) {
    constexpr unsigned kAxe = 101, kBox = 31;
    openMap([](ServerHero& hero) {
        hero.wallets = {};
        while (hero.wallets.add(kAxe))
            continue;
    });
    ASSERT_TRUE(hero().battleSchedule->OpenTreasureBox(kBox));
    quieten();
    EXPECT_TRUE(hero().battleSchedule->IsBattleCompleted(kBox));
    EXPECT_EQ(text(6003), "宝箱奖励");
    EXPECT_TRUE(play("wait 1\nshot prize.png"));
    const auto mail = hero().mail->tipinfo->FindTipinfo(hero().mail->tipinfo->FindTipinfo("LossItem"));
    ASSERT_TRUE(mail);
    EXPECT_STREQ(mail->title, "遗失物品-宝箱关卡奖励");
    EXPECT_STREQ(mail->attachments, "i=00000006-0000-0000-0000-000000000712*1");
}

TEST_F(Stages, WhatWasSweptIsShownAndCounted) {
    openMap([](ServerHero& hero) { hero.wallets.add(10014u, 20); });
    openLevels(1);
    press(45002);
    frame(0.1f, 5);
    EXPECT_EQ(text(288007), "副本挑战次数:99");
    EXPECT_EQ(text(288008), "扫荡券:20");
    ASSERT_TRUE(play("tap \"扫荡十次\""));
    quieten();
    EXPECT_NE(text(288005), "");
    EXPECT_EQ(text(288008), "扫荡券:10");
    EXPECT_EQ(hero().battleSchedule->GetCompleteTimes(11), 10u);

    NetPacket_SweepTen gains;
    gains.copper = 3000;
    gains.experience = 2000;
    gains.items = {{501, 4}, {401, 1}, {999'999, 1}};
    receive(gains);
    EXPECT_EQ(text(288007), "可扫荡次数:99");
    EXPECT_EQ(text(288005), "2000");
    EXPECT_EQ(findControl<CommonPageScroll>(&hud(), 288004)->getUnitCounts(), 3);
    EXPECT_EQ(hero().battleSchedule->GetCompleteTimes(11), 20u);
    EXPECT_TRUE(play("shot sweep.png"));
    receive(NetPacket_Sweep());
    EXPECT_EQ(findControl<CommonPageScroll>(&hud(), 288004)->getUnitCounts(), 0);

    ASSERT_TRUE(play("tap \"扫荡十次\""));
    find<CSweepLayer>()->init(1, 1, 12);  // before the answer
    quieten();
    EXPECT_EQ(hero().battleSchedule->GetCompleteTimes(11), 31u);
    EXPECT_EQ(hero().battleSchedule->GetCompleteTimes(12), 0u);
}

TEST_F(Stages, AnAwardSaysWhatWasWonOrHowToGetStronger) {
    logInUndisturbed(1);
    NetPacket_BattleAward award;
    award.kind = award.battle;
    award.money = 120;
    award.experience = 30;
    award.items = {{501, 2}};
    receive(award);
    frame(0.1f, 5);
    const Tags parts = {6601, 6603, 6604, 6605, 6607, 6002};
    EXPECT_EQ(text(6003), "胜利");
    EXPECT_EQ(text(6054), "经验+30");
    EXPECT_EQ(shownOf(&hud(), parts), (Tags{6601, 6604, 6605}));
    find<FightResultLayer>()->SetWinAnimate();
    EXPECT_TRUE(play("wait 0.2\nshot won.png"));
    press(6606);
    frame(0.1f, 5);
    EXPECT_FALSE(find<FightResultLayer>());

    award.kind = award.chest;
    receive(award);
    EXPECT_EQ(text(6003), "宝箱奖励");
    hud().closeAllUI();

    award.money = -1;
    receive(award);
    EXPECT_EQ(text(6003), "失败");
    EXPECT_EQ(text(6002), "强 化");
    EXPECT_EQ(shownOf(&hud(), parts), (Tags{6607, 6002}));
    EXPECT_TRUE(play("wait 0.4\nshot lost.png"));
    press(6002);
    EXPECT_EQ(takeToast(), "此功能将于8级接取[趁手的家伙]任务后开放");
}

TEST_F(Stages, AfterADefeatTheAdviceIsOpenedInPlaceOfTheResult) {
    logInUndisturbed(30);
    NetPacket_BattleAward award;
    award.kind = award.battle;
    award.money = -1;
    hero().role->level = 3;  // chance has no choice yet
    receive(award);
    hero().role->level = 30;
    frame(0.1f, 5);
    ASSERT_EQ(text(6002), "强 化");
    press(6002);
    frame(0.1f, 5);
    EXPECT_FALSE(find<FightResultLayer>());
    EXPECT_TRUE(hud().isStacked(find<CEquipmentForgeLayer>()));
}

TEST_F(Stages, QuickAttacksGoOnUntilTheStaminaIsSpent) {
    constexpr int kMoney = 80300, kAwards = 80302, kButton = 80304, kRound = 80305;
    logInUndisturbed(30);
    NetPacket_BattleAward award;
    award.kind = award.quickAttack;
    award.money = 70;
    award.items = {{501, 2}};
    receive(award);
    receive(award);
    auto* dialog = hud().getDialog<DungeonSweepLayer>();
    EXPECT_STREQ(findControl<IconValueCtl>(dialog, kMoney)->getString(), "140");
    EXPECT_EQ(findControl<CommonPageScroll>(dialog, kAwards)->getUnitCounts(), 2);

    dialog->OnShow(7, "scene/field.xml", "竹林");
    hud().pushCenterUI(dialog);
    findControl<WheelScroll>(dialog, 80307)->SetChoose(4);
    hero().stored(SingleValue_Stamina) = 1;
    press(kButton);
    EXPECT_EQ(text(dialog, kRound), "第1轮进行中");
    frame(0.1f, 25);
    EXPECT_EQ(text(dialog, kRound), "第2轮进行中");
    const auto attack = sent(kSweepDungeon);
    ASSERT_TRUE(attack);
    EXPECT_EQ(attack->value, 7);
    EXPECT_STREQ(attack->text, "field.xml");
    EXPECT_TRUE(play("wait 0.1\nshot quick_attack.png"));
    hero().stored(SingleValue_Stamina) = 0;
    frame(0.1f, 25);
    EXPECT_NE(takeBox(), "");
    EXPECT_EQ(text(dialog, kButton), "开始扫荡");
}

}  // namespace
