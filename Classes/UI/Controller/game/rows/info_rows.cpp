/*
 * Fills and switches the parts of small information rows. In the visit and voice rows, clicks and
 * the end of a countdown leave as delegate calls that carry the row's id, so the listener decides
 * what follows. The voice row ignores state changes until its length has been set.
 */
#include "Classes/UI/Controller/game/rows/info_rows.h"

#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "engine/label.h"

namespace Tarnhold {

const CallbackTable<VistFamousInfoCtl> VistFamousInfoCtl::callbacks = {
    {"btnVisit", &VistFamousInfoCtl::btnVisitCallback},
    {"btnVisitAddSpeed", &VistFamousInfoCtl::btnVisitAddSpeedCallback},
};

// This only swaps the visit button for the hurry button and the countdown; the time itself is
// started by countDown().
void VistFamousInfoCtl::setVisiting(bool visiting) {
    showPart(this, kVisitTag, !visiting);
    showPart(this, kHurryTag, visiting);
    showPart(this, kCountdownTag, visiting);
}

void VistFamousInfoCtl::countDown(unsigned seconds) {
    auto* countdown = find<TimeCountCtl>(kCountdownTag);
    if (!countdown) return;
    // The listener is in place before the count starts, so the end can't come with nobody to hear
    // it.
    countdown->setListener(this, &VistFamousInfoCtl::onTimeIsUp);
    countdown->countDown(seconds);
}

unsigned VistFamousInfoCtl::getSecondsLeft() const {
    const auto* countdown = find<TimeCountCtl>(kCountdownTag);
    // 0 also stands for a layout without a countdown.
    return countdown ? countdown->getLastSecs() : 0;
}

// ---- the world boss

void GlobalBossInfoCtl::setData(unsigned index, const XString& name, uint64_t damage, uint64_t total) {
    XString share = "0";
    // The test avoids a division by zero and leaves the share at "0". Damage of 25 out of 200
    // gives "12.50%".
    if (total) share.Format("%.2f%%", double(float(damage) / float(total) * 100));
    setPartText(this, kPlaceTag, numberText(int64_t(index) + 1));
    setPartText(this, kNameTag, name);
    setPartText(this, kDamageTag, std::to_string(damage).c_str());
    setPartText(this, kShareTag, share);
}

void globalBossChartLable::setChart(const XString& text) {
    showPartText(this, kChartTag, text);
}

void globalBossChartLable::setName(const XString& text) {
    showPartText(this, kNameTag, text);
}

// ---- voice clips

namespace {

constexpr int kPlayingTags[] = {60, 64}, kIdleTags[] = {61, 63}, kLengthTag = 65;

}  // namespace

const CallbackTable<VoiceChatInfoCtl> VoiceChatInfoCtl::callbacks = {
    {"voiceControlClicked", &VoiceChatInfoCtl::voiceControlClicked},
};

void VoiceChatInfoCtl::setVoiceChatTime(unsigned seconds) {
    auto* length = find<engine::TextLabel>(kLengthTag);
    if (!length) return;
    length->setString(numberText(seconds) + "\"");
    // This must come before updateState, which returns at once while the row is unfilled. A clip
    // that gets its length therefore starts out with the idle look.
    filled_ = true;
    updateState(kIdle);
}

void VoiceChatInfoCtl::updateState(int state) {
    if (!filled_) return;
    // Any state other than kPlaying counts as idle, so one of the two sets of parts is shown and
    // the other hidden.
    for (int tag : kPlayingTags)
        showPart(this, tag, state == kPlaying);
    for (int tag : kIdleTags)
        showPart(this, tag, state != kPlaying);
}

}  // namespace Tarnhold
