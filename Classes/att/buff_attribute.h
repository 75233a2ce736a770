// A state that lies on a unit for a while.
#pragma once

#include "Classes/att/attributes.h"
#include "Classes/att/battle_data.h"

namespace Tarnhold {

// What a buff changes. 1 to 14 are the combat figures, numbered as in BattleDataExClassify.
enum BuffEffectClassify : int32_t {
    BuffEffect_None = 0,
    BuffEffect_Damage = 50,     // physical and magic
    BuffEffect_Defence = 51,    // likewise
    BuffEffect_HeroStats = 52,  // Strenth, Dexterity and Intelligence
    BuffEffect_SkillCooldown = 53,
    BuffEffect_ExtraAnger = 54,
    BuffEffect_SkillStiff = 55,
    BuffEffect_Invincible = 101,
    BuffEffect_Tower = 102,  // what the floors that the hero has passed today give him
};

// " +20 +10%": those halves of an amount that are not 0.
XString describeAmount(BattleData::Stat amount);

struct SingleBuffEffect {
    BuffEffectClassify classify = BuffEffect_None;
    BattleData::Stat value;

    XString GetDescription() const;  // "物攻 +20 +10%"

    void fields(XmlFields& x) { x("Classify", classify)("value", value); }
};

class BuffAttribute : public Attributes {
public:
    static constexpr TableFile Table = {"db/BuffAttribute.xml", 0xE468F7295396D6C3};

    XString icon;
    XString effect;  // shown while it lasts
    bool ofPet = false;
    std::array<SingleBuffEffect, 2> parts;
    uint32_t seconds = 0;  // in a battle the server says how long it lasts

    XString GetDescription() const;    // the name and both parts; empty when it changes nothing
    XString GetDescriptionEx() const;  // only the parts

    void fields(XmlFields& x) override;
};

}  // namespace Tarnhold
