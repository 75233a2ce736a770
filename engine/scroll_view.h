// A window onto content that is larger than it: lists, pages, maps.
#pragma once

#include <vector>

#include "engine/node.h"

namespace engine {

// Its own box is the window; its content size is that of the container, which holds what is added. Children
// below z 0 stay in the view itself, behind the container, and do not scroll.
class ScrollView : public FadingNode {
public:
    enum class Direction { none = -1, horizontal = 0, vertical = 1, both = 2 };

    // Without a container it makes its own.
    static ScrollView* create(Size window, Node* container = nullptr);
    ScrollView();
    using FadingNode::init;
    bool init(Size window, Node* container = nullptr);

    Node* getContainer() const { return container_; }
    void setContainer(Node* container);  // the old one goes with all it holds; null brings an empty one
    Direction getDirection() const { return direction_; }
    void setDirection(Direction direction) { direction_ = direction; }
    Size getViewSize() const { return FadingNode::getContentSize(); }
    void setViewSize(Size size) { FadingNode::setContentSize(size); }
    Size getContentSize() const override;
    void setContentSize(Size size) override;

    // The container's position, kept inside the limits. Moving the container itself has none.
    Point getContentOffset() const { return container_->getPosition(); }
    void setContentOffset(Point offset, bool animated = false);
    Point getLowestOffset() const;
    Point getHighestOffset() const;

    bool isDragging() const { return dragging_; }
    void setDragging(bool dragging);
    // Goes on at the speed of the last moment of dragging.
    void startGliding();
    float getGlidingSpeed() const { return speed_.length(); }  // points a second

    uint32_t qmOnNativeTouchEvent(Point point, uint32_t event, Touch* touch) override;

    using FadingNode::addChild;
    void addChild(Node* child, int z, int tag) override;
    void removeChild(Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    void visit() override;

private:
    struct Step {
        int64_t from, to;
        Point by;
    };

    Point limit(Point offset) const;
    void drag(Touch* touch);
    void stopGliding();
    void stopMoving();
    void glide(float);
    void travel(float);

    Held<Node> container_;
    Direction direction_ = Direction::both;
    bool dragging_ = false;
    std::vector<Step> steps_;  // of dragging, the recent ones
    int64_t movedAt_ = 0;
    Point speed_;  // points a second
    Point from_, to_;
};

}  // namespace engine
