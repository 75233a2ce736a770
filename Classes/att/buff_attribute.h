// A state that lies on a unit for a while.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class BuffAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BuffAttribute.xml", 0xE468F7295396D6C3};
};

}  // namespace Tarnhold
