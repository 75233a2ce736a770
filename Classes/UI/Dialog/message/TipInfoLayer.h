// The toast: short texts that show for some seconds over the running scene, up to four, the newest on top.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class CTTFLabel;

class TipInfoLayer : public CommonLayer {
public:
    static constexpr int kTag = 9100, kFirstLineTag = 9110, kLines = 4;

    // There is one toast at a time. A text joins it, if it isn't there yet, and gives all its lines these
    // seconds, unless it comes within 200 ms of the last one. With 0 seconds it stays until it is closed. A
    // modal one takes the touches. In the frame of a scene switch it goes onto the scene that comes. An empty
    // text closes it and gives null.
    static TipInfoLayer* create(const char* text, unsigned seconds = 3, bool modal = false);
    static void closeTip();

    int GetShowNum() const { return shown_; }

    bool initAfterCreate() override;
    void backKeyPressed() override { onCloseLayer(); }
    void update(float dt) override;

private:
    using CommonLayer::init;
    bool init(const char* text, unsigned seconds);
    void setConentData(const char* text);
    void write(CTTFLabel& line, const XString& text);
    void updateContentSize();
    void onCloseLayer();

    std::array<CTTFLabel*, kLines> lines_{};
    engine::Point floor_;  // where the oldest line stands
    float widest_ = 0;     // by the layout
    float width_ = 0;      // and in this screen
    int shown_ = 0;
    int64_t lastTextTime_ = 0;
    float secondsLeft_ = -1;
};

}  // namespace Tarnhold
