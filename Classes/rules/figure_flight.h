// Takes a fighter's figure along a row of straight legs. Where the fighter counts as standing is not its
// concern: that changes at once, while the figure is still on its way.
#pragma once

#include <vector>

#include "engine/values.h"

namespace engine {
class Action;
}

namespace Tarnhold {

class ActionShape;
class QXBattleUnit;

class FigureFlight {
public:
    static constexpr int kTag = 899;

    // Ends the flight that the figure is on: it has only one at a time.
    explicit FigureFlight(QXBattleUnit* unit);
    explicit operator bool() const { return figure_; }  // without a figure to see, nothing else may be called

    engine::Point figureAt() const;
    void takeShadowAlong() { ground_ = 0; }  // else it stays on the line that the unit stood on

    void jumpTo(engine::Point point) const;  // at once
    void addLeg(float seconds, engine::Point end);
    void addLegFacingAhead(float seconds, engine::Point end);
    void start() const;

private:
    ActionShape* figure_ = nullptr;
    bool cameraFollows_ = false;
    float ground_ = 0;
    std::vector<engine::Action*> legs_;
};

}  // namespace Tarnhold
