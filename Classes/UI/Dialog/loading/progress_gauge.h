// A progress bar, and the marker that travels along it. A layout may leave out either.
#pragma once

#include "Classes/UI/Controller/controls/CProgressTimer.h"

namespace Tarnhold {

class ProgressGauge {
public:
    ProgressGauge() = default;
    // The marker starts from where the layout has put it.
    ProgressGauge(const engine::Node* screen, int barTag, int markerTag)
        : bar_(findControl<CProgressTimer>(screen, barTag)),
          marker_(findControl(screen, markerTag)),
          startX_(marker_ ? marker_->getPosition().x : 0) {}

    void startAt(float x) { startX_ = x; }

    void show(float percent) const {
        if (!bar_) return;
        bar_->setPercentage(percent);
        const float way = bar_->getPercentage() * bar_->getContentSize().width / 100;
        if (marker_) marker_->setPosition({startX_ + way, marker_->getPosition().y});
    }
    void show(int done, int total) const {
        if (total > 0) show(100 * float(done) / float(total));
    }

private:
    CProgressTimer* bar_ = nullptr;
    engine::Node* marker_ = nullptr;
    float startX_ = 0;
};

}  // namespace Tarnhold
