// A mission that town NPCs give and take back.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class MissionAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionAttribute.xml", 0x7D4D4A2D50D2779E};
};

}  // namespace Tarnhold
