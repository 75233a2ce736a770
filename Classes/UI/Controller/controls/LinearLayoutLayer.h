// Places its children one after the other, the first at the top left, and takes the size that they need.
#pragma once

#include "Classes/UI/Controller/layout/ui_tag_protocol.h"
#include "engine/scene.h"

namespace Tarnhold {

class LinearLayoutLayer : public Tagged<engine::Layer> {
public:
    // The wrapping ones wrap at the layer's width and height.
    enum Direction { kWrappingRows = -1, kRow = 0, kColumn = 1, kWrappingColumns = 2 };

    static LinearLayoutLayer* create() { return engine::make<LinearLayoutLayer>(); }

    int getDirection() const { return direction_; }
    void setDirection(int direction);
    void setSpacing(engine::Size spacing);  // between columns, between rows
    // Happens by itself before the next drawing; call it to have the size at once.
    void Relayout();

    void setContentSize(engine::Size size) override;
    using Layer::addChild;
    void addChild(engine::Node* child, int z, int tag) override;
    void removeChild(engine::Node* child, bool cleanup = true) override;
    void removeAllChildren(bool cleanup = true) override;
    void sortChildren() override;

private:
    engine::Size spacing_;
    engine::Size room_ = getContentSize();  // as it was given: the size taken from the children is no limit
    int direction_ = kColumn;
    bool dirty_ = false;
};

}  // namespace Tarnhold
