// Shared and weak pointers to the game's models: the standard ones, safe to copy while their object is dying.
#pragma once

#include <memory>
#include <utility>

namespace stl {

template <class T>
class shared_ptr : public std::shared_ptr<T> {
    using Base = std::shared_ptr<T>;

public:
    using Base::Base;
    shared_ptr() = default;
    shared_ptr(shared_ptr&&) = default;
    shared_ptr(Base&& other) noexcept : Base(std::move(other)) {}
    shared_ptr(const shared_ptr& other) : shared_ptr(static_cast<const Base&>(other)) {}
    // A destructor may reach the very pointer that is letting go of its object. That copy is empty.
    template <class U>
    requires std::is_convertible_v<U*, T*> shared_ptr(const std::shared_ptr<U>& other)
        : Base(other.use_count() > 0 ? Base(other) : Base()) {}

    shared_ptr& operator=(shared_ptr other) noexcept {
        this->swap(other);
        return *this;
    }

    template <class... Args>
    static shared_ptr make(Args&&... args) {
        return std::make_shared<T>(std::forward<Args>(args)...);
    }
};

template <class T>
class weak_ptr : public std::weak_ptr<T> {
public:
    using std::weak_ptr<T>::weak_ptr;
    shared_ptr<T> lock() const { return std::weak_ptr<T>::lock(); }
};

}  // namespace stl
