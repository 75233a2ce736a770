// The names of players and guilds are the same whatever their letter case.
#pragma once

#include <strings.h>

namespace Tarnhold {

inline bool isSameName(const char* one, const char* other) {
    return strcasecmp(one, other) == 0;
}

// In a vector of names, or of things that have a `name`: the first that fits, or null.
auto findByName(auto& list, const char* name) -> decltype(list.data()) {
    for (auto& entry : list) {
        if constexpr (requires { entry.name; }) {
            if (isSameName(entry.name, name)) return &entry;
        } else {
            if (isSameName(entry, name)) return &entry;
        }
    }
    return nullptr;
}

bool eraseByName(auto& list, const char* name) {
    auto* found = findByName(list, name);
    if (found) list.erase(list.begin() + (found - list.data()));
    return found;
}

}  // namespace Tarnhold
