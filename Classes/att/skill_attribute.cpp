// The attributes of skills.
#include "Classes/att/skill_attribute.h"

#include <algorithm>

namespace Tarnhold {
namespace {

// Names in the text of a child element. They are written in order, and each of them once.
void nameList(XmlFields& owner, const char* child, std::vector<XString>& names) {
    using Form = PropertyGridEditor::PropertyConvert<std::vector<XString>>;
    owner.child(child, [&](XmlFields& x) {
        if (x.reads) {
            // Reading replaces the whole list and keeps the order and any repeats of the text;
            // only writing tidies them.
            names = Form::FromString(x.node.text);
            return;
        }
        // std::unique drops only neighbours that are equal, so the sort must come first: b, a, b
        // becomes a, b, b and then a, b. Both steps work on the owner's own list, so writing a
        // skill also reorders its names in memory.
        std::ranges::sort(names, {}, &XString::view);
        names.erase(std::unique(names.begin(), names.end()), names.end());
        x.node.text = Form::ToString(names);
    });
}

}  // namespace

void SkillSegmentAttribute::fields(XmlFields& x) {
    x("D", delay)("Origin", origin)("OriginH", originHeight)("RangeW", rangeWidth)("RangeH", rangeHeight);
    x("ST", stunTime)("HitTimes", hitTimes).decimal("STrail", trail).decimal("SHit", spriteHit);
    x("SDis", spriteDistance)("SMSec", spriteTime)("SRadius", spriteRadius)("SAct", spriteAction);
    x("SInterval", spriteInterval)("SR", spriteDragsCaster);
    x.children("Action", actions).children("SDAction", spriteDeadActions);
    x.children("SHAction", spriteHitActions);
}

// Covers a skill's plain settings, then its nested parts: one effector, the segments with their
// own steps, and the steps of the cast.
void SkillAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("strRemarks", remarks)("Desc", description)("IconPath", icon)("Classify", classify);
    x("Level", level)("Lv1", firstLevel)("NextSkill", nextLevel);
    x("NOXP", noXP)("Physic", physical)("B", flagB)("CombatValue", combatValue);
    x("Mana", mana)("CostHp", costsLife)("CD", cooldown)("Stiff", stiff);
    x("Duration", duration)("Cast", castTime)("Damage", damage)("DamageMul", damageMultiplier);
    x("BeAttackE", hitEffect)("RequireLevel", requiredLevel).decimal("RequireProf", professions);
    x("CostMoney", learnCopper)("CostVitality", learnGold)("UpItem", learnItem)("ItemNum", learnItemCount);
    x("UseItem", useItem)("GoldCost", goldCost)("Scene", scene);
    // After reading, this is null when the ID names no registered class. A null effector is
    // written without ID or settings.
    SkillEffector::child(x, "Effector", effector);
    x.children("seg", segments).children("cast", castActions);
    x("TriggerSkill", triggerSkill)("TriggerMSec", triggerTime)("TriggerList", triggerList);
    x("FamousPerson", famousPerson);
    // These two go through nameList instead of x directly, so that equal sets of names are written
    // as the same text.
    nameList(x, "Refs", refs);
    nameList(x, "Acts", acts);
    x("Passive", passive)("PassiveValue", passiveValue);
}

}  // namespace Tarnhold
