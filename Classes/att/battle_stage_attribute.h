// The stages of the story, their levels of difficulty, and the scenes in which battles are fought.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class BattleStageAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleStageAttribute.xml", 0x9FF7E3CC5281E714};
};

class BattleStageDLevelAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleStageDLevelAttribute.xml", 0x377D7AF152A12C96};
};

class BattleSceneAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleSceneAttribute.xml", 0xF5724A8B52A6CB38};
};

class TimePrisionSceneAttribute : public BattleSceneAttribute {
public:
    static constexpr TableFile Table = {"db/TimePrisionSceneAttribute.xml", 0x259C02A053391A37};
};

}  // namespace Tarnhold
