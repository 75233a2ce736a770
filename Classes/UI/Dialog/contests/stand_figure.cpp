#include "Classes/UI/Dialog/contests/stand_figure.h"

#include "Classes/att/fashion_attribute.h"
#include "Classes/map/action_shape.h"

namespace Tarnhold {

StandFigure::StandFigure() = default;

StandFigure::~StandFigure() {
    leave();
}

void StandFigure::leave() {
    if (figure_) figure_->Detach();
    figure_ = nullptr;
}

void StandFigure::show(engine::Node* stand, const FashionAttribute* outfit, float scale) {
    constexpr float kFeet = 30;
    show(stand, outfit ? outfit->actFile : XString(), scale, kFeet);
}

void StandFigure::show(engine::Node* stand, const XString& actFile, float scale, float feet) {
    leave();
    if (!stand || actFile.IsEmpty()) return;

    figure_ = REF(new ActionShape);
    figure_->Location = {stand->getContentSize().width / 2, feet};
    figure_->set_SpriteFile(actFile, true);
    figure_->set_ActName(Act::Idle, true, true, 0);
    figure_->set_Scale(scale);
    if (engine::Sprite* sprite = figure_->get_Sprite()) stand->addChild(sprite);
}

}  // namespace Tarnhold
