// The stick that a thumb pushes to make the hero walk.
#pragma once

#include <functional>

#include "engine/node.h"

namespace Tarnhold {

class CommonLayer;

class BattleStick : public engine::Node {
public:
    void findControls(const CommonLayer& hud);
    // Points are in the world's space.
    void startJoystick(engine::Point point);
    void onSliding(engine::Point point);
    void stopJoystick();
    void releaseStick();  // the hero stands
    void straighten() { angle_ = 0; }
    bool isHeld() const { return isHeld_; }

    engine::Node *beginArea = nullptr, *slidingArea = nullptr;  // where it is taken, and where it may be led
    int finger = 0;
    std::function<void()> onWalk;

private:
    void show();
    void continueMove(float);

    engine::Node *base_ = nullptr, *knob_ = nullptr, *hint_ = nullptr;
    engine::Point centre_, touch_;  // in the base's space
    float radius_ = 0;              // that the knob may travel
    float angle_ = 0;
    bool isHeld_ = false;
};

}  // namespace Tarnhold
