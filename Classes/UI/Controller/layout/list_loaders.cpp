// The control types of lists, tabs, switches, wheels and bars.
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "Classes/UI/Controller/layout/CXmlLoader.h"
#include "foundation/log.h"

namespace Tarnhold {

using namespace engine;

namespace {

// ---- grids

// Four or five numbers, like those of `csize`; but without a reference they refer to the control itself.
std::optional<Size> relativeSize(const Node& control, const std::vector<float>& n, const XString& reference) {
    if (n.size() != 4 && n.size() != 5) return {};
    const Node* node = reference.IsEmpty() ? &control : UIXMLMgr::findRefNode(control, reference);
    if (!node) return {};
    return NodeUtil::getSizeWithRefNode(node, {}, n[0], n[1], n[2], n[3], n.size() == 5 ? n[4] : 0);
}

template <class Grid>
bool initGrid(Grid& grid, const ControlXml& xml) {
    GridAtt shape{.rows = xml.integer("row_count", 1),
                  .columns = xml.integer("col_count", 1),
                  .margin = {xml.number("unit_page_space_x"), xml.number("unit_page_space_y")},
                  .rowSpacing = xml.integer("row_space"),
                  .columnSpacing = xml.integer("col_space")};
    if (auto size = xml.size("unit_size"); size && std::abs(size->width) > 0.0001f) shape.unitSize = *size;
    return grid.initWithData(shape);
}

template <class Grid>
void setGrid(Grid& grid, const ControlXml& xml) {
    if (auto size = relativeSize(grid, xml.numbers("unit_size"), xml.text("unit_size_ref_node"))) {
        grid.setUnitSize(*size);
    }
}

// ---- tabs

// The tabs were built as plain children: now they become the units of the bar, which takes their touches. The
// first one is chosen.
void takeOverTabs(CTabControlButton& bar, const ControlXml&) {
    auto children = bar.getChildren();
    for (Node* child : *children) {
        auto* tab = dynamic_cast<CTabBtnUnit*>(child);
        if (!tab) continue;
        tab->show(bar.getUnitCount() == 0);
        bar.removeChild(child, false);
        bar.addUnit(child, bar.getUnitCount(), child->getTag(), false);
        child->setTouchFlags(0);
    }
    if (bar.getUnitCount() == 0) {
        return logLine(
            "CTabControlBtnXmlLoader::onAfterChildPrepared failed: CTabControlButton(tag=[%d]) need "
            "buttons as children",
            bar.getUITag());
    }
    bar.placeUnits(false);
}

void setTab(CTabBtnUnit& tab, const ControlXml& xml) {
    if (SelectorObject target; CXmlLoader::getCallBackFunc("callback", xml, &tab, target))
        tab.setTarget(target);
    tab.setClickSound(xml.text("ClickSound"));
}

void finishTab(CTabBtnUnit& tab, const ControlXml& xml) {
    tab.onAfterChildPrepared();
    if (xml.has("str")) tab.setString(xml.translated("str"));
}

// ---- switches and radio buttons

template <class Button>
void setChoice(Button& button, const ControlXml& xml) {
    CXmlLoader::bindCallback(button, xml);
    // Its own sound answers a finger. That of a menu item would also play when the dialog sets the button.
    button.setClickSound({});
    button.setOwnClickSound(xml.text("ClickSound"));
}

void finishSwitch(CheckBoxButton& button, const ControlXml&) {
    button.onAfterChildPrepared();
}

// ---- paged lists

constexpr Size kUsualMark{10, 10};  // a dot or an arrow

bool initList(CommonPageScroll& list, const ControlXml& xml) {
    return list.initWithData(ScrollView::Direction(xml.integer("dir")), GridScrollMode(xml.integer("mode")),
                             {xml.number("unit_page_space_x"), xml.number("unit_page_space_y")},
                             xml.integer("page_space"));
}

GridAtt readGridPages(const CommonPageScroll& list, const ControlXml& xml) {
    if (!xml.has("grid")) return {};
    ControlXml grid = xml.supplierOf("grid");
    GridAtt shape{.rows = grid.integer("g_row_count", 1),
                  .columns = grid.integer("g_col_count", 1),
                  .margin = {grid.number("g_unit_page_space_x"), grid.number("g_unit_page_space_y")},
                  .rowSpacing = grid.integer("g_row_space"),
                  .columnSpacing = grid.integer("g_col_space")};
    std::vector<float> size = grid.numbers("g_unit_size");
    if (size.size() == 2 || size.size() == 3) {
        shape.unitSize = {size[0], size[1]};
    } else {
        shape.unitSize = relativeSize(list, size, xml.text("g_unit_size_ref_node")).value_or(shape.unitSize);
    }
    return shape;
}

bool requireImage(const ControlXml& xml, const char* attribute, const char* loggedAs = nullptr) {
    if (xml.has(attribute)) return true;
    logLine("CGridXmlLoader::setDataFromXml failed: cannot find %s", loggedAs ? loggedAs : attribute);
    return false;
}

void addDots(CommonPageScroll& list, const ControlXml& xml) {
    if (!requireImage(xml, "pagectl_choose_img") || !requireImage(xml, "pagectl_dischoose_img")) return;
    list.createPageCtl(xml.number("pagectl_space", 5), xml.text("pagectl_choose_img"),
                       xml.text("pagectl_dischoose_img"), xml.size("pagectl_unit_size").value_or(kUsualMark),
                       xml.integer("pagectl_node_space"));
}

void addArrows(CommonPageScroll& list, const ControlXml& xml) {
    if (!requireImage(xml, "arrow_leftup_img", "arrow_upleft_img") ||
        !requireImage(xml, "arrow_rightdown_img"))
        return;
    list.createArrowImg(xml.number("arrow_space", 5), xml.text("arrow_leftup_img"),
                        xml.text("arrow_rightdown_img"), xml.size("arrow_unit_size").value_or(kUsualMark));
}

void setList(CommonPageScroll& list, const ControlXml& xml) {
    list.setViewSize(list.getContentSize());
    list.gridAtt = readGridPages(list, xml);
    if (!xml.flag("show_page_or_arrow")) return;
    if (list.getMode() == GridScrollMode::page) addDots(list, xml);
    if (list.getMode() == GridScrollMode::free) addArrows(list, xml);
}

// ---- the wheel

void setWheel(WheelScroll& wheel, const ControlXml& xml) {
    constexpr int kWidestUnit = 10'000;  // a wheel counts a whole revolution in one int
    wheel.SetUnitWidth(std::clamp(xml.integer("unit_width"), 0, kWidestUnit));
    for (int next = 0; const XmlNode* unit = xml.element->FindNextNode(next, "add_unit");) {
        XString name = unit->FindAttribValue("common_type");
        if (Node* node = UIXMLMgr::createCommonCtrlByName(name))
            wheel.AddUnit(node, UIXMLMgr::createCommonCtrlByName(name));
    }
    wheel.ResetPos();
}

// ---- progress bars: a common control gives them nothing but their tag and z-order

bool refuseBar(const char* why) {
    logLine("CProgressTimerXmlLoader::initFromXml failed: %s", why);
    return false;
}

bool initBar(CProgressTimer& bar, const ControlXml& both) {
    ControlXml xml = both.elementOnly();
    if (!xml.has("filename")) return refuseBar("cannot find filename");
    bar.init(xml.text("filename"), xml.integer("ptype", ProgressTimer::kBarToo), xml.number("percent", 100));
    return bar.getPicture() || refuseBar("sprite isnot exit, may be cause of the wrong filename");
}

void placeBar(CProgressTimer& bar, const ControlXml& both) {
    ControlXml xml = both.elementOnly();
    UIXMLMgr::setCommonDataFromXml(&bar, xml);
    stretchTo(*bar.getPicture(), bar.getContentSize());
    UIXMLMgr::createBgImage(&bar, xml, kBackgroundZ, kBackgroundTag);
}

}  // namespace

void registerListControls(UIXMLMgr& layouts) {
    registerControl<CommonGrid>(layouts, "grid", {.init = initGrid, .set = setGrid});
    registerControl<CTabControlButton>(
        layouts, "tabbtn",
        {.init = initGrid, .set = setGrid, .background = kNoBackground, .after = takeOverTabs});
    registerControl<CTabBtnUnit>(layouts, "tabbtn_unit",
                                 {.set = setTab, .background = kNoBackground, .after = finishTab});
    registerControl<CheckBoxButton>(layouts, "checkbtn", {.set = setChoice, .after = finishSwitch});
    registerControl<CRadioBtn>(layouts, "radiobtn", {.set = setChoice});
    registerControl<CommonPageScroll>(layouts, "page_scroll",
                                      {.init = initList, .set = setList, .background = kNoBackground});
    registerControl<WheelScroll>(
        layouts, "wheel_scroll",
        {.set = setWheel, .background = kNoBackground, .ready = &WheelScroll::initAfterCreate});
    registerControl<CProgressTimer>(layouts, "progress",
                                    {.init = initBar, .place = placeBar, .background = kNoBackground});
    registerAnimatedLabelControls(layouts);
}

}  // namespace Tarnhold
