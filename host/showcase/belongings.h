// What the hero owns. It knows no screen: whoever shows something of it subscribes to its event.
#pragma once

#include <vector>

#include "foundation/delegate.h"
#include "foundation/xstring.h"

namespace showcase {

struct Thing {
    size_t group = 0;
    XString icon, name, note;
    int quality = 0, count = 0, price = 0;
    int attack = 0, guard = 0;
    int life = 0, spirit = 0;  // given back by using one
};

class Belongings {
public:
    struct Group {
        XString name;
        bool usedUp;  // its things become fewer with every use
    };
    static constexpr int kMostLoad = 100;

    bool load(const char* file);

    void use(size_t thing);
    void sell(size_t thing);
    void rename(size_t thing, const XString& name);
    int getLoad() const;

    std::vector<Group> groups;
    std::vector<Thing> things;
    int coins = 12860, jade = 246;
    int life = 64, spirit = 45;  // percent
    Tovic::MultDelegate<void()> changed;
};

}  // namespace showcase
