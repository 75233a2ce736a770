// What composite controls are made of: a node that hands its colour and opacity on to its children.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"

namespace Tarnhold {

// Both reach the direct children that have a colour.
void setColorOfChildren(const engine::Node& node, engine::Rgb colour);
void setOpacityOfChildren(const engine::Node& node, uint8_t opacity);

class CommonNode : public Tagged<engine::Node>, public engine::Tintable {
public:
    static CommonNode* create() { return engine::make<CommonNode>(); }

    void setColor(engine::Rgb colour) override;
    void setOpacity(uint8_t opacity) override;
};

// Tells a listener of clicks, when its touch-flag word accepts them.
class CommonClickedNode : public CommonNode {
public:
    void setListener(engine::Object* target, engine::Method<engine::Node*> handler) {
        listener_ = {target, handler};
    }
    template <class T, class C>
    void setListener(T* target, void (C::*handler)(engine::Node*)) {
        setListener(static_cast<engine::Object*>(target),
                    static_cast<engine::Method<engine::Node*>>(handler));
    }

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    engine::Callback<engine::Node*> listener_;
};

}  // namespace Tarnhold
