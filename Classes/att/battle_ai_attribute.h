// How a unit behaves in a battle.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class BattleAIAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleAIAttribute.xml", 0xD2FB2233528C34B3};
};

}  // namespace Tarnhold
