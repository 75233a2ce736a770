// What makes an engine node a control: the tag and z-order that its layout gives it, and finding its parts.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

// They become the engine's tag and z-order when the layout loader adds the node to its parent.
class UITagProtocol {
public:
    virtual ~UITagProtocol() = default;

    int getUITag() const { return uiTag_; }
    int getUIZOrder() const { return uiZOrder_; }
    void setUIZOrder(int z) { uiZOrder_ = z; }
    void setUITag(int tag) { uiTag_ = tag; }

private:
    int uiTag_ = 0, uiZOrder_ = 0;
};

namespace NodeUtil {

// A direct child, else the first one in depth. What lies below a tag under 0 is not searched.
engine::Node* getDeepChildByTag(const engine::Node* node, int tag);
void logMissingControl(const engine::Node& node, int tag);
void addUnseen(engine::Node& node, engine::Node* control);  // neither drawn nor found by its tag

}  // namespace NodeUtil

// The control with that tag at any depth below a node; null when there is none or it is no T.
template <class T = engine::Node>
T* findControl(const engine::Node* node, int tag) {
    return dynamic_cast<T*>(NodeUtil::getDeepChildByTag(node, tag));
}

// The base of every class that layouts build: class CTTFLabel : public Tagged<engine::TextLabel>.
template <class EngineNode>
class Tagged : public EngineNode, public UITagProtocol {
public:
    // For a part that a layout may leave out: hint_ = find<CTTFLabel>(12).
    template <class T = engine::Node>
    T* find(int tag) const {
        return findControl<T>(this, tag);
    }

    // For one that it must have: return need(title_, 10) && need(list_, 11). False comes with a log line.
    template <class T>
    bool need(T*& control, int tag) const {
        control = find<T>(tag);
        if (!control) NodeUtil::logMissingControl(*this, tag);
        return control != nullptr;
    }

    // For one that the class fills all the same: where the layout leaves it out, nobody sees what it holds.
    template <class T>
    void findOrMake(T*& control, int tag) {
        if (!need(control, tag)) NodeUtil::addUnseen(*this, control = engine::make<T>());
    }
};

}  // namespace Tarnhold
