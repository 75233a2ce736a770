// Reads the hero's things, and knows what can be done with them.
#include "host/showcase/belongings.h"

#include <algorithm>
#include <cstdlib>
#include <numeric>

#include "foundation/content.h"
#include "foundation/xml.h"

namespace showcase {

namespace {

Thing readThing(const XmlNode& row, size_t group) {
    auto text = [&](const char* name) { return row.FindAttribValue(name); };
    auto number = [&](const char* name) { return std::atoi(text(name)); };
    return {group,           text("icon"),    text("name"),     text("note"),    number("quality"),
            number("count"), number("price"), number("attack"), number("guard"), number("life"),
            number("spirit")};
}

}  // namespace

bool Belongings::load(const char* file) {
    XmlParse document;
    if (!LoadXmlFromFile(document, file, true, true)) return false;
    int nextGroup = 0;
    while (const XmlNode* group = document.FindNextNode(nextGroup, "group")) {
        int nextThing = 0;
        while (const XmlNode* row = group->FindNextNode(nextThing, "thing")) {
            things.push_back(readThing(*row, groups.size()));
        }
        groups.push_back({group->FindAttribValue("name"), group->FindAttrib("usedUp") != nullptr});
    }
    return !things.empty();
}

void Belongings::use(size_t thing) {
    Thing& used = things[thing];
    if (used.count == 0) return;
    life = std::min(100, life + used.life);
    spirit = std::min(100, spirit + used.spirit);
    if (groups[used.group].usedUp) --used.count;
    changed();
}

void Belongings::sell(size_t thing) {
    if (things[thing].count == 0) return;
    --things[thing].count;
    coins += things[thing].price;
    changed();
}

void Belongings::rename(size_t thing, const XString& name) {
    if (name.IsEmpty() || name == things[thing].name) return;
    things[thing].name = name;
    changed();
}

int Belongings::getLoad() const {
    return std::accumulate(things.begin(), things.end(), 0,
                           [](int sum, const Thing& thing) { return sum + thing.count; });
}

}  // namespace showcase
