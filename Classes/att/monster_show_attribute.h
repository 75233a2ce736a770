// The show with which a monster enters a battle.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class MonsterShowAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MonsterShowAttribute.xml", 0x751D2151539FB1AD};
};

}  // namespace Tarnhold
