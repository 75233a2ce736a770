// The daily missions and their awards.
#pragma once

#include <algorithm>
#include <span>

#include "Classes/att/attributes.h"

namespace Tarnhold {

struct MissionDaily_SingleAttribute {
    int32_t counter = 0;  // one of the hero's daily counters; 0: this condition is not used
    XString description;
    int32_t target = 0;

    void fields(XmlFields& x) { x.decimal("ActionType", counter)("Describe", description)("Num", target); }
};

class MissionDailyAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionDailyAttribute.xml", 0x13F5A857524556CF};

    XString description;
    std::array<MissionDaily_SingleAttribute, 4> conditions;
    int32_t awardColumn = 0;  // which of the amounts of an award row it gives

    // A condition on a counter that doesn't exist is never met.
    bool isDone(std::span<const int32_t> counters) const {
        return std::ranges::all_of(conditions, [&](const MissionDaily_SingleAttribute& condition) {
            const size_t counter = condition.counter;
            return counter == 0 || (counter < counters.size() && counters[counter] >= condition.target);
        });
    }

    void fields(XmlFields& x) override {
        keyFields(x)("Describe", description).decimal("Award", awardColumn).children("A", conditions);
    }
};

// The awards for ten levels: its ID is the hero's level / 10.
class MissionDailyAwardAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/MissionDailyAwardAttribute.xml", 0x66110F315245638B};

    std::array<int32_t, 6> amounts{};
    _GUID famous;

    int32_t amountFor(const MissionDailyAttribute& mission) const {
        return size_t(mission.awardColumn) < amounts.size() ? amounts[mission.awardColumn] : 0;
    }

    void fields(XmlFields& x) override { keyFields(x)("Award", amounts)("famousguid", famous); }
};

}  // namespace Tarnhold
