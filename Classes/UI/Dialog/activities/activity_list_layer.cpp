// The server's activities; the layout is ui_config_activity_list.xml. The list and its pages may come from
// the server, whenever the dialog opens.
#include "Classes/UI/Dialog/activities/activity_list_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/activities/activity_buddy_pages.h"
#include "Classes/UI/Dialog/activities/activity_unit_btn.h"
#include "Classes/UI/Dialog/activities/level_up_gift_layer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_tables.h"
#include "Classes/common/screen_events.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/content.h"

namespace Tarnhold {

namespace {

enum Tag { kScrollTag = 30001, kButtonsTag = 30003, kContentTag = 30010 };

constexpr char kList[] = "db/csv/activity_list.csv";

}  // namespace

const CallbackTable<CActivityListLayer> CActivityListLayer::callbacks = {
    {"btnCharge", &CActivityListLayer::btnChargeCallBack},
    {"btnLogin", &CActivityListLayer::btnLoginCallBack},
    {"btnHunNeng", &CActivityListLayer::ignore},
    {"btnBaigui", &CActivityListLayer::ignore},
};

bool CActivityListLayer::initAfterCreate() {
    if (need(content_, kContentTag))
        WaitingNote::attachWhile([this] { return waits_; }, *this, *content_, WaitingNote::kPatience);
    if (need(scroll_, kScrollTag) && need(buttons_, kButtonsTag) && isOnStage()) askForList();
    return true;
}

// ---- The list

// The first time it comes before the layout's controls.
void CActivityListLayer::onEnter() {
    CommonFullScreenFuncLayer::onEnter();
    screens<MainButtonScreens>().glow(OpenMainBtn_ActivityList, false);
    if (buttons_) askForList();
}

// Without a connection the answer is there at once.
void CActivityListLayer::askForList() {
    waits_ = true;
    gameApp().DownFile(kList, [self = engine::Weak(this), mine = ++downloads_](bool, const XString&) {
        if (!self || self->downloads_ != mine) return;
        self->waits_ = false;
        self->readList();
        self->initBtns();
        self->openDescLayer(0);
    });
}

// Without a newer file it is the one that came with the game. A line that is too short empties it.
void CActivityListLayer::readList() {
    pages_ = activityTables().activityPages;
    if (CSVRows lines; LoadCSVFromFile(lines, kList) && lines.size() >= 2)
        InitCSVContent(pages_, Lines(lines).subspan(1));
    const auto hero = leadHero();
    if (hero && hero->GetSingleValue(SingleValue_TotalGold) != 0)
        std::erase_if(pages_, [](const ActivityList& page) { return page.kind == kFirstPayment; });
}

void CActivityListLayer::initBtns() {
    buttons_->clear();
    for (const ActivityList& page : pages_) {
        auto* button = UIXMLMgr::createNodeFromCommonCtlName<ActivityUnitBtn>("activity_btn");
        if (!button) break;
        button->setData(page.kind, page.title, page.icon, page.layout);
        button->setListener({this, &CActivityListLayer::onActivityUnitClicked});
        buttons_->addUnit(button, buttons_->getUnitCount(), buttons_->getUnitCount(), false);
    }
    buttons_->Resize();
    buttons_->placeUnits(false);
    scroll_->setContentSize(buttons_->getContentSize());
}

void CActivityListLayer::onActivityUnitClicked(engine::Object* face) {
    openDescLayer(size_t(face->asNode()->getParent()->getTag()));
}

// ---- The page

void CActivityListLayer::openDescLayer(size_t row) {
    if (!content_ || row >= pages_.size()) return;
    const ActivityList page = pages_[row];
    const unsigned mine = ++downloads_;
    waits_ = !page.fileList.IsEmpty();
    if (!waits_) return showPage(page);
    gameApp().DownListFile(page.fileList, [self = engine::Weak(this), mine, page](bool, const XString&) {
        if (!self || self->downloads_ != mine) return;
        self->waits_ = false;
        self->showPage(page);
    });
}

void CActivityListLayer::showPage(const ActivityList& page) {
    if (page_) page_->removeFromParent();
    if (page.kind == kLevelGifts) {
        page_ = UIXMLMgr::createLayerWithXmlByPath<CActivityLevelGiftLayer>(page.layout, content_);
    } else if (page.kind == CActivityCommonPageScroll::kByMissions ||
               page.kind == CActivityCommonPageScroll::kByVip) {
        using Page = CActivityCommonPageScroll;
        auto* buddies = UIXMLMgr::createLayerWithXmlByPath<Page>(page.layout, content_);
        if (buddies) buddies->addUintName(page.kind);
        page_ = buddies;
    } else {
        page_ = UIXMLMgr::createLayerWithXmlByPath<CommonLayer>(page.layout, content_);
    }
    if (page_) page_->setVisible(true);
}

void CActivityListLayer::btnChargeCallBack(engine::Object*) {
    openVIPDialog();
}

void CActivityListLayer::btnLoginCallBack(engine::Object*) {
    closeScdBtns(false);
}

}  // namespace Tarnhold
