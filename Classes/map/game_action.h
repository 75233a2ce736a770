// The base of the game's own engine actions.
#pragma once

#include "engine/action.h"

namespace Tarnhold {

// A copy takes as long as its original, but knows nothing to act on: a figure's shadow runs copies of the
// figure's actions, and must not do their work a second time.
template <class Self, class Base = engine::InstantAction>
class GameAction : public Base {
protected:
    static Self* blank([[maybe_unused]] float seconds = 0) {
        Self* action = new Self;
        action->autorelease();
        if constexpr (std::derived_from<Base, engine::TimedAction>) action->initWithDuration(seconds);
        return action;
    }
    engine::Action* makeCopy() override { return blank(this->getDuration()); }
};

template <class Self>
using TimedGameAction = GameAction<Self, engine::TimedAction>;

}  // namespace Tarnhold
