// The famous persons that a hero visits and befriends, and the formations that they stand in.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"

namespace Tarnhold {

// A present for a famous person.
struct ItemCountGuid {
    _GUID item;
    uint32_t relation = 0;  // gained by it
    uint32_t gold = 0;      // its price

    void fields(XmlFields& x) { x("GuidItem", item)("Relation", relation)("Gold", gold); }
};

// What a famous person gives as the relation grows.
struct FamousSkillAndGoods {
    _GUID goods, skill;
    uint32_t count = 0;

    void fields(XmlFields& x) { x("goodguid", goods)("skillguid", skill)("nGoodsNum", count); }
};

struct FamousGoods {
    _GUID goods;
    uint32_t count = 0, type = 0, min = 0, max = 0;

    void fields(XmlFields& x) {
        x("goodguid", goods)("nNum", count)("nType", type)("nMin", min)("nMax", max);
    }
};

struct FamousGuid {
    _GUID famous;

    void fields(XmlFields& x) { x("GuidFamous", famous); }
};

class FamousAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/FamousAttribute.xml", 0x99E4E75A526F566C};

    uint32_t relation = 0;  // gained by one meeting
    uint32_t quality = 0, experience = 0, exchange = 0, useGold = 0;
    uint32_t reputation = 0, maxReputation = 0;
    XString likes, description;
    uint32_t randomGoods = 0;
    std::array<uint32_t, 4> randomEvents = {};
    uint32_t randomFamousSuccess = 0;
    uint32_t visitSpeedUpGold = 0;
    uint32_t startMoney = 0, endMoney = 0;
    uint32_t dynasty = 0;
    uint32_t visitSeconds = 0;
    uint32_t sourceId = 0;
    uint32_t sourceType = 2;  // met through 0: the mission of that id, 1: a visit to the person of that id
    uint32_t state = 0;
    std::array<uint32_t, 5> relationOfState = {};  // the points that fill each level of the relation
    std::array<_GUID, 4> stories;                  // story scenes
    _GUID ownStory;
    XString findText;
    std::vector<ItemCountGuid> presents;
    std::vector<FamousSkillAndGoods> rewards;
    std::vector<FamousGoods> goods;
    std::vector<FamousGuid> related;
    BattleData stats;
    XString icon;

    void fields(XmlFields& x) override;
};

struct FormationFamousInfo {
    _GUID famous;
    uint32_t state = 0;

    void fields(XmlFields& x) { x("GUID", famous)("state", state); }
};

class FormationAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/FormationAttribute.xml", 0x1753323453A9468E};

    XString showName;
    XString icon;
    uint32_t level = 0, quality = 0;
    _GUID nextLevel, firstLevel;  // the same formation at other levels
    BattleData stats;
    std::vector<FormationFamousInfo> members;

    BattleData::Stat getValueByIndex(unsigned index) const { return stats.getValueByIndex(index); }
    std::vector<unsigned> getValueIndex() const;  // of the stats to show: all that it has but magic damage

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
