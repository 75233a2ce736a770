// Activities that are fought stage by stage: the hell road and the dinner.
#pragma once

#include "Classes/att/goods_drop.h"
#include "Classes/att/item_sale_attribute.h"

namespace Tarnhold {

// One stage and what it gives.
struct ActivityBattleAttribute : GoodsDropInstance {
    XString icon;
    int32_t experience = 0, money = 0, soul = 0, ghosts = 0;

    // The drop's own fields go through the same x first, so one stage element carries them beside
    // these five. A field missing from this list is not carried between stage and XML.
    void fields(XmlFields& x) {
        GoodsDropInstance::fields(x);
        x("Icon", icon)("Exp", experience)("Money", money)("Soul", soul)("Ghosts", ghosts);
    }
};

// The stage count is part of the type, so the array has its full length even before anything is
// read.
template <size_t StageCount>
class StagedActivityAttribute : public Attributes {
public:
    int32_t minLevel = 0;
    XString scene;
    ItemSaleSetAttribute exchange;
    std::array<ActivityBattleAttribute, StageCount> stages;

    void fields(XmlFields& x) override {
        Attributes::fields(x);
        x("MinLevel", minLevel)("strScene", scene);
        x.child("Exchange", exchange).children("A", stages);
    }
};

class HellroadAttribute : public StagedActivityAttribute<8> {
public:
    static constexpr TableFile Table = {"db/HellroadAttribute.xml", 0x8068D21651613602};
};

class DinnerAttribute : public StagedActivityAttribute<18> {
public:
    // Value-initialised: unlike the hell road, the dinner gives neither a path nor a number here.
    static constexpr TableFile Table = {};
};

}  // namespace Tarnhold
