// Activeness; the layout is ui_config_active_layer.xml.
#include "Classes/UI/Dialog/activities/active_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/activities/active_ways.h"
#include "Classes/UI/Dialog/activities/row_buttons.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_set_attribute.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag { kBarTag = 199, kMarkerTag = 200, kFirstChestTag = 1000, kScrollTag = 2002, kTasksTag = 2004 };

constexpr unsigned kChests = 4;
constexpr const char* kChestPictures[][2] = {
    {"ui/image/function/activity/youliang.png", "ui/image/function/activity/youliang1.png"},
    {"ui/image/function/activity/jingzhi.png", "ui/image/function/activity/jingzhi1.png"},
    {"ui/image/function/activity/chuanshuo.png", "ui/image/function/activity/chuanshuo1.png"},
    {"ui/image/function/activity/shenggong.png", "ui/image/function/activity/shenggong1.png"},
};

unsigned pointsFor(unsigned chest) {
    const ActiveItem* needed = rowOrNothing(activityTables().activeChests, 0);
    return needed ? unsigned(needed->chests[chest]) : 0;
}

XString pointsText(unsigned points) {
    return translateFormat("%d活跃度", int(points));
}

}  // namespace

bool CActiveLayer::initAfterCreate() {
    if (!need(scroll_, kScrollTag) || !need(tasks_, kTasksTag)) return false;
    bar_ = find<CProgressTimer>(kBarTag);
    for (unsigned chest = 0; chest < kChests; ++chest)
        onClick(find(kFirstChestTag + int(chest)), 3, {this, &CActiveLayer::OnBtnOpen});
    changed_ = screens<LoginGiftScreens>().activenessChanged.subscribe(
        [this](int chestsOnly) { Refreshlayer(chestsOnly != 0); });
    return true;
}

void CActiveLayer::Refreshlayer(bool chestsOnly) {
    const auto activeness = leadSubject(&HeroParts::activeSubject);
    if (!activeness) return;
    InitBox(*activeness);
    if (chestsOnly) return;
    UpdateActive(*activeness);
    UpdateProgress(*activeness);
}

// ---- The chests

// The last chest stands at the bar's end.
float CActiveLayer::placeOnBar(unsigned points) const {
    const unsigned most = pointsFor(kChests - 1);
    const engine::Rect bar = bar_->getBoundingBox();
    return bar.x + (most ? bar.width * float(std::min(points, most)) / float(most) : 0);
}

void CActiveLayer::InitBox(const QXActiteSubject& activeness) {
    for (unsigned i = 0; i < kChests; ++i) {
        engine::Node* chest = find(kFirstChestTag + int(i));
        if (!chest) continue;
        const unsigned needed = pointsFor(i);
        const bool taken = activeness.IsComplete(i);
        if (bar_)
            chest->setPosition(
                {placeOnBar(needed) - chest->getContentSize().width / 2, chest->getPosition().y});
        showPartPicture(chest, 1, kChestPictures[i][taken]);
        setPartText(chest, 2, pointsText(needed));
        showPart(chest, 4, !taken && activeness.GetCurActiveNum() >= needed);
    }
}

void CActiveLayer::UpdateProgress(const QXActiteSubject& activeness) {
    if (!bar_) return;
    const unsigned points = std::min(activeness.GetCurActiveNum(), pointsFor(kChests - 1));
    const engine::Rect bar = bar_->getBoundingBox();
    bar_->setPercentage(100 * (placeOnBar(points) - bar.x) / bar.width);
    engine::Node* marker = find(kMarkerTag);
    if (!marker) return;
    marker->setPosition({placeOnBar(points), marker->getPosition().y});
    setPartText(marker, 2, pointsText(points));
}

// What it may hold is shown in any case. The server gives it once the points suffice.
void CActiveLayer::OnBtnOpen(engine::Object* button) {
    const auto activeness = leadSubject(&HeroParts::activeSubject);
    const auto& rows = activityTables().activeChests;
    const ActiveItem* first = rowOrLast(rows, 1);
    if (!activeness || !first) return;
    const auto chest = unsigned(tagOfRow(button) - kFirstChestTag);
    const int above = leadHero()->get_Level() - atoi(first->heroLevel);
    if (above < 0 || activeness->IsComplete(chest)) return;
    const auto setId = uint32_t(rowOrLast(rows, above / 10 + 1)->chests[chest]);
    const auto* contents = theAtt.table<ItemSetAttribute>().find(setId);
    if (!contents) return;
    openItemSetListDialog(contents->Guid);
    activeness->GetGoods(chest);
}

// ---- The tasks

void CActiveLayer::UpdateActive(const QXActiteSubject& activeness) {
    tasks_->clear();
    for (const auto& task : activeness.get_Tasks()) {
        engine::Node* row = UIXMLMgr::createCommonCtrlByName("ActiveLayer");
        if (!row) break;
        tasks_->addUnit(row, tasks_->getUnitCount(), int(task.kind), false);
        InitActive(row, task);
        onClick(row, 6, {this, &CActiveLayer::OnBtnGoTo});
    }
    tasks_->placeUnits(true);
    scroll_->resizeInPlace(tasks_->getContentSize());
}

void CActiveLayer::InitActive(const engine::Node* row, const QXActiteSubject::st_activetable& task) {
    enum Part { kToDo = 1, kName, kIcon, kProgress, kDoneMark, kGoTo, kDone, kPoints };
    const auto& kinds = activityTables().activeTasks;
    const auto record = std::ranges::find(kinds, int(task.kind), &ActiveTable::kind);
    if (record == kinds.end()) return;
    setPartText(row, kName, record->name);
    showPartPicture(row, kIcon, record->icon);
    setPartText(row, kProgress, translateFormat("(%d/%d)", task.points != 0, record->targetPoints));
    tintPart(row, kProgress, task.completed ? engine::Rgb{0, 255, 0} : engine::Rgb{0, 0, 0});
    setPartText(row, kPoints, translateFormat("%d点/次", record->pointsEachTime));
    enablePart(row, kGoTo, !task.completed);
    const XString reason = task.completed ? XString() : whyTaskIsClosed(task.kind);
    if (auto* way = findControl<CMenuTTFLabel>(row, kGoTo); way && !reason.IsEmpty()) {
        way->setString(reason);
        way->setGray(true);
    }
    showPart(row, kToDo, !task.completed);
    showPart(row, kDone, task.completed);
    showPart(row, kDoneMark, task.completed);
}

void CActiveLayer::OnBtnGoTo(engine::Object* button) {
    leadToTask(unsigned(tagOfRow(button)), *this);
}

}  // namespace Tarnhold
