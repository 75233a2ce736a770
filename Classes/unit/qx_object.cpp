// The two steps in which objects end, and the tree that they spread through.
#include "Classes/unit/qx_object.h"

#include <algorithm>

namespace Tarnhold {

void QXObject::Destroy() {
    if (lifeState_ != LifeState::alive) return;
    lifeState_ = LifeState::destroying;
    OnDestroy();
}

void QXObject::update(float) {
    if (lifeState_ != LifeState::destroying) return;
    lifeState_ = LifeState::dead;
    OnFinalDestroy();
}

QXNode::~QXNode() {
    for (const auto& child : children_) {
        child->parent_ = nullptr;
    }
}

bool QXNode::AddChild(const stl::shared_ptr<QXNode>& child) {
    if (!child || child->parent_) return false;
    children_.insert(children_.begin(), child);
    child->parent_ = this;
    OnAddChild(child);
    return true;
}

void QXNode::DeleteChild(QXNode* child) {
    const auto place = std::ranges::find_if(children_, [&](const auto& own) { return own.get() == child; });
    if (place == children_.end()) return;
    const auto held = std::move(*place);
    children_.erase(place);
    child->parent_ = nullptr;
    OnDelChild(child);
}

void QXNode::ClearAllChild() {
    for (const auto& child : std::exchange(children_, {})) {
        child->Destroy();
        child->OnFinalDestroy();
        child->parent_ = nullptr;
    }
}

// Walks go over a copy: whatever a child does may add or delete children.
void QXNode::update(float dt) {
    QXObject::update(dt);
    for (const auto& child : Children(children_)) {
        if (child->parent_ != this) continue;
        if (child->get_LifeState() == LifeState::alive) {
            child->update(dt);
        } else if (child->get_LifeState() == LifeState::destroying) {
            child->OnFinalDestroy();
            DeleteChild(child.get());
        }
    }
}

void QXNode::OnDestroy() {
    for (const auto& child : Children(children_)) {
        child->Destroy();
    }
}

void QXNode::OnFinalDestroy() {
    ClearAllChild();
}

}  // namespace Tarnhold
