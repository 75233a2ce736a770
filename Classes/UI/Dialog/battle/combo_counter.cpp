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
    if (label_) rest_ = label_->getParent()->getPosition();
}

void ComboCounter::placeOver(const Node& place) {
    if (!label_) return;
    Tarnhold::placeOver(*label_->getParent(), place);
    rest_ = label_->getParent()->getPosition();
}

// The first ones slide in from the right.
void ComboCounter::updateContinueCount(int count) {
    if (!label_) return;
    constexpr float kAside = 30, kSlide = 0.05f;
    Node& panel = *label_->getParent();
    const bool isNew = !panel.isVisible();
    panel.stopAllActions();
    panel.setVisible(count != 0);
    if (count == 0) return;
    label_->setString(numberText(count));
    label_->stopAllActions();
    label_->runAction(leap(isNew ? kSlide : 0));
    panel.setPosition(rest_ + Point{isNew ? kAside : 0, 0});
    if (isNew) panel.runAction(Ease::sineIn(MoveTo::create(kSlide, rest_)));
}

}  // namespace Tarnhold
