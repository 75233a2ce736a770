// An achievement, and the steps in which it is reached.
#pragma once

#include "Classes/att/attributes.h"

namespace Tarnhold {

class Achievement_SubAttribute : public Attributes {
public:
    int32_t goal = 0;  // the progress that the step needs
    int32_t specialValue = 0;
    _GUID monster;
    int32_t battleStage = 0;

    // The rewards.
    int32_t gold = 0;
    _GUID firstItem;
    int32_t firstItemCount = 0;
    _GUID secondItem;
    int32_t coin = 0, drug = 0, potential = 0;

    void fields(XmlFields& x) override {
        x("name", Name)("Num", goal)("SpecialValue", specialValue);
        x("Monster", monster)("BattleStage", battleStage);
        x("Gold", gold)("good1", firstItem)("good1Num", firstItemCount)("good2", secondItem);
        x("Coin", coin)("Drug", drug)("Potential", potential);
    }
};

class AchievementAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/AchievementAttribute.xml", 0x5A6F6D09548BB5B8};

    int32_t type = 0;   // which progress it follows
    int32_t group = 0;  // the tab that lists it
    int32_t order = 0;
    std::vector<Achievement_SubAttribute> steps;

    void fields(XmlFields& x) override {
        x("Id", ID)("Guid", Guid)("Name", Name);
        x.decimal("type", type).decimal("group", group)("OrderId", order).children("node", steps);
    }
};

}  // namespace Tarnhold
