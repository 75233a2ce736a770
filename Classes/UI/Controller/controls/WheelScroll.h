// An endless row of equally wide units that is flung by the finger and comes to rest with one in its centre.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/list_helpers.h"

namespace Tarnhold {

class WheelScroll : public CommonLayer {
public:
    using Listener = engine::Callback<engine::Node*>;  // gets the wheel

    static WheelScroll* create() { return engine::make<WheelScroll>(); }
    WheelScroll();
    bool initAfterCreate() override;

    void SetUnitWidth(int width) { unitWidth_ = width; }
    // The copy follows one revolution to the right, so that no gap shows.
    bool AddUnit(engine::Node* unit, engine::Node* copy);
    engine::Node* GetUnit(int index) const;  // or null
    engine::Node* GetCopy(int index) const;
    int GetUnitCount() const { return int(units_.size()); }

    // Called whenever the wheel has come to rest.
    void setListener(const Listener& listener) { listener_ = listener; }
    int GetChoose() const { return chosen_; }  // -1 until one is chosen
    void SetChoose(int index);                 // centres that unit at once; the listener is not told
    void SetChoose();                          // centres the nearest one at once and tells the listener
    void ResetPos();

    void Move(float dx);
    void AnimateBySpeed(float speed);  // points a second

    void visit() override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    class MoveWheelScrollAction;

    bool canTurn() const { return !units_.empty() && unitWidth_ > 0; }
    float centreSlot() const;
    void placeAt(float origin);
    void turn(float distance, float seconds);
    void stopTurning();

    void press();
    void slide(float x);
    void tap(float x);

    NodeList units_, copies_;
    int unitWidth_ = 0, chosen_ = -1;
    float origin_ = 0;  // where the first unit begins: within one revolution to the left of the wheel
    Listener listener_;

    int slides_ = 0;  // of the present touch
    float lastX_ = 0, speed_ = 0;
    int64_t slidAt_ = 0;
    bool unsettled_ = false;  // a finger has stopped or moved it, and it has yet to come to rest
};

}  // namespace Tarnhold
