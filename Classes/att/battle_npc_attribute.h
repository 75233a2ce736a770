// A kind of monster.
#pragma once

#include "Classes/att/role_attribute.h"

namespace Tarnhold {

class BattleNpcAttribute : public BattleAttribute {
public:
    static constexpr TableFile Table = {"db/BattleNpcAttribute.xml", 0x6897F16550DBC30E};

    int32_t classify = 0;  // chooses what controls it in a battle
    float scale = 1;
    _GUID show;  // its entrance, a MonsterShowAttribute
    std::vector<_GUID> populaces;

    void fields(XmlFields& x) override;

    // Appends the files that the monster is drawn from: each animation, followed by its picture.
    void CollectRefFiles(std::vector<XString>& files) const;
};

}  // namespace Tarnhold
