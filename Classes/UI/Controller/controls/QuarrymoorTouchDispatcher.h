// Makes gestures from raw fingers (press, click, double click, slide, long press, drag) and hands them, and
// the two keys, to the nodes whose touch flags accept them.
#pragma once

#include <array>
#include <vector>

#include "Classes/UI/Controller/controls/TapGuard.h"
#include "engine/input.h"

namespace Tarnhold {

class QuarrymoorTouchDispatcher : public engine::qmNativeTouchDispatcher {
public:
    static QuarrymoorTouchDispatcher* create() { return engine::make<QuarrymoorTouchDispatcher>(); }
    // The one that gets the fingers now; null while the engine's own delegates do.
    static QuarrymoorTouchDispatcher* installed();
    bool init();

    // Frame pixels after which a move is a slide, for a scene that wants it sooner than usual; -1 is off.
    void setSlidingDistance(float pixels) { sceneSlidingDistance_ = pixels; }

    // The node sees these events wherever they happen, marked with kThroughHook, before anyone else. A key
    // comes only while the node is the topmost visible one that wants it, and then to nobody else. A hook
    // rests while its node is off stage and ends with it.
    void hookEvents(engine::Node* node, uint32_t mask) override;
    void unhookEvents(engine::Node* node) override;

    // TapGuard.h tells the rules.
    bool takesTapAt(engine::Point framePosition);
    static bool isHurrying();
    void notePayment() { guard_.notePayment(); }
    // The press that is being told has closed a description of something in there.
    void noteClosing(engine::Node* described);
    void turnPage(const engine::Node& page, bool mustBeRead);

    void handleTouchesBegin(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesMove(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesEnd(int count, int ids[], float xs[], float ys[]) override;
    void handleTouchesCancel(int count, int ids[], float xs[], float ys[]) override;
    void handleKeypad(int type) override;
    void update(float dt) override;

private:
    // One finger.
    struct TouchInfo {
        engine::Point position;  // frame pixels
        engine::Point aim;       // from its tip to what it means
        uint32_t state = 0;      // the event last made; 0 is idle
        int64_t time = 0;        // of the press or the release
        engine::Held<engine::Touch> touch;
        engine::Weak<engine::Node> taker;  // of the press, whoever is captured since
    };
    struct Hook {
        engine::Weak<engine::Node> node;
        uint32_t mask;  // 0: removed in the next update, since a delivery may stand on it
    };
    using Step = void (QuarrymoorTouchDispatcher::*)(TouchInfo&, engine::Point);

    void forEachFinger(Step step, int count, const int ids[], const float xs[], const float ys[]);
    void begin(TouchInfo& finger, engine::Point position);
    void move(TouchInfo& finger, engine::Point position);
    void end(TouchInfo& finger, engine::Point position);
    void cancel(TouchInfo& finger, engine::Point position);
    bool isSliding(const TouchInfo& finger, engine::Point position) const;
    bool onlyCloses(const TouchInfo& finger) const;

    // Makes the event the finger's state and delivers it; without a target, to the running scene.
    void invokeTouchEvent(TouchInfo& finger, uint32_t event, engine::Node* target = nullptr);
    void tellHooks(uint32_t event, engine::Touch* touch);
    Hook* findHook(const engine::Node* node);
    bool offerKey(engine::Node* node, uint32_t key, bool reachable);

    engine::Node* capturedBy(const TouchInfo& finger) const;
    void capture(engine::Node* node, const TouchInfo& finger);
    void leaveTouch() { capture(nullptr, *capturer_); }

    std::array<TouchInfo, 2> fingers_;
    TapGuard guard_;
    engine::Held<engine::Touch> keyTouch_;
    engine::Held<engine::Node> captured_;  // took the present touch
    const TouchInfo* capturer_ = fingers_.data();
    std::vector<Hook> hooks_;
    bool hasClosed_ = false;  // a description, by the press that is being told
    engine::Weak<engine::Node> described_;
    float sceneSlidingDistance_ = -1;
};

}  // namespace Tarnhold
