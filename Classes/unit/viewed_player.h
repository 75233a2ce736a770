// The player whose details the hero looks at. A chain of messages builds him, and then his dialog opens.
#pragma once

#include <array>
#include <cstdint>

#include "foundation/shared_ptr.h"

namespace Tarnhold {

class HeroParts;
class QXPlayerUnit;

struct ViewedPlayer {
    stl::shared_ptr<QXPlayerUnit> unit;  // with what he wears, and his buddies
    stl::shared_ptr<HeroParts> hero;     // with his pets and subjects
    std::array<uint32_t, 7> combatValues{};
};

}  // namespace Tarnhold
