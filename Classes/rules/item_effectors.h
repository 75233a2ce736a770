// What can happen when an item is used. Screens and models look into these:
// `effectorOf<Item_Pet_Effector>(item)`.
#pragma once

#include "Classes/att/goods_drop.h"
#include "Classes/att/item_attribute.h"
#include "Classes/att/passive_skill_state.h"
#include "Classes/unit/goods/qx_goods.h"

namespace Tarnhold {

class BuffAttribute;
class PetEggAttribute;
class SkillAttribute;

// Null without an item, and for one that has no effector of that class.
template <class Effector>
const Effector* effectorOf(const ItemAttribute* item) {
    return item ? dynamic_cast<const Effector*>(item->effector.get()) : nullptr;
}

// The amount, and its share of the base in ten thousandths.
int GetWholeValue(int base, TPoint<int32_t> amount);

// Two effects in one.
class Item_Combo_Effector : public ItemEffector {
public:
    static constexpr uint64_t ClassId = 17486691736203652372u;

    std::array<REF<ItemEffector>, 2> parts;  // may be null

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    void fields(XmlFields& x) override;
    REF<ItemEffector> Clone() const override;

protected:
    XString describe() const override;
};

// Gives money, stamina, experience or another of the hero's values.
class Item_AddValue_Effector : public Cloneable<Item_AddValue_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 2287744675520193663u;

    int32_t classify = 23;            // a MoneyClassify or a SingleValueClassify
    TPoint<int32_t> value, maxValue;  // the server rolls between the two x when the second is larger
    bool autoUse = true;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool IsAutoUse() const override { return autoUse; }
    bool IsValid() const { return value != TPoint<int32_t>(); }
    void fields(XmlFields& x) override;

protected:
    XString describe() const override;
};

// A box.
class Item_Drop_Effector : public Cloneable<Item_Drop_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 11613241302283760305u;

    uint32_t freeSlots = 0;  // that it needs to be opened
    bool autoUse = true;
    GoodsDropInstance drop;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool IsAutoUse() const override { return autoUse; }
    void fields(XmlFields& x) override;
};

// An egg, which hatches or is fed to a pet.
class Item_Pet_Effector : public Cloneable<Item_Pet_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 17589078211757408911u;
    enum EggClassify : int32_t { Hatches = 0, Food = 1 };

    Item_Pet_Effector();

    EggClassify eggClassify = Hatches;
    _GUID egg;
    int32_t exp = 0;  // for the pet that eats it

    const PetEggAttribute* GetPetAtt() const;  // null for an unknown egg

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool IsValid() const { return bool(egg); }
    void fields(XmlFields& x) override;

protected:
    XString describe() const override;
};

// What the two effectors that name a skill share.
class ItemSkillEffector : public ItemEffector {
public:
    _GUID skill;

    const SkillAttribute* GetSkillAtt() const;  // null for an unknown skill

    bool IsValid() const { return bool(skill); }
    void fields(XmlFields& x) override;
};

// Stands for a skill that is cast in battle; using it from the bag does nothing.
class Item_UseSkill_Effector : public Cloneable<Item_UseSkill_Effector, ItemSkillEffector> {
public:
    static constexpr uint64_t ClassId = 17895304165882886823u;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit*, const GoodsPtr&) const override { return false; }

protected:
    XString describe() const override;
};

// A skill book.
class Item_LearnSkill_Effector : public Cloneable<Item_LearnSkill_Effector, ItemSkillEffector> {
public:
    static constexpr uint64_t ClassId = 13877766597283046726u;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;

protected:
    XString describe() const override;
};

class Item_GetFashion_Effector : public Cloneable<Item_GetFashion_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 17101942621642248324u;

    int32_t fashionType = 0;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    void fields(XmlFields& x) override { x.decimal("FashionType", fashionType); }

protected:
    XString describe() const override;
};

// Lays a state on the hero, for a time or for so many battles.
class Item_AddState_Effector : public Cloneable<Item_AddState_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 8864085121855422054u;

    PassiveSkillState state = PassiveSkillState_None;
    uint32_t count = 1, seconds = 0;
    TPoint<int32_t> value;
    int32_t mark = 0;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool IsValid() const { return count || seconds; }
    void fields(XmlFields& x) override;

protected:
    XString describe() const override;
};

// A pet's inner elixir.
class Item_InternalDan_Effector : public Cloneable<Item_InternalDan_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 1801244027612281558u;

    _GUID buff;
    int32_t odds = 0;  // per mille
    int32_t exp = 0, combatValue = 0;

    const BuffAttribute* GetBuffAtt() const;  // null for an unknown buff

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool IsValid() const { return bool(buff); }
    void fields(XmlFields& x) override;

protected:
    XString describe() const override;
};

// So many of the item make a whole one.
class Item_Fragment_Effector : public Cloneable<Item_Fragment_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 11191763706164184281u;

    uint32_t count = 0;
    _GUID wholeItem;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    void fields(XmlFields& x) override { x.decimal("nNum", count)("guidItem", wholeItem); }
};

// Introduces a famous person.
class Item_Famous_Effector : public Cloneable<Item_Famous_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 5210449579532864036u;

    _GUID person;  // a FamousAttribute
    uint32_t value = 0;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    void fields(XmlFields& x) override { x("guidItem", person).decimal("nValue", value); }

protected:
    XString describe() const override;
};

class Item_ChangeNameCard_Effector : public Cloneable<Item_ChangeNameCard_Effector, ItemEffector> {
public:
    static constexpr uint64_t ClassId = 9066958460449934694u;

    Verdict TestDoEffector(const QXEquipableUnit* unit, const GoodsPtr& goods) const override;
    bool DoEffector(QXEquipableUnit* unit, const GoodsPtr& goods) const override;

protected:
    XString describe() const override;
};

}  // namespace Tarnhold
