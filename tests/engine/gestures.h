// A small stand-in for the game's own touch dispatcher: makes press, slide, slide end, click, leave and key
// events from one finger, and sends them through the running scene.
#pragma once

#include "engine/director.h"
#include "engine/input.h"

class Gestures : public engine::qmNativeTouchDispatcher {
public:
    // Sits in the slot from now on.
    static Gestures* install() {
        auto gestures = new Gestures;
        gestures->autorelease();
        engine::input().setDispatcher(gestures);
        return gestures;
    }

    void handleTouchesBegin(int, int[], float xs[], float ys[]) override {
        touch_.setFramePosition(xs[0], ys[0]);
        sliding_ = false;
        capture(send(scene(), engine::touch::kPress, 0));
    }
    void handleTouchesMove(int, int[], float xs[], float ys[]) override {
        touch_.setFramePosition(xs[0], ys[0]);
        if (sliding_) {
            send(taker_, engine::touch::kSlide, 1);
        } else {
            capture(send(scene(), engine::touch::kSlide, 1));
        }
        sliding_ = true;
    }
    void handleTouchesEnd(int, int[], float xs[], float ys[]) override {
        touch_.setFramePosition(xs[0], ys[0]);
        if (sliding_) {
            tell(engine::touch::kSlideEnd);
        } else {
            send(taker_, engine::touch::kClick, 0);
        }
        capture(nullptr);
    }
    void handleTouchesCancel(int, int[], float[], float[]) override { taker_ = nullptr; }
    void handleKeypad(int type) override {
        using namespace engine::touch;
        send(scene(), type == engine::kKeypadBack ? kBackKey : kMenuKey, 0);
    }

private:
    static engine::Node* scene() { return engine::director().getRunningScene(); }

    engine::Node* send(engine::Node* from, uint32_t event, int method) {
        engine::Held<engine::Node> held = from;
        if (!held) return nullptr;
        return held->qmDisptchTouchEvent(held->toNode(touch_.getLocation()), event, &touch_, method);
    }
    void tell(uint32_t event) {
        engine::Held<engine::Node> held = taker_;
        if (held) held->qmOnNativeTouchEvent(held->toNode(touch_.getLocation()), event, &touch_);
    }
    void capture(engine::Node* taker) {
        if (taker_ == taker) return;
        tell(engine::touch::kLeave);
        taker_ = taker;
    }

    engine::Touch touch_;
    engine::Held<engine::Node> taker_;
    bool sliding_ = false;
};
