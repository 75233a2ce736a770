// The gallery's page of tabs, lists, the wheel, switches, bars and moving texts.
#include <span>

#include "Classes/UI/Controller/controls/CLoadingTips.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CRollLabel.h"
#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/CTalkLabel.h"
#include "Classes/UI/Controller/controls/CheckBoxButton.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "foundation/translate.h"
#include "host/gallery/gallery.h"

using namespace Tarnhold;
using engine::Node;

namespace gallery {

namespace {

struct Thing {
    const char *icon, *name;
};
constexpr Thing kCards[] = {{"sword", "长剑"}, {"fan", "折扇"},     {"qin", "古琴"},
                            {"gourd", "葫芦"}, {"lantern", "灯笼"}, {"mirror", "铜镜"}};
constexpr const char* kIconsOfTabs[][7] = {
    {"sword", "axe", "staff", "shield", "helmet", "armor", "boots"},
    {"pill", "flask", "herb", "ginseng", "flask_blue", "peach", "mushroom"},
    {"gem", "ingot", "ring", "crystal", "gem_red", "seal", "amulet"},
};
constexpr int kLockedTab = 2;

Node* show(Node* unit, const char* icon, const XString& name = {}) {
    findControl<engine::Sprite>(unit, 1)->init(XString("ui/icon/") + icon + ".png");
    if (auto* label = findControl<CTTFLabel>(unit, 2)) label->setString(name);
    return unit;
}

Node* makeCell(const char* icon) {
    return show(UIXMLMgr::createCommonCtrlByName("gallery_cell"), icon);
}

class ListsPage : public CommonLayer, public CTabControlButtonDelegate {
public:
    LAYOUT_CALLBACKS(ListsPage, CommonLayer);

    bool initAfterCreate() override {
        if (!need(tabs_, 10) || !need(pages_, 11) || !need(pageNumber_, 12) || !need(unlock_, 30))
            return false;
        tabs_->setDelegate(this);
        pageTurns_ = pages_->pageEvent.subscribe({this, &ListsPage::showPageNumber});
        fillPages(nullptr);
        fillRows(*find<CommonPageScroll>(20));
        fillGrid(*find<CommonGrid>(36));
        fillWheel(*find<WheelScroll>(40));
        chooseShare(find(31));
        find<CLoadingTips>(42)->setString(translate("拨动转轮，或点一件宝物"));
        return true;
    }

    bool BeforeUnitBtnActive(unsigned tab) override { return tab != kLockedTab || unlock_->getChecked(); }

private:
    void fillPages(Object*) {
        std::span icons = kIconsOfTabs[tabs_->getChoosedIndex()];
        pages_->clear();
        for (int i = 0; i < 56 - 18 * tabs_->getChoosedIndex(); ++i)
            pages_->addUnit(makeCell(icons[i % icons.size()]), i, false, false);
        pages_->placePages(true, true, 0);
    }

    void showPageNumber(CommonPageScroll*, int page) {
        if (page >= 0)
            pageNumber_->setString(translateFormat("%d / %d 页", page + 1, pages_->getPageCount()));
    }

    static void fillRows(CommonPageScroll& rows) {
        for (int i = 0; i < 30; ++i) {
            const Thing& thing = kCards[i % std::size(kCards)];
            XString name;
            name.Format("%s +%d", translate(thing.name), i + 1);
            rows.addUnit(show(UIXMLMgr::createCommonCtrlByName("gallery_row"), thing.icon, name), i, false,
                         false);
        }
        rows.placePages(true, true, 0);
    }

    static void fillGrid(CommonGrid& grid) {
        for (const char* icon : {"tea", "wine", "lotus", "letter"})
            grid.addUnit(makeCell(icon), grid.getUnitCount(), engine::kNoTag, true);
        grid.placeUnits(false);
    }

    void fillWheel(WheelScroll& wheel) {
        for (int i = 0; i < wheel.GetUnitCount(); ++i) {
            show(wheel.GetUnit(i), kCards[i].icon, translate(kCards[i].name));
            show(wheel.GetCopy(i), kCards[i].icon, translate(kCards[i].name));
        }
        wheel.setListener({this, &ListsPage::praise});
        wheel.SetChoose();
    }

    void praise(Node* wheel) {
        const char* name = translate(kCards[static_cast<WheelScroll*>(wheel)->GetChoose()].name);
        auto* talk = find<CTalkLabel>(41);
        talk->setTalkMode(true);
        talk->setString(translateFormat("好眼力！这%s，可是小店的镇店之宝。", name));
    }

    void announce(Object*) {
        find<CRollLabel>(43)->setString(unlock_->getChecked() ? translate("珍宝阁开张了")
                                                              : translate("珍宝阁打烊了"));
    }

    void chooseShare(Object* chosen) {
        for (int tag : {31, 32})
            find<CRadioBtn>(tag)->setChecked(find(tag) == chosen);
        for (auto* bar : {find(33), find(34), find(35)})
            static_cast<CProgressTimer*>(bar)->setPercentage(chosen == find(31) ? 30 : 80);
    }

    CTabControlButton* tabs_ = nullptr;
    CommonPageScroll* pages_ = nullptr;
    CTTFLabel* pageNumber_ = nullptr;
    CheckBoxButton* unlock_ = nullptr;
    Tovic::Subscription pageTurns_;
};

const CallbackTable<ListsPage> ListsPage::callbacks = {
    {"fillPages", &ListsPage::fillPages},
    {"announce", &ListsPage::announce},
    {"chooseShare", &ListsPage::chooseShare},
};

const Page<ListsPage> page("lists");

}  // namespace

}  // namespace gallery
