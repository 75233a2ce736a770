// The fourteen combat figures that roles, items, formations and fashions carry and that units add up.
#pragma once

#include "Classes/att/xml_fields.h"

namespace Tarnhold {

enum class BattleDataExClassify {
    None,
    MaxLife,
    MaxMana,
    OriginAnger,
    PhysicDamage,
    PhysicDefence,
    MagicDamage,
    MagicDefence,
    Critical,
    Injury,
    MoveSpeed,
    Stiff,
    Strenth,  // this and the next two are the hero's stats, the others every role's
    Dexterity,
    Intelligence,
};

struct BattleData {
    using Stat = TPoint<int32_t>;  // x is the value, y a bonus on it in per mille
    static constexpr unsigned kStatCount = 14;

    std::array<Stat, kStatCount> values;

    // For a stat from MaxLife to Intelligence.
    Stat& operator[](BattleDataExClassify stat) { return values[size_t(stat) - 1]; }
    const Stat& operator[](BattleDataExClassify stat) const { return values[size_t(stat) - 1]; }

    // For a number that may be anything: stats count from 1, and any other index gives (0, 0).
    Stat getValueByIndex(unsigned index) const { return index - 1 < kStatCount ? values[index - 1] : Stat(); }

    BattleData& operator+=(const BattleData& other);
    bool operator==(const BattleData&) const = default;

    void fields(XmlFields& x);
    void roleFields(XmlFields& x);
    void heroFields(XmlFields& x);
};

}  // namespace Tarnhold
