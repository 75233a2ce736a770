#include "Classes/UI/Dialog/guild/guild_learning_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/guild/guild_contribution_layer.h"
#include "Classes/UI/Dialog/guild/guild_page.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/guild_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/subject/guild/qx_subject_guild.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kNameTag = 1001,
    kDescriptionTag = 1002,
    kNextNameTag = 1003,
    kNextDescriptionTag = 1004,
    kNeedsTag = 1005,
    kGuildLevelTag = 1007,
    kExpTag = 1009,
    kLevelTag = 1017,
    kNextLevelTag = 1019,
    kIconsTag = 16002,
};

}  // namespace

const CallbackTable<CGuildLearningLayer> CGuildLearningLayer::callbacks = {
    {"btnContribution", &CGuildLearningLayer::btnContribution},
};

bool CGuildLearningLayer::initAfterCreate() {
    news_.listen(screens<GuildScreens>().skillExpChanged, [this](unsigned index) { UpdateSkillInfo(index); });
    for (const int tag :
         {kNameTag, kDescriptionTag, kNextNameTag, kNextDescriptionTag, kGuildLevelTag, kExpTag, kLevelTag}) {
        if (engine::Node * label; !need(label, tag)) return false;
    }
    return need(icons_, kIconsTag) && ownGuild();
}

void CGuildLearningLayer::renew() {
    InitUi();
    UpdateLock();
    while (const SkillIconCtl* icon = iconAt(chosen_)) {
        if (icon->getSkillAtt()) break;
        ++chosen_;  // only a newer game has something to show of it
    }
    UpdateChoose(chosen_);
}

// ---- The icons

SkillIconCtl* CGuildLearningLayer::iconAt(unsigned index) const {
    return dynamic_cast<SkillIconCtl*>(icons_->getUnit(int(index)));
}

void CGuildLearningLayer::InitUi() {
    const auto guild = ownGuild();
    if (!guild) return;
    const int page = icons_->getChoosedPageIndex();
    clicks_.clear();
    icons_->clear();
    for (const QXGuild::SkillInfo& skill : guild->skills) {
        auto* icon = UIXMLMgr::createNodeFromCommonCtlName<SkillIconCtl>("common_skill_unit");
        if (!icon) break;
        icons_->addUnit(icon, icons_->kAppend, false, false);
        clicks_.listen(icon->clickEvent,
                       [this](SkillIconCtl* tapped, unsigned) { UpdateChoose(unsigned(tapped->getTag())); });
        if (skill.record) icon->setBindUnit(QXSkillUnit::make(skill.record, leadUnit()));
    }
    icons_->placePages(true, true, page);
}

// The n-th skill is the table's n-th: with another number of them nobody knows which is which.
void CGuildLearningLayer::UpdateLock() {
    const auto guild = ownGuild();
    const auto count = unsigned(icons_->getUnitCounts());
    if (!guild || count != guildTables().guildSkills.size()) return;
    for (unsigned index = 0; index < count; ++index) {
        const GuildSkillAtt* allowed = nullptr;
        iconAt(index)->setLocked(!guild->GetSkillAttSturct(index, &allowed));
    }
}

void CGuildLearningLayer::UpdateChoose(unsigned index) {
    chosen_ = index;
    for (unsigned i = 0; i < unsigned(icons_->getUnitCounts()); ++i)
        iconAt(i)->setChoose(i == index);
    const SkillIconCtl* icon = iconAt(index);
    if (icon && icon->getSkillAtt()) UpdateUI(*icon->getSkillAtt());
}

// ---- The chosen skill

void CGuildLearningLayer::UpdateSkillInfo(unsigned index) {
    const auto guild = ownGuild();
    const QXGuild::SkillInfo* skill = guild ? guild->GetSkillInfoForIndex(index) : nullptr;
    SkillIconCtl* icon = iconAt(index);
    if (!skill || !skill->record || !icon) return;
    icon->setBindUnit(QXSkillUnit::make(skill->record, leadUnit()));
    if (index == chosen_) UpdateUI(*skill->record);
}

void CGuildLearningLayer::UpdateUI(const SkillAttribute& skill) {
    const auto membership = leadSubject(&HeroParts::guildSubject);
    const QXGuild::SkillInfo* known =
        membership && membership->guild ? membership->guild->GetSkillInfoForIndex(chosen_) : nullptr;
    if (!known) return;
    setPartText(this, kNameTag, skill.Name);
    setPartText(this, kDescriptionTag, skill.description);
    setPartText(this, kLevelTag, numberText(skill.level));

    const auto* next = theAtt.table<SkillAttribute>().find(skill.nextLevel);
    const SkillAttribute& shownNext = next ? *next : skill;
    setPartText(this, kNextNameTag, shownNext.Name);
    setPartText(this, kNextDescriptionTag, shownNext.description);
    setPartText(this, kNextLevelTag, numberText(shownNext.level));

    setPartText(this, kNeedsTag,
                translate(membership->IsStudySkill(skill.firstLevel) ? "升级需求" : "学习需求"));
    setPartText(this, kGuildLevelTag, numberText(membership->GetSkillUpForGuildLevel(chosen_, &skill)));
    setPartText(this, kExpTag, next ? numberText(known->exp) + "/" + numberText(skill.learnGold) : "0/0");
}

void CGuildLearningLayer::UpdateGuildInfo() {
    if (const auto guild = ownGuild()) setPartText(this, kGuildLevelTag, numberText(guild->level));
}

void CGuildLearningLayer::btnContribution(engine::Object*) {
    if (!donations_)
        donations_ =
            UIXMLMgr::createLayerWithXmlByPath<GuildContributionLayer>(GuildContributionLayer::kLayout, this);
    if (donations_) donations_->showFor(chosen_);
}

}  // namespace Tarnhold
