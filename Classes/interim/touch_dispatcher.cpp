// From fingers to gestures.
#include "Classes/UI/Controller/QuarrymoorTouchDispatcher.h"

#include "engine/director.h"
#include "engine/view.h"

using namespace engine;

namespace Tarnhold {

namespace {

// Turns the first finger into press, slide, click and leave. The press goes through the running
// scene, and the node that this returns becomes taker_. The first slide step asks the scene again
// and may find another taker, while later steps and the click go straight to taker_.
constexpr float kSlideDistance = 16;  // points; a thumb is never quite still

}  // namespace

// A second finger does nothing here.
void QuarrymoorTouchDispatcher::handleTouchesBegin(int, int ids[], float xs[], float ys[]) {
    if (ids[0] != 0) return;
    touch_.setFramePosition(xs[0], ys[0]);
    start_ = touch_.getLocation();
    sliding_ = false;
    take(send(director().getRunningScene(), touch::kPress, 0));
}

void QuarrymoorTouchDispatcher::handleTouchesMove(int, int ids[], float xs[], float ys[]) {
    if (ids[0] != 0) return;
    // From (100, 100), a move to (112, 109) is 15 long and still a click; one to (112, 116) is 20
    // and slides. Once sliding, a return to the start does not make it a click again.
    bool slides = sliding_ || (view().toDesign({xs[0], ys[0]}) - start_).length() > kSlideDistance;
    if (!slides) return;
    touch_.setFramePosition(xs[0], ys[0]);
    if (sliding_) {
        send(taker_, touch::kSlide, 1);
    } else {
        take(send(director().getRunningScene(), touch::kSlide, 1));
    }
    sliding_ = true;
}

void QuarrymoorTouchDispatcher::handleTouchesEnd(int, int ids[], float xs[], float ys[]) {
    if (ids[0] != 0) return;
    touch_.setFramePosition(xs[0], ys[0]);
    if (sliding_) {
        tellTaker(touch::kSlideEnd);
    } else {
        send(taker_, touch::kClick, 0);
    }
    // So the taker hears kLeave after the click or the end of the slide.
    take(nullptr);
}

void QuarrymoorTouchDispatcher::handleTouchesCancel(int, int[], float[], float[]) {
    take(nullptr);
}

void QuarrymoorTouchDispatcher::handleKeypad(int type) {
    Node* scene = director().getRunningScene();
    if (!scene) return;
    uint32_t event = type == kKeypadBack ? touch::kBackKey : touch::kMenuKey;
    scene->qmDisptchTouchEvent({}, event, nullptr, 0);
}

Node* QuarrymoorTouchDispatcher::send(Node* from, uint32_t event, int method) {
    // Held during the call, since a handler may remove its own node.
    Held<Node> held = from;
    return held ? held->qmDisptchTouchEvent(held->toNode(touch_.getLocation()), event, &touch_, method)
                : nullptr;
}

void QuarrymoorTouchDispatcher::tellTaker(uint32_t event) {
    Held<Node> held = taker_;
    if (held) held->qmOnNativeTouchEvent(held->toNode(touch_.getLocation()), event, &touch_);
}

// Whoever had the touch so far is told that it is gone.
void QuarrymoorTouchDispatcher::take(Node* taker) {
    // The same taker again hears nothing; otherwise the old one is told before it is replaced.
    if (taker == taker_) return;
    tellTaker(touch::kLeave);
    taker_ = taker;
}

}  // namespace Tarnhold
