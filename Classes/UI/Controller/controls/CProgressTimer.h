// A bar or a sector that fills by percentage: health, experience, loading, cooldowns.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/progress_timer.h"

namespace Tarnhold {

class CProgressTimer : public Tagged<engine::ProgressTimer> {
public:
    using ProgressTimer::init;
    // True also when the image is missing: getPicture() tells.
    bool init(const XString& image, int type, float percentage) {
        ProgressTimer::init(engine::Sprite::create(image));
        setType(type == kRadial ? kRadial : type == kBar ? kBar : kBarToo);
        setPercentage(percentage);
        return true;
    }
};

}  // namespace Tarnhold
