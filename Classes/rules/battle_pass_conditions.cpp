// How the goals of battle scenes are worded, and the numbers by which the data knows them.
#include "Classes/rules/battle_pass_conditions.h"

#include <algorithm>

#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/rule_families.h"
#include "Classes/common/UIDefine.h"
#include "Classes/rules/rule_pair.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

XString enemyName(const _GUID& monster) {
    if (!monster) return translate("敌人");
    const BattleNpcAttribute* record = theAtt.table<BattleNpcAttribute>().find(monster);
    if (!record) return translate("未知敌人");
    if (record->Name.IsEmpty()) return translate("无名敌人");
    return record->Name;
}

}  // namespace

// ---- defeat them

XString BattlePassCondition_KillMonsters::ownGoal() const {
    const XString name = enemyName(monster);
    const XString goal =
        amount ? translateFormat("击败%s", name.c_str()) : translateFormat("击败全部%s", name.c_str());
    return seconds ? translateFormat("%s内%s", TimeConvert_Word(seconds).c_str(), goal.c_str()) : goal;
}

XString BattlePassCondition_KillMonsters::GetDescription(int progress) const {
    const XString goal = description.IsEmpty() ? ownGoal() : description;
    return amount ? goal + translateFormat("：%d / %d", progress, int(amount)) : goal;
}

void BattlePassCondition_KillMonsters::fields(XmlFields& x) {
    BattlePassCondition::fields(x);
    x("Amount", amount)("Monster", monster)("Secs", seconds);
}

// ---- against the clock

XString BattlePassCondition_TimeLimit::GetDescription(int) const {
    if (!description.IsEmpty()) return description;
    const XString time = TimeConvert_Word(seconds);
    return holdOut ? translateFormat("坚持%s", time.c_str()) : translateFormat("%s内通关", time.c_str());
}

void BattlePassCondition_TimeLimit::fields(XmlFields& x) {
    BattlePassCondition::fields(x);
    x("Secs", seconds)("SucOrFail", holdOut)("Amount", amount);
}

// ---- two in one

XString BattlePassCondition_Multi::GetDescription(int progress) const {
    if (!description.IsEmpty()) return description;
    XString text;
    for (const auto& part : parts) {
        if (part) text += part->GetDescription(progress);
    }
    return text;
}

uint32_t BattlePassCondition_Multi::GetTimeCondition() const {
    uint32_t sum = 0;
    for (const auto& part : parts) {
        if (part) sum += part->GetTimeCondition();
    }
    return sum;
}

bool BattlePassCondition_Multi::isTimeCondition() const {
    return std::ranges::any_of(parts, [](const auto& part) { return part && part->isTimeCondition(); });
}

bool BattlePassCondition_Multi::IsValid() const {
    return areValid(parts);
}

REF<BattlePassCondition> BattlePassCondition_Multi::Clone() const {
    REF copy(new BattlePassCondition_Multi(*this));
    cloneEach(copy->parts);
    return copy;
}

void BattlePassCondition_Multi::fields(XmlFields& x) {
    BattlePassCondition::fields(x);
    if (!x.reads) return;
    child(x, "Condition0", parts[0]);
    child(x, "Condition1", parts[1]);
}

void registerPassConditions() {
    auto& factory = BattlePassCondition::Factory::GetInstance();
    factory.Register<BattlePassCondition_KillMonsters>(0xC0B78A3B5260DAE7, "杀死怪");
    factory.Register<BattlePassCondition_TimeLimit>(0x23C97FF05260EE7F, "时间限制");
}

}  // namespace Tarnhold
