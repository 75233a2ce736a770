// The dialog of the original spirit: what a training costs, and a roll that is kept or dropped.
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Dialog/arena/arena_layer.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hero/original_spirit_layer.h"
#include "Classes/UI/Dialog/hero/original_spirit_ways.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/packets_pet.h"
#include "Classes/subject/hero/qx_subject_spirit.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

constexpr int kAccept = 10720, kDrop = 10721, kTrain = 10722;

class Spirits : public TownScreenTest {
protected:
    void open(const Change& prepare = [](ServerHero&) {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = 30;
            hero.stored(Money_Gold) = 1000;
            hero.stored(Money_Copper) = 1'000'000;
            hero.stored(SingleValue_Drug) = 50;
            hero.stored(SingleValue_Proficiency) = 30;
            prepare(hero);
        });
        openOriginalDialog();
        ASSERT_TRUE(play("wait OriginalspiritLayer 2\nwait 0.5"));
        takeRequests();
    }
    static const engine::Node* dialog() { return find<OriginalspiritLayer>(); }
    // Pills, copper and gold.
    static std::string price() {
        std::string all;
        for (const int tag : {990, 991, 992})
            all += text(findControl(dialog(), tag), 1) + " ";
        return all;
    }
    static std::string stat(int tag) {
        const engine::Node* line = findControl(dialog(), tag);
        return text(line, 3) + "/" + text(line, 2);
    }
    static Tags buttons() {
        Tags tags{kAccept, kDrop, kTrain};
        std::erase_if(tags,
                      [](int tag) { return !findControl<engine::MenuItem>(dialog(), tag)->isEnabled(); });
        return tags;
    }
    void roll(int raised, int lowered) {
        NetPacket_OriginalSpiritAttri news;
        news.changes = {{2, raised}, {4, lowered}};
        receive(news);
    }
    static void choose(const char* way) { ASSERT_TRUE(play("tap " + quoted(way) + "\nwait 0.1")); }
};

TEST_F(Spirits, EachWayToTrainHasItsPrice) {
    open([](ServerHero& hero) { hero.spirit.trainings = 3; });
    EXPECT_EQ(price(), "1 20000 0 ");
    choose("十次培养元神");
    EXPECT_EQ(price(), "10 39万 0 ");
    choose("单次元宝培养");
    EXPECT_EQ(price(), "1 0 8 ");
    EXPECT_TRUE(play("gone #992 1")) << "it blinks";
    choose("十次元宝培养");
    EXPECT_EQ(price(), "10 0 158 ");

    ASSERT_TRUE(play("tap #10722\nwait 0.2"));
    EXPECT_NE(takeBox().find("元宝培养VIP"), std::string::npos);
    EXPECT_EQ(takeRequests(), Ids{});
    EXPECT_EQ(buttons(), Tags{kTrain});
}

TEST_F(Spirits, WhatHeKeepsRaisesHisStatsAndTakesPotential) {
    open();
    ASSERT_TRUE(play("tap #10722"));
    quieten();
    EXPECT_EQ(buttons(), (Tags{kAccept, kDrop}));
    EXPECT_EQ(stat(986) + " " + stat(988), "0/-2 0/+6");
    EXPECT_EQ(text(dialog(), 1005), "-4");

    ASSERT_TRUE(play("tap #10720"));
    quieten();
    EXPECT_EQ(buttons(), Tags{kTrain});
    EXPECT_EQ(stat(986) + " " + stat(988), "-2/ 6/");
    EXPECT_EQ(text(findControl(dialog(), 1004), 1), "26");
    EXPECT_EQ(text(dialog(), 1005), "");
    expectSameNumbers();
}

TEST_F(Spirits, WhoStrikesWithMagicTrainsThat) {
    open([](ServerHero& hero) { hero.profession = 3; });
    ASSERT_TRUE(play("tap #10722"));
    quieten();
    EXPECT_EQ(stat(988) + " " + stat(984), "0/ 0/+6");
}

TEST_F(Spirits, TenTrainingsTakeThePotentialThatTheySay) {
    open([](ServerHero& hero) { hero.stored(SingleValue_Proficiency) = 100; });
    choose("十次培养元神");
    ASSERT_TRUE(play("tap #10722"));
    quieten();
    const int announced = atoi(text(dialog(), 1005).c_str());
    EXPECT_LT(announced, 0);
    ASSERT_TRUE(play("tap #10720"));
    quieten();
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Proficiency), unsigned(100 + announced));
}

TEST_F(Spirits, WithTooLittlePotentialNothingIsPaid) {
    open([](ServerHero& hero) { hero.stored(SingleValue_Proficiency) = 3; });
    ASSERT_TRUE(play("tap #10722\nexpect \"潜能不足\" 2"));
    takeBox(1);
    quieten();
    EXPECT_EQ(buttons(), Tags{kTrain});
    EXPECT_EQ(hero().GetSingleValue(SingleValue_Drug), 50u);
    change([](ServerHero& hero) { hero.stored(SingleValue_Proficiency) = 4; });
    ASSERT_TRUE(play("wait 0.5\ntap #10722"));
    quieten();
    ASSERT_TRUE(play("tap #10720"));
    quieten();
    EXPECT_EQ(stat(988), "6/");
    expectSameNumbers();
}

TEST_F(Spirits, VitalEnergyMakesATrainingBringMore) {
    open([](ServerHero& hero) { hero.stored(SingleValue_Vitality) = 15; });
    for (const char* change : {"+8", "+6"}) {
        ASSERT_TRUE(play("tap #10722"));
        quieten();
        EXPECT_TRUE(play("expect OriginalspiritLayer" + quoted(change)));
        EXPECT_EQ(hero().GetSingleValue(SingleValue_Vitality), 5u);
        ASSERT_TRUE(play("tap #10721\nwait 0.2"));
    }
}

// The client forgets it when it shows the dialog.
TEST_F(Spirits, WhoLeftBeforeHeDecidedGetsTheRollThatHeHasPaidFor) {
    open();
    ASSERT_TRUE(play("tap #10722"));
    quieten();
    logOut();
    logInUndisturbed([](ServerHero&) {});
    openOriginalDialog();
    ASSERT_TRUE(play("wait OriginalspiritLayer 2\nwait 0.5"));
    const auto pills = [] { return hero().GetSingleValue(SingleValue_Drug); };
    EXPECT_EQ(pills(), 49u);
    for (const unsigned left : {49u, 48u}) {
        ASSERT_TRUE(play("tap #10722"));
        quieten();
        EXPECT_EQ(pills(), left);
        EXPECT_EQ(stat(988) != "0/", left == 49);
        ASSERT_TRUE(play("tap #10721\nwait 0.2"));
    }
}

TEST_F(Spirits, ARollIsDroppedByAnotherChoiceButNotOnceHeHasTakenIt) {
    open();
    roll(5, -12);
    EXPECT_EQ(stat(988) + " " + stat(984) + " " + stat(986), "0/+5 0/-12 0/");
    EXPECT_EQ(text(dialog(), 1005), "+7");
    choose("十次培养元神");
    EXPECT_EQ(stat(988), "0/");
    receive(NetPacket_Int(328, 1));
    EXPECT_EQ(stat(988), "0/");

    roll(12, -5);
    EXPECT_EQ(buttons(), (Tags{kAccept, kDrop})) << "one that comes late can still be taken";
    hero().cultureGodSubject->SureCulture();
    choose("单次培养元神");
    receive(NetPacket_Int(328, 1));
    EXPECT_EQ(stat(988) + " " + stat(984), "12/ -5/");
}

// He has paid for it. That he has dropped it, the server doesn't know.
TEST_F(Spirits, AfterALostLineARollIsOfferedAgainUnlessHeHasDroppedIt) {
    open();
    for (const bool drops : {false, true}) {
        ASSERT_TRUE(play("tap #10722"));
        quieten();
        if (drops) ASSERT_TRUE(play("tap #10721"));
        app().gameClient.Close();
        ASSERT_TRUE(play("tap \"重连\" 5"));
        ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
        quieten();
        EXPECT_EQ(buttons(), drops ? Tags{kTrain} : (Tags{kAccept, kDrop}));
        EXPECT_EQ(shows(dialog(), 1005), !drops);
        if (!drops) ASSERT_TRUE(play("tap #10720 10"));
        quieten();
    }
}

TEST_F(Spirits, ATrainingThatIsLostWithTheLineCanBeBegunAgain) {
    open();
    server.misbehave({.ignore = {kTrainSpirit.id}});
    findControl<engine::MenuItem>(dialog(), kTrain)->activate();
    EXPECT_EQ(buttons(), (Tags{kAccept, kDrop}));
    app().gameClient.Close();
    ASSERT_TRUE(play("tap \"重连\" 5"));
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    quieten();
    EXPECT_EQ(buttons(), Tags{kTrain});
    EXPECT_TRUE(play("gone \"留下它\""));
}

TEST_F(Spirits, ARefusedTrainingLeavesNothingToDecideAbout) {
    open();
    server.misbehave({.ignore = {kTrainSpirit.id}});
    findControl<engine::MenuItem>(dialog(), kTrain)->activate();
    EXPECT_EQ(buttons(), (Tags{kAccept, kDrop}));
    NetPacket_IntString refusal(9, INT_MIN, "时辰未到");
    ProcessPacket_Error(nullptr, refusal);
    EXPECT_EQ(buttons(), Tags{kTrain});
}

TEST_F(Spirits, TheHudsDotTellsOfPills) {
    open([](ServerHero& hero) { hero.stored(SingleValue_Drug) = 1; });
    constexpr int kHudButton = 4619;
    const auto dot = [] { return shows(findControl(&hud(), kHudButton), NotifyRedPoint::kTag); };
    EXPECT_TRUE(dot());
    ASSERT_TRUE(play("tap #10722"));
    quieten();
    EXPECT_FALSE(dot());
    receive(NetPacket_IntInt(113, SingleValue_Drug, 1));
    EXPECT_TRUE(dot());
}

TEST_F(Spirits, AnotherPlayersIsOnlyToLookAt) {
    open();
    const auto other = stl::shared_ptr<QXHeroUnit>::make();
    find<OriginalspiritLayer>()->SetMaster(other);
    const Tags own = {10711, 10712, 10713, 1001, 1002, kTrain};
    EXPECT_EQ(shownOf(dialog(), own), Tags{});
    find<OriginalspiritLayer>()->SetMaster(app().leadHero);
    EXPECT_EQ(shownOf(dialog(), own), own);
}

// The arena, where he may look at a rival, lies over his own.
TEST_F(Spirits, AnotherPlayersOpensAlthoughTheHerosOwnLiesBelow) {
    open();
    ASSERT_TRUE(play(R"(tap "找丹药"
                        tap "去竞技场" 2
                        wait AthleticsLayer 2)"));
    viewPlayer("柳如烟");
    ASSERT_TRUE(play(R"(wait CTargetEquipLayer 5
                        wait 0.5
                        tap CTargetEquipLayer"元神" 2
                        wait OriginalspiritLayer 2
                        wait 0.5)"));
    EXPECT_EQ(shownOf(dialog(), {10711, kTrain}), Tags{});
    ASSERT_TRUE(play("gone \"试试看\"\nshot rival.png"));
    EXPECT_NE(stat(988), "0/") << "the hero's own";
    ASSERT_TRUE(play("key back\nwait CTargetEquipLayer 2\ngone OriginalspiritLayer 2"));
}

TEST_F(Spirits, TheWaysLeadToTheArenaAndToAStage) {
    open();
    ASSERT_TRUE(play(R"(tap "找丹药"
                        wait COriginalspiritGetResourceLayer"去竞技场" 2
                        wait 0.5
                        tap "去竞技场"
                        wait AthleticsLayer 2
                        wait 0.5
                        key back
                        gone AthleticsLayer 2
                        wait 0.5
                        tap "找潜能"
                        wait COriginalspiritGetResourceLayer"去闯关" 2
                        wait 0.5
                        tap "去闯关"
                        gone OriginalspiritLayer 2)"));
}

// In English on a small screen, where the texts need the most room, and in Chinese on a large one.
using SpiritLooks = Looks<Spirits>;

TEST_P(SpiritLooks, EveryTextCanBeRead) {
    open([](ServerHero& hero) {
        hero.stored(Money_Gold) = hero.stored(Money_Copper) = 2'000'000'000;
        hero.stored(SingleValue_Drug) = hero.stored(SingleValue_Proficiency) = 1'234'567;
        hero.spirit.trained = {123456, 0, 99999, 8888, -7777, 12345};
        hero.spirit.trainings = 50;
    });
    roll(12345, -6789);
    choose("十次元宝培养");
    roll(12345, -6789);
    EXPECT_TRUE(play(shot("spirit_full") + "tap " + quoted("规则") + shot("spirit_rules") +
                     "key back\nwait 0.5\ntap " + quoted("找丹药") + shot("spirit_ways")));
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, SpiritLooks, testing::Bool());

}  // namespace
