// What the pop-ups that describe something share: they may open beside it, and close at a press outside them,
// at the back key, when a dialog opens, and when a fight takes the stage.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class AnchoredPopup : public CommonLayer {
public:
    // Shows it and listens for what closes it.
    void open();
    // The same beside the anchor. It must have its final size.
    void openBeside(const engine::Node* anchor);
    void close();
    // To the left of the anchor, or where there is no room to its right; never above the parent's top.
    void updatePosition(const engine::Node* anchor);

    void onExit() override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

protected:
    // What holds the thing that it describes and the buttons of that, if any.
    virtual engine::Node* getDescribed() const { return nullptr; }

private:
    Tovic::Subscription dialogOpens_;
};

// A few words that any tap sends away, also one on them. "hint".
class Hint : public AnchoredPopup {
public:
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
};

}  // namespace Tarnhold
