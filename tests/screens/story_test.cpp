// Cut-scenes, the guide and what the HUD decides for it, the opening comic and the first fight.
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTalkLabel.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/entry/LoginScene.h"
#include "Classes/UI/Dialog/entry/NewbieComicLayer.h"
#include "Classes/UI/Dialog/entry/NewbieScenes.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/roles/RoleCreationScene.h"
#include "Classes/UI/Dialog/town/InteractiveLayer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_animate_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "engine/menu.h"
#include "tests/screens/dialog_table_keeper.h"
#include "tests/ui/control_sheet.h"

using namespace Tarnhold;
using engine::Node;
using engine::Point;

namespace {

class Story : public ControlSheetTest {
protected:
    void enterTown(const Change& prepare = {}) {
        logIn(prepare);
        hud().closeAllUI();
        pass(1);
        takeToast();
    }
    static void configure(const char* key, const char* value) { app().configDoc.AddAttribEx(key) = value; }
    static void tapScreen() { EXPECT_TRUE(play("tap 640,400\nwait 0.05")); }
};

// ---- Cut-scenes

_GUID cutScene(int id) {
    XString text;
    text.Format("00000020-0000-0000-0000-%012d", id);
    return _String2Guid(text);
}

class CutScene : public Story {
protected:
    // Plays these steps as cut-scene 1.
    void start(const std::string& steps) {
        writeContent("db/missionanimateattribute.xml",
                     "<table Version='1'><item Id='1' Guid='00000020-0000-0000-0000-000000000001'"
                     " Scene='scene/qingshi.xml'>" +
                         steps + "</item></table>");
        enterTown();
        open(1);
    }
    void open(int id) {
        CLeadInfoLayer::Close(nullptr);
        player = hud().getDialog<MissionAnimateLayer>();
        player->onFinished = [this] { ++endings; };
        PlayMissionAnimate(cutScene(id));
    }
    ActionShape* actor(unsigned id) const {
        const auto unit = player->get_Scene()->FindUnit(id);
        return unit ? unit->GetActionShape() : nullptr;
    }
    std::string texts() const { return textsIn(player.get()); }

    engine::Weak<MissionAnimateLayer> player;
    int endings = 0;
};

TEST_F(CutScene, ShowsWhoSpeaksAndEndsAfterTheLastTap) {
    start(
        "<talk Words='one' Head='hero' Name='unused'/>"
        "<talk Words='two' Head='role/elder/head.png' Name='Elder'/>"
        "<talk Head='hero'/><talk Words='three' Head='black'/><talk Words='four' Head='black'/>"
        "<talk Words='five' Head='hero'/>");
    ASSERT_TRUE(play(R"(expect MissionAnimateLayer"one" 1
                        expect #302"Lin"
                        tap 640,400
                        expect "two" 1
                        expect #202"Elder"
                        gone "one"
                        gone #302
                        tap 640,400
                        gone "two" 1
                        gone MissionAnimateLayer#100
                        tap 640,400
                        expect "three" 1
                        tap 640,400
                        expect "four" 1
                        tap 640,400
                        expect "five" 1
                        gone "three")"));
    player->PlayStep(7);
    player->PlayStep(-1);
    EXPECT_EQ(endings, 0);
    tapScreen();
    EXPECT_EQ(endings, 1);
    EXPECT_FALSE(player);
    EXPECT_FALSE(hud().isFullscreenUIShowed());
}

TEST_F(CutScene, ActorsStayFromStepToStep) {
    start(
        "<talk><role Id='1' File='hero' Show='1' Location='300.9;200'/>"
        "<role Id='2' File='role/elder/figure.act' Show='1' Flip='1' Location='700;200'/></talk>"
        "<talk Param='shake,4000,10,2,1'><role Id='1' Show='1' Param='move,5000,900,200'/>"
        "<role Id='2' File='role/fox/figure.act' Show='1' Location='1;1' Param='move,1'/></talk>"
        "<talk><role Id='1' Show='1' Param='move,200,100,180'/><role Id='2'/><role Id='9'/></talk>"
        "<talk><role Id='1' Show='1' Param='act,,待机'/></talk>");
    ASSERT_EQ(player->get_Scene()->get_Units().size(), 2u);  // none of the map's residents
    EXPECT_EQ(actor(1)->get_SpriteFile(), "role/shan/figure.act");
    EXPECT_EQ(actor(1)->get_ActName(), "战斗待机");
    EXPECT_EQ(actor(1)->get_Location(), (Point{300, 200}));
    EXPECT_TRUE(actor(2)->IsFlipped());
    loadPictures();
    EXPECT_EQ(texts().find("陆伯"), std::string::npos);

    tapScreen();
    EXPECT_NE(player->get_Scene()->get_Shake(), Point{});
    EXPECT_EQ(actor(2)->get_SpriteFile(), "role/elder/figure.act");
    EXPECT_EQ(actor(2)->get_Location(), (Point{700, 200}));
    EXPECT_FALSE(actor(2)->IsFlipped());

    tapScreen();  // in the middle of his long way
    pass(1);
    EXPECT_EQ(actor(1)->get_Location(), (Point{100, 180}));
    EXPECT_EQ(actor(1)->get_ActName(), "跑");
    EXPECT_FALSE(actor(2));
    tapScreen();
    EXPECT_EQ(actor(1)->get_ActName(), "待机");
}

TEST_F(CutScene, ATimedStepIgnoresTaps) {
    start(
        "<talk Words='one' Head='hero' Delay='1000'/><talk Words='two' Head='hero' Delay='-1'/>"
        "<talk Words='three' Head='hero'/>");
    tapScreen();
    pass(0.6f);
    EXPECT_EQ(text(player.get(), 1), "one");
    pass(0.5f);
    EXPECT_EQ(text(player.get(), 1), "three");

    player->PlayStep(0);
    player->PlayStep(2);
    pass(2);
    EXPECT_EQ(endings, 0);
}

TEST_F(CutScene, EveryWayOutTellsWhoWaitsOnce) {
    start("<talk Words='one' Head='black' Delay='500'/>");
    ASSERT_TRUE(play("tap \"跳过\"\ngone MissionAnimateLayer 1"));
    open(1);
    ASSERT_TRUE(play("key back\ngone MissionAnimateLayer 1"));
    open(9);  // unknown
    ASSERT_TRUE(play("tap \"跳过\"\ngone MissionAnimateLayer 1"));
    EXPECT_EQ(endings, 3);

    open(1);
    player->releaseOnClose = false;  // as a battle keeps its own
    player->close();
    pass(2);
    EXPECT_EQ(endings, 4);
}

TEST_F(CutScene, CannotEndWithoutAFirstFightInTheConfiguration) {
    configure("NewbieFight/NewbieFightGuid", "");
    start("");
    EXPECT_EQ(takeToast(), "未找到物品信息");
    EXPECT_TRUE(hud().isStacked(player.get()));
    EXPECT_EQ(endings, 0);
    EXPECT_FALSE(NewbieFightScene::create());
}

TEST_F(CutScene, AVisitBringsItsOwnWordsAndItsBar) {
    enterTown();
    open(1);
    ASSERT_TRUE(player->SetId(cutScene(1), false));
    player->get_Steps().at(1).words = "陶先生在家吗？";
    player->PlayStep(1);
    player->ShowFamousStep("陶渊明", 20, 60, "60/100");
    loadPictures();
    ASSERT_TRUE(
        play("wait 0.6\nexpect \"陶先生在家吗\"\nexpect \"陶渊明\"\nexpect \"60/100\"\nshot visit.png"));
    EXPECT_EQ(player->find<CProgressTimer>(405)->getPercentage(), 60);
    EXPECT_NE(theAtt.table<MissionAnimateAttribute>().find(1u)->steps.at(1).words, "陶先生在家吗？");
}

TEST_F(CutScene, EverySampleHasItsMapFiguresAndActs) {
    enterTown();
    open(1);
    for (int id = 1; theAtt.table<MissionAnimateAttribute>().find(cutScene(id)); ++id) {
        ASSERT_TRUE(player->SetId(cutScene(id), false)) << id;
        for (int index = 0; const MissionAnimateLayer::Step& step : player->get_Steps()) {
            player->PlayStep(index++);
            for (const MissionAnimate_Role& role : step.actors) {
                SCOPED_TRACE(std::to_string(id) + " " + role.command.c_str());
                EXPECT_TRUE(role.file == "hero" || exists(contentFolder / role.file.c_str()));
                if (role.command.Left(4) != "act,") continue;
                EXPECT_EQ("act," + actor(role.ID)->get_ActName(), role.command);
            }
        }
    }
}

TEST_F(Story, TheFirstFightLeadsToTheMakingOfAHero) {
    app().SwitchTo_NewbieFightScene();
    ASSERT_TRUE(play("expect \"就凭你\" 5"));
    loadPictures();
    ASSERT_TRUE(play(R"(shot first_fight.png
                        tap 640,400
                        wait 0.9
                        shot first_blow.png
                        expect "往后的人" 5
                        tap 640,400
                        wait RoleCreationScene 5)"));
    configure("NewbieFight/NewbieFightGuid", "00000020-0000-0000-0000-000000000099");
    EXPECT_FALSE(NewbieFightScene::create());
}

// ---- The guide

struct Row {
    int step, target = 11, owner = 0, direction = 2, shade = 0, mission = 0, state = 0, previous = 9999,
              anchor = 0, container = 0, unit = 0, side = 0, maxLevel = 0;
    const char* talk = "";
};

// Its arrows say "step" and the number. The dialog has a button 11 at 400,300, of 200 x 100.
class Guide : public Story {
protected:
    using Lead = CLeadInfoLayer;
    enum Tag { kButton = 11, kGrid, kPages, kOtherButton, kTalk = 199, kFrame = 201, kBanner = 210 };

    void SetUp() override {}
    void start(const std::vector<Row>& rows, const Change& prepare = {}, int width = 1280, int height = 720) {
        std::ostringstream csv;
        csv << "header\n";
        for (const Row& r : rows) {
            csv << ',' << r.step << ',' << r.target << ',' << r.owner << ",step" << r.step << ','
                << r.direction << ',' << r.shade << ',' << r.mission << ',' << r.anchor << ',' << r.previous
                << ',' << r.container << ',' << r.unit << ',' << r.state << ',' << r.side << ',' << r.talk
                << ",,," << r.maxLevel << '\n';
        }
        writeContent("db/csv/leadinfo.csv", csv.str());
        startOn(width, height);
        enterTown(prepare);
    }
    void openDialog() {
        writeContent("dialog.xml", R"(<dialog t="77" zorder="50000" csize="1280,720,0,0" touch="=child;click">
            <child common_type="button_main" t="11" csize="200,100,0,0" position="1,1,400,300,0,0" str="A"/>
            <child common_type="button_second" t="14" position="1,1,900,300,0,0" str="B"/>
            <child ctype="grid" t="12" csize="300,72,0,0" position="1,1,100,500,0,0" col_count="4" unit_size="72,72"/>
            <child common_type="pages" t="13" csize="152,72,0,0" position="1,1,700,500,0,0"
                   grid="1" g_row_count="1" g_col_count="2" g_unit_size="72,72"/>
            <child common_type="slot" t="0" position="1,1,100,100,0,0"/></dialog>)");
        sheet = UIXMLMgr::createLayerWithXmlByPath<Sheet>("dialog.xml", &hud());
        for (int tag : {kButton, kOtherButton})
            sheet->find<engine::MenuItem>(tag)->setClick({sheet, &Sheet::onButton});
    }
    static Lead& guide() { return *Lead::Ref(nullptr, true); }
    static Point placeOf(int tag) { return guide().toWorld(guide().getChildByTag(tag)->getPosition()); }
    // What the arrow that is seen says.
    static std::string pointed() {
        pass(0.3f);
        std::string said;
        for (int arrow : shownOf(&guide(), {102, 104, 105, 106, 108}))
            said += text(guide().find(arrow), 1);
        return guide().isVisible() ? said : "";
    }
    bool show(unsigned step) const { return Lead::ShowLead(step, sheet, nullptr); }
};

TEST_F(Guide, AStepIsDueForItsOwnerMissionAndLevel) {
    start({{1},
           {.step = 2, .owner = 77},
           {.step = 3, .owner = 78},
           {.step = 4, .maxLevel = 10},
           {.step = 5, .maxLevel = 9},
           {.step = 6, .mission = 1, .state = 3},
           {.step = 7, .mission = 1}},
          [](ServerHero& hero) {
              hero.level = 10;
              hero.progress.completed = {1, 2};
              hero.progress.missions = {{3, 0}, {102, 0}};
          });
    openDialog();
    Ids rows;
    for (unsigned step = 1; step <= 8; ++step)
        rows.push_back(Lead::CheckShow(step, sheet));
    EXPECT_EQ(rows, (Ids{0, 1, -1, 3, -1, 5, -1, -1}));
    EXPECT_EQ(Lead::CheckShow(2, nullptr), -1);

    for (const auto& [mission, state] : {std::pair{4u, 0u}, {102, 1}, {3, 2}, {1, 3}}) {
        for (unsigned kind = 0; kind <= 4; ++kind)
            EXPECT_EQ(Lead::CheckMissionState(mission, kind), kind == state) << mission << " " << kind;
    }
}

TEST_F(Guide, TheProfileRemembersWhatAHeroHasSeen) {
    start({{1}, {2}, {509}, {510}});
    openDialog();
    app().profileDoc.AddAttribEx("CLeadInfoLayer/Lin/1") = "0";
    EXPECT_FALSE(show(1));
    EXPECT_FALSE(Lead::HasSaveLead(1));
    Lead::SaveLeadInfo(1);
    XmlParse saved;
    ASSERT_TRUE(saved.Parse(readHome("qm_profile.xml").c_str()));
    EXPECT_EQ(saved.FindAttribValueEx("CLeadInfoLayer/Lin/1"), "1");

    ASSERT_TRUE(show(2));
    guide().CloseDialog(false);
    ASSERT_TRUE(show(2));
    guide().CloseDialog(true);
    EXPECT_FALSE(show(2));
    for (unsigned step : {509, 510}) {
        EXPECT_TRUE(Lead::ShowLead(step, 0, 0, 0, sheet, nullptr));
        EXPECT_EQ(Lead::HasSaveLead(step), step == 510);
    }
}

TEST_F(Guide, ArrowsStandAtTheEdgeThatTheyPointTo) {
    start({{2},
           {.step = 4, .direction = 4},
           {.step = 5, .direction = 5, .talk = "从下面来的话。"},
           {.step = 6, .direction = 6},
           {.step = 8, .direction = 8, .side = 1, .talk = "从上面来的话。"},
           {.step = 12, .anchor = 1},
           {.step = 3, .direction = 3}});
    openDialog();
    const std::pair<int, Point> places[] = {{2, {500, 400}},  {4, {600, 350}}, {5, {500, 350 - 104}},
                                            {12, {400, 350}}, {6, {400, 350}}, {8, {500, 300}}};
    for (const auto& [step, place] : places) {
        ASSERT_TRUE(show(unsigned(step)));
        EXPECT_EQ(placeOf(100 + step % 10), place) << step;
        EXPECT_EQ(pointed(), "step" + std::to_string(step));
        EXPECT_EQ(guide().getChildByTag(kFrame)->getBoundingBox(), (engine::Rect{400, 300, 200, 100}));
        EXPECT_EQ(shows(&guide(), kTalk), step == 5 || step == 8);
        ASSERT_TRUE(play("wait 0.4\nshot guide_arrow" + std::to_string(step) + ".png"));
    }
    EXPECT_EQ(placeOf(kTalk), placeOf(198));

    ASSERT_TRUE(show(8));  // again: it does not start anew
    EXPECT_TRUE(shows(&guide(), 108));
    ASSERT_TRUE(show(2) && show(4));  // before the first arrow has appeared
    EXPECT_EQ(pointed(), "step4");
    EXPECT_FALSE(show(3));
    EXPECT_EQ(pointed(), "");
}

TEST_F(Guide, FindsItsTarget) {
    start({{1, -1},
           {2, -2},
           {.step = 3, .target = kGrid, .container = 2, .unit = 3},
           {.step = 4, .target = kPages, .container = 1, .unit = 3},
           {5, 999},
           {.step = 6, .target = kGrid, .container = 2, .unit = 4},
           {.step = 7, .container = 1}});
    openDialog();
    const Node* untagged = sheet->getChildByTag(0);
    auto* grid = sheet->find<CommonGrid>(kGrid);
    auto* pages = sheet->find<CommonPageScroll>(kPages);
    for (int i = 0; i < 4; ++i) {
        grid->addUnit(UIXMLMgr::createCommonCtrlByName("slot"), i, i, false);
        pages->addUnit(UIXMLMgr::createCommonCtrlByName("slot"), i, false, true);
    }
    grid->placeUnits(false);
    for (unsigned step = 0; const Node* target :
                            std::vector<const Node*>{sheet, untagged, grid->getUnit(3), pages->getUnit(3)}) {
        ASSERT_TRUE(show(++step));
        EXPECT_EQ(placeOf(kFrame), target->toWorld({})) << step;
    }
    EXPECT_FALSE(show(5) || show(6) || show(7));
    ASSERT_TRUE(Lead::ShowLead(5, kGrid, 2, 1, sheet, nullptr));
    EXPECT_EQ(placeOf(kFrame), grid->getUnit(1)->toWorld({}));
    grid->setPosition(grid->getPosition() + Point{30, 20});  // as in a dialog that grows
    pass(0.1f);
    EXPECT_EQ(placeOf(kFrame), grid->getUnit(1)->toWorld({}));
}

// On a screen that shows less than the whole width.
TEST_F(Guide, AShadeLeavesOnlyTheTargetToTheFinger) {
    start({{1},
           {.step = 2, .shade = 1, .talk = "别处都点不动，只有亮着的这一个可以。"},
           {.step = 3, .shade = 1}},
          {}, 800, 480);
    openDialog();
    ASSERT_TRUE(show(1));
    tap(sheet->find(kOtherButton));
    ASSERT_TRUE(show(2));
    tap(sheet->find(kOtherButton));
    tap(sheet->find(kButton));
    EXPECT_EQ(sheet->clicked, (Tags{kOtherButton, kButton}));

    const auto [width, height] = guide().getContentSize();
    float shaded = 0;
    for (int tag = 202; tag <= 205; ++tag) {
        const engine::Rect piece = guide().getChildByTag(tag)->getBoundingBox();
        EXPECT_TRUE(piece.x >= 0 && piece.x + piece.width <= width && shows(&guide(), tag)) << tag;
        EXPECT_FALSE(piece.contains(guide().toNode(sheet->toWorld({500, 350})))) << tag;
        shaded += piece.width * piece.height;
    }
    EXPECT_NEAR(shaded, width * height - 200 * 100, 1);
    ASSERT_TRUE(play("wait 0.6\nshot guide_shade.png"));

    const Point place = placeOf(kFrame);
    sheet->find(kButton)->setPosition({-500, 350});  // on land that still turns
    pass(0.1f);
    EXPECT_EQ(placeOf(kFrame), place);

    ASSERT_TRUE(show(3));  // about what has left the screen already
    tap(sheet->find(kOtherButton));
    EXPECT_EQ(sheet->clicked, (Tags{kOtherButton, kButton, kOtherButton}));
    sheet->find(kButton)->setPosition({500, 350});
    pass(0.1f);
    tap(sheet->find(kOtherButton));
    EXPECT_EQ(sheet->clicked, (Tags{kOtherButton, kButton, kOtherButton}));
}

TEST_F(Guide, OnlyWhatWasHiddenForNowComesBack) {
    start({{1}});
    openDialog();
    ASSERT_TRUE(show(1));
    Lead::Hide(nullptr);
    Lead::Hide(nullptr);
    EXPECT_EQ(pointed(), "");
    EXPECT_TRUE(Lead::Show(nullptr));
    EXPECT_EQ(pointed(), "step1");
    Lead::Hide(nullptr);
    Lead::Close(nullptr);
    Lead::Hide(nullptr);
    EXPECT_FALSE(Lead::Show(nullptr));
    EXPECT_FALSE(Lead::Ref(sheet, false));

    ASSERT_TRUE(show(1));
    Lead::Hide(nullptr);
    sheet->setVisible(false);
    EXPECT_FALSE(Lead::Show(nullptr)) << "it would point at nothing";
    EXPECT_EQ(pointed(), "");
}

// ---- What the HUD decides

constexpr int kMainMission = 7000, kToggle = 4600, kForge = 4613, kMissions = 4612;

TEST_F(Guide, TheHudOffersTheFirstStepThatHasATarget) {
    start({{.step = 1, .target = 987654, .previous = 0},
           {.step = 2, .target = kMainMission, .previous = 0},
           {.step = 3, .target = kToggle, .previous = 2},
           {4, kToggle}});
    EXPECT_EQ(pointed(), "step2");
    Lead::Hide(nullptr);  // as a talk does when it ends
    openLeadLayerForMainMissionTrack(0, 0);
    EXPECT_EQ(pointed(), "step2");

    Lead::SaveLeadInfo(2);
    openSetUpDialog();
    PlayMissionAnimate(cutScene(1));
    openLeadLayerForMainMissionTrack(0, 0);
    EXPECT_EQ(pointed(), "");
    hud().closeAllUI();
    openLeadLayerForMainMissionTrack(0, 0);
    EXPECT_EQ(pointed(), "step3");
    openLeadLayerForMainMissionTrack(4, 0);
    EXPECT_EQ(pointed(), "step4");
}

TEST_F(Guide, ANewFunctionIsAnnouncedAtTheToggleAndThenAtItsButton) {
    start({{.step = 1000, .target = kToggle, .direction = 6, .shade = 1}, {1008, kForge}},
          [](ServerHero& hero) {
              hero.level = 7;
              hero.progress.completed = {1, 2, 11, 14, 15};
          });
    const DialogTableKeeper keeper;
    for (DialogKind& kind : dialogTable()) {
        if (kind.className == "CEquipmentForgeLayer") kind.factory = findDialogKind("CSetUpLayer")->factory;
    }
    hud().pushCenterUI(hud().getInteractiveLayer());
    hero().missionSubject->AcceptMission(12);
    ASSERT_TRUE(play("expect \"step1000\" 5"));
    EXPECT_FALSE(hud().isStacked(hud().getInteractiveLayer()));
    EXPECT_EQ(shownOf(&guide(), {202, kBanner}), Tags{kBanner});
    EXPECT_EQ(text(&guide(), 212), "强化");

    ASSERT_TRUE(play("wait 1\nshot guide_banner.png"));
    tap(hud().find(kToggle));
    EXPECT_EQ(pointed(), "");  // it does not lie over the row that unfolds
    pass(1);
    EXPECT_EQ(pointed(), "step1008");
    EXPECT_EQ(placeOf(kFrame), hud().find(kForge)->toWorld({}));
    EXPECT_FALSE(shows(&guide(), kBanner));
    tap(hud().find(kForge));
    EXPECT_EQ(pointed(), "");
}

TEST_F(Guide, SomeStepsAreAnnouncedLikeANewFunction) {
    start({{1},
           {.step = 320, .mission = 11, .state = 1},
           {322, kToggle},
           {323, kMissions},
           {.step = 550, .mission = 102, .state = 1},
           {.step = 1000, .target = kToggle, .talk = "words"}},
          [](ServerHero& hero) {
              hero.level = 9;
              hero.progress.completed = {1, 2};
          });
    hero().missionSubject->AcceptMission(11);
    ASSERT_TRUE(play("expect \"step322\" 5"));
    ASSERT_TRUE(play("tap #4600\nwait 1"));
    EXPECT_EQ(pointed(), "step323");

    Lead::SaveLeadInfo(320);
    hero().missionSubject->AcceptMission(102);
    ASSERT_TRUE(play("expect CLeadInfoLayer#210 5"));
    EXPECT_EQ(pointed(), "step1000");
    EXPECT_EQ(shownOf(&guide(), {kTalk, kBanner}), Tags{kBanner});
    EXPECT_FALSE(Lead::ShowNewFuncLead(OpenMainBtnClassify(50), 1000, &hud(), nullptr));
}

TEST_F(Guide, ADialogPutsTheHudsStepAwayForAsLongAsItIsOpenButNotItsOwn) {
    start({{.step = 1, .target = kMainMission, .previous = 0}, {2}});
    EXPECT_EQ(pointed(), "step1");
    openSetUpDialog();
    PlayMissionAnimate(cutScene(1));
    hud().closeTopmostUI();
    EXPECT_EQ(pointed(), "");
    hud().closeTopmostUI();
    EXPECT_EQ(pointed(), "") << "the dialog is still shrinking away";
    pass(1);
    EXPECT_EQ(pointed(), "step1");

    openDialog();
    ASSERT_TRUE(show(2));
    hud().pushFullscreenUI(sheet, 0);
    EXPECT_EQ(pointed(), "step2");
    openRedeemCodeDialog();
    EXPECT_EQ(pointed(), "");
    hud().closeTopmostUI();
    EXPECT_FALSE(guide().isVisible()) << "the dialog is still shrinking away";
    EXPECT_EQ(pointed(), "step2");
}

// The server has not heard that he took it.
TEST_F(Guide, LeadsBackToAMissionThatWasLostWithTheLine) {
    startOn(1280, 720);
    enterTown();
    ASSERT_TRUE(play("expect \"点这里寻路\" 10"));
    ASSERT_TRUE(hero().missionSubject->AcceptMission(1));
    ASSERT_TRUE(play("expect \"去药铺\" 10"));
    app().gameClient.Close();
    ASSERT_TRUE(play("tap \"重连\" 5"));
    ASSERT_TRUE(runUntil([] { return app().gameClient.isConnected(); }));
    quieten();
    EXPECT_TRUE(play("expect \"点这里寻路\" 10\ngone \"去药铺\""));
}

TEST_F(Guide, MakesWayForTheListOfMissionsWhileThatIsUnfolded) {
    start({{.step = 1, .target = kMainMission, .previous = 0}});
    EXPECT_EQ(pointed(), "step1");
    ASSERT_TRUE(play("tap #13210\nwait 1"));
    EXPECT_EQ(pointed(), "");
    ASSERT_TRUE(play("tap #13203\nwait 1"));
    EXPECT_EQ(pointed(), "step1");
}

// ---- The comic

class Comic : public Story {
protected:
    // Each panel has two pictures and the attributes given for it.
    void start(const std::vector<std::string>& panels) {
        writeContent("panel.xml", R"(<comic common_type="comic_page">
            <child common_type="slot" t="1000"/><child common_type="slot" t="1001"/></comic>)");
        std::string layouts, scripts;
        for (size_t i = 0; i < panels.size(); ++i) {
            layouts += " Layer" + std::to_string(i) + "='panel.xml'";
            scripts += "<NewbieCommicLayer" + std::to_string(i) + " " + panels[i] + "/>";
        }
        XmlParse config;
        ASSERT_TRUE(config.Parse(("<client><NewbieCommic" + layouts + "/>" + scripts + "</client>").c_str()));
        app().configDoc.Merge(config);
        app().SwitchTo_NewbieComicScene();
        frame();
    }
    static std::string caption() { return text(find<NewbieComicLayer>(), 2000); }
    static bool isOver() { return running<RoleCreationScene>(); }
};

TEST_F(Comic, ATapCompletesTheCaptionAndTheNextGoesOn) {
    writeContent("sound/night.wav", "");
    configure("LoginScene/Music", "sound/night.wav");
    start({"Action0='delay(1)' Sound0='' Action1='hide()' Sound1='' Action2='no step'",
           "Action0='show()' Sound0=''"});
    tapScreen();
    tapScreen();
    EXPECT_EQ(caption().find("很"), std::string::npos);
    pass(1);
    EXPECT_EQ(caption().substr(0, 3), "很");
    EXPECT_EQ(caption().find("。"), std::string::npos);
    tapScreen();
    EXPECT_EQ(caption(), "很久以前，鬼王被锁进了光阴狱。");

    pass(2.5f);
    EXPECT_TRUE(shows(find<NewbieComicLayer>(), 1001));
    pass(0.7f);
    EXPECT_FALSE(shows(find<NewbieComicLayer>(), 1001));
    for (int taps = 0; taps < 3; ++taps)
        tapScreen();
    EXPECT_EQ(caption(), "一千年过去，锁链一根一根地断了。");
    tapScreen();
    EXPECT_TRUE(isOver());
    EXPECT_TRUE(app().currentMusic.view().ends_with("night.wav"));
}

TEST_F(Comic, PanelsThatPlayNothingDontHoldTheReader) {
    start({"", "Action0='nonsense()' Sound0=''", "", "", "Action0='show()' Sound0=''", ""});
    for (int taps = 0; taps < 3; ++taps)
        tapScreen();
    EXPECT_EQ(caption(), "这天清早，一个年轻人走进了青石镇。");  // there is no fifth text
    tapScreen();
    EXPECT_TRUE(isOver());
}

TEST_F(Comic, APictureThatMovesForEverDoesntHoldTheReader) {
    start({"Action0='repeatforever(moveby(1,0,0))' Sound0=''"});
    tapScreen();
    EXPECT_EQ(caption(), "很久以前，鬼王被锁进了光阴狱。");
    tapScreen();
    EXPECT_TRUE(isOver());
}

TEST_F(Comic, PanelsThatAreMissingArePassedOver) {
    configure("NewbieCommic/Layer0", "missing.xml");
    app().configDoc.DelNode("NewbieCommicLayer1", true);
    app().SwitchTo_NewbieComicScene();
    ASSERT_TRUE(play("expect NewbieComicLayer\"山里\" 5"));

    app().configDoc.DelNode("NewbieCommic", true);
    app().SwitchTo_NewbieComicScene();
    ASSERT_TRUE(play("wait RoleCreationScene 1"));
}

TEST_F(Comic, TheBackKeyLeadsToTheLogin) {
    start({"Action0='delay(9)' Sound0=''"});
    ASSERT_TRUE(play("key back\nwait 0.1"));
    EXPECT_TRUE(running<LoginScene>());
}

}  // namespace
