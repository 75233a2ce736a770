// The family of rules that say what using an item does.
#pragma once

#include "Classes/att/rule.h"

namespace Tarnhold {

class ItemEffector : public Rule<ItemEffector> {
public:
    XString description;

    // Null for an id under which no class is registered.
    static REF<ItemEffector> CreateEffector(uint64_t id) { return Factory::GetInstance().Create(id); }

    void fields(XmlFields& x) override { x("desc", description); }
};

}  // namespace Tarnhold
