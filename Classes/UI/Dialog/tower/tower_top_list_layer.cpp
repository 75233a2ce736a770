#include "Classes/UI/Dialog/tower/tower_top_list_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/contest_tables.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag { kListTag = 32000, kScrollTag, kCountdownTag = 33100, kOwnRankTag = 33101, kRowsTag = 33103 };
enum RowTag { kRankTag = 100, kNameTag = 101, kPointsTag = 102, kAwardTag = 103 };

constexpr int kPlaces = int(std::tuple_size_v<decltype(NetPacket_TimePrisionTopList::entries)>);
constexpr char kNobody[] = "--";

int awardOf(int place) {
    const int* award = rowOrNothing(contestTables().TimePrisionList, place);
    return award ? std::max(*award, 0) : 0;
}

void showClimber(const engine::Node* row, const XString& name, const XString& points) {
    setPartText(row, kNameTag, name);
    setPartText(row, kPointsTag, points);
}

}  // namespace

bool CTimePrisionTopListLayer::initAfterCreate() {
    findOrMake(rows_, kRowsTag);
    addRows();
    answer_ =
        screens<RankingScreens>().timePrison.subscribe([this](const NetPacket_TimePrisionTopList& list) {
            if (isVisible()) updateList(list);
        });
    return true;
}

void CTimePrisionTopListLayer::addRows() {
    for (int place = 0; place < kPlaces; ++place) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<CommonNode>("time_prision_list");
        if (!row) break;
        setPartText(row, kRankTag, numberText(place + 1));
        showClimber(row, kNobody, kNobody);
        if (auto* award = findControl<IconValueCtl>(row, kAwardTag)) award->setValue(awardOf(place));
        rows_->addUnit(row, place, place, false);
    }
    rows_->placeUnits(true);
    if (auto* scroll = find<CommonScrollLayer>(kScrollTag)) scroll->setContentSize(rows_->getContentSize());
}

void CTimePrisionTopListLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    const auto prison = leadSubject(&HeroParts::timePrisionSubject);
    if (!visible || !prison) return;
    prison->QueryTopList();
    WaitingNote::awaitAnswers(*this, find(kListTag));
}

void CTimePrisionTopListLayer::updateList(const NetPacket_TimePrisionTopList& list) {
    if (const auto prison = leadSubject(&HeroParts::timePrisionSubject))
        setPartText(this, kOwnRankTag, numberText(prison->topListFloor));
    if (auto* countdown = find<TimeCountCtl>(kCountdownTag))
        countdown->countDown(list.seconds, TimeCountCtl::kWordsWithDays);
    for (int place = 0; place < kPlaces; ++place) {
        const auto& [name, points] = list.entries[size_t(place)];
        const engine::Node* row = rows_->getUnitByTag(place);
        if (!row) continue;
        points ? showClimber(row, name, numberText(points)) : showClimber(row, kNobody, kNobody);
    }
}

}  // namespace Tarnhold
