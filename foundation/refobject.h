// Objects that count their owners themselves, and the pointer that holds them.
#pragma once

#include <atomic>
#include <cstddef>
#include <cstdint>
#include <type_traits>
#include <utility>

class ZoRErazevo {
public:
    virtual ~ZoRErazevo() = default;
    // Stores an added reference and returns 1 when the object is what iid names (0: any object); else null
    // and 0.
    virtual int QueryInterface(uint64_t iid, void** out) = 0;
    virtual int AddRef() = 0;   // returns the new count
    virtual int Release() = 0;  // returns the new count; at 0 the object is gone
};

// Counts for class T: `class XmlNode : public AuxIUnknown<XmlNode>`. A new object has the count 1, owned by
// its creator. A class that others may ask for by number says so: `static constexpr uint64_t InterfaceId =
// …`.
template <class T, class Base = ZoRErazevo>
class AuxIUnknown : public Base {
public:
    using Base::Base;
    AuxIUnknown() = default;
    AuxIUnknown(const AuxIUnknown& other) : Base(other) {}  // a copy has its own owners
    AuxIUnknown& operator=(const AuxIUnknown& other) {
        Base::operator=(other);
        return *this;
    }

    int QueryInterface(uint64_t iid, void** out) override {
        bool known = false;
        if constexpr (requires { T::InterfaceId; }) known = iid == 0 || iid == T::InterfaceId;
        if (out) *out = known ? static_cast<T*>(this) : nullptr;
        if (known && out) AddRef();
        return known;
    }
    int AddRef() override { return ++count; }
    int Release() override {
        const int left = count == 1 ? 0 : --count;  // the last owner need not tell other threads
        if (left == 0) delete this;
        return left;
    }

private:
    std::atomic<int> count = 1;
};

// Holds one reference. Built from a plain pointer it takes over the reference that came with the new object:
// `REF<XmlNode> node(new XmlNode)`. For an object that belongs to somebody else, use REF<T>::share.
template <class T>
class REF {
public:
    constexpr REF(std::nullptr_t = nullptr) noexcept {}
    explicit REF(T* created) noexcept : object(created) {}
    REF(const REF& other) : REF(share(other.object)) {}
    REF(REF&& other) noexcept : object(std::exchange(other.object, nullptr)) {}
    template <class U>
    requires std::is_convertible_v<U*, T*> REF(REF<U> other)
    noexcept : object(other.detach()) {}
    ~REF() { reset(); }

    REF& operator=(REF other) noexcept {
        std::swap(object, other.object);
        return *this;
    }

    static REF share(T* object) {
        if (object) object->AddRef();
        return REF(object);
    }

    void reset() {
        if (T* old = std::exchange(object, nullptr)) old->Release();
    }
    T* detach() { return std::exchange(object, nullptr); }  // the caller now owns the reference

    T* get() const { return object; }
    T* operator->() const { return object; }
    T& operator*() const { return *object; }
    explicit operator bool() const { return object != nullptr; }
    friend bool operator==(const REF& a, const REF& b) { return a.object == b.object; }
    friend bool operator==(const REF& a, const T* b) { return a.object == b; }

private:
    T* object = nullptr;
};
