// Frames a second and draw calls, drawn over the running scene.
#pragma once

#include "engine/label.h"
#include "engine/scheduler.h"

namespace engine {

class StatisticsDisplay : public TextLabel {
public:
    static StatisticsDisplay* create() { return make<StatisticsDisplay>("", TextStyle{.outline = true}); }
    // Once a frame; the text changes once a second.
    void visit() override;

private:
    int64_t since_ = clockMilliseconds();
    int frames_ = 0;
};

}  // namespace engine
