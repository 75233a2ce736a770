// Adding combat figures, and their names in files.
#include "Classes/att/battle_data.h"

namespace Tarnhold {

// Figures come from the server, too: absurd ones wrap round.
BattleData& BattleData::operator+=(const BattleData& other) {
    for (size_t i = 0; i < kStatCount; ++i) {
        values[i].x = int(int64_t(values[i].x) + other.values[i].x);
        values[i].y = int(int64_t(values[i].y) + other.values[i].y);
    }
    return *this;
}

void BattleData::fields(XmlFields& x) {
    roleFields(x);
    heroFields(x);
}

void BattleData::roleFields(XmlFields& x) {
    Stat* stat = &(*this)[BattleDataExClassify::MaxLife];
    for (const char* name : {"MaxLife", "MaxMana", "OriginAnger", "PhysicDamage", "PhysicDefence",
                             "MagicDamage", "MagicDefence", "Critical", "Injury", "MoveSpeed", "Stiff"})
        x(name, *stat++);
}

void BattleData::heroFields(XmlFields& x) {
    Stat* stat = &(*this)[BattleDataExClassify::Strenth];
    for (const char* name : {"Strenth", "Dexterity", "Intelligence"})
        x(name, *stat++);
}

}  // namespace Tarnhold
