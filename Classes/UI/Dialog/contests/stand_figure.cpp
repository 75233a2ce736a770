#include "Classes/UI/Dialog/contests/stand_figure.h"

#include "Classes/att/fashion_attribute.h"
#include "Classes/map/action_shape.h"

namespace Tarnhold {

StandFigure::StandFigure() = default;

StandFigure::~StandFigure() {
    if (figure_) figure_->Detach();
}

void StandFigure::show(engine::Node* stand, const FashionAttribute* outfit, float scale) {
    constexpr float kFeet = 30;
    if (figure_) figure_->Detach();
    figure_ = nullptr;
    if (!stand || !outfit) return;

    figure_ = REF(new ActionShape);
    figure_->Location = {stand->getContentSize().width / 2, kFeet};
    figure_->set_SpriteFile(outfit->actFile, true);
    figure_->set_ActName(Act::Idle, true, true, 0);
    figure_->set_Scale(scale);
    if (engine::Sprite* sprite = figure_->get_Sprite()) stand->addChild(sprite);
}

}  // namespace Tarnhold
