// The legs of a figure's flight, as actions on its sprite.
#include "Classes/rules/figure_flight.h"

#include "Classes/map/figure_actions.h"
#include "Classes/unit/qx_battleunit.h"
#include "engine/composites.h"

namespace Tarnhold {

FigureFlight::FigureFlight(QXBattleUnit* unit) {
    ActionShape* figure = unit ? unit->GetActionShape() : nullptr;
    if (!figure || !figure->get_Sprite()) return;
    figure->get_Sprite()->stopActionByTag(kTag);
    figure_ = figure;
    cameraFollows_ = unit->unitType == UnitType::Hero;
    ground_ = unit->get_Location().y;
}

engine::Point FigureFlight::figureAt() const {
    return figure_->get_Location();
}

void FigureFlight::jumpTo(engine::Point point) const {
    MoveUnitAction::setShapePosition(point, figure_, cameraFollows_, ground_);
}

// A time that was shortened by the way already made comes out below 0 for a figure that is past its goal.
void FigureFlight::addLeg(float seconds, engine::Point end) {
    legs_.push_back(MoveUnitAction::create(std::max(seconds, 0.0f), end, figure_, cameraFollows_, ground_));
}

void FigureFlight::addLegFacingAhead(float seconds, engine::Point end) {
    legs_.push_back(
        MoveUnitActionAutoChangeFace::create(std::max(seconds, 0.0f), end, figure_, cameraFollows_, ground_));
}

void FigureFlight::start() const {
    if (legs_.empty()) return;
    engine::Action* whole = engine::Sequence::create(legs_);
    whole->setTag(kTag);
    figure_->get_Sprite()->runAction(whole);
}

}  // namespace Tarnhold
