// A node of the scene tree: place and look, children, hooks, touch, and the actions and timers that live on
// it.
#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "engine/object.h"
#include "engine/values.h"

namespace engine {

class Action;
class Touch;
struct NodeTime;

constexpr int kNoTag = -1;
constexpr int kForever = std::numeric_limits<int>::max();

// The touch-flag word: which events a node accepts (also the event codes), and how it is searched.
namespace touch {
constexpr uint32_t kClick = 0x1, kDoubleClick = 0x2, kSlide = 0x4, kSlideEnd = 0x8;
constexpr uint32_t kLongPressHeld = 0x10, kLongPressReached = 0x20, kLongPressMoved = 0x40,
                   kLongPressEnd = 0x1000;
constexpr uint32_t kDrag = 0x80, kDragEnd = 0x100, kPress = 0x200, kFree = 0x400, kLeave = 0x800;
constexpr uint32_t kBackKey = 0x100000, kMenuKey = 0x200000, kKeys = kBackKey | kMenuKey;
constexpr uint32_t kFlag = 0x10000000;         // never an event
constexpr uint32_t kHitTestable = 0x20000000;  // can be found by a search
constexpr uint32_t kSearchChildren = 0x40000000;
constexpr uint32_t kThroughHook = 0x80000000;  // added to an event that is delivered through a hook

constexpr uint32_t kNodeWord = kHitTestable | kSearchChildren;
constexpr uint32_t kItemWord = kNodeWord | kLeave | kFree | kPress | kClick;
constexpr uint32_t kScrollWord = kNodeWord | kLeave | kFree | kPress | kSlideEnd | kSlide;
}  // namespace touch

// Colour and opacity, found by dynamic cast. What they tint is the matter of each class.
class Tintable {
public:
    virtual ~Tintable() = default;

    virtual Rgb getColor() const { return colour_; }
    virtual void setColor(Rgb colour) { colour_ = colour; }
    virtual uint8_t getOpacity() const { return opacity_; }
    virtual void setOpacity(uint8_t opacity) { opacity_ = opacity; }
    virtual void setOpacityModifyRGB(bool) {}
    virtual bool isOpacityModifyRGB() const { return false; }

protected:
    Rgba tint() const { return {colour_, opacity_}; }

private:
    Rgb colour_;
    uint8_t opacity_ = 255;
};

class Node : public Object {
public:
    using Children = std::vector<Held<Node>>;

    static Node* create();
    virtual bool init() { return true; }
    Node* asNode() final { return this; }

    // Place and look. Positions are in the parent's space and name the anchor, or the bottom left corner when
    // the anchor is ignored.
    Point getPosition() const { return position_; }
    void setPosition(Point position);
    Point getAnchorPoint() const { return anchor_; }
    Point getAnchorInPoints() const {
        return {anchor_.x * contentSize_.width, anchor_.y * contentSize_.height};
    }
    virtual void setAnchorPoint(Point fraction);
    bool isAnchorIgnored() const { return anchorIgnored_; }
    void ignoreAnchor(bool ignored);
    virtual Size getContentSize() const { return contentSize_; }
    virtual void setContentSize(Size size);
    float getScaleX() const { return scaleX_; }
    float getScaleY() const { return scaleY_; }
    virtual void setScaleX(float scale);
    virtual void setScaleY(float scale);
    void setScale(float scale) { setScale(scale, scale); }
    void setScale(float x, float y) {
        setScaleX(x);
        setScaleY(y);
    }
    float getRotation() const { return rotation_; }  // clockwise
    void setRotation(float degrees);
    float getSkewX() const { return skewX_; }
    float getSkewY() const { return skewY_; }
    void setSkew(float x, float y);
    float getTurn() const { return turn_; }  // about the vertical axis
    void setTurn(float degrees);
    bool isVisible() const { return visible_; }
    virtual void setVisible(bool visible) { visible_ = visible; }
    int getTag() const { return tag_; }
    virtual void setTag(int tag) { tag_ = tag; }
    uint32_t getTouchFlags() const { return touchFlags_; }
    void setTouchFlags(uint32_t flags) { touchFlags_ = flags; }
    bool hasDebugBorder() const { return debugBorder_; }
    void setDebugBorder(bool shown) { debugBorder_ = shown; }

    // The tree. A parent holds its children.
    virtual void addChild(Node* child);
    virtual void addChild(Node* child, int z);
    virtual void addChild(Node* child, int z, int tag);
    virtual void removeChild(Node* child, bool cleanup = true);
    virtual void removeAllChildren(bool cleanup = true);
    void removeChildByTag(int tag, bool cleanup = true);
    void removeFromParent(bool cleanup = true);
    Node* getParent() const { return parent_; }
    Node* getChildByTag(int tag) const;
    // In drawing order since the last sort; never null. The list held here stays as it is when children come
    // and go meanwhile: a loop that calls anything skips those whose parent has changed.
    std::shared_ptr<const Children> getChildren() const;
    int getChildCount() const;

    // Drawing order: ascending z, equal z in order of adding. Below 0 lies behind the node's own drawing.
    int getZ() const { return z_; }
    void setZ(int z);
    void reorder(Node* child, int z);
    // Called before every drawing and every touch search, marked or not. A removal marks, too.
    virtual void sortChildren();
    bool areChildrenReordered() const { return childrenReordered_; }

    // Spaces. World is the space above the topmost ancestor.
    const Transform& getTransform() const;
    Transform getWorldTransform() const;
    Point toWorld(Point p) const { return getWorldTransform()(p); }
    Point toNode(Point world) const { return getWorldTransform().inverse()(world); }
    Rect getBoundingBox() const;  // in the parent's space

    // Hooks.
    virtual void onEnter();
    virtual void onExit();
    bool isOnStage() const { return onStage_; }
    virtual void cleanup() {}
    virtual void visit();
    virtual void draw() {}

    // Touch; points are in this node's own space. Non-zero = handled.
    virtual uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch);
    Node* qmGetChildNodeFromPoint(Point point, uint32_t mask);
    // The same with all that it covers, from the top.
    void findAllFromPoint(Point point, uint32_t mask, std::vector<Node*>& found);
    // Method 0: children first, then this node; method 1: this node first.
    Node* qmDisptchTouchEvent(Point point, uint32_t event, Touch* touch, int method);

    // Actions and timers. They stand still off stage and end with the node.
    Action* runAction(Action* action);
    void stopAllActions();
    void stopAction(const Action* action);  // also when it has ended and gone
    void stopActionByTag(int tag);
    Action* getActionByTag(int tag) const;
    void scheduleUpdate();
    void unscheduleUpdate();
    // Interval 0 = every frame. Without a delay (below 0) the first call comes after one interval.
    template <class C>
    requires std::derived_from<C, Object>
    void schedule(void (C::*method)(float), float interval = 0, int count = kForever, float delay = -1) {
        scheduleMethod(static_cast<TimerMethod>(method), interval, count, delay);
    }
    template <class C>
    requires std::derived_from<C, Object>
    void unschedule(void (C::*method)(float)) { unscheduleMethod(static_cast<TimerMethod>(method)); }
    void pauseTime();
    void resumeTime();

protected:
    void beforeDestruction() override;
    bool isDrawn() const { return getDrawnShare() > 0; }
    // Draws what visit() draws, in this node's space: children below 0, the node itself, the other children.
    void visitContents();

private:
    int getDrawnShare() const { return drawnShare_ != kAsVisible ? drawnShare_ : visible_ ? 255 : 0; }

    friend class Director;
    friend class Scheduler;
    friend class Blink;
    friend class Dissolve;

    void scheduleMethod(TimerMethod method, float interval, int count, float delay);
    void unscheduleMethod(TimerMethod method);
    Children& editChildren();
    void markReordered(Node* child);
    bool leaveParent(bool cleanup);
    void endTimeOfTree();
    void cleanupTree();
    void drawItself();
    void enterStage();
    void exitStage();
    void drawBorder() const;

    // What drawing and sorting look at in every node stands first and together.
    mutable Transform transform_;
    mutable bool transformDirty_ = true;
    bool visible_ = true, debugBorder_ = false, childrenReordered_ = false;
    static constexpr int16_t kAsVisible = -1;
    int16_t drawnShare_ = kAsVisible;  // else 0..255, for the eye only: a hidden node may fade away
    int z_ = 0;
    Node* parent_ = nullptr;
    std::shared_ptr<Children> children_;  // copied before a change while a loop holds it
    uint64_t arrival_ = 0;  // order of adding and reordering since the parent was last sorted, 0 = sorted in

    Point position_, anchor_;
    Size contentSize_;
    float scaleX_ = 1, scaleY_ = 1, rotation_ = 0, skewX_ = 0, skewY_ = 0, turn_ = 0;
    mutable Point shift_;  // from the position to where (0, 0) lies in the parent
    bool anchorIgnored_ = false, onStage_ = false, exiting_ = false, cleaningUp_ = false;
    int tag_ = kNoTag;
    uint32_t touchFlags_ = touch::kNodeWord;
    NodeTime* time_ = nullptr;  // the scheduler's: null while the node has no actions and timers
};

// A node that fades as a whole: its opacity is multiplied into everything that is drawn below it. Children
// keep their own values.
class FadingNode : public Node, public Tintable {
public:
    void visit() override;

protected:
    virtual bool fadesChildren() const { return true; }
};

}  // namespace engine
