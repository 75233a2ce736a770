// Lists of event handlers that may change while they are being called.
#include "foundation/delegate.h"

#include <algorithm>
#include <iterator>

namespace Tovic {

namespace {

auto findEqual(auto& list, const DelegateTarget& target) {
    return std::find_if(list.begin(), list.end(), [&](const auto& entry) {
        return !entry.ended() && (entry.target.get() == &target || entry.target->IsEquip(target));
    });
}

}  // namespace

// Handlers are let go only after the list is whole again: what they captured may change the event once more.
DelegateEvent::List& DelegateEvent::State::CopyOnExecute() {
    const auto ended = [](const Entry& entry) { return entry.ended(); };
    if (running == current || std::any_of(current->begin(), current->end(), ended)) {
        auto fresh = std::make_shared<List>();
        std::remove_copy_if(current->begin(), current->end(), std::back_inserter(*fresh), ended);
        current.swap(fresh);
    }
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
    const auto entry = findEqual(list, *target);
    const REF<DelegateTarget> removed = entry->target;
    list.erase(entry);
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
