#include "Classes/UI/Dialog/contests/dynasty_fight_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/dynasty_rows.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/row_lookup.h"
#include "Classes/common/dynasty_screens.h"
#include "Classes/common/question.h"
#include "Classes/netpkt/packets_boss.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/files.h"
#include "engine/menu.h"
#include "foundation/checked_format.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kReadyTickerTag = 700,
    kFirstMarkerTag = 799,
    kFirstTotalTag = 995,
    kEventCaptionTag = 996,
    kEventClockTag = 997,
    kSecondTotalTag = 1000,
    kTensTag = 1002,
    kUnitsTag = 1003,
    kPointsTag = 1094,
    kFightsTag = 1096,
    kFirstValueTag = 1098,  // three of them, on every second tag
    kJoinTag = 1200,
    kScrollTag = 32001,  // of side 0; the rows' is 2 more, those of side 1 are 4 more
    kReportsTag = 92005,
    kJoinGlowTag = 77777,
};

constexpr int kPlaces = 10;

}  // namespace

const CallbackTable<DynastyFightLayer> DynastyFightLayer::callbacks = {
    {"btnActivity", &DynastyFightLayer::btnJoinFight},
    {"btnRule", &DynastyFightLayer::btnRule},
};

bool DynastyFightLayer::initAfterCreate() {
    for (int side = 0; side < 2; ++side) {
        boards_[side] = {find<CommonScrollLayer>(kScrollTag + 4 * side),
                         find<CommonGrid>(kScrollTag + 4 * side + 2)};
        if (!need(markers_[side], kFirstMarkerTag + side)) return false;
        markerPlaces_[side] = markers_[side]->getPosition();
    }
    join_ = find<engine::MenuItem>(kJoinTag);
    eventClock_ = find<TimeCountCtl>(kEventClockTag);
    readyTicker_ = find<TimeCountCtl>(kReadyTickerTag);
    if (eventClock_) eventClock_->setListener(this, &DynastyFightLayer::OnTimerOut);
    if (readyTicker_) readyTicker_->setListener(this, &DynastyFightLayer::OnReadyTimeSecond);
    subscribe();
    return need(reports_, kReportsTag);
}

void DynastyFightLayer::subscribe() {
    auto& war = screens<DynastyScreens>();
    const auto listen = [this]<class... News>(ScreenEvent<News...>& event,
                                              void (DynastyFightLayer::*operation)(News...)) {
        news_.listen(event, [this, operation](News... news) { (this->*operation)(news...); });
    };
    listen(war.best, &DynastyFightLayer::RefreshTop10Scroll);
    listen(war.totals, &DynastyFightLayer::RefreshTotalPoint);
    listen(war.ownRecord, &DynastyFightLayer::RefreshSelFightInfo);
    listen(war.report, &DynastyFightLayer::RefreshStrMessage);
    listen(war.untilFight, &DynastyFightLayer::RefreshReadyTime);
    listen(war.untilStart, &DynastyFightLayer::RefreshTotalReadyTime);
    listen(war.untilEnd, &DynastyFightLayer::RefreshEndTime);
    listen(war.left, &DynastyFightLayer::LeaveSecne);
}

void DynastyFightLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (visible && rules_) rules_->setVisible(false);
    engine::Node* glow = !visible && join_ ? join_->getChildByTag(kJoinGlowTag) : nullptr;
    if (glow) glow->removeFromParent();
}

void DynastyFightLayer::askAgain() {
    sendRequest(kOpenDynastyWar());
}

// ---- How the war stands

void DynastyFightLayer::RefreshTotalPoint(int side0, int side1) {
    setPartText(this, kFirstTotalTag, numberText(side0));
    setPartText(this, kSecondTotalTag, numberText(side1));
}

void DynastyFightLayer::RefreshSelFightInfo(const NetPacket_SelfInfo& own) {
    XString fights;
    fights.Format("%u-%u", own.wins, own.fights - own.wins);
    setPartText(this, kFightsTag, fights);
    setPartText(this, kPointsTag, numberText(own.points));
    for (int i = 0; i < std::ssize(own.shownValues); ++i)
        setPartText(this, kFirstValueTag + 2 * i, numberText(own.shownValues[i]));
    letJoin(own.mayJoin == 1);
    placeMarkers(own.side);
}

void DynastyFightLayer::letJoin(bool may) {
    if (!join_) return;
    join_->setEnabled(may);
    engine::Node* glow = join_->getChildByTag(kJoinGlowTag);
    if (may && !glow) UIXMLMgr::createCommonCtrlByName("joinactivitybtn_effect", join_);
    if (!may && glow) glow->removeFromParent();
}

void DynastyFightLayer::placeMarkers(int ownSide) {
    constexpr int kNone = -1;
    const bool swapped = ownSide != 0;
    for (int i = 0; i < 2; ++i) {
        markers_[i]->setVisible(ownSide != kNone);
        markers_[i]->setPosition(markerPlaces_[swapped ? 1 - i : i]);
    }
}

void DynastyFightLayer::RefreshTop10Scroll(const NetPacket_Dynasty_RankList& best) {
    static constexpr const char* kControls[] = {"sort_wofang_unit", "sort_difang_unit"};
    if (!leadHero() || best.side >= boards_.size()) return;
    const Board& board = boards_[best.side];
    if (!board.scroll || !board.rows) return;
    if (board.rows->getUnitCount() == 0) addRows(board, kControls[best.side]);
    for (unsigned place = 0; place < unsigned(board.rows->getUnitCount()); ++place) {
        auto& row = *static_cast<SortDynastyUnitCtl*>(board.rows->getUnit(int(place)));
        const DynastyTop10Info* holder = rowOrNothing(best.ranks, place);
        holder ? row.SetIndex(place, holder->name, holder->score) : row.SetDefaultIndex(place);
    }
}

void DynastyFightLayer::addRows(const Board& board, const char* control) {
    for (int place = 0; place < kPlaces; ++place) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<SortDynastyUnitCtl>(control);
        if (!row) break;
        board.rows->addUnit(row, place, place, false);
    }
    board.rows->placeUnits(true);
    board.scroll->setContentSize(board.rows->getContentSize());
}

// The newest is in view.
void DynastyFightLayer::RefreshStrMessage(int kind, const XString& text) {
    constexpr int kMostReports = 30;
    auto* report = UIXMLMgr::createNodeFromCommonCtlName<MessageDynastyUnitCtl>("dynasty_message_unit");
    if (!report) return;
    report->show(kind, text);
    if (reports_->getPageCount() >= kMostReports) reports_->removePage(0);
    reports_->addPage(report, reports_->getPageCount(), 0, false);
    reports_->placePages(false, false, CommonPageScroll::kLastPage);
}

void DynastyFightLayer::LeaveSecne() {
    gameApp().popTopmostUI(this);
}

// ---- The times

// Two digits, in pictures. The second one needs the first.
void DynastyFightLayer::RefreshReadyTime(int seconds) {
    if (!isVisible()) return;
    readySeconds_ = seconds;
    if (!readyTicker_) return;
    bool shown = seconds > 0;
    if (shown) readyTicker_->countDown(1);
    for (const auto& [tag, digit] : {std::pair(kTensTag, seconds / 10), std::pair(kUnitsTag, seconds % 10)}) {
        const XString picture = formatWithNumber("ui/image/common/bg/%d.png", digit);
        shown = shown && engine::files().exists(picture);
        if (shown) changePartPicture(this, tag, picture);
        showPart(this, tag, shown);
    }
}

void DynastyFightLayer::OnReadyTimeSecond() {
    if (readySeconds_ > 0) RefreshReadyTime(readySeconds_ - 1);
}

void DynastyFightLayer::RefreshTotalReadyTime(int seconds) {
    showEventTime(translate("开始时间:"), seconds);
}

void DynastyFightLayer::RefreshEndTime(int seconds) {
    if (seconds > 0) showEventTime(translate("结束时间:"), seconds);
}

void DynastyFightLayer::showEventTime(const char* caption, int seconds) {
    constexpr engine::Rgb kGreen{78, 255, 0};
    if (seconds < 1) return OnTimerOut();
    showPartText(this, kEventCaptionTag, caption);
    if (!eventClock_) return;
    eventClock_->ShowIocn(false);
    eventClock_->setColor(kGreen);
    eventClock_->countDown(seconds);
    eventClock_->setVisible(true);
}

// A caption without its time says nothing.
void DynastyFightLayer::OnTimerOut() {
    showPart(this, kEventCaptionTag, false);
    showPart(this, kEventClockTag, false);
}

// ---- What the player does

void DynastyFightLayer::btnJoinFight(engine::Object*) {
    sendRequest(kJoinDynastyWar());
}

void DynastyFightLayer::btnRule(engine::Object*) {
    if (!rules_)
        rules_ =
            UIXMLMgr::createLayerWithXmlByPath<CRuleLayer>("ui/config/activity/ui_config_rule.xml", this);
    if (rules_) rules_->setVisible(true);
}

void DynastyFightLayer::btnCloseCallback(engine::Object*) {
    ask("退出朝代大战将不再参与战斗，是否退出？", [] { sendUntilAnswered(kLeaveDynastyWar()); });
}

}  // namespace Tarnhold
