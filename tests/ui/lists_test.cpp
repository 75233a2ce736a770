// Grids, paged lists, tabs, the wheel, bars and moving texts: built from layouts and worked by a finger.
#include "Classes/UI/Controller/controls/CLoadingTips.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CRollLabel.h"
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CTalkLabel.h"
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonPage.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/LongList.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "engine/input.h"
#include "tests/game/game_test.h"
#include "tests/game/play.h"
#include "tests/ui/finger.h"

using namespace Tarnhold;
using namespace engine;

namespace {

using Numbers = std::vector<int>;

class Host : public CommonLayer, public CTabControlButtonDelegate {
public:
    LAYOUT_CALLBACKS(Host, CommonLayer);

    void note(Object* sender) { called.push_back(sender->asNode()->getTag()); }
    void close(Object*) { removeFromParent(); }
    void noteWheel(Node* wheel) { called.push_back(static_cast<WheelScroll*>(wheel)->GetChoose()); }
    bool BeforeUnitBtnActive(unsigned index) override { return int(index) != lockedTab; }

    Numbers called;
    int lockedTab = -1;
};
const CallbackTable<Host> Host::callbacks = {{"note", &Host::note}, {"close", &Host::close}};

// Counts how often it is drawn.
class Cell : public Node {
public:
    bool init() override {
        setContentSize({50, 50});
        return true;
    }
    void draw() override { ++drawn; }

    int drawn = 0;
};

class ListsTest : public GameTest {
protected:
    // The control with tag 1, in a dialog of its own that fills the screen.
    template <class T>
    T* build(const std::string& children) {
        if (host) host->removeFromParent();
        std::string path = "ui/config/lists" + std::to_string(++layouts_) + ".xml";
        writeContent(path, "<dialog csize='0,0,1,1'>" + children + "</dialog>");
        host = UIXMLMgr::createLayerWithXmlByPath<Host>(path.c_str(), running<engine::Scene>());
        return host ? host->find<T>(1) : nullptr;
    }

    // 500 x 300 at (400, 200), with dots; its page events go to `pages`.
    CommonPageScroll* buildList(const std::string& attributes, int units) {
        auto* list = build<CommonPageScroll>(
            "<child common_type='pages' t='1' csize='500,300,0,0' grid='1' "
            "position='1,1,400,200,0,0' " +
            attributes + "/>");
        for (int i = 0; i < units; ++i)
            EXPECT_TRUE(list->addUnit(make<Cell>(), CommonPageScroll::kAppend, false, false));
        list->placePages(true, true, 0);
        pages.clear();
        list->pageEvent += [this](CommonPageScroll*, int page) { pages.push_back(page); };
        return list;
    }

    // 500 wide at (400, 200), with the third of its six units in the centre.
    WheelScroll* buildWheel(const std::string& attributes = "unit_width='100'") {
        std::string units;
        for (int i = 0; i < 6; ++i)
            units += "<add_unit common_type='slot'/>";
        auto* wheel = build<WheelScroll>(
            "<child ctype='wheel_scroll' t='1' csize='500,100,0,0' position='1,1,400,200,0,0' " + attributes +
            ">" + units + "<add_unit common_type='unknown'/></child>");
        wheel->setListener({host.get(), &Host::noteWheel});
        return wheel;
    }

    static bool isCentred(WheelScroll* wheel, int index) {
        return wheel->GetChoose() == index && (wheel->GetUnit(index)->getPosition().x == 200 ||
                                               wheel->GetCopy(index)->getPosition().x == 200);
    }

    // A finger that goes there in ten steps, and stays down.
    static void slide(Point from, Point to) {
        finger::down(from);
        for (int step = 1; step <= 10; ++step) {
            frame();
            finger::move(from + (to - from) * (step / 10.0f));
        }
    }
    static void lift(Point at) {
        finger::up(at);
        frame();
    }
    static void comeToRest() { frame(1 / 30.0f, 90); }

    Weak<Host> host;
    Numbers pages;

private:
    int layouts_ = 0;
};

// ---- grids

TEST_F(ListsTest, GridFillsRowsFromTheTopLeftAndShrinksToWhatIsUsed) {
    const struct {
        int rows, columns, units;
        Size shrunk, resized;
        Point last;
    } cases[] = {
        {3, 4, 5, {222, 92}, {222, 92}, {5, 2}},
        {3, 4, 12, {222, 140}, {222, 140}, {167, 2}},
        {1, 4, 2, {114, 44}, {222, 44}, {59, 2}},
        {0, 0, 3, {60, 44}, {60, 140}, {5, -94}},  // more units than cells
    };
    for (const auto& c : cases) {
        auto* grid = CommonGrid::createWithData({c.rows, c.columns, {50, 40}, {5, 2}, 8, 4});
        for (int i = 0; i < c.units; ++i)
            ASSERT_TRUE(grid->addUnit(make<Cell>(), i, 100 + i, true));
        grid->placeUnits(true);
        EXPECT_EQ(grid->getContentSize(), c.shrunk) << c.units;
        EXPECT_EQ(grid->getUnitByTag(99 + c.units)->getBoundingBox(), Rect(c.last, {50, 40})) << c.units;
        grid->Resize();
        EXPECT_EQ(grid->getContentSize(), c.resized) << c.units;

        EXPECT_FALSE(grid->addUnit(grid->getUnit(0), 0, 0, false));
        EXPECT_FALSE(grid->addUnit(make<Cell>(), c.units + 1, 0, false));
        EXPECT_FALSE(grid->removeUnit(c.units));
        grid->clear();
        grid->Resize();
        EXPECT_EQ(grid->getChildCount(), 0);
        EXPECT_EQ(grid->getContentSize().height, 4);
    }
}

TEST_F(ListsTest, CellSizesOfLayouts) {
    const std::pair<const char*, Size> cases[] = {
        {"ctype='grid'", {100, 100}},
        {"ctype='grid' unit_size='60,40'", {60, 40}},
        {"ctype='grid' unit_size='0,40'", {100, 100}},
        {"ctype='grid' unit_size='0,30,0,0' col_count='4' col_space='8'", {94, 30}},
        {"ctype='grid' unit_size='0,0,0.25,0,0.5'", {100, 50}},
        {"ctype='grid' unit_size='0,0,0.5,1' unit_size_ref_node='2'", {45, 70}},
        {"ctype='grid' unit_size='0,0,0.5,1' unit_size_ref_node='3'", {100, 100}},
        {"ctype='page_scroll' g_unit_size='60,40'", {100, 100}},  // counts only with `grid`
        {"ctype='page_scroll' grid='1' g_unit_size='60,40,7'", {60, 40}},
        {"ctype='page_scroll' grid='1' g_unit_size='-10,0,1,0.25'", {390, 50}},
        {"ctype='page_scroll' grid='1' g_unit_size='0,0,1,1' g_unit_size_ref_node='2'", {90, 70}},
    };
    for (const auto& [attributes, size] : cases) {
        Node* node = build<Node>(std::string("<child ctype='node' t='2' csize='90,70,0,0'/>"
                                             "<child t='1' csize='400,200,0,0' ") +
                                 attributes + "/>");
        auto* list = dynamic_cast<CommonPageScroll*>(node);
        CommonGrid* grid = list ? list->createGrid() : dynamic_cast<CommonGrid*>(node);
        ASSERT_TRUE(grid) << attributes;
        EXPECT_EQ(grid->getShape().unitSize, size) << attributes;
    }
}

// ---- paged lists

TEST_F(ListsTest, RemovingAUnitPullsTheLaterOnesBackOverAllPages) {
    auto* list = buildList("g_row_count='3' g_col_count='4'", 25);
    ASSERT_EQ(list->getPageCount(), 3);
    EXPECT_EQ(list->getPage(1)->getChildByTag(12), list->getUnit(12));
    Point lastCell = list->getUnit(11)->getPosition();

    EXPECT_FALSE(list->removeUnit(25));
    EXPECT_FALSE(list->removeUnit(-1));
    ASSERT_TRUE(list->removeUnit(0));
    EXPECT_EQ(list->getPageCount(), 2);
    ASSERT_EQ(list->getUnitCounts(), 24);
    for (int i = 0; i < 24; ++i)
        EXPECT_EQ(list->getUnit(i)->getTag(), i + 1);
    EXPECT_EQ(list->getUnit(11)->getPosition(), lastCell);
    EXPECT_EQ(list->getUnit(23)->getPosition(), lastCell);
    EXPECT_FALSE(list->getUnit(24));
    EXPECT_FALSE(list->getUnit(-1));
}

TEST_F(ListsTest, TheDotsOfManyPagesStayAsWideAsTheList) {
    auto* list = buildList("g_col_count='5'", 500);
    const CommonPage* dots = list->getPageCtl();
    for (int page : {0, 40, 99}) {
        list->setChoosedPageIndex(page, true, true);
        EXPECT_LE(dots->getContentSize().width, list->getBoundingBox().width);
        const Node* chosen = dots->getChildByTag(page + 1);
        EXPECT_TRUE(chosen->isVisible());
        EXPECT_GE(chosen->getBoundingBox().x, 0);
        EXPECT_LE(chosen->getBoundingBox().right(), dots->getContentSize().width);
        EXPECT_EQ(dots->getChildByTag(1)->isVisible(), page == 0);
    }
}

TEST_F(ListsTest, ChoosingAPageMovesTheListAndItsDots) {
    auto* list = buildList("g_col_count='5'", 12);
    CommonPage* dots = list->getPageCtl();
    EXPECT_EQ(dots->getBoundingBox(), Rect(621, 177, 58, 14));

    list->setChoosedPageIndexByPageTag(7, true);
    list->setChoosedPageIndex(3, true, true);  // there is none
    EXPECT_EQ(list->getContentOffset().x, -500);
    EXPECT_EQ(list->getChoosedPageIndex(), 1);
    list->placePages(true, true, CommonPageScroll::kLastPage);
    EXPECT_EQ(list->getContentOffset().x, -700) << "the last page is two cells wide";
    EXPECT_EQ(pages, (Numbers{1, 2}));
    slide({890, 220}, {850, 220});  // on, though there is no more
    lift({850, 220});
    comeToRest();
    EXPECT_EQ(list->getChoosedPageIndex(), 2);

    list->removePage(2);
    list->placePages(true, true, 0);
    EXPECT_FALSE(dots->getChildByTag(3)->isVisible());
    list->setVisible(false);
    EXPECT_FALSE(dots->isVisible());
    list->clear();
    EXPECT_EQ(dots->getChildCount(), 0);
    EXPECT_EQ(list->getUnitCounts(), 0);
    list->keepPage();
    EXPECT_EQ(dots->getChildCount(), 0) << "there is nothing to leaf through";
}

TEST_F(ListsTest, ASlideSnapsToThePageThatIsNearestOrFlungTo) {
    const struct {
        const char* attributes;
        Point to;
        int framesHeld, page;
    } cases[] = {
        {"", {630, 220}, 900, 1},  // more than half of the view, and very slowly
        {"", {650, 220}, 900, 0},
        {"", {690, 220}, 0, 1},  // a fling turns one page, however fast
        {"", {600, 220}, 0, 1},  // also once it is dragged past the middle
        {"", {90, 220}, 0, 2},
        {"", {1200, 220}, 0, 0},
        {"unit_page_space_x='20'", {690, 220}, 0, 1},
        {"dir='1'", {890, 380}, 900, 1},
        {"dir='1'", {890, 360}, 900, 0},
        {"dir='1'", {890, 20}, 0, 0},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(testing::Message() << c.attributes << " to " << c.to.x << "," << c.to.y);
        auto* list = buildList(std::string("g_row_count='2' g_col_count='2' ") + c.attributes, 20);
        Point firstPage = list->getPage(0)->toWorld({});
        slide({890, 220}, c.to);
        frame(c.framesHeld / 30.0f / 100, 100);
        lift(c.to);
        comeToRest();
        EXPECT_EQ(pages, (Numbers{CommonPageScroll::kTouched, c.page}));
        EXPECT_EQ(list->getChoosedPageIndex(), c.page);
        EXPECT_EQ(list->getPage(c.page)->toWorld({}), firstPage);
    }
}

TEST_F(ListsTest, ASwipeThatFollowsAtOnceTurnsTheNextPage) {
    auto* list = buildList("g_row_count='2' g_col_count='2'", 20);
    for (int swipe = 0; swipe < 3; ++swipe) {
        finger::down({890, 220});
        finger::move({840, 220});
        lift({840, 220});
    }
    comeToRest();
    EXPECT_EQ(pages, (Numbers{-1, 1, -1, 2, -1, 3}));
    EXPECT_EQ(list->getChoosedPageIndex(), 3);
}

TEST_F(ListsTest, SnappingSurvivesALostFingerAndYieldsToAChosenPage) {
    auto* list = buildList("", 4);
    slide({890, 220}, {500, 220});
    input().fingersLost();
    comeToRest();
    EXPECT_EQ(list->getContentOffset().x, -500);

    slide({890, 220}, {700, 220});
    lift({700, 220});
    list->setChoosedPageIndex(0, false, true);
    comeToRest();
    EXPECT_EQ(list->getContentOffset().x, 0);
}

TEST_F(ListsTest, AFreeListGlidesAndEndsWithItsLastRow) {
    // Four rows are lower than the view.
    auto* list = buildList(
        "dir='1' mode='1' page_space='10' g_row_count='4' g_row_space='10' g_unit_size='500,50'", 21);
    auto heightOf = [&](int unit) { return list->getUnit(unit)->toWorld({}).y; };
    EXPECT_EQ(heightOf(0), 450);
    EXPECT_EQ(heightOf(4), 210);

    slide({600, 220}, {600, 420});
    lift({600, 420});
    float lifted = heightOf(0);
    comeToRest();
    EXPECT_GT(heightOf(0), lifted + 100);

    list->placePages(true, true, CommonPageScroll::kLastPage);
    EXPECT_EQ(heightOf(20), 200);
    slide({600, 220}, {600, 420});
    lift({600, 420});
    comeToRest();
    EXPECT_EQ(heightOf(20), 200);
}

TEST_F(ListsTest, AGlidingListStopsUnderAFingerThatPressesARow) {
    auto* list = buildList("dir='1' mode='1' g_row_count='6' g_unit_size='500,50'", 60);
    for (int row = 0; row < 60; ++row)
        list->getUnit(row)->setTouchFlags(touch::kItemWord);
    slide({600, 220}, {600, 420});
    lift({600, 420});
    const Point lifted = list->getContentOffset();
    frame();
    EXPECT_NE(list->getContentOffset(), lifted);
    finger::down({420, 300});
    frame();
    const Point stopped = list->getContentOffset();
    comeToRest();
    EXPECT_EQ(list->getContentOffset(), stopped);

    slide({600, 220}, {600, 420});
    EXPECT_TRUE(list->isDragging());
    input().fingersLost();
    frame();
    EXPECT_FALSE(list->isDragging());
}

TEST_F(ListsTest, RowsOutOfViewAreNotDrawn) {
    for (const char* rows : {"6", "500"}) {  // many pages, and one long grid
        auto* list =
            buildList(std::string("dir='1' mode='1' g_unit_size='500,50' g_row_count='") + rows + "'", 500);
        if (list->getPageCount() == 1) {
            static_cast<CommonGrid*>(list->getPage(0))->Resize();
            list->placePages(true, false, 0);
        }
        list->setContentOffset(list->getContentOffset() + Point{0, 100 * 50 + 25});
        frame();
        for (int row = 0; row < 500; ++row) {
            int drawn = static_cast<Cell*>(list->getUnit(row))->drawn;
            EXPECT_GE(drawn, int(row >= 100 && row <= 106)) << row;
            EXPECT_LE(drawn, int(row >= 98 && row <= 108)) << row;  // their badges may reach into the view
        }
    }
}

TEST_F(ListsTest, ALongListMakesOnlyTheRowsThatAreSeen) {
    auto* list = build<CommonPageScroll>(
        "<child common_type='rows' t='1' csize='72,312,0,0' grid='1' g_row_count='4' g_col_count='1' "
        "g_unit_size='72,72' g_row_space='8'/>");
    ASSERT_TRUE(list);
    std::map<Node*, int> rows;  // with what each shows
    LongList longList;
    longList.init<CommonNode>(*list, "slot", [&](CommonNode& row, int index) { rows[&row] = index; });
    longList.update(500);
    frame();
    EXPECT_LE(rows.size(), 8u);
    EXPECT_GE(rows.size(), 4u);
    EXPECT_EQ(list->getContentSize().height, 500 * 80 - 8);

    // News leaves the player where he is, also when the list has become longer or shorter.
    const auto fromTop = [&] { return list->getContentOffset().y - list->getLowestOffset().y; };
    list->setContentOffset({0, list->getLowestOffset().y + 16'000});
    frame();
    for (const int count : {500, 502, 498}) {
        rows.clear();
        longList.update(count);
        frame();
        EXPECT_FLOAT_EQ(fromTop(), 16'000);
        EXPECT_LE(rows.size(), 12u);
        EXPECT_TRUE(std::ranges::any_of(rows, [](const auto& row) { return row.second == 200; }));
    }
    rows.clear();
    longList.update(2);
    frame();
    EXPECT_EQ(std::pair(rows.size(), fromTop()), std::pair(size_t(2), 0.0f));
    longList.update(0);
    frame();
    EXPECT_EQ(list->getPageCount(), 0);
}

TEST_F(ListsTest, DotsAndArrowsNeedTheirPicturesAndAParent) {
    const std::pair<const char*, int> cases[] = {
        {"common_type='pages'", 1},
        {"common_type='rows'", 0},
        {"common_type='rows' show_page_or_arrow='1'", 2},
        {"common_type='rows' show_page_or_arrow='1' arrow_leftup_img='missing.png'", 0},
        {"common_type='pages' pagectl_choose_img='missing.png'", 0},
        {"ctype='page_scroll' show_page_or_arrow='1'", 0},
    };
    for (const auto& [attributes, beside] : cases) {
        EXPECT_TRUE(build<CommonPageScroll>(std::string("<child t='1' ") + attributes + "/>")) << attributes;
        EXPECT_EQ(host->getChildCount(), 1 + beside) << attributes;
    }
    auto* alone = UIXMLMgr::createNodeFromCommonCtlName<CommonPageScroll>("pages");
    ASSERT_TRUE(alone);
    EXPECT_FALSE(alone->getPageCtl());
}

// ---- tabs and switches

TEST_F(ListsTest, TabsSwitchUnlessTheDialogRefuses) {
    auto* bar = build<CTabControlButton>(R"(
        <child common_type="tabs" t="1" position="1,1,100,100,0,0">
          <child common_type="tab" t="21" str="甲" callback="note"/>
          <child ctype="node" t="9"/>
          <child common_type="tab" t="22" str="乙" callback="note"/>
          <child common_type="tab" t="23" str="丙" callback="note"/>
          <child common_type="tab" t="24" str="丁" callback="close"/>
        </child>)");
    ASSERT_EQ(bar->getUnitCount(), 4);
    auto shown = [&] {
        std::string looks;
        for (Node* tab : bar->getUnits())
            looks += std::string(tab->getChildByTag(1)->isVisible() ? "X" : "") +
                     (tab->getChildByTag(2)->isVisible() ? "-" : "");
        return looks;
    };
    EXPECT_EQ(shown(), "X---");
    bar->setDelegate(host.get());
    host->lockedTab = 2;

    ASSERT_TRUE(play("tap \"乙\"\ntap \"丙\"\ntap 640,120"));  // the last one beside the tabs
    EXPECT_EQ(shown(), "-X--");
    EXPECT_EQ(bar->getBtnTagByIndex(bar->getChoosedIndex()), 22);
    ASSERT_TRUE(play("drag 400,120 150,120 0.2"));
    EXPECT_EQ(shown(), "X---");
    EXPECT_TRUE(bar->activateBtnByTag(22, false));
    EXPECT_FALSE(bar->activateBtnByTag(9, true));
    EXPECT_EQ(host->called, (Numbers{22, 21}));
    ASSERT_TRUE(play("tap \"丁\"\ngone \"甲\""));
}

TEST_F(ListsTest, SwitchesAndRadioButtonsCallTheirDialog) {
    auto* flag = build<CheckBoxButton>(R"(
        <child common_type="switch" t="1" position="1,1,100,100,0,0" callback="note"/>
        <child common_type="radio" t="2" position="1,1,300,100,0,0" callback="note"/>)");
    EXPECT_EQ(flag->getChildByTag(12)->getPosition(), (Point{24, 24}));
    ASSERT_TRUE(play("tap 120,120\ntap 320,120\nwait 0.5"));
    EXPECT_EQ(flag->getChildByTag(12)->getPosition(), (Point{64, 24}));
    EXPECT_TRUE(host->find<CRadioBtn>(2)->getChecked());
    EXPECT_EQ(host->called, (Numbers{1, 2}));
}

TEST_F(ListsTest, ATabClicksWhoeverChoosesItAndASwitchOnlyUnderAFinger) {
    writeContent("tick.wav", "x");
    auto clicked = [&] { return std::exchange(app().effectHistory, {}).size() == 1; };
    auto* bar = build<CTabControlButton>(R"(
        <child common_type="tabs" t="1" position="1,1,100,300,0,0">
          <child common_type="tab" str="甲" callback="note" ClickSound="tick.wav"/>
          <child common_type="tab" str="乙" callback="note" ClickSound="tick.wav"/>
        </child>
        <child common_type="switch" t="2" position="1,1,100,100,0,0" callback="note" ClickSound="tick.wav"/>
        <child common_type="radio" t="3" position="1,1,300,100,0,0" callback="note" ClickSound="tick.wav"/>)");
    host->find<CheckBoxButton>(2)->activateBtn(true, true, false);
    host->find<CRadioBtn>(3)->activateBtn(true, true);
    host->setVisible(false);
    bar->setChoosedIndex(1);
    host->setVisible(true);
    EXPECT_TRUE(app().effectHistory.empty()) << "set by a dialog that opens";
    bar->setChoosedIndex(1);
    EXPECT_TRUE(clicked());
    EXPECT_EQ(host->called.size(), 2u);

    for (const char* tap : {"tap \"甲\"", "tap 120,120", "tap 320,120"}) {
        ASSERT_TRUE(play(tap));
        EXPECT_TRUE(clicked()) << tap;
    }
    bar->setDelegate(host.get());
    host->lockedTab = 1;
    ASSERT_TRUE(play("tap \"乙\""));
    EXPECT_FALSE(clicked()) << "refused";
}

// ---- the wheel

TEST_F(ListsTest, ATappedUnitTurnsToTheCentre) {
    auto* wheel = buildWheel();
    ASSERT_EQ(wheel->GetUnitCount(), 6);
    EXPECT_TRUE(isCentred(wheel, 2));
    for (auto [x, chosen] : {std::pair{750, 3}, {450, 1}, {450, 5}, {690, 5}, {880, 1}}) {
        ASSERT_TRUE(play("tap " + std::to_string(x) + ",250\nwait 1"));
        EXPECT_TRUE(isCentred(wheel, chosen)) << x;
    }
    EXPECT_EQ(host->called, (Numbers{3, 1, 5, 1}));
}

TEST_F(ListsTest, AFlungWheelTravelsWithoutAGapAndRestsOnAUnit) {
    const struct {
        float speed;
        int chosen, frames;
    } cases[] = {
        {20, 2, 6},    {-449, 2, 6},  // too slow: back by the 30 points
        {450, 1, 9},   {-450, 2, 9},    {4725, 5, 32},
        {9000, 4, 54}, {-50000, 5, 54},  // 2700 points, and on to the next unit
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.speed);
        auto* wheel = buildWheel();
        wheel->Move(30);
        wheel->AnimateBySpeed(c.speed);
        int frames = 0;
        for (; host->called.empty() && frames < 100; ++frames) {
            frame();
            ASSERT_LE(wheel->GetUnit(0)->getPosition().x, 0);
            ASSERT_GE(wheel->GetCopy(5)->getPosition().x + 100, 500);
        }
        EXPECT_NEAR(frames, c.frames, 1);
        EXPECT_TRUE(isCentred(wheel, c.chosen)) << wheel->GetChoose();
    }
}

TEST_F(ListsTest, TheWheelComesToRestHoweverTheFingerLeaves) {
    auto* wheel = buildWheel();
    slide({850, 250}, {450, 250});  // the first 40 points only begin the slide
    frame(1 / 30.0f, 3);
    lift({450, 250});
    comeToRest();
    EXPECT_TRUE(isCentred(wheel, 0)) << "after a rest";

    slide({850, 250}, {450, 250});
    lift({450, 250});
    comeToRest();
    EXPECT_TRUE(isCentred(wheel, 5)) << "flung: " << wheel->GetChoose();

    slide({850, 250}, {450, 250});
    input().fingersLost();
    comeToRest();
    EXPECT_TRUE(isCentred(wheel, 3)) << "lost";

    // A tap stops it, and does not turn the tapped unit to the centre.
    wheel->AnimateBySpeed(-9000);
    frame(1 / 30.0f, 5);
    input().fingerDown(0, 880, 470);
    frame();
    float stopped = wheel->GetUnit(0)->getPosition().x;
    lift({880, 250});
    comeToRest();
    EXPECT_LE(std::abs(std::remainder(wheel->GetUnit(0)->getPosition().x - stopped, 600.0f)), 50);
    EXPECT_TRUE(isCentred(wheel, wheel->GetChoose()));
    EXPECT_EQ(host->called.size(), 4u);
}

TEST_F(ListsTest, AWheelWithoutAUnitWidthStandsStill) {
    for (const char* width : {"", "unit_width='-2147483648'"}) {
        auto* wheel = buildWheel(width);
        wheel->Move(30);
        wheel->AnimateBySpeed(5000);
        ASSERT_TRUE(play("tap 450,250\ndrag 850,250 450,250 0.2\nwait 1"));
        EXPECT_EQ(wheel->GetUnit(0)->getPosition(), Point());
        EXPECT_EQ(wheel->GetChoose(), -1);
    }
}

// ---- bars and moving texts

TEST_F(ListsTest, ABarStretchesToItsSizeAndNeedsAPictureOfItsOwn) {
    auto* bar = build<CProgressTimer>(
        "<child ctype='progress' t='1' filename='ui/parts/bar.png' csize='424,6,0,0'/>");
    EXPECT_EQ(bar->getPicture()->getBoundingBox().size(), (Size{424, 6}));
    EXPECT_EQ(bar->getPercentage(), 100);
    EXPECT_EQ(bar->getType(), ProgressTimer::kBarToo);
    EXPECT_FALSE(build<Node>("<child ctype='progress' t='1'/>"));
    EXPECT_FALSE(build<Node>("<child ctype='progress' t='1' filename='missing.png'/>"));
}

TEST_F(ListsTest, MovingTextsTakeTheirAttributes) {
    EXPECT_EQ(build<CRollLabel>("<child ctype='roll_label' t='1'/>")->getColor(), (Rgb{255, 200, 20}));
    EXPECT_EQ(build<CRollLabel>("<child ctype='roll_label' t='1' color3='1,2'/>")->getColor(),
              (Rgb{255, 127, 0}));
    auto* marquee =
        build<CRollLabel>("<child ctype='roll_label' t='1' speed='90' position='1,5,0,300,0,0'/>");
    marquee->setString("告示");
    frame();
    Point start = marquee->getPosition();
    frame(1 / 30.0f, 10);
    EXPECT_NEAR(start.x - marquee->getPosition().x, 30, 0.1);
    EXPECT_EQ(start.y, 300);

    EXPECT_FALSE(build<Node>("<child ctype='loading_tips' t='1'/>"));
    EXPECT_TRUE(build<CLoadingTips>("<child ctype='loading_tips' t='1' tips='ui/parts/dot.png'/>"));

    writeContent("talk.txt", "\xEF\xBB\xBF你好");
    EXPECT_EQ(build<CTalkLabel>("<child ctype='talk_label' t='1' str_file='talk.txt' str='-'/>")->getString(),
              "你好");
    auto* talk = build<CTalkLabel>("<child ctype='talk_label' t='1' csize='200,60,0,0' update_time='1'/>");
    EXPECT_EQ(talk->getDimensions(), (Size{200, 60}));
    talk->setTalkMode(true);
    talk->setString("abcdef");
    frame(0.1f, 25);
    EXPECT_EQ(talk->getString(), "ab");
}

}  // namespace
