// The scene tree: place, children, drawing order, coming on stage and leaving it.
#include "engine/node.h"

#include <numbers>

#include "engine/renderer.h"
#include "engine/scheduler.h"
#include "foundation/log.h"

namespace engine {

namespace {

float radians(float degrees) {
    return degrees * std::numbers::pi_v<float> / 180;
}

bool comesBefore(const Held<Node>& a, const Held<Node>& b) {
    return a->getZ() < b->getZ();
}

// A large tree lies all over the memory. Its next nodes are on their way while the present one is drawn.
constexpr size_t kAhead = 8;
void fetch(const Node* node) {
    __builtin_prefetch(node);
    __builtin_prefetch(reinterpret_cast<const char*>(node) + 64);
}

}  // namespace

Node* Node::create() {
    return make<Node>();
}

// ---- place and look

// The most frequent change of all: a move alone turns and scales nothing.
void Node::setPosition(Point position) {
    position_ = position;
    transform_.tx = position.x + shift_.x;
    transform_.ty = position.y + shift_.y;
}

void Node::setAnchorPoint(Point fraction) {
    anchor_ = fraction;
    transformDirty_ = true;
}

void Node::ignoreAnchor(bool ignored) {
    anchorIgnored_ = ignored;
    transformDirty_ = true;
}

void Node::setContentSize(Size size) {
    contentSize_ = size;
    transformDirty_ = true;
}

void Node::setScaleX(float scale) {
    scaleX_ = scale;
    transformDirty_ = true;
}

void Node::setScaleY(float scale) {
    scaleY_ = scale;
    transformDirty_ = true;
}

void Node::setRotation(float degrees) {
    rotation_ = degrees;
    transformDirty_ = true;
}

void Node::setSkew(float x, float y) {
    skewX_ = x;
    skewY_ = y;
    transformDirty_ = true;
}

void Node::setTurn(float degrees) {
    turn_ = degrees;
    transformDirty_ = true;
}

// Scales, then skews, then rotates, all about the anchor.
const Transform& Node::getTransform() const {
    if (!transformDirty_) return transform_;
    transformDirty_ = false;

    float sx = turn_ == 0 ? scaleX_ : scaleX_ * std::cos(radians(turn_)), sy = scaleY_;
    Transform m{sx, 0, 0, sy, 0, 0};
    if (skewX_ != 0 || skewY_ != 0) {
        m = Transform{1, std::tan(radians(skewY_)), std::tan(radians(skewX_)), 1, 0, 0} * m;
    }
    if (rotation_ != 0) {
        float cosine = std::cos(radians(rotation_)), sine = std::sin(radians(rotation_));
        m = Transform{cosine, -sine, sine, cosine, 0, 0} * m;
    }
    Point anchor = getAnchorInPoints();
    shift_ = (anchorIgnored_ ? anchor : Point()) - m(anchor);
    m.tx = position_.x + shift_.x;
    m.ty = position_.y + shift_.y;
    return transform_ = m;
}

Transform Node::getWorldTransform() const {
    Transform world = getTransform();
    for (const Node* above = parent_; above; above = above->parent_) {
        world = above->getTransform() * world;
    }
    return world;
}

Rect Node::getBoundingBox() const {
    return getTransform()(Rect({}, contentSize_));
}

// ---- children

std::shared_ptr<const Node::Children> Node::getChildren() const {
    // Never destroyed: the game may hold nodes to the very end of the process.
    static const auto& none = *new auto(std::make_shared<const Children>());
    return children_ ? children_ : none;
}

int Node::getChildCount() const {
    return children_ ? int(children_->size()) : 0;
}

Node* Node::getChildByTag(int tag) const {
    if (!children_) return nullptr;
    for (const Held<Node>& child : *children_) {
        if (child->tag_ == tag) return child;
    }
    return nullptr;
}

// Whoever loops over the children holds the list; the loop goes on over the old one.
Node::Children& Node::editChildren() {
    if (!children_) {
        children_ = std::make_shared<Children>();
    } else if (children_.use_count() > 1) {
        children_ = std::make_shared<Children>(*children_);
    }
    return *children_;
}

void Node::addChild(Node* child) {
    addChild(child, child ? child->z_ : 0, child ? child->tag_ : kNoTag);
}

void Node::addChild(Node* child, int z) {
    addChild(child, z, child ? child->tag_ : kNoTag);
}

void Node::addChild(Node* child, int z, int tag) {
    if (isDying()) return;  // its links are cleared already
    if (!child || child->parent_) {
        logLine("addChild: %s", child ? "the node has a parent already" : "no node");
        return;
    }
    for (Node* above = this; above; above = above->parent_) {
        if (above != child) continue;
        logLine("addChild: a node can't be put below itself");
        return;
    }
    child->z_ = z;
    child->tag_ = tag;
    child->parent_ = this;
    editChildren().emplace_back(child);
    markReordered(child);
    if (onStage_) child->enterStage();
}

void Node::removeChild(Node* child, bool cleanup) {
    if (!child || child->parent_ != this) return;
    Held<Node> held = child, heldParent = this;
    if (!child->leaveParent(cleanup)) return;
    child->parent_ = nullptr;
    childrenReordered_ = true;
    if (children_) std::erase_if(editChildren(), [&](const Held<Node>& other) { return other == child; });
}

void Node::removeAllChildren(bool cleanup) {
    std::shared_ptr<Children> all = std::move(children_);
    if (!all) return;
    Held<Node> held = this;
    for (const Held<Node>& child : *all) {
        if (child->parent_ == this && child->leaveParent(cleanup)) child->parent_ = nullptr;
    }
    childrenReordered_ = true;
}

// Off the stage, and with cleanup at the end of all its actions and timers. Callers may go on using it to the
// end of the frame. False when a hook has already taken it away, and perhaps added it again.
bool Node::leaveParent(bool cleanup) {
    auto isStillHere = [this, parent = parent_] { return parent_ == parent && (!onStage_ || exiting_); };
    retain();
    autorelease();
    exitStage();
    if (cleanup && isStillHere()) {
        endTimeOfTree();
        cleanupTree();
    }
    return isStillHere();
}

void Node::endTimeOfTree() {
    if (time_) scheduler().end(this);
    auto children = getChildren();
    for (const Held<Node>& child : *children) {
        if (child->parent_ == this) child->endTimeOfTree();
    }
}

void Node::cleanupTree() {
    if (cleaningUp_) return;
    cleaningUp_ = true;
    cleanup();
    cleaningUp_ = false;
    auto children = getChildren();
    for (const Held<Node>& child : *children) {
        if (child->parent_ == this) child->cleanupTree();
    }
}

void Node::removeChildByTag(int tag, bool cleanup) {
    if (Node* child = getChildByTag(tag)) removeChild(child, cleanup);
}

void Node::removeFromParent(bool cleanup) {
    if (parent_) parent_->removeChild(this, cleanup);
}

void Node::beforeDestruction() {
    auto children = getChildren();
    for (const Held<Node>& child : *children) {
        if (child->parent_ == this) child->parent_ = nullptr;
    }
    parent_ = nullptr;
    if (time_) scheduler().end(this);
}

// ---- drawing order

void Node::setZ(int z) {
    if (parent_) {
        parent_->reorder(this, z);
    } else {
        z_ = z;
    }
}

void Node::reorder(Node* child, int z) {
    if (!child || child->parent_ != this || child->z_ == z) return;
    child->z_ = z;
    markReordered(child);
}

void Node::markReordered(Node* child) {
    static uint64_t arrivals = 0;
    child->arrival_ = ++arrivals;
    childrenReordered_ = true;
}

// The few that have moved are sorted among themselves and merged behind their equals.
void Node::sortChildren() {
    if (!childrenReordered_) return;
    childrenReordered_ = false;
    if (getChildCount() == 0) return;

    Children& all = editChildren();
    auto moved = std::stable_partition(all.begin(), all.end(),
                                       [](const Held<Node>& child) { return !child->arrival_; });
    std::sort(moved, all.end(), [](const Held<Node>& a, const Held<Node>& b) {
        return a->z_ != b->z_ ? a->z_ < b->z_ : a->arrival_ < b->arrival_;
    });
    std::for_each(moved, all.end(), [](const Held<Node>& child) { child->arrival_ = 0; });
    std::inplace_merge(all.begin(), moved, all.end(), comesBefore);
}

// ---- the stage

// A child may close the whole dialog while it enters, or bring it back while it leaves.
void Node::onEnter() {
    onStage_ = true;
    if (time_) scheduler().stageChanged(this);
    auto children = getChildren();
    for (const Held<Node>& child : *children) {
        if (onStage_ && child->parent_ == this) child->enterStage();
    }
}

void Node::onExit() {
    onStage_ = false;
    if (time_) scheduler().stageChanged(this);
    auto children = getChildren();
    for (const Held<Node>& child : *children) {
        if (!onStage_ && child->parent_ == this) child->exitStage();
    }
}

// The hook may have taken the node away before it called the base.
void Node::enterStage() {
    if (!onStage_) onEnter();
    if (!parent_ || !parent_->onStage_) exitStage();
}

// Once, also when the hook itself removes the node. It may also have brought it back, below a parent that has
// left the stage since.
void Node::exitStage() {
    if (!onStage_ || exiting_) return;
    exiting_ = true;
    onExit();
    exiting_ = false;
    if (!parent_ || !parent_->onStage_) exitStage();
}

// ---- drawing

void Node::visit() {
    const int share = getDrawnShare();
    if (share == 0) return;
    if (share < 255) renderer().pushOpacity(uint8_t(share));
    renderer().push(getTransform());
    visitContents();
    renderer().pop();
    if (share < 255) renderer().popOpacity();
}

void Node::visitContents() {
    sortChildren();
    if (!children_) return drawItself();
    std::shared_ptr<Children> children = children_;
    size_t next = 0, count = children->size();
    auto visitNext = [&] {
        if (next + kAhead < count) fetch((*children)[next + kAhead]);
        Node* child = (*children)[next++];
        if (child->parent_ == this) child->visit();
    };
    while (next < count && (*children)[next]->z_ < 0) {
        visitNext();
    }
    drawItself();
    while (next < count) {
        visitNext();
    }
}

void Node::drawItself() {
    renderer().noteNode(this);
    draw();
    if (debugBorder_) drawBorder();
}

void Node::drawBorder() const {
    auto [width, height] = contentSize_;
    const Point corners[] = {{0, 0}, {width, 0}, {width, height}, {0, height}, {0, 0}};
    renderer().setLineColour(0xFFFF00FF);
    renderer().setLineWidth(1);
    renderer().strip(corners, 4);
}

void FadingNode::visit() {
    bool fades = isDrawn() && fadesChildren() && getOpacity() != 255;
    if (fades) renderer().pushOpacity(getOpacity());
    Node::visit();
    if (fades) renderer().popOpacity();
}

// ---- actions and timers

Action* Node::runAction(Action* action) {
    scheduler().runAction(this, action);
    return action;
}

void Node::stopAllActions() {
    scheduler().stopAllActions(this);
}

void Node::stopAction(const Action* action) {
    scheduler().stopAction(this, action);
}

void Node::stopActionByTag(int tag) {
    scheduler().stopAction(this, tag);
}

Action* Node::getActionByTag(int tag) const {
    return scheduler().findAction(this, tag);
}

void Node::scheduleUpdate() {
    scheduler().scheduleUpdate(this);
}

void Node::unscheduleUpdate() {
    scheduler().unscheduleUpdate(this);
}

void Node::scheduleMethod(TimerMethod method, float interval, int count, float delay) {
    scheduler().schedule(this, method, interval, count, delay);
}

void Node::unscheduleMethod(TimerMethod method) {
    scheduler().unschedule(this, method);
}

void Node::pauseTime() {
    scheduler().pause(this);
}

void Node::resumeTime() {
    scheduler().resume(this);
}

}  // namespace engine
