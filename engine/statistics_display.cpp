// Counts the frames that it is drawn in.
#include "engine/statistics_display.h"

#include "engine/renderer.h"

namespace engine {

void StatisticsDisplay::visit() {
    ++frames_;
    int64_t now = clockMilliseconds(), passed = now - since_;
    if (passed >= 1000) {
        XString text;
        text.Format("%.1f frames a second, %d draw calls", frames_ * 1000.0 / double(passed),
                    renderer().getDrawCalls());
        setString(text);
        since_ = now;
        frames_ = 0;
    }
    TextLabel::visit();
}

}  // namespace engine
