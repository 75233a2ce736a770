// Talking to residents, the missions that they give and take back, and the HUD's ways to them.
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/game/MainMissionTrackCtl.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/message/MessageLayer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/map/scene_with_role.h"
#include "Classes/netpkt/packets_connection.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/requests/connection.h"
#include "Classes/netpkt/requests/friends.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/rules/populace_functions.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_populace_unit.h"
#include "engine/menu.h"
#include "engine/sprite.h"
#include "engine/texture_cache.h"
#include "tests/ui/control_sheet.h"
#include "tests/ui/finger.h"
#include "tests/ui/looks_test.h"

using namespace Tarnhold;
using engine::Node;
using engine::Point;

namespace {

using Texts = std::vector<std::string>;
using Npc = stl::shared_ptr<QXPopulaceUnit>;

enum Resident { kElder = 1, kHerbalist, kSmith };
enum Tag {
    kWords = 9205,
    kFirstChoice = 9211,
    kMainMission = 7000,
    kTabs = 13201,
    kPanel = 13204,
    kList,
    kPaper = 13207,
    kHandle = 13210,
    kBadge = 77777,
};

// A mission of the elder's, named "m" and its id. It can be handed in to the herbalist at once, unless it has
// a goal.
std::string mission(int id, const std::string& attributes = "", const std::string& goal = "") {
    const std::string number = std::to_string(id);
    return "<item ID='" + number + "' Guid='00000005-0000-0000-0000-" + std::string(12 - number.size(), '0') +
           number + "' Name='m" + number + "' " + attributes + (goal.empty() ? "" : " PurposeType='10'") +
           " AcceptNavigate='00000003-0000-0000-0000-000000000001'"
           " CompletedNavigate='00000003-0000-0000-0000-000000000002'><Purpose Count='10' DLvels='11;' "
           "Desc='" +
           goal + "'/></item>";
}
const std::string kSide = "TaskClassify='1' ";

class Talk : public ControlSheetTest {
protected:
    void setMissions(const std::string& items) {
        writeContent("db/missionattribute.xml", "<table Version='1'>" + items + "</table>");
    }
    void enterTown(int level, const std::vector<uint32_t>& held = {},
                   const std::vector<uint32_t>& done = {}) {
        logIn([&](ServerHero& hero) {
            hero.level = level;
            hero.progress.completed = done;
            for (uint32_t id : held)
                hero.progress.missions[id] = 0;
        });
        hud().closeAllUI();
        pass(1.5f);
        loadPictures();
        takeToast();
    }

    static QXMissionSubject& log() { return *hero().missionSubject; }
    static InteractiveLayer& dialog() { return *hud().getInteractiveLayer(); }
    static CMissionTrackLayer& tracker() { return *hud().missions->tracker; }
    static Npc resident(Resident id) {
        return app().mainScene->mapScene->FindPopulaceUnit(theAtt.table<PopulaceAttribute>().find(id)->Guid,
                                                           0, 0);
    }
    // The elder, with these missions.
    static Npc dealer(const std::vector<uint32_t>& gives, const std::vector<uint32_t>& takesBack) {
        const Npc npc = resident(kElder);
        auto& record = static_cast<PopulaceAttribute&>(*npc->role);
        record.missionsGiven = gives;
        record.missionsTakenBack = takesBack;
        return npc;
    }
    static void talkTo(const Npc& npc) {
        app().showNpcInteraction(npc, false, false);
        pass(0.7f);
        loadPictures();
    }
    static void choose(int index) { tap(dialog().find(kFirstChoice + 4 * index)); }
    static Texts choices() {
        Texts all;
        for (int tag = kFirstChoice; tag < kFirstChoice + 16; tag += 4) {
            if (shows(&dialog(), tag)) all.push_back(text(&dialog(), tag + 2) + text(&dialog(), tag + 3));
        }
        return all;
    }
    static bool talks() { return hud().isStacked(&dialog()) && dialog().isVisible(); }

    static std::vector<MissionTrackListUnit*> rows() {  // from the top
        std::vector<MissionTrackListUnit*> all;
        for (Node* row : *tracker().find<CommonScrollLayer>(kList)->getContainer()->getChildren())
            all.push_back(static_cast<MissionTrackListUnit*>(row));
        std::ranges::sort(all, std::greater(), [](Node* row) { return row->getPosition().y; });
        return all;
    }
    static Texts listed() {
        Texts all;
        for (const Node* row : rows())
            all.push_back(text(row, 1) + " " + text(row, 2));
        return all;
    }
    static int tab() { return tracker().find<CTabControlButton>(kTabs)->getChoosedIndex(); }
    static void unfold() { ASSERT_TRUE(play("tap #13210 1\nwait 1.5")); }
    // Which of the tracker's parts stand at the screen's edge.
    static std::string form() {
        std::string seen;
        for (const auto& [tag, name] : {std::pair{kPanel, "full"}, {kHandle, "mini"}}) {
            const Node* part = tracker().find(tag);
            const float right = part->getPosition().x + part->getContentSize().width;
            if (part->isVisible())
                seen += std::abs(right - tracker().getContentSize().width) < 1 ? name : "astray";
        }
        return seen;
    }
    static bool mainButtonShows(const char* picture) {
        auto* shown =
            dynamic_cast<engine::Sprite*>(NodeUtil::getBgImg(findControl(hud().find(kMainMission), 1)));
        return shown && shown->getTexture() == engine::textures().load(picture);
    }
};

// ---- The talk

TEST_F(Talk, OffersWhatCanBeHandedInThenWhatCanBeTakenThenWhatIsUnderway) {
    setMissions(mission(1, kSide) + mission(2, "RequireMinLevel='3'") + mission(3) + mission(4) +
                mission(5, kSide) + mission(6, "", "win") + mission(7, "RequireMinLevel='50'") + mission(8));
    enterTown(10, {5, 6});
    talkTo(dealer({1, 2, 4, 3, 7, 999}, {6, 8, 5}));
    EXPECT_EQ(choices(), (Texts{"交任务：m5", "接任务：m3", "接任务：m4", "接任务：m2"}));
    EXPECT_TRUE(play("shot talk_four.png"));

    talkTo(dealer({1}, {6}));
    EXPECT_EQ(choices(), (Texts{"接任务：m1", "接任务：m6", "兑换礼品"}));
    talkTo(resident(kSmith));
    EXPECT_EQ(choices(), Texts{"商  店：铁匠铺"});
}

TEST_F(Talk, ARefusedFunctionLeavesNoGapAndTheSeventhIsNotTried) {
    enterTown(10);
    REF<PopulaceAttribute> record(new PopulaceAttribute);
    for (int i = 1; i <= 7; ++i) {
        record->functions.emplace_back(new PopulaceFunction_GlobalMap_Effector);
        record->functions.back()->title = std::to_string(i).c_str();
        record->functions.back()->requiredLevel = i == 2 || i >= 6 ? 1 : 11;
    }
    const Npc npc = QXPopulaceUnit::make();
    ASSERT_TRUE(npc->Initialize(900, record.get(), nullptr));
    talkTo(npc);
    EXPECT_EQ(choices(), (Texts{"2", "6"}));

    hero().role->level = 11;
    hero().singleValueEvent(SingleValue_Level, 11, 1);  // a buddy's
    EXPECT_EQ(choices().size(), 2u);
    hero().singleValueEvent(SingleValue_Level, 11, 0);
    EXPECT_EQ(choices(), (Texts{"1", "2", "3", "4"}));
}

TEST_F(Talk, AMissionIsTakenSpokenOfAndHandedIn) {
    setMissions(mission(1, "AcceptDesc='go' UnderwayDesc='well?' CompleteDesc='good' CompleteAnswer='thanks'",
                        "win"));
    enterTown(10);
    const Npc elder = dealer({1}, {1});
    talkTo(elder);
    choose(0);
    EXPECT_EQ(text(&dialog(), kWords), "go");
    EXPECT_EQ(choices(), Texts{"接任务：接受任务"});
    EXPECT_EQ(takeRequests(), Ids{kLogAction.id});

    choose(0);
    const auto request = sent(kAcceptMission);
    ASSERT_TRUE(request);
    EXPECT_EQ(request->value, int(elder->unitId));
    EXPECT_EQ(request->value2, 1);
    EXPECT_TRUE(log().LookforMission(1));

    choose(0);
    choose(0);
    EXPECT_EQ(text(&dialog(), kWords), "well?");
    EXPECT_EQ(choices(), Texts{"接任务：任务未完成"});

    change([](ServerHero& hero) { hero.progress.missions[1] = 10; });
    receive(NetPacket_IntInt(84, 1, 10));
    EXPECT_EQ(choices(), (Texts{"交任务：m1", "兑换礼品"}));
    choose(0);
    EXPECT_EQ(choices(), Texts{"交任务：thanks"});
    choose(0);
    EXPECT_FALSE(talks());
    EXPECT_TRUE(log().IsCompleted(1));
    EXPECT_EQ(serverHero().progress.completed, std::vector<uint32_t>{1});
}

TEST_F(Talk, AStoryComesBeforeTheMissionIsTakenAndBeforeItIsHandedIn) {
    const std::string story = "='00000020-0000-0000-0000-000000000006' ";
    setMissions(mission(11, "AAnimate" + story + "CAnimate" + story) + mission(12, "CAnimate" + story));
    enterTown(10, {12});
    auto answerAndSkip = [&](int request) {
        choose(0);
        choose(0);
        EXPECT_FALSE(talks());
        EXPECT_EQ(std::ranges::count(takeRequests(), request), 0);
        EXPECT_TRUE(play("tap \"跳过\" 5\ngone MissionAnimateLayer 2\nwait 0.7"));
        EXPECT_EQ(std::ranges::count(takeRequests(), request), 1);
    };
    talkTo(dealer({11}, {}));
    answerAndSkip(kAcceptMission.id);
    EXPECT_TRUE(log().LookforMission(11));
    EXPECT_FALSE(talks());

    talkTo(dealer({}, {11, 12}));
    answerAndSkip(kHandInMission.id);
    ASSERT_TRUE(talks());
    EXPECT_EQ(choices(), (Texts{"交任务：m12", "兑换礼品"}));
    answerAndSkip(kHandInMission.id);
    EXPECT_FALSE(hud().isStacked(&dialog()));
    EXPECT_TRUE(log().IsCompleted(11) && log().IsCompleted(12));
}

TEST_F(Talk, WhoLogsInAgainDuringAStoryTakesItsMissionLater) {
    setMissions(mission(11, "AAnimate='00000020-0000-0000-0000-000000000006' "));
    enterTown(10);
    talkTo(dealer({11}, {}));
    choose(0);
    choose(0);
    NetPacket_LoadHero again;
    again.flags = NetPacket_LoadHero::kWalletsSynched | 1;
    receive(again);
    takeRequests();
    EXPECT_TRUE(play("tap \"跳过\" 5\ngone MissionAnimateLayer 2"));
    EXPECT_EQ(std::ranges::count(takeRequests(), kAcceptMission.id), 0) << "his log hasn't come yet";
}

TEST_F(Talk, WhatALostConnectionKeptFromTheServerIsStillToBeDone) {
    setMissions(mission(1) + mission(2, "PreQuest='1;'"));
    enterTown(10, {1});
    talkTo(dealer({}, {1}));
    choose(0);
    server.misbehave({.drop = {kHandInMission.id}});
    dialog().find<engine::MenuItem>(kFirstChoice)->activate();
    EXPECT_TRUE(log().IsCompleted(1));

    ASSERT_TRUE(runUntil([] { return find<MessageLayer>() != nullptr; }));
    find<MessageLayer>()->onCloseMessageBox(MessageLayer::kButton1);
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    quieten();
    EXPECT_FALSE(log().IsCompleted(1));
    EXPECT_EQ(listed(), Texts{"【主】m1 白芷处交付任务"});
    EXPECT_EQ(hud().find<MainMissionTrackCtl>(kMainMission)->getMissionId(), 1);
}

TEST_F(Talk, TheGuidePointsAtTheMissionThatItsStepIsAbout) {
    setMissions(mission(1) + mission(2) + mission(3));
    enterTown(10);
    auto pointedAt = [](const Npc& npc) {
        talkTo(npc);
        const CLeadInfoLayer* guide = CLeadInfoLayer::Ref(nullptr, false);
        if (!guide || !guide->isVisible()) return std::string();
        const Point frame = guide->getChildByTag(201)->getPosition();
        for (int tag = kFirstChoice; tag < kFirstChoice + 16; tag += 4) {
            if ((frame - guide->toNode(dialog().find(tag)->toWorld({}))).length() < 1)
                return text(&dialog(), tag + 3);
        }
        return std::string("nothing");
    };
    EXPECT_EQ(pointedAt(dealer({1, 2, 3}, {})), "m1");
    ASSERT_TRUE(play("key back"));
    EXPECT_EQ(pointedAt(dealer({2, 3, 1}, {})), "m1");
    ASSERT_TRUE(play("key back"));
    EXPECT_EQ(pointedAt(dealer({3}, {})), "") << "no step is about it";
}

TEST_F(Talk, ASecondQuickTapAcceptsNoMissionUnread) {
    setMissions(mission(1));
    enterTown(10);
    talkTo(dealer({1}, {}));
    pass(0.5f);
    const Point choice = dialog().find(kFirstChoice)->toWorld({100, 25});
    auto tapThere = [&] {
        finger::down(choice);
        frame(0.05f, 2);
        finger::up(choice);
        frame(0.05f, 2);
    };
    tapThere();
    tapThere();
    EXPECT_FALSE(log().LookforMission(1));
    pass(0.3f);
    tapThere();
    EXPECT_TRUE(log().LookforMission(1));
}

TEST_F(Talk, AFullLogAndAFullBagRefuse) {
    std::string items = mission(1, "AwardItems='500*00000006-0000-0000-0000-000000000101;'") + mission(30);
    std::vector<uint32_t> held{1};
    while (held.size() < QXMissionSubject::kMaxActive)
        items += mission(int(held.emplace_back(held.size() + 1)));
    setMissions(items);
    enterTown(10, held);

    talkTo(dealer({30}, {}));
    choose(0);
    EXPECT_EQ(takeToast(), "不能再接取更多任务了");
    EXPECT_EQ(choices(), Texts{});

    talkTo(dealer({}, {1}));
    choose(0);
    choose(0);
    EXPECT_NE(takeToast(), "");
    EXPECT_EQ(choices(), Texts{"交任务：完成任务"});
    EXPECT_EQ(takeRequests(), (Ids{kLogAction.id, kLogAction.id, kLogAction.id}));
}

TEST_F(Talk, AButtonStillOnItsWayStaysHiddenWhenThePageChanges) {
    setMissions(mission(1) + mission(2) + mission(3));
    enterTown(10);
    app().showNpcInteraction(dealer({1, 2, 3}, {}), false, false);
    talkTo(resident(kSmith));
    EXPECT_EQ(choices().size(), 1u);

    ASSERT_TRUE(play("key back"));
    EXPECT_FALSE(talks());
    talkTo(dealer({1, 2, 3}, {}));
    EXPECT_TRUE(play("expect #9223\"兑换礼品\"\ntap 1108,242\ngone InteractiveLayer 1"));
}

TEST_F(Talk, ALayoutMayLeaveOutPartsOfItsButtons) {
    writeContent("ui/config/ui_config_interactive.xml", R"(<talk csize="0,0,1,1" touch="=child;click">
        <child common_type="talk_choice" t="9215" position="1,1,100,100,0,0">
            <child common_type="talk_title" t="9218"/></child>
        <child common_type="talk_choice" t="9223" position="1,1,500,100,0,0"/></talk>)");
    setMissions(mission(1) + mission(2) + mission(3));
    enterTown(10);
    talkTo(dealer({1, 2, 3}, {}));
    EXPECT_EQ(shownOf(&dialog(), {9215, 9218, 9223}), (Tags{9215, 9218, 9223}));
    EXPECT_EQ(text(&dialog(), 9218), "m1");
    tap(dialog().find(9223));
    tap(dialog().find(9215));
    EXPECT_TRUE(log().LookforMission(2));
}

TEST_F(Talk, WithoutItsIconsNoDialogIsLeftBehind) {
    writeContent("ui/config/icon.xml", "<icons");
    enterTown(1);
    EXPECT_FALSE(hud().getInteractiveLayer());
    EXPECT_FALSE(find<InteractiveLayer>());
}

// ---- The tracker

TEST_F(Talk, TheTrackerSaysWhatIsNextAndLeavesAnEmptyTab) {
    setMissions(mission(1, "", "win") + mission(2, "RequireMinLevel='35' PreQuest='1;'") + mission(3, kSide) +
                mission(4, kSide + "HideOnUI='1'") + mission(5, kSide + "PreQuest='1;'"));
    enterTown(10);
    EXPECT_EQ(tab(), 1);
    EXPECT_EQ(listed(), (Texts{"【主】m1 陆伯处发布任务", "【支】m3 陆伯处发布任务"}));

    log().AcceptMission(1);
    EXPECT_EQ(tab(), 1);
    log().AcceptMission(3);
    EXPECT_EQ(tab(), 0);
    EXPECT_EQ(listed(), (Texts{"【支】m3 白芷处交付任务", "【主】m1 win(0/10次)"}));
    EXPECT_EQ(colourOf(rows()[0], 2), rows()[0]->colours.complete);
    EXPECT_EQ(colourOf(rows()[1], 1), rows()[1]->colours.normal);

    tracker().find(kBadge)->setVisible(false);
    log().ChangeRecode(log().LookforMission(1).get(), 10);
    log().CompleteMission(1);
    EXPECT_TRUE(shows(&tracker(), kBadge));
    unfold();
    ASSERT_TRUE(play("tap \"可接\""));
    EXPECT_EQ(listed(), (Texts{"【主】m2 35级可接此任务", "【支】m5 陆伯处发布任务"}));
    EXPECT_EQ(colourOf(rows()[0], 2), rows()[0]->colours.invalid);
    tap(rows()[0]);
    EXPECT_EQ(takeToast(), "35级可接此任务");
    EXPECT_EQ(form(), "full");

    log().AcceptMission(5);  // the main mission alone does not keep it there
    EXPECT_EQ(tab(), 0);
    ASSERT_TRUE(play("tap #13203\nwait 1"));
    EXPECT_FALSE(shows(&tracker(), kBadge));
}

TEST_F(Talk, ARowThatGrowsLiftsThoseAboveIt) {
    setMissions(mission(1, "", "a") + mission(2, "", "b") + mission(3, "", "c"));
    enterTown(10, {1, 2, 3});
    const auto before = rows();
    const float height = before[1]->getContentSize().height;
    log().LookforMission(2)->attribute->purpose->description = std::string(80, 'w').c_str();
    log().ChangeRecode(log().LookforMission(2).get(), 4);

    ASSERT_EQ(rows(), before);
    EXPECT_GT(before[1]->getContentSize().height, height);
    EXPECT_GE(before[1]->find(1)->getBoundingBox().y, before[1]->find(2)->getBoundingBox().top() - 1);
    float top = tracker().find(kList)->getContentSize().height;
    for (const Node* row : before)
        EXPECT_FLOAT_EQ(row->getPosition().y, top -= row->getContentSize().height);
    EXPECT_FLOAT_EQ(top, 0);
}

TEST_F(Talk, TheTrackerUnfoldsScrollsAndIsSwipedAway) {
    std::string items;
    for (int id = 1; id <= 8; ++id)
        items += mission(id, kSide);
    setMissions(items);
    enterTown(10);
    EXPECT_EQ(form(), "mini");
    EXPECT_TRUE(shows(&tracker(), kBadge));  // they are new to him
    ASSERT_TRUE(play("drag 1240,400 1275,400 0.2\nwait 1.5"));
    EXPECT_EQ(form(), "full");

    ASSERT_TRUE(play("gone \"m5\"\ndrag 960,330 1060,460 0.3\nwait 1\ngone \"m1\""));
    EXPECT_EQ(form(), "full");
    ASSERT_TRUE(play("drag 960,390 1110,400 0.2\nwait 1.5"));
    EXPECT_EQ(form(), "mini");
}

TEST_F(Talk, TheOpenTrackerHidesNoMoreThanItsRowsNeed) {
    setMissions(mission(1) + mission(2, kSide));
    enterTown(10);
    unfold();
    const Node* paper = tracker().find(kPaper);
    auto roomBelowRows = [paper] { return rows().back()->toWorld({}).y - paper->toWorld({}).y; };
    ASSERT_EQ(rows().size(), 2u);
    EXPECT_NEAR(roomBelowRows(), 8, 1);
    log().AcceptMission(2);
    ASSERT_EQ(rows().size(), 1u);
    EXPECT_NEAR(roomBelowRows(), 8, 1);
    EXPECT_TRUE(
        play("tap #7000\nexpect InteractiveLayer\"陆伯\" 10"));  // the tracker's empty part is no wall
}

TEST_F(Talk, ASwipeThatBeginsOnATabIsMeasuredFromThere) {
    setMissions(mission(1));
    enterTown(10);
    unfold();
    ASSERT_TRUE(play("tap 808,480\ndrag 980,540 980,320 0.3\nwait 1.2"));
    EXPECT_EQ(form(), "full");
    ASSERT_TRUE(play("tap 1140,480\ndrag 840,540 1010,540 0.2\nwait 1.2"));
    EXPECT_EQ(form(), "mini");
}

TEST_F(Talk, TheTrackerMakesWayAndAlwaysComesBackToTheEdge) {
    setMissions(mission(1));
    enterTown(10);
    for (const char* kept : {"mini", "full"}) {
        for (float seconds : {0.08f, 0.2f, 1.0f}) {
            app().showNpcInteraction(resident(kSmith), false, false);
            pass(seconds);
            if (seconds == 1) {
                EXPECT_EQ(form(), "");
            }
            dialog().backKeyPressed();
            pass(1.5f);
            EXPECT_EQ(form(), kept) << seconds;
        }
        tracker().setMini(false, 0, false);
    }
    tracker().setMini(true, 0, false);
    tracker().setHide(true, 0, false);
    log().AcceptMission(1);
    pass(1);
    EXPECT_EQ(form(), "mini");
}

TEST_F(Talk, ARowAndTheMainButtonLeadTheWay) {
    setMissions(mission(1) + mission(2, "PreQuest='1;'", "win"));
    enterTown(10);
    EXPECT_TRUE(mainButtonShows("role/elder/head.png"));
    unfold();
    tap(rows()[0]);
    EXPECT_EQ(form(), "mini");
    ASSERT_TRUE(play("expect InteractiveLayer\"陆伯\" 10\nwait 0.6"));
    choose(0);
    choose(0);
    EXPECT_FALSE(talks());
    EXPECT_TRUE(mainButtonShows("role/baizhi/head.png"));

    ASSERT_TRUE(play("tap #7000 2\nexpect InteractiveLayer\"白芷\" 10\nwait 0.6"));
    for (int i = 0; i < 4; ++i) {
        quieten();
        choose(0);
    }
    EXPECT_EQ(hud().GetCurMainMissionID(), 2);
    EXPECT_TRUE(mainButtonShows("ui/icon/herb.png"));  // the stage
}

// The gatekeeper's own function opens the map of stages, and then the mission marks its stage there.
TEST_F(Talk, TheWayToABattleEndsAtTheStages) {
    enterTown(4, {2}, {1});
    ASSERT_TRUE(play("tap #7000\nexpect CBattleStageChooseLayer\"青竹林\" 15\nwait 1"));
    EXPECT_EQ(takeToast(), "");
    EXPECT_FALSE(talks());
}

TEST_F(Talk, TheMainButtonShowsTheActivitiesIconForALevelOfTheirs) {
    writeContent("db/battlestagedlevelattribute.xml",
                 "<table Version='1'><item ID='11' Guid='00000025-0000-0000-0000-000000000011' OwnerStage='1'"
                 " RefPopulace='00000029-0000-0000-0000-000000000008'/></table>");
    setMissions(mission(1, "", "win"));
    enterTown(10, {1});
    EXPECT_TRUE(mainButtonShows("ui/function/daily.png"));
}

TEST_F(Talk, TheMainButtonGlowsOnlyWhileTheGuideIsAway) {
    enterTown(1);
    EXPECT_FALSE(shows(hud().find(kMainMission), 10));
    CLeadInfoLayer::Close(nullptr);
    pass(0.6f);
    EXPECT_TRUE(shows(hud().find(kMainMission), 10));
}

TEST_F(Talk, TheMainButtonClosesATalkAndSaysWhenThereIsNoMainMission) {
    setMissions(mission(1, "HideOnUI='1'") + mission(2, kSide));
    enterTown(10, {2});
    auto* button = hud().find<MainMissionTrackCtl>(kMainMission);
    talkTo(resident(kSmith));
    button->qmOnNativeTouchEvent({}, engine::touch::kClick, nullptr);
    EXPECT_FALSE(dialog().isVisible() || hud().isStacked(&dialog()));
    EXPECT_EQ(takeToast(), "");
    tap(button);
    EXPECT_EQ(takeToast(), "无主线任务，请做支线或者日常任务升级");

    hud().missions->showMainMissionTrackAnimation(false);
    pass(1.2f);
    EXPECT_FALSE(shows(button, 10));
}

TEST_F(Talk, ALessonLeadsToItsActivityOnceThatIsOpen) {
    setMissions(mission(275, kSide, "learn"));
    enterTown(1, {275});
    tracker().onMissionTrackUnitClicked(275);
    EXPECT_EQ(takeToast(), "该功能尚未开放");
    hero().role->level = 40;
    tracker().onMissionTrackUnitClicked(275);
    const auto request = sent(kGameActivity);
    ASSERT_TRUE(request);
    EXPECT_EQ(request->value, 10);
}

// ---- The mission book

TEST_F(Talk, TheBookTellsOfEachMissionAndLeadsThereOrGivesItUp) {
    setMissions(mission(1, "Content='Find the fox.' AwardExp='120' AwardMoney='2000000000'", "win") +
                mission(2, kSide + "HideOnUI='1'") + mission(3, kSide) + mission(4, kSide, "win"));
    enterTown(10, {1, 2, 3, 4});
    openMissionDialog();
    ASSERT_TRUE(play(
        "expect \"任务\" 2\nwait 0.5\nshot mission_book.png\nexpect \"3/20\"\nexpect #13020\"【支】m3\""))
        << "what can be handed in comes first";
    EXPECT_TRUE(play("tap MissionListUnit\"m1\"\nexpect \"Find the fox.\"\nexpect \"120\"\ntap \"放弃\""));
    EXPECT_EQ(sent(kAbandonMission).value().value, 1);
    EXPECT_TRUE(play("gone \"m1\" 5\nexpect \"2/20\"\ntap MissionListUnit\"m4\"\nexpect \"放弃\""))
        << "the next one can be given up at once";
    EXPECT_TRUE(play("tap \"前往\"\ngone CMissionLayer 2"));
}

TEST_F(Talk, AnEmptyBookSaysWhereMissionsAreToBeHad) {
    enterTown(10);
    openMissionDialog();
    EXPECT_TRUE(
        play("expect \"任务\" 2\nwait 0.5\nexpect \"0/20\"\nexpect \"有事要找你帮忙\"\ngone \"放弃\""));
}

// ---- The target, the talk button and the map's name

TEST_F(Talk, ASelectedPlayersPanelPushesTheButtonsAside) {
    enterTown(10);
    const auto player = QXPlayerUnit::make();
    ASSERT_TRUE(player->Initialize(900, QXHeroUnit::FindProfession(2)));
    player->set_ShowName("沈听澜");
    player->role->level = 33;
    Node *helper = hud().find(8001), *reminder = hud().find(8002);
    const Point helperHome = helper->getPosition(), reminderHome = reminder->getPosition();
    reminder->setVisible(false);

    hud().target->unit = player;
    hud().target->setTargetRoleDataShowOrHide(false);  // as the town does when it changes the selection
    hud().target->setTargetRoleDataShowOrHide(true);
    EXPECT_TRUE(
        play("wait 0.4\nexpect \"沈听澜\"\nexpect \"武魂\"\nexpect \"Lv33\"\ngone #8001\nshot target.png"));
    hud().acquireTargetDetails();
    EXPECT_EQ(sent(kViewPlayer).value().text, "沈听澜");

    takeRequests();
    hud().target->unit = resident(kElder);
    hud().acquireTargetDetails();
    EXPECT_EQ(takeRequests(), Ids{});
    hud().target->setTargetRoleDataShowOrHide(false);
    pass(0.4f);
    EXPECT_FALSE(shows(&hud(), 4350));
    EXPECT_NEAR(helper->getPosition().x, helperHome.x, 0.1);
    EXPECT_NEAR(reminder->getPosition().x, reminderHome.x, 0.1);
}

TEST_F(Talk, TheTalkButtonStandsBesideAResidentsNameAndWaitsForItsArea) {
    enterTown(10);
    EXPECT_FALSE(shows(&hud(), 4360));
    Point name;
    resident(kElder)->GetNameWorldPos(name);
    hud().showCorner(0);
    hud().ShowTalkToNpcBtn(resident(kElder).get());
    EXPECT_FALSE(shows(&hud(), 4360));
    hud().customShowCorner();
    EXPECT_TRUE(shows(&hud(), 4360));
    EXPECT_EQ(hud().toWorld(hud().find(4360)->getPosition()), name - Point(50, 20));
    hud().ShowTalkToNpcBtn(nullptr);
    hud().customShowCorner();
    EXPECT_FALSE(shows(&hud(), 4360));
}

TEST_F(Talk, TheTalkButtonLeavesTheHerosOwnNameLegible) {
    enterTown(10);
    const auto placeOfName = [](const QXUnit& unit) {
        Point name;
        unit.GetNameWorldPos(name);
        return hud().toNode(name);
    };
    const Point elder = placeOfName(*resident(kElder));
    for (const Point beside :
         {Point{0, 50}, Point{-90, 30}, Point{-90, 0}, Point{-90, -40}, Point{-120, -80}}) {
        const Point away = elder + beside - placeOfName(hero());
        hero().set_Location(hero().get_Location() + away, true, false);
        hud().ShowTalkToNpcBtn(resident(kElder).get());
        EXPECT_FALSE(hud().find(4360)->getBoundingBox().contains(placeOfName(hero())))
            << beside.x << ", " << beside.y;
    }
}

TEST_F(Talk, AMapsNameIsAnnouncedOnce) {
    enterTown(10);
    hud().banner->showSceneName("桃源");
    EXPECT_TRUE(play("wait 1.5\nexpect \"桃源\"\nwait 1.5\ngone \"桃源\""));
    hud().banner->showSceneName("");
    EXPECT_EQ(text(&hud(), 4750), "青石镇");
    hud().banner->showSceneName("青石镇");
    EXPECT_FALSE(shows(&hud(), 4750));
}

// ---- With the sample missions, in both languages

using TalkLooks = Looks<Talk>;

TEST_P(TalkLooks, EveryTextCanBeRead) {
    enterTown(10, {2, 102}, {1});
    log().ChangeRecode(log().LookforMission(2).get(), 1);
    pass(2);
    EXPECT_TRUE(play(shot("track_mini")));
    unfold();
    EXPECT_TRUE(play("expect " + quoted("竹林采药") + "\nexpect " + quoted("试甲") + shot("track_full")));
    app().showNpcInteraction(resident(kElder), false, false);
    EXPECT_TRUE(play(shot("talk_turning", "0.1") + "wait 1\nexpect " +
                     quoted("青石镇不大，事却不少。年轻人，来得正好。") + shot("talk_npc")));
    EXPECT_TRUE(play("tap InteractiveLayer" + quoted("竹林采药") + "\nwait 1\nexpect " +
                     quoted("举手之劳。") + shot("talk_mission")));
    talkTo(resident(kSmith));
    EXPECT_TRUE(play("expect #9215" + quoted("铁匠铺") + shot("talk_smith")));
}

TEST_P(TalkLooks, TheNameAndEveryAnswerOfAMissionFitTheirButton) {
    enterTown(10);
    talkTo(resident(kElder));
    const float width = dialog().find(kFirstChoice)->getContentSize().width;
    auto* title = dialog().find<CTTFLabel>(kFirstChoice + 3);
    for (const MissionAttribute& mission : theAtt.table<MissionAttribute>()) {
        for (const XString& text :
             {mission.Name, mission.acceptAnswer, mission.underwayAnswer, mission.completeAnswer}) {
            title->setString(text);
            EXPECT_LT(title->getBoundingBox().x + title->getBoundingBox().width, width - 8) << text.c_str();
        }
    }
}

INSTANTIATE_TEST_SUITE_P(SmallAndEnglish, TalkLooks, testing::Bool());

}  // namespace
