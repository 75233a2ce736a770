// The attributes of buffs, and how a buff is described to the player.
#include "Classes/att/buff_attribute.h"

#include "foundation/translate.h"

namespace Tarnhold {
namespace {

const char* titleOf(BuffEffectClassify classify) {
    static constexpr std::pair<int, const char*> kTitles[] = {
        {1, "生命"},
        {2, "法力"},
        {3, "初始怒气"},
        {4, "物攻"},
        {5, "物防"},
        {6, "法攻"},
        {7, "法防"},
        {8, "暴击"},
        {9, "免伤"},
        {10, "移动速度"},
        {11, "硬直"},
        {12, "力量"},
        {13, "体质"},
        {14, "智慧"},
        {BuffEffect_Damage, "攻击"},
        {BuffEffect_Defence, "防御"},
        {BuffEffect_HeroStats, "三围"},
        {BuffEffect_SkillCooldown, "技能CD"},
        {BuffEffect_ExtraAnger, "附加怒气"},
        {BuffEffect_SkillStiff, "技能硬直"},
        {BuffEffect_Invincible, "无敌"},
    };
    for (const auto& [kind, title] : kTitles) {
        if (kind == classify) return translate(title);
    }
    return "";
}

XString describeParts(const BuffAttribute& buff, const char* separator) {
    XString text = buff.parts[0].GetDescription();
    const XString second = buff.parts[1].GetDescription();
    if (!text.IsEmpty() && !second.IsEmpty()) text += separator;
    return text + second;
}

}  // namespace

XString describeAmount(BattleData::Stat amount) {
    XString flat, share;
    if (amount.x != 0) flat.Format(" %+d", amount.x);
    if (amount.y % 10 != 0)
        share.Format(" %+1f%%", amount.y * 0.1);
    else if (amount.y != 0)
        share.Format(" %+d%%", amount.y / 10);
    return flat + share;
}

XString SingleBuffEffect::GetDescription() const {
    if (classify == BuffEffect_None) return {};
    const XString title = titleOf(classify);
    return classify == BuffEffect_Invincible ? title : title + describeAmount(value);
}

XString BuffAttribute::GetDescription() const {
    const XString text = describeParts(*this, translate("，"));
    return text.IsEmpty() ? text : Name + translate("：") + text;
}

XString BuffAttribute::GetDescriptionEx() const {
    return describeParts(*this, translate(","));
}

void BuffAttribute::fields(XmlFields& x) {
    Attributes::fields(x);
    x("Icon", icon)("Eff", effect)("Pet", ofPet)("Secs", seconds).children("E", parts);
}

}  // namespace Tarnhold
