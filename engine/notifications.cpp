// Calls objects when something with a name happens.
#include "engine/platform.h"

namespace engine {

Notifications& notifications() {
    static Notifications& instance = *new Notifications;
    return instance;
}

void Notifications::add(const XString& name, Callback<> observer) {
    observers_.push_back({name, std::move(observer)});
}

// Letting go of a target may destroy it, and it may then remove others: the list keeps its places until
// nobody walks it.
void Notifications::remove(const XString& name, const Object* target) {
    ++walks_;
    for (size_t i = 0; i < observers_.size(); ++i) {
        if (observers_[i].call.getTarget() == target && observers_[i].name == name) observers_[i].call = {};
    }
    finishWalk();
}

void Notifications::post(const XString& name) {
    ++walks_;
    for (size_t i = 0, count = observers_.size(); i < count; ++i) {
        if (observers_[i].name == name) observers_[i].call();
    }
    finishWalk();
}

void Notifications::finishWalk() {
    if (--walks_ == 0) std::erase_if(observers_, [](const Observer& observer) { return !observer.call; });
}

void Notifications::end() {
    ++walks_;
    for (size_t i = 0; i < observers_.size(); ++i) {
        observers_[i].call = {};
    }
    finishWalk();
}

}  // namespace engine
