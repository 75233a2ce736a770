// Callbacks that can be compared, events that call many of them, and calls put off until later.
#pragma once

#include <concepts>
#include <cstring>
#include <functional>
#include <memory>
#include <span>
#include <tuple>
#include <type_traits>
#include <typeinfo>
#include <utility>
#include <vector>

#include "foundation/refobject.h"
#include "foundation/xstring.h"

namespace Tovic {

// What a delegate calls.
class DelegateTarget : public AuxIUnknown<DelegateTarget> {
public:
    virtual bool IsEquip(const DelegateTarget& other) const = 0;  // calls the same
};

template <class C, class F>
struct BoundMethod {
    C* object;
    F C::*method;

    template <class... Args>
    std::invoke_result_t<F C::*, C*, Args...> operator()(Args&&... args) const {
        return std::invoke(method, object, std::forward<Args>(args)...);
    }
    bool operator==(const BoundMethod&) const = default;
};

template <class Signature>
class Delegate;

// A function, a method of an object, or a closure; empty until one is given, and then false. An object must
// outlive its delegates.
//
// Delegates are equal when they call the same: closures when they come from the same expression and captured
// the same pointers or numbers. One with a gap between these, or with anything else, equals only its copies;
// if it needs more than that, it is a class of its own with an operator==.
template <class R, class... Args>
class Delegate<R(Args...)> {
public:
    class Impl : public DelegateTarget {
    public:
        virtual R Invoke(Args... args) = 0;
    };

    Delegate(std::nullptr_t = nullptr) {}
    template <class T, class C, class F>
    Delegate(T* object, F C::*method) : Delegate(BoundMethod<C, F>{object, method}) {}
    template <class F>
    requires(!std::same_as<F, Delegate>) && std::is_invocable_r_v<R, F&, Args...> Delegate(F call)
        : impl(new Callable<F>(std::move(call))) {}

    explicit operator bool() const { return bool(impl); }

    // The callback may replace the delegate that called it.
    R operator()(Args... args) const {
        REF<Impl> called = impl;
        return called->Invoke(std::forward<Args>(args)...);
    }

    friend bool operator==(const Delegate& a, const Delegate& b) {
        return a.impl == b.impl || (a.impl && b.impl && a.impl->IsEquip(*b.impl));
    }

    const REF<Impl>& target() const { return impl; }

private:
    template <class F>
    class Callable final : public Impl {
    public:
        explicit Callable(F&& f) : call(std::move(f)) {}

        R Invoke(Args... args) override {
            if constexpr (std::is_void_v<R>) {
                std::invoke(call, std::forward<Args>(args)...);
            } else {
                return std::invoke(call, std::forward<Args>(args)...);
            }
        }

        bool IsEquip(const DelegateTarget& other) const override {
            if (typeid(other) != typeid(*this)) return false;
            const F& theirs = static_cast<const Callable&>(other).call;
            if constexpr (std::equality_comparable<F>) {
                return call == theirs;
            } else if constexpr (std::has_unique_object_representations_v<F>) {
                return memcmp(&call, &theirs, sizeof call) == 0;
            } else {
                return std::is_empty_v<F>;
            }
        }

    private:
        F call;
    };

    REF<Impl> impl;
};

// Keeps one handler subscribed to an event, until the last copy of it is gone.
using Subscription = std::shared_ptr<void>;

// The handlers of an event, whatever their signature. A change during a call leaves the list alone that the
// call walks. The call holds all it needs: a handler may destroy the event's owner.
class DelegateEvent {
public:
    DelegateEvent() = default;
    DelegateEvent(const DelegateEvent&) = delete;
    DelegateEvent& operator=(const DelegateEvent&) = delete;

    void clear();

protected:
    struct Entry {
        REF<DelegateTarget> target;
        bool owned = false;
        std::weak_ptr<void> owner = {};

        bool ended() const { return owned && owner.expired(); }
    };
    using List = std::vector<Entry>;

    struct State {
        std::shared_ptr<List> current = std::make_shared<List>();
        std::shared_ptr<List> running;  // while a call walks it; nested calls walk the same

        List& CopyOnExecute();  // the current list, free to be changed
    };

    class Call {
    public:
        explicit Call(const DelegateEvent& event);
        ~Call();
        std::span<const Entry> entries() const { return list ? std::span(*list) : std::span<const Entry>(); }

    private:
        std::shared_ptr<State> state;
        std::shared_ptr<const List> list;
        bool outermost = false;
    };

    void add(const REF<DelegateTarget>& target);
    Subscription addOwned(const REF<DelegateTarget>& target);
    void remove(const REF<DelegateTarget>& target);
    void exchange(DelegateEvent& other);

private:
    State& changeable();

    std::shared_ptr<State> state;  // from the first subscription on
};

template <class Signature>
class MultDelegate;

// An event: calls its handlers in the order of subscription and drops their results. Equal handlers are kept
// once. A handler added during a call waits for the next one; a removed one is still called, unless its
// Subscription has ended.
template <class R, class... Args>
class MultDelegate<R(Args...)> : public DelegateEvent {
public:
    using Handler = Delegate<R(Args...)>;

    void operator+=(const Handler& handler) { add(handler.target()); }
    void operator-=(const Handler& handler) { remove(handler.target()); }

    // For objects that may go before the event does: they keep the result as a member.
    [[nodiscard]] Subscription subscribe(const Handler& handler) { return addOwned(handler.target()); }

    void swap(MultDelegate& other) { exchange(other); }

    void operator()(Args... args) const {
        Call call(*this);
        for (const Entry& entry : call.entries()) {
            if (!entry.ended()) static_cast<typename Handler::Impl&>(*entry.target).Invoke(args...);
        }
    }
};

// A call that somebody else makes later: the engine, on the main thread.
class AsynchInvoke {
public:
    virtual ~AsynchInvoke() = default;
    virtual void Invoke() = 0;
};

template <class R>
class AsynchRetInvoke : public AsynchInvoke {
public:
    virtual R RetInvoke() = 0;
};

template <class Signature>
class AsynchDelegate;

// A delegate with its arguments. Texts are copied, so that they outlive the caller.
template <class R, class... Args>
class AsynchDelegate<R(Args...)> final : public AsynchRetInvoke<R> {
public:
    template <class... Values>
    requires(sizeof...(Values) == sizeof...(Args))
        AsynchDelegate(Delegate<R(Args...)> delegate, Values&&... values)
        : call(std::move(delegate)), arguments(std::forward<Values>(values)...) {}
    template <class T, class C, class F, class... Values>
    requires(sizeof...(Values) == sizeof...(Args)) AsynchDelegate(T* object, F C::*method, Values&&... values)
        : AsynchDelegate(Delegate<R(Args...)>(object, method), std::forward<Values>(values)...) {}

    void Invoke() override {
        if (call) RetInvoke();
    }
    R RetInvoke() override { return std::apply(call, arguments); }

private:
    template <class T>
    using Stored = std::conditional_t<std::is_same_v<T, const char*>, XString, std::decay_t<T>>;

    Delegate<R(Args...)> call;
    std::tuple<Stored<Args>...> arguments;
};

template <class T, class C, class R, class... Args, class... Values>
AsynchDelegate(T*, R (C::*)(Args...), Values...) -> AsynchDelegate<R(Args...)>;

// All that one owner listens to.
class Subscriptions {
public:
    void listen(auto& event, auto handler) { all_.push_back(event.subscribe(handler)); }
    // To an event about one of many things, which its first argument names: the handler hears only of the one
    // that `chosen` names by then.
    void listenAbout(auto chosen, auto& event, auto handler) {
        listen(event, [=](const auto& thing, const auto&... news) {
            if (thing == chosen()) handler(thing, news...);
        });
    }
    void clear() { all_.clear(); }

private:
    std::vector<Subscription> all_;
};

}  // namespace Tovic
