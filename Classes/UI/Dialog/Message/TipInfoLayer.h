// The toast: short texts that show for some seconds over the running scene, up to four, the newest on top.
#pragma once

#include <vector>

#include "Classes/UI/Controller/CommonLayer.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class TipInfoLayer : public CommonLayer {
public:
    static constexpr int kTag = 9100, kFirstLineTag = 9110, kLines = 4;

    // There is one toast at a time; a new text joins it. With 0 seconds it stays until it is closed. A modal
    // one takes the touches. In the frame of a scene switch it goes onto the scene that comes. Null for an
    // empty text.
    static TipInfoLayer* create(const char* text, unsigned seconds = 3, bool modal = false);
    static void closeTip();

    void update(float dt) override;

private:
    void addLine(const char* text);

    std::vector<XString> lines_;
    float secondsLeft_ = -1;
};

}  // namespace Tarnhold
