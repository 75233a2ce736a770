// Glides the camera of a screen's map by a distance. It runs on the screen, a CommonScene.
#pragma once

#include "engine/action.h"

namespace Tarnhold {

class MoveCameraAction : public engine::TimedAction {
public:
    static MoveCameraAction* create(float seconds, engine::Point delta);
    using TimedAction::initWithDuration;
    bool initWithDuration(float seconds, engine::Point delta);

    void startWithTarget(engine::Node* target) override;
    void update(float t) override;

protected:
    Action* makeCopy() override { return create(getDuration(), delta_); }

private:
    engine::Point start_, delta_;
};

}  // namespace Tarnhold
