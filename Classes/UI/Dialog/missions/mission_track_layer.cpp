// How the mission tracker slides in and out, and keeps its list up to date.
#include <algorithm>
#include <cmath>
#include <ranges>
#include <utility>

#include "Classes/UI/Controller/controls/CTabControlButton.h"
#include "Classes/UI/Controller/controls/Clickable.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/guide_choice.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/input.h"
#include "foundation/log.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag { kTabs = 13201, kPanel = 13204, kList, kPaper = 13207, kBadge = 77777 };
enum Tab { kAcceptedTab, kAcceptableTab };
constexpr const char* kRowControl = "mission_track_unit";
constexpr float kAtOnce = 0.01f;
constexpr float kPanelSpeed = 600, kHandleSpeed = 300;  // points a second
constexpr float kHidingPanelSpeed = 1000, kHidingHandleSpeed = 600;
constexpr float kSwipeSlope = 1.25f;  // so much more to the right than up or down

using Records = QXMissionSubject::Records;

// What is left of the tracker while it is mini.
class MissionTrackHideCtl : public CommonSprite {
public:
    MissionTrackHideCtl() { setTouchFlags(kClickWord | touch::kSlide | touch::kSlideEnd); }
    void setShowListener(CMissionTrackLayer* target, void (CMissionTrackLayer::*method)()) {
        listener_ = {target, method};
    }

    uint32_t qmOnNativeTouchEvent(Point, uint32_t event, Touch* finger) override {
        if (event == touch::kClick ||
            (event == touch::kSlideEnd && finger->getLocation().x >= finger->getPreviousLocation().x))
            listener_();
        return event & getTouchFlags();
    }

private:
    Callback<> listener_;
};

void logMissing(int tag) {
    logLine("CMissionLayer::initAfterCreate faild : cannot find node by tag[%d]", tag);
}

// The panel and the handle come and go through the tracker's right edge. Their x is their left side.
struct Edge {
    float x;
    bool animate;

    // Answers how long the way takes.
    float leave(Node* node, float speed, float delay) const {
        if (!node || !node->isVisible()) return 0.001f;
        const Point outside{x, node->getPosition().y};
        const float seconds = std::max(0.0f, x - node->getPosition().x) / speed;
        if (animate) {
            node->runAction(Sequence::create(Delay::create(delay),
                                             Ease::backIn(MoveTo::create(seconds, outside)), Hide::create()));
        } else {
            node->setVisible(false);
            node->setPosition(outside);
        }
        return seconds;
    }

    // One that was stopped on its way goes on from there.
    void enter(Node* node, float speed, float delay) const {
        if (!node) return;
        const Point inside{x - node->getContentSize().width, node->getPosition().y};
        if (!animate) {
            node->setVisible(true);
            return node->setPosition(inside);
        }
        if (!node->isVisible()) node->setPosition({x, inside.y});
        const float seconds = std::abs(node->getPosition().x - inside.x) / speed;
        node->runAction(Sequence::create(Delay::create(node->isVisible() ? 0 : delay), Show::create(),
                                         Ease::backOut(MoveTo::create(seconds, inside))));
    }
};

Records listedMissions(const QXMissionSubject& log, int tab) {
    Records records;
    if (tab == kAcceptableTab) {
        log.LookforAcceptableMission(records, true);
    } else {
        for (const auto& held : log.get_ActiveMissions())
            records.push_back(held->attribute);
    }
    std::erase_if(records, [](const MissionAttribute* record) { return record->hidden; });
    return records;
}

}  // namespace

const CallbackTable<CMissionTrackLayer> CMissionTrackLayer::callbacks = {
    {"OpenMission", &CMissionTrackLayer::btnOpenMissionCallback},
    {"Accepted", &CMissionTrackLayer::btnTabCallback},
    {"Acceptable", &CMissionTrackLayer::btnTabCallback},
    {"hide", &CMissionTrackLayer::btnHideCallback},
};

// ---- Construction

// The tracker takes every slide itself and hands it to the list, so that it can tell a swipe from scrolling.
bool CMissionTrackLayer::initAfterCreate() {
    if ((panel_ = getChildByTag(kPanel))) panel_->setTouchFlags(touch::kNodeWord);
    paper_ = find(kPaper);
    if ((list_ = find<CommonScrollLayer>(kList))) {
        list_->setTouchFlags(touch::kNodeWord);
        list_->getContainer()->setTouchFlags(touch::kNodeWord);
    } else {
        logMissing(kList);
    }
    if (!(tabs_ = find<CTabControlButton>(kTabs))) {
        logMissing(kTabs);
        return false;
    }
    createHandle();
    subscribe();
    updateMissionList(true);
    setMini(true, 0, false);
    return true;
}

void CMissionTrackLayer::createHandle() {
    auto* handle = UIXMLMgr::createNodeFromCommonCtlName<MissionTrackHideCtl>("mission_track_hide", this);
    if (!(handle_ = handle)) return;
    handle->setShowListener(this, &CMissionTrackLayer::onMissionTrackShow);

    badge_ = handle->getChildByTag(kBadge);
    if (!badge_ && !(badge_ = UIXMLMgr::createCommonCtrlByName("btn_effect_mission", handle))) return;
    const float width = handle->getContentSize().width;
    const auto log = leadSubject(&HeroParts::missionSubject);
    badge_->setPosition({width - 25, width - 5});
    badge_->setScale(1.1f);
    badge_->setVisible(log && log->IsHaveNewMission());
}

void CMissionTrackLayer::subscribe() {
    const auto hero = leadHero();
    if (!hero) return;
    levelChanged_ = hero->singleValueEvent.subscribe([this](SingleValueClassify classify, int, int) {
        if (classify == SingleValue_Level) updateMissionList(true);
    });
    if (!hero->missionSubject) return;
    missionChanged_ =
        hero->missionSubject->event.subscribe([this](QXMissionSubject* log, MissionEvent event, unsigned id,
                                                     int) { onMissionChanged(*log, event, id); });
}

// ---- Hidden, mini and full

void CMissionTrackLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (visible) updateMissionList(true);
}

void CMissionTrackLayer::setMini(bool mini, float delay, bool animate) {
    mini_ = mini;
    if (isVisible()) setHide(false, delay, animate);
}

void CMissionTrackLayer::setHide(bool hide, float delay, bool animate) {
    if (!hide) return setState(mini_ ? State::Mini : State::Full, delay, animate);
    if (isVisible()) setState(State::Hidden, delay, animate);
}

// It lists what the guide may be pointing to, and lies where the guide's words would.
void CMissionTrackLayer::onMissionTrackShow() {
    CLeadInfoLayer::Close(nullptr);
    setMini(false, kAtOnce, true);
}

void CMissionTrackLayer::setState(State state, float delay, bool animate) {
    for (Node* part : {panel_, handle_}) {
        if (part) part->stopAllActions();
    }
    const Edge edge{getContentSize().width, animate};
    switch (state) {
        case State::Hidden:
            edge.leave(panel_, kHidingPanelSpeed, delay);
            edge.leave(handle_, kHidingHandleSpeed, delay);
            break;
        case State::Mini:
            edge.enter(handle_, kHandleSpeed, delay + edge.leave(panel_, kPanelSpeed, delay));
            break;
        case State::Full:
            edge.enter(panel_, kPanelSpeed, delay + edge.leave(handle_, kHandleSpeed, delay));
            break;
    }
    setTouchFlags(state == State::Hidden ? 0 : touch::kScrollWord);
}

// While it is mini the handle takes its own touches. What meets no paper belongs to the map and the HUD, but
// a slide that began on it may leave it.
uint32_t CMissionTrackLayer::qmOnNativeTouchEvent(Point point, uint32_t event, Touch* finger) {
    if (mini_ || (!slideStart_ && paper_ && !paper_->getBoundingBox().contains(point))) return 0;
    if (list_) list_->qmOnNativeTouchEvent(point, event, finger);
    if (finger && endsSwipe(event, *finger)) foldAway();
    return event & getTouchFlags();
}

// Measured from the slide's first step: the press may have gone to a tab or a button.
bool CMissionTrackLayer::endsSwipe(uint32_t event, const Touch& finger) {
    if (event == touch::kSlide) {
        if (!slideStart_) slideStart_ = finger.getPreviousLocation();
        return false;
    }
    const std::optional<Point> start = std::exchange(slideStart_, std::nullopt);
    if (event != touch::kSlideEnd || !start) return false;
    const Point way = finger.getLocation() - *start;
    return way.x > std::abs(way.y) * kSwipeSlope;
}

void CMissionTrackLayer::btnHideCallback(Object*) {
    foldAway();
    if (badge_) badge_->setVisible(false);
}

// A beginner's guide, which made way for it, comes back when it has left.
void CMissionTrackLayer::foldAway() {
    setMini(true, kAtOnce, true);
    const float way = panel_ ? panel_->getContentSize().width : 0;
    if (isBeginner()) runAction(callAfter(way / kPanelSpeed, [] { openLeadLayerForMainMissionTrack(0); }));
}

void CMissionTrackLayer::btnOpenMissionCallback(Object*) {
    openMissionDialog();
}

// ---- The list

void CMissionTrackLayer::updateMissionList(bool autoSwitchTab) {
    if (!list_ || !tabs_) return;
    rows_.clear();
    list_->getContainer()->removeAllChildren();
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!log) return;

    if (autoSwitchTab) switchToUsefulTab(*log);
    for (const MissionAttribute* record : listedMissions(*log, tabs_->getChoosedIndex())) {
        auto* row = dynamic_cast<MissionTrackListUnit*>(UIXMLMgr::createCommonCtrlByName(kRowControl));
        if (!row) {
            logLine(
                "CMissionTrackLayer::updateMissionList failed: cannot create MissionTrackListUnit from "
                "common ctl=[%s]",
                kRowControl);
            break;
        }
        row->initWithMissionAttId(int(record->ID));
        row->delegate = this;
        list_->addChild(row, int(rows_.size()), int(rows_.size()));
        rows_.push_back(row);
    }
    stackRows();
}

// A main mission for which the hero is too young is listed, but is no reason to stay on its tab.
void CMissionTrackLayer::switchToUsefulTab(const QXMissionSubject& log) {
    const int shown = tabs_->getChoosedIndex();
    auto canTake = [&](const MissionAttribute* record) { return log._CheckAcceptMission(record, 0); };
    if (listedMissions(log, kAcceptedTab).empty()) {
        if (shown == kAcceptedTab) tabs_->activateBtn(kAcceptableTab, false);
    } else if (shown == kAcceptableTab && std::ranges::none_of(listedMissions(log, shown), canTake)) {
        tabs_->activateBtn(kAcceptedTab, false);
    }
}

void CMissionTrackLayer::stackRows() {
    float height = 0;
    for (Node* row : rows_ | std::views::reverse) {
        row->setPosition({0, height});
        height += row->getContentSize().height;
    }
    list_->setContentSize({list_->getContentSize().width, height});
    cutPaper(height);
}

// It ends below the last row that the list shows, and hides no more of the town.
void CMissionTrackLayer::cutPaper(float height) {
    if (!panel_ || !paper_) return;
    const float longest = list_->getViewSize().height, around = panel_->getContentSize().height - longest;
    NodeUtil::resizeWithBackground(paper_,
                                   {paper_->getContentSize().width, around + std::min(height, longest)});
}

void CMissionTrackLayer::onMissionChanged(QXMissionSubject& log, MissionEvent event, unsigned missionId) {
    if (event == MissionEvent::LevelChanged) return;
    if (event == MissionEvent::Progressed) return onMissionProgressed(log, missionId);

    if (event == MissionEvent::Accepted && mini_) setMini(true, kAtOnce, true);  // back from hiding
    updateMissionList(true);
    if (event != MissionEvent::Deleted && log.IsHaveNewMission() && badge_) badge_->setVisible(true);
}

// A mere count changes one row, and the list stays where the player has scrolled it.
void CMissionTrackLayer::onMissionProgressed(const QXMissionSubject& log, unsigned missionId) {
    if (log.IsPayable(log.LookforMission(missionId).get())) return updateMissionList(true);
    const auto row = std::ranges::find(rows_, int(missionId), &MissionTrackListUnit::getMissionId);
    if (row == rows_.end() || tabs_->getChoosedIndex() != kAcceptedTab) return;

    const float height = (*row)->getContentSize().height;
    (*row)->updateShow();
    if ((*row)->getContentSize().height != height) stackRows();
}

}  // namespace Tarnhold
