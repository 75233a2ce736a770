// What players win against each other: in the arena, in duels and at the world boss.
#pragma once

#include "Classes/att/item_sale_attribute.h"

namespace Tarnhold {

// The rewards of one rank in the arena.
class AthleticsAwardAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/AthleticsAwardAttribute.xml", 0x4D9C10815199EFE1};

    int32_t money = 0, prestige = 0;
    _GUID box, goldBox, lBox, lGoldBox;
    int32_t customCoin = 0;  // the gold that a chest costs

    static const AthleticsAwardAttribute* ofRank(unsigned rank);  // null beyond the table
    int moneyOf(unsigned rank) const;                             // one of those that share this row

    void fields(XmlFields& x) override {
        keyFields(x)("Money", money)("Prestige", prestige);
        x("Box", box)("GoldBox", goldBox)("LBox", lBox)("LGoldBox", lGoldBox)("AwardCustomCoin", customCoin);
    }
};

class PKActivityAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/PKActivityAttribute.xml", 0x8C37C38C54CB47AC};

    static const PKActivityAttribute* ofEachDay();  // the one that counts; null without it

    int32_t duels = 5;  // so many earn the day's award
    _GUID award;
    ItemSaleSetAttribute exchange;

    void fields(XmlFields& x) override {
        keyFields(x)("Num", duels)("guidAward", award);
        exchange.fields(x);
    }
};

class GlobalBossAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/GlobalBossAttribute.xml", 0x7D3768A0521AFD34};

    _GUID item;
    int32_t count = 0;

    void fields(XmlFields& x) override { keyFields(x)("Item", item)("NItem", count); }
};

}  // namespace Tarnhold
