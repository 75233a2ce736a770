#include "Classes/UI/Dialog/contests/match1v1_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/common/bits.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"

namespace Tarnhold {

namespace {

enum Tag {
    kFirstLookTag = 81070,   // and 10 more for each round
    kFirstPanelTag = 81201,  // in the order of Panel
    kListTag = 1001,         // in a panel
    kTextTag = 1,
    kGuidTag = 2,
};

constexpr int kEntrants = 16;
constexpr int kGridTags[] = {81001, 81002};         // eight entrants each
constexpr int kMarkTags[] = {81121, 81151, 81161};  // of the winners, for each round
constexpr unsigned kPoints = 2, kKnockout = 3;      // steps of the tournament
constexpr char kTooEarly[] = "比赛还未进行，请耐心等待...";

}  // namespace

const CallbackTable<Match1v1Layer> Match1v1Layer::callbacks = {
    {"btnLook", &Match1v1Layer::btnLook},
    {"btnSupport", &Match1v1Layer::btnSupport},
    {"btnSelfFight", &Match1v1Layer::btnSelfFight},
    {"btnSelfSupport", &Match1v1Layer::btnSelfSupport},
};

bool Match1v1Layer::initAfterCreate() {
    for (int panel = 0; panel < kPanelCount; ++panel) {
        if (!need(panels_[size_t(panel)], kFirstPanelTag + panel)) return false;
    }
    for (int i = 0; i < kEntrants; ++i) {
        auto* grid = find<CommonGrid>(kGridTags[i / 8]);
        engine::Node* unit = UIXMLMgr::createCommonCtrlByName("match1v1_unit");
        if (grid && unit) grid->addUnit(unit, i % 8, i, false);
        if (grid) grid->placeUnits(false);
    }
    return true;
}

void Match1v1Layer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    changes_ = {};
    const auto match = leadSubject<QXMatch1V1Subject>();
    if (!visible || !match) return;
    changes_ = match->event.subscribe([this](QXMatchSubject* changed, int event) {
        if (auto* tournament = dynamic_cast<QXMatch1V1Subject*>(changed))
            OnMatchEventChanged(*tournament, event);
    });
    match->QueryAllMatchUnit();
}

// ---- What it shows

void Match1v1Layer::OnMatchEventChanged(QXMatch1V1Subject& match, int event) {
    constexpr int kOwnChanged = 0, kSupportChanged = 4;
    const QXMatch1V1Subject::Bracket& bracket = match.bracket;
    if (event == kOwnChanged) listRecords(kSelfFight, match.state.records);
    if (event == kOwnChanged || event == kSupportChanged)
        setPartText(panels_[kSelfSupport], kListTag, numberText(bracket.support));
    if (event == QXMatchSubject::UnitsChanged) showBracket(bracket);
    if (event == QXMatchSubject::RecordsChanged) showWatched(bracket);
    if (event == QXMatchSubject::StepChanged && match.state.step == kKnockout && bracket.watched < 0)
        match.QueryAllMatchUnit();
}

void Match1v1Layer::showBracket(const QXMatch1V1Subject::Bracket& bracket) {
    for (int i = 0; i < kEntrants; ++i) {
        const auto* grid = find<CommonGrid>(kGridTags[i / 8]);
        const XString& name = bracket.names[size_t(i)];
        if (grid) setPartText(grid->getUnitByTag(i), kTextTag, name.IsEmpty() ? XString(" ") : name);
    }
    for (size_t round = 0; round < std::size(kMarkTags); ++round) {
        for (int place = 0; place < kEntrants >> round; ++place)
            showPart(this, kMarkTags[round] + place, hasBit(bracket.winners[round], place));
    }
}

void Match1v1Layer::showWatched(const QXMatch1V1Subject::Bracket& bracket) {
    if (bracket.running < 0) {
        toast(kTooEarly);
        HideOtherLayer();
    } else if (bracket.watched >= 0) {
        listRecords(kLook, bracket.records);
    }
}

void Match1v1Layer::listRecords(Panel panel, const std::vector<QXMatchSubject::Record>& records) {
    auto* list = findControl<CommonPageScroll>(panels_[size_t(panel)], kListTag);
    if (!list) return;
    list->clear();
    for (const QXMatchSubject::Record& record : records) {
        auto* row = dynamic_cast<engine::MenuItem*>(UIXMLMgr::createCommonCtrlByName(
            panel == kLook ? "match1v1_lookunit" : "match1v1_selffightunit"));
        if (!row) continue;
        setPartText(row, kTextTag, record.text);
        setPartText(row, kGuidTag, _Guid2StringA(record.guid));
        onClick(*row, {this, &Match1v1Layer::btnRecord});
        list->addUnit(row, CommonPageScroll::kAppend, false, false);
    }
    list->placePages(true, false, 0);
}

// ---- The panels, of which one is open at most

void Match1v1Layer::showPanel(Panel panel) {
    HideOtherLayer();
    panels_[size_t(panel)]->setVisible(true);
}

bool Match1v1Layer::HideOtherLayer() {
    bool wasOpen = false;
    for (engine::Node* panel : panels_) {
        wasOpen |= panel->isVisible();
        panel->setVisible(false);
    }
    return wasOpen;
}

void Match1v1Layer::btnCloseCallback(engine::Object* sender) {
    if (!HideOtherLayer()) CommonFullScreenFuncLayer::btnCloseCallback(sender);
}

// The button's tag names the round and the fight.
void Match1v1Layer::btnLook(engine::Object* sender) {
    const auto* button = dynamic_cast<const engine::Node*>(sender);
    const auto match = leadSubject<QXMatch1V1Subject>();
    if (!button || !match) return;
    const unsigned place = unsigned(button->getTag() - kFirstLookTag), round = place / 10;
    if (round + 2 >= match->state.step) return toast(kTooEarly);
    showPanel(match->bracket.watched < 0 ? kSupport : kLook);
    match->QueryMatchRecord(round, place % 10);
}

void Match1v1Layer::btnSupport(engine::Object*) {
    if (leadSubject<QXMatch1V1Subject>()) showPanel(kSupport);
}

void Match1v1Layer::btnSelfFight(engine::Object*) {
    const auto match = leadSubject<QXMatch1V1Subject>();
    if (!match) return;
    if (match->state.step < kPoints) return toast(kTooEarly);
    showPanel(kSelfFight);
    listRecords(kSelfFight, match->state.records);
}

void Match1v1Layer::btnSelfSupport(engine::Object*) {
    const auto match = leadSubject<QXMatch1V1Subject>();
    if (!match) return;
    if (match->state.step < kPoints) return toast(kTooEarly);
    if (match->state.step == kPoints) return toast("请等待积分赛完成，决出16强后方可支持");
    showPanel(kSelfSupport);
    setPartText(panels_[kSelfSupport], kListTag, numberText(match->bracket.support));
}

void Match1v1Layer::btnRecord(engine::Object* sender) {
    const auto* text = findControl<engine::Texted>(dynamic_cast<const engine::Node*>(sender), kGuidTag);
    if (!text) return;
    const _GUID record = _String2Guid(text->getString());
    if (!record && panels_[kSelfFight]->isVisible()) return toast("此战斗记录不提供查看", 5);
    sendRequest(kReplayMatch(record));
}

}  // namespace Tarnhold
