// The time prison: the floors around the next one, how far the hero has come, and the way up.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace engine {
class MenuItem;
}

namespace Tarnhold {

class CTimePrisionTopListLayer;
class QXTimePrisionSubject;
class TimePrisionFloorUnit;
enum class TimePrisionEvent : int;

class CTimePrisionLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CTimePrisionLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

private:
    // The floors rest on the first six places; they come down from the next one when a floor is passed.
    static constexpr int kSlots = 6;
    struct Slot {
        engine::Node* node = nullptr;
        TimePrisionFloorUnit* floor = nullptr;
    };

    void findSlots();
    void drawFloors(const QXTimePrisionSubject& prison, bool sink);
    void sinkSlot(int index);
    void drawFigures(const QXTimePrisionSubject& prison);
    void OnTimePrisionChanged(TimePrisionEvent event, unsigned value);

    void btnAttack(engine::Object*);
    void btnRandom(engine::Object*);
    void btnReset(engine::Object*);
    void btnRule(engine::Object*);
    void btnTopList(engine::Object*);

    std::array<Slot, kSlots> slots_;
    std::array<engine::Point, kSlots + 1> places_;  // from below
    engine::MenuItem *attack_ = nullptr, *reset_ = nullptr;
    CRuleLayer* rules_ = nullptr;  // this one and the next from their first use on
    CTimePrisionTopListLayer* topList_ = nullptr;
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
