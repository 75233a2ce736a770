#include "Classes/UI/Dialog/skills/skill_description.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNameTag = 10001,
    kDescriptionTag,
    kUnknownTag,
    kPresentTag = 10010,  // the level; its figures follow
    kFormerTag = 10019,   // has no meaning any more
    kNextTag = 10020,
    kHighestTag = 10029,
    kLevelTag = 10031,
    kCopperTag = 10032,
    kGoldTag = 10033,
    kItemTag = 10034,
    kItemCountTag = 10035,
};
// Behind the tag of the level.
enum Figure { kMultiplier = 1, kDamage = 2, kEffect = 3, kMana = 4, kCooldown = 5 };

constexpr engine::Rgb kTooLittle = {255, 20, 20};

XString figureText(const SkillAttribute& skill, Figure figure, bool manaIsShare) {
    switch (figure) {
        case kMultiplier:
            return numberText(skill.damageMultiplier / 10) + "%";
        case kDamage:
            return numberText(skill.damage);
        case kMana:
            return manaText(skill.mana, manaIsShare);
        default:
            return numberText(skill.cooldown / 1000) + "s";
    }
}

int64_t figureOf(const SkillAttribute& skill, Figure figure) {
    switch (figure) {
        case kMultiplier:
            return skill.damageMultiplier;
        case kDamage:
            return skill.damage;
        case kMana:
            return skill.mana;
        default:
            return skill.cooldown;
    }
}

float topOf(const engine::Node& node) {
    const engine::Rect box = node.getBoundingBox();
    return box.y + box.height;
}

void showNeededLevel(const engine::Node& price, const HeroParts& hero, const SkillAttribute* wanted) {
    auto* label = findControl<CTTFLabel>(&price, kLevelTag);
    if (!label) return;
    const int level = wanted ? int(wanted->requiredLevel) : 0;
    label->setString(level ? translateFormat("%d级", level) : XString(translate("无")));
    label->setColor(int(hero.get_Level()) < level ? kTooLittle : label->getSavedColor());
}

void showItem(const engine::Node& panel, const HeroParts& hero, const SkillAttribute* wanted) {
    const bool needed = wanted && wanted->learnItemCount > 0;
    showPart(&panel, kItemTag, needed);
    showPart(&panel, kItemCountTag, needed);
    if (!needed) return;
    if (auto* icon = findControl<ItemIconCtl>(&panel, kItemTag)) icon->setItemAttGuid(wanted->learnItem);
    setPartText(&panel, kItemCountTag,
                numberText(hero.unit().Wallet_NumOfItem(wanted->learnItem)) + "/" +
                    numberText(wanted->learnItemCount));
}

}  // namespace

XString manaText(uint32_t mana, bool asShare) {
    constexpr uint32_t kOnePerCent = 1000;
    if (!asShare) return numberText(mana);
    return numberText((int64_t(mana) - QXSkillUnit::kManaShare) / kOnePerCent) + "%";
}

void showSkillFigures(const engine::Node& panel, int levelTag, const SkillAttribute* skill,
                      const SkillAttribute* present) {
    const engine::Node* first = findControl(&panel, levelTag + kMultiplier);
    if (!first) return;
    const SkillAttribute* form = present ? present : skill;
    const bool manaIsShare = form && form->mana >= QXSkillUnit::kManaShare;
    float top = topOf(*first);
    auto place = [&](engine::Node* row, bool shown) {
        if (!row) return;
        row->setVisible(shown);
        if (!shown) return;
        row->setPosition(row->getPosition() + engine::Point{0, top - topOf(*row)});
        top -= row->getContentSize().height;
    };
    for (const Figure figure : {kMultiplier, kDamage, kMana, kCooldown}) {
        const bool shown = skill && figureOf(*skill, figure) != 0 &&
                           !(present && figureOf(*present, figure) == figureOf(*skill, figure));
        if (shown) setPartText(&panel, levelTag + figure, figureText(*skill, figure, manaIsShare));
        place(findControl(&panel, levelTag + figure), shown);
    }
    const XString effect = QXSkillUnit::GetSkillEffectDesc(skill);
    setPartText(&panel, levelTag + kEffect, effect);
    engine::Node* text = findControl(&panel, levelTag + kEffect);
    engine::Node* box = text ? text->getParent() : nullptr;  // its own, or that of all figures
    place(findControl(box, levelTag + kMultiplier) ? text : box, !effect.IsEmpty());
}

void describeSkill(const engine::Node& panel, const engine::Node& price, const HeroParts& hero,
                   const SkillAttribute* skill, bool learned) {
    const SkillAttribute* next = skill ? theAtt.table<SkillAttribute>().find(skill->nextLevel) : nullptr;
    setPartText(&panel, kNameTag, skill ? skill->Name : XString());
    showPart(&panel, kUnknownTag, skill && !learned);
    showPart(&panel, kDescriptionTag, skill);
    if (skill) {
        setPartText(&panel, kDescriptionTag,
                    skill->description.IsEmpty() ? XString(translate("无描述")) : skill->description);
        setPartText(&panel, kPresentTag, numberText(skill->level));
    }
    showPart(&panel, kPresentTag, skill);
    showPart(&panel, kFormerTag, false);
    showSkillFigures(panel, kPresentTag, skill);
    setPartText(&panel, kNextTag, next ? numberText(next->level) : XString("MAX"));
    showSkillFigures(panel, kNextTag, next, skill);
    showPart(&panel, kHighestTag, !next);

    const SkillAttribute* wanted = learned ? next : skill;
    for (const int tag : {kLevelTag, kCopperTag, kGoldTag})  // beside a page's own price the panel has none
        showPart(&panel, tag, &price == &panel);
    showNeededLevel(price, hero, wanted);
    if (auto* copper = findControl<IconValueCtl>(&price, kCopperTag))
        copper->showPrice(hero.unit(), Money_Copper, wanted ? wanted->learnCopper : 0);
    if (auto* gold = findControl<IconValueCtl>(&price, kGoldTag))
        gold->showPrice(hero.unit(), Money_Gold, wanted ? wanted->learnGold : 0);
    showItem(panel, hero, wanted);
}

}  // namespace Tarnhold
