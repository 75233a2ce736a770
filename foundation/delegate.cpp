// Lists of event handlers that may change while they are being called.
#include "foundation/delegate.h"

#include <algorithm>

namespace Tovic {

namespace {

auto findEqual(auto& list, const DelegateTarget& target) {
    return std::find_if(list.begin(), list.end(), [&](const auto& entry) {
        return !entry.ended() && (entry.target.get() == &target || entry.target->IsEquip(target));
    });
}

}  // namespace

DelegateEvent::List& DelegateEvent::State::CopyOnExecute() {
    if (running == current) current = std::make_shared<List>(*current);
    std::erase_if(*current, [](const Entry& entry) { return entry.ended(); });
    return *current;
}

DelegateEvent::State& DelegateEvent::changeable() {
    if (!state) state = std::make_shared<State>();
    return *state;
}

void DelegateEvent::clear() {
    if (state) state->current = std::make_shared<List>();
}

void DelegateEvent::add(const REF<DelegateTarget>& target) {
    if (!target) return;
    State& s = changeable();
    if (findEqual(*s.current, *target) == s.current->end()) s.CopyOnExecute().push_back({target});
}

Subscription DelegateEvent::addOwned(const REF<DelegateTarget>& target) {
    if (!target) return nullptr;
    add(target);
    if (Subscription shared = findEqual(*state->current, *target)->owner.lock()) return shared;

    Subscription owner(state.get(), [event = std::weak_ptr(state)](void*) {
        if (auto s = event.lock()) s->CopyOnExecute();
    });
    Entry& entry = *findEqual(state->CopyOnExecute(), *target);
    entry.owned = true;
    entry.owner = owner;
    return owner;
}

void DelegateEvent::remove(const REF<DelegateTarget>& target) {
    if (!state || !target || findEqual(*state->current, *target) == state->current->end()) return;
    List& list = state->CopyOnExecute();
    list.erase(findEqual(list, *target));
}

void DelegateEvent::exchange(DelegateEvent& other) {
    State &mine = changeable(), &theirs = other.changeable();
    mine.CopyOnExecute();
    theirs.CopyOnExecute();
    std::swap(mine.current, theirs.current);
}

DelegateEvent::Call::Call(const DelegateEvent& event) : state(event.state) {
    if (!state) return;
    outermost = !state->running;
    if (outermost) state->running = state->current;
    list = state->running;
}

DelegateEvent::Call::~Call() {
    if (outermost) state->running.reset();
}

}  // namespace Tovic
