// The dialogs of the day's activities: battles to choose from, the tea house, the worship and the guide.
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Dialog/activities/battle_activity_fixtime_layer.h"
#include "Classes/UI/Dialog/activities/battle_activity_layer.h"
#include "Classes/UI/Dialog/activities/can_do_layer.h"
#include "Classes/UI/Dialog/activities/fix_time_activity_layer.h"
#include "Classes/UI/Dialog/activities/helper_layer.h"
#include "Classes/UI/Dialog/activities/worship_layer.h"
#include "Classes/UI/Dialog/battle/fight_fail_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/role_attribute.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/handlers/handlers.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/packets_generic.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_worship.h"
#include "Classes/subject/home/qx_subject_timepool.h"
#include "engine/menu.h"
#include "foundation/translate.h"
#include "tests/ui/looks_test.h"
#include "tests/ui/town_screen_test.h"

using namespace Tarnhold;

namespace {

class DayActivities : public TownScreenTest {
protected:
    void enterTown(int level, const Change& prepare = {}) {
        logInUndisturbed([&](ServerHero& hero) {
            hero.level = level;
            hero.stored(Money_Copper) = 1'000'000;
            hero.stored(Money_Gold) = 1000;
            if (prepare) prepare(hero);
        });
        takeRequests();
    }
    static void press(const engine::Node* control, int tag) {
        findControl<engine::MenuItem>(control, tag)->activate();
    }
    static bool isEnabled(const engine::Node* control, int tag) {
        return findControl<engine::MenuItem>(control, tag)->isEnabled();
    }
    static void settleFrames() { frame(0.1f, 5); }
};

// ---- Battles to choose from

class BattleActivities : public DayActivities {
protected:
    enum Activity : unsigned { kTrainingRoom = 8, kGemHunt = 9 };
    enum Panel { kFirst = 1000, kSecond, kThird };

    void open(unsigned activity) {
        openBattleActivityDialog(theAtt.table<CounterpartData>().find(activity)->battle, activity);
        settleFrames();
        ASSERT_TRUE(dialog());
    }
    static const engine::Node* dialog() { return find<CBattleActivityLayer>(); }
    static const engine::Node* panel(int tag) { return findControl(dialog(), tag); }
    static Tags chosen() {
        Tags panels = {kFirst, kSecond, kThird};
        std::erase_if(panels, [](int tag) { return !shows(panel(tag), 6); });
        return panels;
    }
    // What the player hears when he wants to fight there.
    std::string enter(int tag) {
        press(panel(tag), 5);
        press(dialog(), 1008);
        return takeToast() + takeBox();
    }
};

TEST_F(BattleActivities, TheTrainingRoomOpensOnTheGradeOfTheDay) {
    enterTown(25);
    open(kTrainingRoom);
    EXPECT_EQ(chosen(), Tags{kSecond});
    EXPECT_EQ(text(panel(kThird), 1), "需要等级32级");
    EXPECT_EQ(text(dialog(), 1009), "活动次数:0/2");
    EXPECT_EQ(enter(kFirst), "等级高于活动等级，该活动档次不能参加.");
    EXPECT_EQ(enter(kThird), "等级不够不能进入");
    ASSERT_TRUE(play("shot training_room.png"));

    takeRequests();
    EXPECT_EQ(enter(kSecond), "");
    EXPECT_FALSE(isEnabled(dialog(), 1008)) << "it waits for the server";
    const auto asked = sent(kEnterBattleActivity);
    ASSERT_TRUE(asked);
    EXPECT_EQ(std::tuple(asked->battle, asked->activity, asked->doubled), std::tuple(2u, 8u, 0));
    ASSERT_TRUE(playUntil([] { return app().battleScene.get(); }));
    const auto today = serverHero().progress.today;
    EXPECT_EQ(today.battles.at(2), 1);
    EXPECT_EQ(hero().activitySubject->GetGameActivity(kTrainingRoom)->entriesToday, 1u);
    EXPECT_EQ(serverHero().GetCurrency(Money_Copper), 1'000'000 - 5000);

    openAgainBattle();
    quieten();
    EXPECT_EQ(server.count(kEnterBattleActivity.id), 2);
    EXPECT_EQ(serverHero().progress.today.battles.at(2), 2);
}

TEST_F(BattleActivities, EntriesAreUsedUpAndBought) {
    enterTown(33, [](ServerHero& hero) {
        hero.progress.today.entries[kGemHunt] = 2;
        hero.progress.today.battles[21] = 4;
    });
    open(kGemHunt);
    EXPECT_EQ(enter(kFirst), "活动次数已经用完,请明天再来");
    hero().activitySubject->AddActivityNum(kGemHunt);
    quieten();
    EXPECT_EQ(serverHero().GetCurrency(Money_Gold), 1000 - QXGameActivity::kGoldForEntry);
    EXPECT_EQ(text(dialog(), 1009), "活动次数:2/3");
    EXPECT_NE(enter(kSecond).find("该副本需要VIP"), std::string::npos);
    receive(NetPacket_IntInt(330, 0, GameActivity_Cleared));
    settleFrames();
    EXPECT_EQ(text(dialog(), 1009), "活动次数:0/2");
    EXPECT_EQ(enter(kFirst), "");
    EXPECT_TRUE(playUntil([] { return app().battleScene.get(); })) << "he has paid for it";
}

TEST_F(BattleActivities, ALateAnswerClosesNothingButTheListThatAsked) {
    enterTown(25);
    const NetPacket_IntInt answer(330, kTrainingRoom, GameActivity_Enter);
    ASSERT_TRUE(hud().getDialog("CGameActivityLayer"));  // hidden, as he has never opened it
    open(kTrainingRoom);
    receive(answer);
    settleFrames();
    EXPECT_TRUE(hud().isStacked(dialog()));

    openHelperDialog(1);
    openGameActivity();
    receive(answer);
    EXPECT_EQ(hud().getTopmostUI(), nullptr) << "the guide would hide his way";

    openGameActivity();
    openRedeemCodeDialog();
    receive(answer);
    EXPECT_FALSE(hud().showsDialog("CGameActivityLayer"));
    EXPECT_TRUE(hud().showsDialog("RedeemCodeLayer"));
}

TEST_F(BattleActivities, AThiefIsHuntedAtItsHour) {
    server.change([](localserver::World& world) { world.thiefHunt = 1; });
    enterTown(14);
    openBattleActivityFixTimeDialogIfDue(3);
    settleFrames();
    EXPECT_EQ(takeToast(), "等级不够不能进入");
    EXPECT_FALSE(hud().isStacked(find<CBattleactivityfixtimelayer>()));

    hero().role->level = 15;
    change([](ServerHero& hero) { hero.level = 15; });
    openBattleActivityFixTimeDialogIfDue(3);
    settleFrames();
    const engine::Node* dialog = find<CBattleactivityfixtimelayer>();
    ASSERT_TRUE(play("shot thief_hunt.png"));
    press(findControl(dialog, 1002), 5);
    press(dialog, 1008);
    EXPECT_EQ(takeToast(), "等级不够不能进入");
    press(findControl(dialog, 1001), 5);
    press(dialog, 1008);
    ASSERT_TRUE(playUntil([] { return app().battleScene.get(); }));
    EXPECT_FALSE(isEnabled(dialog, 1008));
    quieten();  // else he is asked to wait
    openAgainBattle();
    quieten();
    EXPECT_EQ(server.count(kHuntThief.id), 2);
    app().SwitchTo_LeaveBattleScene({});
    EXPECT_TRUE(playUntil([&] { return isEnabled(dialog, 1008); })) << "he may go on";
}

TEST_F(BattleActivities, TheNewsOfAThiefLeadsToWhoHuntsHim) {
    server.change([](localserver::World& world) { world.thiefHunt = 1; });
    enterTown(15, [](ServerHero& hero) { hero.progress.today.entries[3] = 2; });
    openEveryDayGameActivity();
    settleFrames();
    ASSERT_TRUE(
        play("tap GameActivityCtl#3\"进入\"\n"
             "wait InteractiveLayer\"捉贼\" 60\nwait 0.5\ntap InteractiveLayer\"捉贼\"\n"
             "wait CBattleactivityfixtimelayer\"进入战斗\" 5"));
    change([](ServerHero& hero) { hero.progress.today.entries[3] = 3; });
    EXPECT_TRUE(play("tap CBattleactivityfixtimelayer\"进入战斗\"\nexpect \"活动次数已满\" 5"));
}

// ---- The tea house

TEST_F(DayActivities, TeaIsServedOnceAnHour) {
    server.change([](localserver::World& world) { world.teaPeriod = 4; });
    enterTown(10);
    change([](ServerHero& hero) { hero.stored(SingleValue_Stamina) = 10; });
    openFixTimeActivity();
    settleFrames();
    const engine::Node* dialog = find<CFixTimeActivityLayer>();
    EXPECT_EQ(shownOf(dialog, {1002, 2002, 2003}), Tags{1002});

    server.misbehave({.ignore = {kDrinkTea.id}});
    press(dialog, 1001);
    EXPECT_FALSE(isEnabled(dialog, 1001));
    NetPacket_IntString refusal(9, INT_MIN, "茶凉了");
    ProcessPacket_Error(nullptr, refusal);
    EXPECT_TRUE(isEnabled(dialog, 1001));
    quieten();
    takeBox();
    server.misbehave({});

    press(dialog, 1008);
    quieten();
    EXPECT_FALSE(isEnabled(dialog, 1008));
    ASSERT_TRUE(playUntil([&] { return shows(dialog, 2002); }));
    EXPECT_EQ(shownOf(dialog, {1002, 2002, 2003}), (Tags{2002, 2003}));
    EXPECT_EQ(serverHero().progress.today.teaTaken, 2);

    hud().closeAllUI();
    settleFrames();
    openFixTimeActivity();
    settleFrames();
    dialog = find<CFixTimeActivityLayer>();
    EXPECT_FALSE(isEnabled(dialog, 1001) || isEnabled(dialog, 1008));
    receive(NetPacket_IntInt(324, 0, 5));
    hud().closeAllUI();
    settleFrames();
    openFixTimeActivity();
    settleFrames();
    dialog = find<CFixTimeActivityLayer>();
    press(dialog, 1001);
    EXPECT_EQ(takeToast(), "当前不是活动时间");
    EXPECT_TRUE(isEnabled(dialog, 1001));
}

// ---- The worship

TEST_F(DayActivities, AWorshipGivesExperienceAndThenTakesItsTime) {
    enterTown(20);
    openGuiBaiDialog();
    settleFrames();
    const engine::Node* dialog = find<GuiBaiLayer>();
    EXPECT_EQ(text(dialog, 30000) + text(dialog, 31007), "3/3 +0");
    press(dialog, 30001);
    quieten();
    EXPECT_EQ(text(dialog, 30000) + text(dialog, 31007), "2/3 +894");
    EXPECT_FALSE(isEnabled(dialog, 30001));
    ASSERT_TRUE(play("wait 0.5\nshot worship.png"));

    receive(NetPacket_IntInt(425, 2, 1));
    ASSERT_TRUE(playUntil([&] { return isEnabled(dialog, 30001); }));
    EXPECT_EQ(hero().expActivitySubject->cooldown, 0);
    receive(NetPacket_IntInt(425, 3, 0));
    EXPECT_EQ(text(dialog, 30000), "0/3");
    EXPECT_FALSE(isEnabled(dialog, 30001));
    hero().OnNextDayUpdateSubject();
    settleFrames();
    EXPECT_EQ(text(dialog, 30000), "3/3");
    EXPECT_TRUE(isEnabled(dialog, 30001));
}

// ---- The guide

class Advice : public DayActivities {
protected:
    void SetUp() override {
        std::string options = "<table>", topic =
                                             "<table><item ID=\"1\"/><item ID=\"2\" Name=\"all\" "
                                             "Guid=\"00000040-0000-0000-0000-000000000002\">";
        for (int kind = 0; kind <= 25; ++kind) {
            const std::string guid = "00000041-0000-0000-0000-0000000001" + std::to_string(10 + kind);
            options += "<item ID=\"" + std::to_string(100 + kind) + "\" Guid=\"" + guid + "\" Classify=\"" +
                       std::to_string(kind) + "\" Icon=\"ui/icon/tea.png\"/>";
            topic += "<Options OptionGrid=\"" + guid + "\"/>";
        }
        writeContent("db/helperoptionattribute.xml", options + "</table>");
        writeContent("db/helperattribute.xml", topic + "</item></table>");
        DayActivities::SetUp();
    }
    static const engine::Node* row(int kind) {
        return findControl<CommonGrid>(find<HelperLayer>(), 2002)->getUnit(kind);
    }
};

TEST_F(Advice, SaysFromWhenOnEachAdviceHelps) {
    enterTown(14);
    openHelperDialog(2);
    settleFrames();
    const std::pair<int, const char*> closed[] = {
        {0, ""},          {2, "21级开放"},  {6, "16级完成[先打一场]任务后开放"},
        {11, "20级开放"}, {13, "28级开放"}, {17, "该功能已关闭"},
        {19, "15级开放"}, {23, "22级开放"}, {25, ""}};
    Ids shut;
    for (int kind = 0; kind <= 25; ++kind)
        if (!isEnabled(row(kind), 4)) shut.push_back(kind);
    EXPECT_EQ(shut, (Ids{0, 2, 3, 5, 6, 10, 11, 13, 16, 17, 19, 20, 23, 25}));
    for (const auto& [kind, condition] : closed)
        EXPECT_EQ(text(row(kind), 5), condition) << kind;
    press(row(9), 4);
    settleFrames();
    EXPECT_TRUE(hud().isStacked(hud().findDialog("CBattleStageChooseLayer")));
    press(row(24), 4);
    settleFrames();
    EXPECT_FALSE(hud().isStacked(find<HelperLayer>())) << "he walks to his mission";
}

TEST_F(DayActivities, TheGuideListsWhatCanBeDoneNowAndLeadsThere) {
    enterTown(30, [](ServerHero& hero) { hero.home.goddess = "Mei"; });
    hero().timePoolSubject->AddTimer(TimePool_OwnGoddess, 90);
    openHelperDialog(1);
    ASSERT_TRUE(
        play("tap \"现在可做\" 3\nwait CanDoLayer 2\nwait 0.5\nshot can_do.png\nexpect \"00:01:2\" 5"));
    const std::pair<const char*, const char*> ways[] = {{"家里的田地", "CHomeFarmLayer"},
                                                        {"登录奖励", "CTotalLoginAwardLayer"},
                                                        {"镶嵌宝石", "CEquipmentForgeLayer"}};
    for (const auto& [row, dialog] : ways) {
        EXPECT_TRUE(
            play("tap CanDoLayer" + quoted(row) + " 3\nwait " + dialog + " 3\nwait 0.5\nkey back\nwait 0.5"))
            << row;
    }
    auto* list = findControl<CommonScrollLayer>(find<CanDoLayer>(), 1);
    list->setContentOffset({0, list->getContentOffset().y + 50});
    const float place = list->getContentOffset().y;
    hero().timePoolSubject->AddTimer(TimePool_OwnGoddess, 0);
    ASSERT_TRUE(play("gone \"00:01:\" 3"));
    EXPECT_EQ(list->getContentOffset().y, place) << "he reads on where he is";
}

TEST_F(DayActivities, ALostFightLeadsToWhatMakesTheHeroStronger) {
    for (const auto& [level, cards] : {std::pair(3, 0), {12, 2}, {30, 3}}) {
        enterTown(level);
        frame(0.1f, 30);  // until he has been told of his new level
        hud().closeAllUI();
        openBattleFailLayer(BattleKind::stage);
        ASSERT_TRUE(play("wait FightFail 3\nwait 0.5\nshot lost" + std::to_string(level) + ".png"));
        EXPECT_EQ(findControl<CommonPageScroll>(find<FightFail>(), 3)->getPageCount(), cards) << level;
        EXPECT_EQ(shows(find<FightFail>(), 4), cards == 0);
        EXPECT_EQ(text(find<FightFail>(), 9002), "行囊里的新手礼包还没打开，里面的东西也许正合用。");
    }
    EXPECT_TRUE(play(R"(until FightFail"一招制敌" 20
                        tap FightFail">"
                        wait 1
                        again
                        tap FightFailUnit"一招制敌"
                        wait CSkillLayer 3
                        gone BattleFailLayer 2)"));
}

TEST_F(DayActivities, OnlyWhoHadHisFlaskIsToldOfTonics) {
    enterTown(30, [](ServerHero& hero) {
        hero.wallets = {};
        unsigned slot = 0;
        for (const unsigned item : {101, 111, 121, 131})  // from weapon to boots
            hero.wallets.goods[{WalletClassify::Equipment, ++slot}] = {.itemId = item};
    });
    const std::string tonics = "带几瓶红花药水再去，药铺里就有。",
                      consolation = "胜败乃兵家常事，大侠请重新来过。";
    for (const auto& [lost, hint] :
         {std::pair(BattleKind::stage, tonics), std::pair(BattleKind::arena, consolation),
          std::pair(BattleKind::newbie, tonics), std::pair(BattleKind::timePrison, consolation),
          std::pair(BattleKind::worldBoss, consolation)}) {
        openBattleFailLayer(lost);  // though he may not have read the one before
        EXPECT_EQ(text(find<FightFail>(), 9002), hint) << int(lost);
    }
    EXPECT_TRUE(play("wait FightFail 3\nwait 0.5\nshot lost_elsewhere.png"));
}

using SmallEnglishDayActivities = SmallEnglish<BattleActivities>;

TEST_F(SmallEnglishDayActivities, CanBeRead) {
    enterTown(33);
    const auto expectTexts = [](const char* picture, std::initializer_list<const char*> texts) {
        ASSERT_TRUE(play("wait 0.5\nshot " + std::string(picture)));
        for (const char* text : texts)
            EXPECT_TRUE(play("expect " + quoted(text))) << text;
        hud().closeAllUI();
        settleFrames();
    };
    open(kTrainingRoom);
    expectTexts("training_room_en.png", {"花费", "进入战斗"});
    openBattleActivityFixTimeDialogIfDue(3);
    expectTexts("thief_hunt_en.png", {"进入战斗"});
    openFixTimeActivity();
    expectTexts("tea_en.png", {"添灯油", "领取体力"});
    openGuiBaiDialog();
    expectTexts("worship_en.png", {"今日剩余次数", "已得经验", "膜拜"});
    openHelperDialog(1);
    expectTexts("guide_en.png", {"前往"});
}

}  // namespace
