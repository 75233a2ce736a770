// For rules that consist of two others of their family, either of which may be missing.
#pragma once

#include <array>

#include "foundation/refobject.h"

namespace Tarnhold {

// There is at least one, and none is invalid.
template <class Family>
bool areValid(const std::array<REF<Family>, 2>& pair) {
    const auto& [a, b] = pair;
    return (a || b) && (!a || a->IsValid()) && (!b || b->IsValid());
}

template <class Family>
void cloneEach(std::array<REF<Family>, 2>& pair) {
    for (REF<Family>& rule : pair) {
        if (rule) rule = rule->Clone();
    }
}

}  // namespace Tarnhold
