// Calls that are put off: they run as a step of an engine action.
#pragma once

#include "engine/action.h"
#include "foundation/delegate.h"

namespace Tarnhold {

// Owns its call and makes it at most once. It cannot be copied.
class CallInvokeAction : public engine::InstantAction {
public:
    static CallInvokeAction* create(Tovic::AsynchInvoke* invoke);
    void update(float) override;

private:
    std::unique_ptr<Tovic::AsynchInvoke> invoke_;
};

// An action that waits and then calls: `scene->runAction(callAfter(3, [] { … }))`.
engine::Action* callAfter(float seconds, const Tovic::Delegate<void()>& call);

}  // namespace Tarnhold
