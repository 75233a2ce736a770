// Counted objects, the pool that ends every frame, and callbacks to member functions.
#pragma once

#include <atomic>
#include <concepts>
#include <utility>

namespace engine {

class Node;
class Object;

// Outlives its object and says whether that is still there. Shared by the object and all who watch it.
struct Pulse {
    Object* object;
    int owners = 1;

    void leave() {
        if (--owners == 0) delete this;
    }
};

// The root of everything that the engine holds by reference count. A class inherits it once and not
// virtually, so that its member functions convert to those of Object; mix-in interfaces do not derive from
// it.
class Object {
public:
    Object();
    virtual ~Object();
    Object(const Object&) = delete;
    Object& operator=(const Object&) = delete;

    void retain() { references_.fetch_add(1, std::memory_order_relaxed); }
    void release();
    // Released once at the end of the frame. Main thread only.
    void autorelease();
    int getReferenceCount() const { return references_.load(std::memory_order_relaxed); }
    // The count has reached zero: nothing may be started on it any more.
    bool isDying() const;

    virtual void update(float) {}
    virtual Node* asNode() { return nullptr; }

    // How many objects live now; tests find leaks with it.
    static int countLiving();

protected:
    // Runs when the count has reached zero, before the destructor: the object is whole, and holding and
    // dropping it has no effect any more.
    virtual void beforeDestruction() {}

private:
    template <class T>
    friend class Weak;

    Pulse* pulse();

    std::atomic<int> references_{1};
    Pulse* pulse_ = nullptr;
};

// Releases what was autoreleased, also what is added meanwhile. Called at the end of a frame only.
void emptyAutoreleasePool();

// Holds one reference.
template <class T>
class Held {
public:
    Held() = default;
    Held(T* object) : object_(object) {
        if (object_) object_->retain();
    }
    Held(const Held& other) : Held(other.object_) {}
    Held(Held&& other) noexcept : object_(std::exchange(other.object_, nullptr)) {}
    template <std::derived_from<T> D>
    Held(const Held<D>& other) : Held(other.get()) {}
    ~Held() {
        if (object_) object_->release();
    }
    Held& operator=(Held other) noexcept {
        std::swap(object_, other.object_);
        return *this;
    }

    T* get() const { return object_; }
    T* operator->() const { return object_; }
    T& operator*() const { return *object_; }
    operator T*() const { return object_; }

private:
    T* object_ = nullptr;
};

// A new object that nobody else holds. `Held<T> object = new T` would never let go of it: that has a
// reference already.
template <class T, class... Args>
Held<T> makeHeld(Args&&... args) {
    T* created = new T(std::forward<Args>(args)...);
    Held<T> held = created;
    created->release();
    return held;
}

// Watches an object without holding it: null once the object's count has reached zero. Main thread only.
template <class T>
class Weak {
public:
    Weak() = default;
    Weak(T* object) : object_(object), pulse_(object ? static_cast<Object*>(object)->pulse() : nullptr) {
        join();
    }
    Weak(const Weak& other) : object_(other.object_), pulse_(other.pulse_) { join(); }
    Weak(Weak&& other) noexcept
        : object_(std::exchange(other.object_, nullptr)), pulse_(std::exchange(other.pulse_, nullptr)) {}
    ~Weak() {
        if (pulse_) pulse_->leave();
    }
    Weak& operator=(Weak other) noexcept {
        std::swap(object_, other.object_);
        std::swap(pulse_, other.pulse_);
        return *this;
    }

    T* get() const { return pulse_ && pulse_->object ? object_ : nullptr; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    void join() {
        if (pulse_) ++pulse_->owners;
    }

    T* object_ = nullptr;
    Pulse* pulse_ = nullptr;
};

// Makes a T, runs its init and hands it to the pool; null when init fails.
template <class T, class... Args>
T* make(Args&&... args) {
    T* object = new T;
    if (!object->init(std::forward<Args>(args)...)) {
        object->release();
        return nullptr;
    }
    object->autorelease();
    return object;
}

// A member function as a value of its own, null allowed: dialogs return them by name and the layout loader
// joins them to their target later. Any member of a class derived from Object converts by static_cast.
template <class... Args>
using Method = void (Object::*)(Args...);
using TimerMethod = Method<float>;

// {target object, member function}. A node is only watched: when it is gone, the call is dropped. Any other
// target is held until the callback is dropped. While a call runs, its target is held.
template <class... Args>
class Callback {
public:
    Callback() = default;
    Callback(Object* target, Method<Args...> method) : method_(method) {
        if (target && target->asNode()) {
            node_ = target;
        } else {
            held_ = target;
        }
    }
    template <std::derived_from<Object> T, std::derived_from<Object> C>
        requires std::derived_from<T, C>
    Callback(T* target, void (C::*method)(Args...))
        : Callback(static_cast<Object*>(target), static_cast<Method<Args...>>(method)) {}

    Object* getTarget() const { return held_ ? held_.get() : node_.get(); }
    explicit operator bool() const { return method_ && getTarget(); }

    // The callback itself may be destroyed by the call.
    void operator()(Args... args) const {
        Held<Object> target = getTarget();
        Method<Args...> method = method_;
        if (target && method) (target.get()->*method)(args...);
    }

private:
    Held<Object> held_;
    Weak<Object> node_;
    Method<Args...> method_ = nullptr;
};

}  // namespace engine
