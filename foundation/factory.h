// Makes objects from the 64-bit class numbers that data files carry: one registry for each family of classes.
#pragma once

#include <map>
#include <vector>

#include "foundation/refobject.h"
#include "foundation/xstring.h"

template <class Base>
class TovicFactoryCreatorT {
public:
    virtual REF<Base> Create() const = 0;

protected:
    ~TovicFactoryCreatorT() = default;
};

template <class T, class Base>
class TovicFactoryCreatorImplT final : public TovicFactoryCreatorT<Base> {
public:
    REF<Base> Create() const override { return REF<Base>(new T()); }

    static const TovicFactoryCreatorImplT sm_Factory;
};

template <class T, class Base>
const TovicFactoryCreatorImplT<T, Base> TovicFactoryCreatorImplT<T, Base>::sm_Factory{};

// Filled at start-up, only read afterwards.
template <class Key, class Base>
class TovicFactoryT {
public:
    static TovicFactoryT& GetInstance() {
        static TovicFactoryT instance;
        return instance;
    }

    // The first class of a number stays.
    void Register(Key id, const TovicFactoryCreatorT<Base>* creator, const char* displayName) {
        if (creators.emplace(id, creator).second) names.emplace_back(id, displayName);
    }
    template <class T>
    void Register(Key id, const char* displayName) {
        Register(id, &TovicFactoryCreatorImplT<T, Base>::sm_Factory, displayName);
    }

    // Null for a number that nobody registered.
    REF<Base> Create(Key id) const {
        auto found = creators.find(id);
        return found == creators.end() ? nullptr : found->second->Create();
    }

    // In the order of registration.
    const std::vector<std::pair<Key, XString>>& displayNames() const { return names; }

private:
    std::map<Key, const TovicFactoryCreatorT<Base>*> creators;
    std::vector<std::pair<Key, XString>> names;
};
