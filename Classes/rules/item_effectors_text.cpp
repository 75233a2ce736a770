// What an item's popup says about its use, where the table has no text for it.
#include <map>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_tables.h"
#include "Classes/att/buff_attribute.h"
#include "Classes/att/famous_attribute.h"
#include "Classes/att/pet_attribute.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/UIDefine.h"
#include "Classes/rules/item_effectors.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

const char* nameOfValue(int classify) {
    static const std::map<int, const char*> names = {
        {0, "铜币"},  {1, "元宝"},  {2, "鬼灵晶"},    {3, "斗神点"},  {4, "铜币"},  {5, "铜币"},
        {6, "铜币"},  {7, "铜币"},  {20, "体力"},     {21, "英雄榜"}, {22, "VIP"},  {23, "经验"},
        {24, "声望"}, {25, "鬼品"}, {26, "未知2"},    {27, "技能点"}, {28, "天灯"}, {29, "无"},
        {30, "生命"}, {31, "法力"}, {32, "初始怒气"}, {33, "物攻"},   {34, "元气"}, {35, "培养丹"},
        {36, "潜能"}, {37, "XP点"},
    };
    auto found = names.find(classify);
    return found == names.end() ? "" : translate(found->second);
}

const char* nameOf(const SkillAttribute& skill) {
    return skill.Name.IsEmpty() ? translate("未知技能") : skill.Name.c_str();
}

}  // namespace

XString Item_Combo_Effector::describe() const {
    const XString first = parts[0] ? parts[0]->GetDescription() : XString();
    const XString second = parts[1] ? parts[1]->GetDescription() : XString();
    if (first.IsEmpty() || second.IsEmpty()) return translate("无作用文字");
    return translateFormat("%s，%s", first.c_str(), second.c_str());
}

XString Item_AddValue_Effector::describe() const {
    const XString least = MoneyConvert(value.x), most = MoneyConvert(maxValue.x);
    if (value.x < maxValue.x)
        return translateFormat("获得%s~%s%s", least.c_str(), most.c_str(), nameOfValue(classify));
    return translateFormat("获得%s%s", least.c_str(), nameOfValue(classify));
}

XString Item_Pet_Effector::describe() const {
    if (eggClassify != Hatches) return translate("提供大量宠物经验");
    const PetEggAttribute* record = GetPetAtt();
    if (!record) return translate("获得未知宠物");
    return translateFormat("获得宠物 <%s>", record->Name.c_str());
}

XString Item_UseSkill_Effector::describe() const {
    const SkillAttribute* record = GetSkillAtt();
    if (!record) return translate("使用错误技能");
    return translateFormat("使用技能<%s>%d级", nameOf(*record), int(record->level));
}

XString Item_LearnSkill_Effector::describe() const {
    const SkillAttribute* record = GetSkillAtt();
    if (!record) return translate("学会错误技能");
    return translateFormat("学会技能<%s>%d级", nameOf(*record), int(record->level));
}

XString Item_GetFashion_Effector::describe() const {
    return translate("时装道具");
}

XString Item_AddState_Effector::describe() const {
    const BuffStateShowAttribute* row = rowOrNothing(battleTables().buffStates, unsigned(state));
    if (!row) return translate("获得未知BUFF");
    XString text = QXSkillUnit::GetSkillEffectDesc(state, value);
    if (text.IsEmpty()) text = translateFormat("获得BUFF<%s>", row->description.c_str());
    if (seconds) text += translateFormat("，持续%s", TimeConvert_Word(seconds).c_str());
    return text;
}

XString Item_InternalDan_Effector::describe() const {
    const BuffAttribute* record = GetBuffAtt();
    const XString effect = record ? record->GetDescriptionEx() : XString(translate("未知技能"));
    return effect + "," + translateFormat("触发几率%d%%", odds / 10);
}

XString Item_Famous_Effector::describe() const {
    const FamousAttribute* record = theAtt.table<FamousAttribute>().find(person);
    return record ? translateFormat("使用后结识%s", record->Name.c_str()) : XString();
}

XString Item_ChangeNameCard_Effector::describe() const {
    return translate("改名卡");
}

}  // namespace Tarnhold
