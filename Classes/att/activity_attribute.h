// The timed activities: their list, their battles, and tomb raiding.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

// An entry of the list of activities.
class CounterpartData : public Attributes {
public:
    static constexpr TableFile Table = {"db/CounterpartData.xml", 0x5FA2894752CA18DE};

    XString icon, awardIcon;
    XString description;
    uint32_t entriesPerDay = 0;  // 0: no limit
    uint32_t type = 0;
    uint32_t openingLevel = 0;
    _GUID battle;            // a BattleActivityAttribute
    _GUID npc, navigateNpc;  // who offers it, and to whom the hero walks
    XString startTime, endTime, secondStartTime;
    uint32_t sellsEntries = 0;  // not 0: further entries can be bought
    uint32_t activityType = 0;  // which dialog lists it
    uint32_t order = 0;

    void fields(XmlFields& x) override;
};

// One of the battles that an activity lets the player choose from.
class BattleActivityUnit : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleActivityUnit.xml", 0x27287F6B52F9F1A9};

    int32_t level = 0;
    uint32_t vipLevel = 0;
    uint32_t useStamina = 0, useGold = 0, useMoney = 0;
    uint32_t stamina = 0, money = 0, gold = 0;
    XString icon, picture0, picture1;
    uint32_t mapId = 0;
    _GUID item;
    XString description;
    uint32_t entriesPerDay = 0;

    void fields(XmlFields& x) override;
};

struct BattleActivityUnitID {
    _GUID unit;  // a BattleActivityUnit

    void fields(XmlFields& x) { x("Guid", unit); }
};

class BattleActivityAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BattleActivityAttribute.xml", 0xA6BB072852F98523};

    std::vector<BattleActivityUnitID> battles;
    std::array<XString, 4> descriptions;
    std::array<XString, 3> paths;

    void fields(XmlFields& x) override;
};

// A tomb that can be raided.
class MoJinAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MoJinAttribute.xml", 0x5EAECC0A54BDF1E8};

    _GUID npc;
    std::array<XString, 3> descriptions;
    std::array<_GUID, 3> items;
    std::array<int32_t, 2> timesConditions = {};

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
