// Reference counts and the autorelease pool.
#include "engine/object.h"

#include <vector>

namespace engine {

namespace {

// Far above any real count: an object that is being destroyed may be held and dropped at will.
constexpr int kDying = 1 << 30;

std::atomic<int> living{0};

std::vector<Object*>& pool() {
    static auto& objects = *new std::vector<Object*>;
    return objects;
}

}  // namespace

Object::Object() {
    living.fetch_add(1, std::memory_order_relaxed);
}

Object::~Object() {
    living.fetch_sub(1, std::memory_order_relaxed);
    if (pulse_) pulse_->leave();
}

bool Object::isDying() const {
    return getReferenceCount() > kDying / 2;
}

Pulse* Object::pulse() {
    if (!pulse_) pulse_ = new Pulse{isDying() ? nullptr : this};
    return pulse_;
}

int Object::countLiving() {
    return living.load(std::memory_order_relaxed);
}

void Object::release() {
    if (references_.fetch_sub(1, std::memory_order_acq_rel) != 1) return;
    references_.store(kDying, std::memory_order_relaxed);
    if (pulse_) pulse_->object = nullptr;
    beforeDestruction();
    delete this;
}

void Object::autorelease() {
    if (!isDying()) pool().push_back(this);
}

void emptyAutoreleasePool() {
    for (size_t i = 0; i < pool().size(); ++i) {
        pool()[i]->release();
    }
    pool().clear();
}

}  // namespace engine
