// Actions for any node.
#include "Classes/map/node_actions.h"

namespace Tarnhold {

ReMoveChildAction* ReMoveChildAction::create(engine::Node* node) {
    ReMoveChildAction* action = blank();
    action->node_ = node;
    return action;
}

void ReMoveChildAction::update(float) {
    if (node_) node_->removeFromParent();
}

TouchFlagsAction* TouchFlagsAction::create(uint32_t flags) {
    TouchFlagsAction* action = blank();
    action->flags_ = flags;
    return action;
}

InjuredShakeAction* InjuredShakeAction::create(float seconds, float amplitude) {
    InjuredShakeAction* action = blank(seconds);
    action->amplitude_ = amplitude;
    return action;
}

void InjuredShakeAction::update(float t) {
    if (travelled_ >= amplitude_) rightwards_ = !rightwards_;
    const engine::Point push{rightwards_ ? t * amplitude_ : -t * amplitude_, 0};
    getTarget()->setPosition(getTarget()->getPosition() + push);
    travelled_ += t * (getDuration() != 0 ? amplitude_ / getDuration() : amplitude_);
}

}  // namespace Tarnhold
