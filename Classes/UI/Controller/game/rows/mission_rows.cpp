// What the rows of missions say, and in which colour.
#include "Classes/UI/Controller/game/rows/mission_rows.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/mission_attribute.h"
#include "Classes/att/populace_attribute.h"
#include "Classes/netpkt/requests/missions.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/missions/qx_subject_mission.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/menu.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

// One numbering serves both kinds of row: the dialog's row uses the title, the mark and the frame,
// the tracker's row the title and the detail.
enum Tag { kTitle = 1, kDetail, kPayableMark, kChooseFrame };

// The tracker's second line, and the colour that its title takes as well.
struct NextStep {
    XString text;
    Rgb colour;
};

// Says what the player has to do next for a mission, whether or not he has taken it. The order of
// the tests matters: a held mission that can be paid out has to be caught first, or it would go on
// showing its purpose instead of the NPC who completes it.
NextStep nextStep(const MissionAttribute& mission, const QXMissionSubject& log,
                  const MissionColours& colours) {
    const auto held = log.LookforMission(mission.ID);
    if (log.IsPayable(held.get())) {
        // An NPC that the table lacks gets the wording for an unknown person, so the line still
        // tells that the mission is ready to hand in.
        const auto* npc = theAtt.table<PopulaceAttribute>().find(mission.completeNpc);
        return {npc ? translateFormat("%s处交付任务", npc->Name.c_str())
                    : XString(translate("未知人士处交付任务")),
                colours.complete};
    }
    if (held) return {mission.purpose->GetDescription(held.get(), &log), colours.normal};
    // A mission that can't be accepted is described by its minimum level: 30 gives "30级可接此任务", in
    // the colour for invalid ones.
    if (!log._CheckAcceptMission(&mission, 0))
        return {translateFormat("%d级可接此任务", int(mission.minLevel)), colours.invalid};
    const auto* npc = theAtt.table<PopulaceAttribute>().find(mission.acceptNpc);
    return {
        npc ? translateFormat("%s处发布任务", npc->Name.c_str()) : XString(translate("未知人士处发布任务")),
        colours.normal};
}

}  // namespace

XString titleOf(const MissionAttribute& mission) {
    // The main line is tested before classify, so it wins if both apply. A main mission named X
    // becomes "【主】X".
    const char* kind = mission.isMainLine()                              ? translate("主")
                       : mission.classify == MissionAttribute::kSideLine ? translate("支")
                                                                         : translate("无");
    return translateFormat("【%s】%s", kind, mission.Name.c_str());
}

void giveUpMission(int id, Object* pressedButton) {
    // The button is paused only after the request has gone out, so a failed send leaves it ready
    // for another try. A sender that is no menu item is skipped by the cast, and the request still
    // stands.
    if (!sendRequest(kAbandonMission(id))) return;
    if (auto* button = dynamic_cast<MenuItem*>(pressedButton)) pauseButton(*button);
}

// ---- The row of the mission dialog

const CallbackTable<MissionListUnit> MissionListUnit::callbacks = {
    {"GiveupCallback", &MissionListUnit::btnGiveupCallback},
};

MissionListUnit::MissionListUnit() {
    setTouchFlags(touch::kItemWord);
}

void MissionListUnit::initWithMissionAttId(unsigned id) {
    missionId_ = id;
    updateShow();
}

void MissionListUnit::updateShow() {
    const auto log = leadSubject(&HeroParts::missionSubject);
    const auto held = log ? log->LookforMission(missionId_) : nullptr;
    auto* title = find<CTTFLabel>(kTitle);
    Node* mark = find(kPayableMark);
    // A mission that is not in the log, or a layout without the title or the mark, leaves the row
    // as it is; it is not hidden.
    if (!held || !title || !mark) return;

    const bool payable = log->IsPayable(held.get());
    title->setString(titleOf(*held->attribute));
    title->setColor(payable ? colours.complete : colours.normal);
    mark->setVisible(payable);
}

void MissionListUnit::setChoose(bool chosen) {
    frameAsChosen(*this, kChooseFrame, chosen);
}

void MissionListUnit::btnGiveupCallback(Object* sender) {
    giveUpMission(int(missionId_), sender);
}

// A click is reported by mission id if there is a delegate. The answer holds just those bits of
// the event that are also among the row's touch flags, so an event that shares none of them gives
// 0.
uint32_t MissionListUnit::qmOnNativeTouchEvent(Point, uint32_t event, Touch*) {
    if (event == touch::kClick && delegate) delegate->onMissionListUnitClicked(missionId_);
    return event & getTouchFlags();
}

// ---- The row of the tracker

// It leaves the press to the tracker, whose list stops gliding at it.
MissionTrackListUnit::MissionTrackListUnit() {
    setTouchFlags(touch::kHitTestable | touch::kClick);
}

bool MissionTrackListUnit::onAfterChildPrepared() {
    // Both labels are looked up once and kept for later updates; updateShow changes no text while
    // either is missing.
    title_ = find<CTTFLabel>(kTitle);
    detail_ = find<CTTFLabel>(kDetail);
    return true;
}

void MissionTrackListUnit::initWithMissionAttId(int id) {
    missionId_ = id;
    updateShow();
}

void MissionTrackListUnit::updateShow() {
    // The mission comes from the attribute table and not from the log, so this row can also show
    // one that hasn't been taken yet. MissionListUnit shows only held ones.
    const auto* mission = theAtt.table<MissionAttribute>().find(uint32_t(missionId_));
    // An unknown id hides the row, and the setVisible(true) below brings it back when a later id
    // is found.
    if (!mission) return setVisible(false);
    const auto log = leadSubject(&HeroParts::missionSubject);
    if (!log || !title_ || !detail_) return;

    setVisible(true);
    // The height is measured before the text changes, and growBy gets the difference. A detail
    // that goes from 20 to 60 makes the row 40 higher, and going back to 20 takes the 40 off
    // again, so repeated updates don't add up.
    const float height = detail_->getContentSize().height;
    const NextStep step = nextStep(*mission, *log, colours);
    title_->setString(titleOf(*mission));
    title_->setColor(step.colour);
    detail_->setString(step.text);
    detail_->setColor(step.colour);
    growBy(detail_->getContentSize().height - height);
}

// The detail stands on its bottom edge, and lifts the title.
void MissionTrackListUnit::growBy(float height) {
    // The height may be negative, which shrinks the row and lowers the title by the same amount.
    // The width stays, and other rows are not moved from here.
    if (height == 0) return;
    const Size before = getContentSize();
    NodeUtil::resizeWithBackground(this, {before.width, before.height + height});
    title_->setPosition(title_->getPosition() + Point{0, height});
}

uint32_t MissionTrackListUnit::qmOnNativeTouchEvent(Point, uint32_t event, Touch*) {
    if (event == touch::kClick && delegate) delegate->onMissionTrackUnitClicked(unsigned(missionId_));
    // The mask puts the constructor's choice into effect: an event that shares no bit with
    // kHitTestable or kClick gives 0.
    return event & getTouchFlags();
}

}  // namespace Tarnhold
