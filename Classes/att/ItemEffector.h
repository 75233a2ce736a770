// The family of rules that say what using an item does.
#pragma once

#include "Classes/att/rule.h"

namespace Tarnhold {

class ItemEffector : public Rule<ItemEffector> {
public:
    XString description;

    void fields(XmlFields& x) override { x("desc", description); }
};

}  // namespace Tarnhold
