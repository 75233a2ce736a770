// A time that stands still, counts down or counts up by the device's clock.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class CTTFLabel;

// "time_count_ctl". It ticks only while it is on stage.
class TimeCountCtl : public CommonNode {
public:
    enum Tag { kLabelTag = 1, kClockTag = 2 };
    enum Mode { kStill, kCountDown, kCountUp };
    enum Format {
        kClock,          // 01:02:05
        kWords,          // 1小时2分
        kWordsWithDays,  // 1时2分5秒
        kSeconds,        // 3725秒
        kTwoUnits,       // 1时2分, and below an hour " 2:30"
    };

    bool onAfterChildPrepared();

    // Ends the count before it, and the calls to the periodic listener. A countdown from 0 stands still and
    // tells nobody.
    void setSecs(unsigned secs, int mode, int format);
    void countDown(int64_t seconds, Format format = kClock);  // from 0 at the least
    void SetSecsLabel(unsigned secs);
    unsigned getLastSecs() const;  // until the countdown's end
    void ShowIocn(bool shown);
    void setColor(engine::Rgb colour) override;

    // Who hears of the countdown's end. He may start the next one.
    template <class Target, class Owner>
    void setListener(Target* target, void (Owner::*method)()) {
        ended_ = {target, method};
    }
    template <class Target, class Owner>
    void setListener(Target* target, void (Owner::*method)(float)) {
        endedAsTimer_ = {target, method};
    }

    // The periodic listener is called once, when the time left is next a multiple of `period`, or (Ex) every
    // `period` seconds from now; and at the countdown's end.
    template <class Target, class Owner>
    void setSecsPassListener(Target* target, void (Owner::*method)(), int period) {
        listenAtMultiple({target, method}, period);
    }
    template <class Target, class Owner>
    void setSecsPassListenerEx(Target* target, void (Owner::*method)(), int period) {
        listenEvery({target, method}, period);
    }

private:
    void listenAtMultiple(const engine::Callback<>& listener, int period);
    void listenEvery(const engine::Callback<>& listener, int period);
    void updateSecsPassCallback(float);
    void tick(float);
    void finish();

    CTTFLabel* label_ = nullptr;
    int64_t moment_ = 0;  // that it counts down to or up from
    bool countsDown_ = false;
    int format_ = kClock;
    engine::Callback<> ended_, periodic_;
    engine::Callback<float> endedAsTimer_;
};

}  // namespace Tarnhold
