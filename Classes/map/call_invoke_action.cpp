// A call as a step of an engine action.
#include "Classes/map/call_invoke_action.h"

#include "engine/actions.h"

namespace Tarnhold {

CallInvokeAction* CallInvokeAction::create(Tovic::AsynchInvoke* invoke) {
    auto* action = engine::make<CallInvokeAction>();
    action->invoke_.reset(invoke);
    return action;
}

void CallInvokeAction::update(float) {
    if (auto invoke = std::move(invoke_)) invoke->Invoke();
}

engine::Action* callAfter(float seconds, const Tovic::Delegate<void()>& call) {
    return engine::Sequence::create(engine::Delay::create(seconds),
                                    CallInvokeAction::create(new Tovic::AsynchDelegate<void()>(call)));
}

}  // namespace Tarnhold
