// A panel of the opening comic. In each step one of its pictures moves, and then its caption is typed.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CTalkLabel;

class NewbieComicLayer : public CommonLayer {
public:
    bool initialize(int panel);  // plays the first step; false when the configuration has no such panel

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void backKeyPressed() override;

private:
    struct Step {
        XString action, sound;
        engine::Node* picture = nullptr;
    };

    void PlayStep(int step);
    bool animate(const Step& step);
    void callbackAnimationEnd();
    void stopTalkcallback(engine::Node* caption);
    void updateLabel(float);

    int panel_ = 0, step_ = 0;
    std::vector<Step> steps_;
    CTalkLabel* caption_ = nullptr;
    bool awaitsFirstAnimation_ = true;  // taps don't count meanwhile
};

}  // namespace Tarnhold
