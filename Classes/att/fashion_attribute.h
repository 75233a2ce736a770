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

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x.decimal("Profession", profession).decimal("FashionClassify", classify)("VipLevel", vipLevel);
        x("ActFile", actFile)("Des", description)("Pic", picture);
        auto roleStats = [&](XmlFields& block) { stats.roleFields(block); };
        x.child("BD", roleStats, XmlFields::IfEmpty::Keep);
    }
};

}  // namespace Tarnhold
