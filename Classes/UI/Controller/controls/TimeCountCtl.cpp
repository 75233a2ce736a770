#include "Classes/UI/Controller/controls/TimeCountCtl.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/common/UIDefine.h"
#include "Classes/common/device_clock.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool TimeCountCtl::onAfterChildPrepared() {
    label_ = find<CTTFLabel>(kLabelTag);
    if (label_) Tintable::setColor(label_->getColor());
    return true;
}

void TimeCountCtl::setColor(engine::Rgb colour) {
    Tintable::setColor(colour);
    tintPart(this, kLabelTag, colour);
}

void TimeCountCtl::ShowIocn(bool shown) {
    showPart(this, kClockTag, shown);
}

void TimeCountCtl::SetSecsLabel(unsigned secs) {
    XString text;
    switch (format_) {
        case kClock:
            text.Format("%02u:%02u:%02u", secs / 3600, secs / 60 % 60, secs % 60);
            break;
        case kWords:
            text = TimeConvert_Word(secs);
            break;
        case kWordsWithDays:
            text = TimeConvert_WordEx(secs);
            break;
        case kSeconds:
            text = translateFormat("%d秒", int(secs));
            break;
        case kTwoUnits:
            text = TimeConvert_WordEx2(secs);
            break;
        default:
            return;
    }
    if (label_) label_->setString(text);
}

// ---- counting

void TimeCountCtl::countDown(int64_t seconds, Format format) {
    setSecs(unsigned(std::clamp<int64_t>(seconds, 0, UINT32_MAX)), kCountDown, format);
}

void TimeCountCtl::setSecs(unsigned secs, int mode, int format) {
    format_ = format;
    unschedule(&TimeCountCtl::tick);
    unschedule(&TimeCountCtl::updateSecsPassCallback);
    moment_ = 0;
    if (mode == kStill || (secs == 0 && mode != kCountUp)) return SetSecsLabel(secs);

    countsDown_ = mode == kCountDown;
    moment_ = secondsFromNow(countsDown_ ? secs : -int64_t(secs));
    schedule(&TimeCountCtl::tick, 1);
    SetSecsLabel(secs);
}

unsigned TimeCountCtl::getLastSecs() const {
    return unsigned(std::max<int64_t>(secondsUntil(moment_), 0));
}

void TimeCountCtl::tick(float) {
    const int64_t ahead = secondsUntil(moment_);
    if (countsDown_) return ahead > 0 ? SetSecsLabel(unsigned(ahead)) : finish();
    SetSecsLabel(unsigned(std::max<int64_t>(-ahead, 0)));
    if (ahead > 0) ended_();  // the clock was set back
}

// What a listener starts anew is left alone: it belongs to the next countdown.
void TimeCountCtl::finish() {
    const engine::Callback<> periodic = periodic_;
    setSecs(0, kCountDown, kClock);
    ended_();
    periodic();
    endedAsTimer_(0);
}

// ---- the periodic listener

void TimeCountCtl::listenAtMultiple(const engine::Callback<>& listener, int period) {
    const int64_t ahead = secondsUntil(moment_);
    if (period <= 0 || ahead < 0) return;
    periodic_ = listener;
    unschedule(&TimeCountCtl::updateSecsPassCallback);
    schedule(&TimeCountCtl::updateSecsPassCallback, float(period), 1, float(ahead % period));
}

void TimeCountCtl::listenEvery(const engine::Callback<>& listener, int period) {
    if (period <= 0) return;
    periodic_ = listener;
    unschedule(&TimeCountCtl::updateSecsPassCallback);
    schedule(&TimeCountCtl::updateSecsPassCallback, float(period));
}

void TimeCountCtl::updateSecsPassCallback(float) {
    periodic_();
}

}  // namespace Tarnhold
