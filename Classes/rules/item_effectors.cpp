// The settings of the item effectors, and the records that those name.
#include "Classes/rules/item_effectors.h"

#include "Classes/att/attribute_content.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/rule_families.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/rules/rule_pair.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

template <class Effector>
void add(const char* displayName) {
    ItemEffector::Factory::GetInstance().Register<Effector>(Effector::ClassId, displayName);
}

}  // namespace

void ItemEffector::RegisterEffectors() {
    add<Item_Combo_Effector>("组合效果");
    add<Item_AddValue_Effector>("增加属性");
    add<Item_Drop_Effector>("随机物品");
    add<Item_Pet_Effector>("宠物蛋");
    add<Item_UseSkill_Effector>("使用技能");
    add<Item_LearnSkill_Effector>("学习技能");
    add<Item_GetFashion_Effector>("得到时装");
    add<Item_AddState_Effector>("加BUFF");
    add<Item_InternalDan_Effector>("宠物内丹");
    add<Item_Fragment_Effector>("物品碎片合成");
    add<Item_Famous_Effector>("物品获得名人");
    add<Item_ChangeNameCard_Effector>("物品改名卡");
}

void registerItemEffectors() {
    ItemEffector::RegisterEffectors();
}

int GetWholeValue(int base, TPoint<int32_t> amount) {
    return int(amount.x + int64_t(base) * amount.y / 10'000);
}

void Item_Combo_Effector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    if (!x.reads) return;
    child(x, "Effector0", parts[0]);
    child(x, "Effector1", parts[1]);
}

REF<ItemEffector> Item_Combo_Effector::Clone() const {
    REF<Item_Combo_Effector> copy(new Item_Combo_Effector(*this));
    cloneEach(copy->parts);
    return copy;
}

void Item_AddValue_Effector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    x.decimal("Classify", classify)("Value", value)("ValueM", maxValue)("AutoUse", autoUse);
}

void Item_Drop_Effector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    drop.fields(x.decimal("FreeSlot", freeSlots)("AutoUse", autoUse));
}

Item_Pet_Effector::Item_Pet_Effector() {
    description = translate("获得宠物");
}

void Item_Pet_Effector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    x("PetEggClassify", eggClassify)("PetEgg", egg).decimal("Exp", exp);
}

const PetEggAttribute* Item_Pet_Effector::GetPetAtt() const {
    return theAtt.table<PetEggAttribute>().find(egg);
}

void ItemSkillEffector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    x("Skill", skill);
}

const SkillAttribute* ItemSkillEffector::GetSkillAtt() const {
    return theAtt.table<SkillAttribute>().find(skill);
}

void Item_AddState_Effector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    x("State", state).decimal("Count", count).decimal("Secs", seconds)("value", value).decimal("Mark", mark);
}

void Item_InternalDan_Effector::fields(XmlFields& x) {
    ItemEffector::fields(x);
    x("Buff", buff).decimal("Odds", odds).decimal("Exp", exp).decimal("CombatValue", combatValue);
}

const BuffAttribute* Item_InternalDan_Effector::GetBuffAtt() const {
    return theAtt.table<BuffAttribute>().find(buff);
}

}  // namespace Tarnhold
