// How the names that a layout writes become member functions of the dialog around it.
//
//     class CSetUpLayer : public CommonFullScreenFuncLayer {
//         LAYOUT_CALLBACKS(CSetUpLayer, CommonFullScreenFuncLayer);
//         void btnExitGameCallback(engine::Object* sender);
//     };
//     const CallbackTable<CSetUpLayer> CSetUpLayer::callbacks = {
//         {"ExitGame", &CSetUpLayer::btnExitGameCallback},
//     };
#pragma once

#include <initializer_list>
#include <string_view>
#include <vector>

#include "engine/object.h"

namespace Tarnhold {

using MenuSelector = engine::Method<engine::Object*>;  // gets the button
using ActionSelector = engine::Method<>;

// Answers the `callback` of the buttons below it. Null leaves the name to the nodes further up.
class CallbackNodeProtocol {
public:
    virtual ~CallbackNodeProtocol() = default;
    virtual MenuSelector getMenuSelectorFunc(const char* /*name*/) { return nullptr; }
};

// Answers the `callfunc` of its own action and of those below it.
class ActionCallbackProtocol {
public:
    virtual ~ActionCallbackProtocol() = default;
    virtual ActionSelector getActionCallBackFunc(const char* name) = 0;
};

template <class... Args>
class MethodTable {
public:
    using Method = engine::Method<Args...>;
    struct Entry {
        template <class Class>
        Entry(std::string_view name, void (Class::*method)(Args...))
            : name(name), method(static_cast<Method>(method)) {}

        std::string_view name;
        Method method;
    };

    MethodTable(std::initializer_list<Entry> entries) : entries_(entries) {}

    Method find(const char* name) const {
        for (const Entry& entry : entries_) {
            if (name && entry.name == name) return entry.method;
        }
        return nullptr;
    }

private:
    std::vector<Entry> entries_;
};

// The class only says whose table it is: one type serves all dialogs.
template <class Class>
using CallbackTable = MethodTable<engine::Object*>;
template <class Class>
using ActionCallbackTable = MethodTable<>;

// Declares a class's table `callbacks` and answers from it; other names are its base's.
#define LAYOUT_CALLBACKS(Class, Base)                                         \
    ::Tarnhold::MenuSelector getMenuSelectorFunc(const char* name) override { \
        const ::Tarnhold::MenuSelector own = callbacks.find(name);            \
        return own ? own : Base::getMenuSelectorFunc(name);                   \
    }                                                                         \
    static const ::Tarnhold::CallbackTable<Class> callbacks

}  // namespace Tarnhold
