// Makes presses, clicks and slides from one raw finger, and hands them to the nodes that accept them.
#pragma once

#include "engine/input.h"

namespace Tarnhold {

class QuarrymoorTouchDispatcher : public engine::qmNativeTouchDispatcher {
public:
    static QuarrymoorTouchDispatcher* create() { return engine::make<QuarrymoorTouchDispatcher>(); }
    bool init() { return true; }

    void handleTouchesBegin(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesMove(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesEnd(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesCancel(int count, int ids[], float xs[], float ys[]) override;
    void handleKeypad(int type) override;

private:
    // By its place: children first (method 0) or the node itself (1).
    engine::Node* send(engine::Node* from, uint32_t event, int method);
    void tellTaker(uint32_t event);
    void take(engine::Node* taker);

    engine::Touch touch_;
    engine::Held<engine::Node> taker_;  // of the present touch
    engine::Point start_;
    bool sliding_ = false;
};

}  // namespace Tarnhold
