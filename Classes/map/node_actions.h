// Actions for any node, on maps and in dialogs.
#pragma once

#include "Classes/map/game_action.h"
#include "engine/changes.h"

namespace Tarnhold {

// From one colour or opacity to another: create(seconds, from, to). Nodes without them stay as they are.
using ColorTintAction = engine::ChangeFromTo<engine::property::Colour>;
using ColorAlphaAction = engine::ChangeFromTo<engine::property::Opacity>;

// Takes a node out of the tree, which need not be the one that the action runs on.
class ReMoveChildAction : public GameAction<ReMoveChildAction> {
public:
    static ReMoveChildAction* create(engine::Node* node);
    void update(float) override;

private:
    engine::Weak<engine::Node> node_;
};

class TouchFlagsAction : public GameAction<TouchFlagsAction> {
public:
    static TouchFlagsAction* create(uint32_t flags);
    void update(float) override { getTarget()->setTouchFlags(flags_); }

private:
    engine::Action* makeCopy() override { return create(flags_); }

    uint32_t flags_ = 0;
};

// Pushes its node sideways, back and forth.
class InjuredShakeAction : public TimedGameAction<InjuredShakeAction> {
public:
    static InjuredShakeAction* create(float seconds, float amplitude);
    void update(float t) override;

private:
    engine::Action* makeCopy() override { return create(getDuration(), amplitude_); }

    float amplitude_ = 0, travelled_ = 0;
    bool rightwards_ = false;
};

}  // namespace Tarnhold
