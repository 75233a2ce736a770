#include "Classes/UI/Dialog/battle/combo_counter.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/common/UIDefine.h"
#include "engine/actions.h"

using namespace engine;

namespace Tarnhold {

namespace {

Action* leap(float after) {
    return Sequence::create(Delay::create(after), Ease::sineIn(ScaleTo::create(0.1f, 1.6f)),
                            ScaleTo::create(0.02f, 1));
}

}  // namespace

void ComboCounter::findLabel(const CommonLayer& hud) {
    label_ = hud.find<CBMPLabel>(1017);
    if (!label_) return;
    panel_ = label_->getParent();
    if (panel_ == &hud) panel_ = label_;  // or all of the fight's controls would go with it
    rest_ = panel_->getPosition();
}

void ComboCounter::placeOver(const Node& place) {
    if (!label_) return;
    Tarnhold::placeOver(*panel_, place);
    rest_ = panel_->getPosition();
}

// The first ones slide in from the right.
void ComboCounter::updateContinueCount(int count) {
    if (!label_) return;
    constexpr float kAside = 30, kSlide = 0.05f;
    const bool isNew = !panel_->isVisible();
    panel_->stopAllActions();
    panel_->setVisible(count != 0);
    if (count == 0) return;
    label_->setString(numberText(count));
    label_->stopAllActions();
    label_->runAction(leap(isNew ? kSlide : 0));
    panel_->setPosition(rest_ + Point{isNew ? kAside : 0, 0});
    if (isNew) panel_->runAction(Ease::sineIn(MoveTo::create(kSlide, rest_)));
}

}  // namespace Tarnhold
