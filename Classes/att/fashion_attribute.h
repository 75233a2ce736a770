// A costume that a hero can wear.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"

namespace Tarnhold {

class FashionAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/FashionAttribute.xml", 0xAF450F89532662EF};

    int32_t profession = 0;
    int32_t classify = 0;
    uint32_t vipLevel = 0;
    XString actFile;  // the dressed figure's animations
    XString description;
    XString picture;
    BattleData stats;  // without the hero's three

    // The last that fits among the records with the ids from 1 to the size of the table; or null.
    static const FashionAttribute* find(int profession, int classify);
    // For a figure, which must wear something: record 1 in place of one that is missing.
    static const FashionAttribute* findOrFirst(int profession, int classify);
    static void logMissing(int profession, int classify);

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x.decimal("Profession", profession).decimal("FashionClassify", classify)("VipLevel", vipLevel);
        x("ActFile", actFile)("Des", description)("Pic", picture);
        auto roleStats = [&](XmlFields& block) { stats.roleFields(block); };
        x.child("BD", roleStats, XmlFields::IfEmpty::Keep);
    }
};

}  // namespace Tarnhold
