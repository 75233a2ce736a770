// A button with a caption. Under the finger its background darkens, and all that stands on it pales: that
// shows on dark ones, too. While it is disabled the one is grey, and the caption paler still.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/menu.h"

namespace Tarnhold {

// With the long-press bits in its touch flags (touch="+push") it fires again and again while it is held.
class CMenuTTFLabel : public Tagged<engine::LabelItem> {
public:
    static CMenuTTFLabel* create(engine::Node* label, const Click& click = {});

    // The look only: a grey button may still be clicked, to say why it does nothing.
    void setGray(bool gray);
    void setEnabled(bool enabled) override;
    uint8_t getOpacity() const override { return opacity_; }
    void setOpacity(uint8_t opacity) override;
    void setVisible(bool visible) override;
    void visit() override;
    void draw() override;
    void selected() override;
    void unselected() override;
    using LabelItem::addChild;
    void addChild(engine::Node* child, int z, int tag) override;

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;
    void update(float) override;

private:
    void tint();

    bool gray_ = false, pales_ = false;
    uint8_t opacity_ = 255;
    int repeatCounter_ = 0;
};

}  // namespace Tarnhold
