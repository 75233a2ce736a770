// The skill dialog's tabs, its chosen skill and the guide.
#include "Classes/UI/Dialog/skills/skill_layer.h"

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/TapGuard.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/skills/skill_description.h"
#include "Classes/UI/Dialog/skills/skill_pages.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/common/screen_events.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/hero_functions.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kDescriptionTag = 103,
    kPriceTag = 104,
    kTapToLearnTag = 10004,
    kNeedsTag = 10030,
    kGoldTag = 10711,
    kCopperTag = 10712,
    kRaiseTag = 10713,
    kLearnTag = 10714,
    kGridTag = 12001,
    kTabsTag = 31001,
    kActiveTabTag = 31100,
    kPassiveTabTag = 31200,
};
constexpr int kTabDotTag = 3;
constexpr unsigned kRaiseStep = 320;  // of the guide
constexpr auto kPassiveSkills = OpenMainBtnClassify(13);
constexpr OpenMainBtnClassify kFunctions[] = {OpenMainBtn_Skill, kPassiveSkills, OpenMainBtn_XPSkill};

bool sameLine(const SkillAttribute* one, const SkillAttribute* other) {
    return one && other && one->firstLevel == other->firstLevel;
}

}  // namespace

const CallbackTable<CSkillLayer> CSkillLayer::callbacks = {
    {"tabActiveSkills", &CSkillLayer::tabActiveSkillsCallback},
    {"tabPassiveSkills", &CSkillLayer::tabPassiveSkillsCallback},
    {"tabXPSkills", &CSkillLayer::tabXPSkillsCallback},
    {"btnUpgradeSkill", &CSkillLayer::btnUpgradeSkillCallBack},
    {"btnStudySkill", &CSkillLayer::btnStudySkillCallBack},
};

bool CSkillLayer::initAfterCreate() {
    if (!need(tabs_, kTabsTag)) return false;
    findOrMake(grid_, kGridTag);
    findOrMake(panel_, kDescriptionTag);
    mark(find(kRaiseTag), kCostly);
    tabs_->setDelegate(this);
    return true;
}

void CSkillLayer::setVisible(bool visible) {
    if (visible) lines_.clear();  // he may have got what the next one takes
    CommonFullScreenFuncLayer::setVisible(visible);
    moneyEvents_.clear();
    if (!visible && wasDrawn()) CLeadInfoLayer::Close(nullptr);
    const auto hero = leadHero();
    if (!visible || !hero) return;

    showPurses(*this, {{Money_Copper, kCopperTag}, {Money_Gold, kGoldTag}}, moneyEvents_);
    moneyEvents_.listen(hero->moneyEvent, [this](MoneyClassify kind, int, int change) {
        const bool pays = kind == Money_Copper || kind == Money_Gold;
        if (pays && change != 0) updateSkillGrid();  // what he can pay has changed
    });
    if (tab_ == kActiveTab) screens<MainButtonScreens>().glow(OpenMainBtn_Skill, false);
    CLeadInfoLayer::Close(nullptr);
}

void CSkillLayer::renew() {
    updateSkillGrid();
    SetTabNotifyVisible();
}

void CSkillLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    showGuide();
}

bool CSkillLayer::showsLeadHero() const {
    return hero_ && hero_ == leadHero();
}

void CSkillLayer::SetMaster(const stl::shared_ptr<HeroParts>& hero) {
    if (!hero) return;
    hero_ = hero;
    skillEvents_.clear();
    if (hero->skillSubject) {
        skillEvents_.listen(hero->skillSubject->skillEvent,
                            [this](SkillEventClassify event, SkillClassify, unsigned skillId, int) {
                                OnSkillChanged(event, skillId);
                            });
    }
    switchChildLayer(kActiveTab, 0);
    for (const int tag : {kRaiseTag, kLearnTag})
        enablePart(this, tag, showsLeadHero());
    for (const int tag : {kGoldTag, kCopperTag})
        showPart(this, tag, showsLeadHero());
}

// ---- Tabs

bool CSkillLayer::BeforeUnitBtnActive(unsigned index) {
    if (index >= kTabs) return false;
    const auto hero = leadHero();
    return !showsLeadHero() || hero->functions->IsFuncOpened(kFunctions[index]) ||
           refuseWith(HeroFunctions::GetFuncOpenRuleDescription(kFunctions[index]));
}

SkillPage* CSkillLayer::buildPage(int tab) {
    engine::Node* parent = getPageGround();
    if (tab == kActiveTab)
        return UIXMLMgr::createLayerWithXmlByPath<ActiveSkillsLayer>(ActiveSkillsLayer::kLayout, parent);
    if (tab == kPassiveTab)
        return UIXMLMgr::createLayerWithXmlByPath<PassiveSkillsLayer>(PassiveSkillsLayer::kLayout, parent);
    return UIXMLMgr::createLayerWithXmlByPath<XPSkillsLayer>(XPSkillsLayer::kLayout, parent);
}

// A tab that is not open yet leaves the present one as it is.
void CSkillLayer::switchChildLayer(int tab, int skillId) {
    CLeadInfoLayer::Close(nullptr);
    if (tab < 0 || !BeforeUnitBtnActive(unsigned(tab))) return;
    for (SkillPage* page : pages_) {
        if (page) page->setVisible(false);
    }
    tab_ = tab;
    if (!pages_[tab]) pages_[tab] = buildPage(tab);
    if (SkillPage* page = pages_[tab]) {
        page->setDialog(this);
        page->setVisible(true);
        page->SetMaster(hero_);
    }
    if (tabs_->getChoosedIndex() != tab) tabs_->setChoosedIndex(tab);

    chosenId_ = 0;
    lines_.clear();
    updateSkillGrid();
    const SkillAttribute* wanted =
        skillId > 0 ? theAtt.table<SkillAttribute>().find(unsigned(skillId)) : nullptr;
    for (int i = 0; wanted && i < grid_->getUnitCounts(); ++i) {
        const auto* icon = dynamic_cast<const SkillIconCtl*>(grid_->getUnit(i));
        if (icon && sameLine(icon->getSkillAtt(), wanted)) return setChoosedSkillId(icon->getSkillAtt()->ID);
    }
}

void CSkillLayer::SetTabNotifyVisible() {
    const auto hero = leadHero();
    if (!hero || !hero->skillSubject) return;
    showPart(find(kActiveTabTag), kTabDotTag, hero->skillSubject->IsShowActiveNotify());
    showPart(find(kPassiveTabTag), kTabDotTag, hero->skillSubject->IsShowPassiveNotify());
    screens<RedDotScreens>().show(OpenMainBtn_Skill, hero->skillSubject->IsShowNotify());
}

// ---- The chosen skill

void CSkillLayer::setChoosedSkillId(unsigned id) {
    chosenId_ = id;
    showChosen();
    const SkillIconCtl* icon = iconOf(id);
    if (icon) grid_->setChoosedPageIndex(icon->getTag() / std::max(grid_->getUnitsPerPage(), 1), true, true);
}

void CSkillLayer::showChosen() {
    const SkillIconCtl* chosen = iconOf(chosenId_);
    for (int i = 0; i < grid_->getUnitCounts(); ++i) {
        if (auto* icon = dynamic_cast<SkillIconCtl*>(grid_->getUnit(i))) icon->setChoose(icon == chosen);
    }
    updateChoosedSkillDesc();
    if (pages_[tab_]) pages_[tab_]->setChoosedSkillId(chosenId_);
}

// The page of the active skills has a price of its own.
void CSkillLayer::updateChoosedSkillDesc() {
    if (!hero_) return;
    const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(chosenId_);
    const bool learned =
        skill && hero_->skillSubject && hero_->skillSubject->FindSameTypeSkill(skill->firstLevel);
    showPart(this, kRaiseTag, learned);
    showPart(this, kLearnTag, false);
    setPartText(this, kNeedsTag, translate(learned ? "升级需求" : "学习需求"));
    showPart(this, kTapToLearnTag, skill && !learned && tab_ == kPassiveTab && showsLeadHero());
    const engine::Node* own = tab_ == kActiveTab && pages_[tab_] ? pages_[tab_] : nullptr;
    showPart(panel_, kPriceTag, !own);
    describeSkill(*panel_, own ? *own : *panel_, *hero_, skill, learned);
}

void CSkillLayer::OnSkillIconClicked(SkillIconCtl* icon) {
    CLeadInfoLayer::Close(nullptr);
    const SkillAttribute* record = icon->getSkillAtt();
    if (!record) return;
    setChoosedSkillId(record->ID);
    const engine::Node* canLearn = icon->getChildByTag(SkillIconCtl::kCanLearnTag);
    if (showsLeadHero() && canLearn && canLearn->isVisible()) hero_->skillSubject->LearnSkill(record);
    guideOn(*icon);
}

void CSkillLayer::btnUpgradeSkillCallBack(engine::Object*) {
    const auto hero = leadHero();
    const SkillAttribute* skill = theAtt.table<SkillAttribute>().find(chosenId_);
    if (!hero || !hero->skillSubject || !skill) return;
    const auto* next = theAtt.table<SkillAttribute>().find(skill->nextLevel);
    if (!next) return toast("该技能已达到最高等级");
    hero->skillSubject->UpLevelSkill(next->ID);
}

void CSkillLayer::btnStudySkillCallBack(engine::Object*) {
    const auto hero = leadHero();
    if (hero && hero->skillSubject && chosenId_ != 0 && tab_ == kPassiveTab)
        hero->skillSubject->LearnSkill(chosenId_);
}

void CSkillLayer::OnSkillChanged(SkillEventClassify event, unsigned skillId) {
    if (event == SkillEvent_AfterAttack) return;
    if (event == SkillEvent_UpLevel) {
        CLeadInfoLayer::Close(nullptr);
        for (const unsigned step : {kRaiseStep, kRaiseStep + 1})
            CLeadInfoLayer::SaveLeadInfo(step);
    }
    auto* keys = dynamic_cast<ActiveSkillsLayer*>(pages_[kActiveTab]);
    if (event == SkillEvent_ShortcutKey && keys) {
        keys->renew();
        keys->updateeffectsetkey(skillId);
    }
    auto* slots = dynamic_cast<PassiveSkillsLayer*>(pages_[kPassiveTab]);
    if (event == SkillEvent_Passive && slots) slots->renew();
    renew();

    SkillIconCtl* icon = iconOf(skillId);
    const bool isNew = event == SkillEvent_Learned && tab_ == kPassiveTab;
    if (icon && (isNew || event == SkillEvent_UpLevel)) {
        playLearnEffect(*icon);
        playConfiguredSound("Sound/LevUp");
    }
    if (isNew && slots && showsLeadHero() && hero_->skillSubject->passiveSkills[0].expired() &&
        !CLeadInfoLayer::HasSaveLead(PassiveSkillsLayer::kGuideStep))
        CLeadInfoLayer::ShowLead(PassiveSkillsLayer::kGuideStep, slots, nullptr);
}

// ---- The guide: to a skill, and from there to its key or to the button that raises it

void CSkillLayer::showGuide() {
    if (!showsLeadHero()) return;
    for (const unsigned step : {300u, kRaiseStep, 310u, 340u}) {
        if (CLeadInfoLayer::CheckShow(step, this) < 0) continue;
        const int unit = CLeadInfoLayer::GetLeadInfoAtt(step)->unitIndex;
        auto* icon = dynamic_cast<SkillIconCtl*>(grid_->getUnit(unit));
        if (!icon || icon->getLocked() || !icon->getSkillAtt()) return;
        if (!CLeadInfoLayer::ShowLead(step, unsigned(-1), 0, 0, icon, nullptr)) return;
        guideStep_ = step + 1;
        guidedSkill_ = icon->getSkillAtt()->ID;
        return;
    }
}

void CSkillLayer::guideOn(const SkillIconCtl& icon) {
    if (guideStep_ == 0 || icon.getSkillAtt()->ID != guidedSkill_) return;
    engine::Node* owner =
        guideStep_ == kRaiseStep + 1 ? this : static_cast<engine::Node*>(pages_[kActiveTab]);
    if (owner && owner->isVisible()) CLeadInfoLayer::ShowLead(guideStep_, owner, nullptr);
}

}  // namespace Tarnhold
