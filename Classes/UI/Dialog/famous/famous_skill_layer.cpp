// The layout is ui_config_famous_skill.xml.
#include "Classes/UI/Dialog/famous/famous_skill_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/skills/skill_description.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/att/screen_tables.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

enum Tag {
    kListTag = 1001,
    kDescriptionTag = 1003,
    kKeyTags = 1005,
    kKeyNameTags = 1007,
    kNoSkillsTag = 1009,
    kDamageTag = 10012,
    kManaTag = 10014,
    kCooldownTag = 10015,
};
constexpr unsigned kSkillStep = 405, kDoneStep = 407;  // of the guide

void showFigure(const engine::Node* page, int tag, const XString& text, bool shown) {
    setPartText(page, tag, text);
    showPart(page, tag, shown);
}

}  // namespace

bool CFamousSkillLayer::initAfterCreate() {
    findOrMake(list_, kListTag);
    for (int slot = 0; slot < int(keys_.size()); ++slot) {
        SkillKeyCtl*& key = keys_[size_t(slot)];
        findOrMake(key, kKeyTags + slot);
        key->setUseInBattle(false);
        key->setListener(this, &CFamousSkillLayer::onSkillKeyClicked,
                         &CFamousSkillLayer::onSkillKeyDoubleClicked);
    }
    return true;
}

void CFamousSkillLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    if (!visible) return;
    CLeadInfoLayer::Close(nullptr);
    guideToSkill();
}

void CFamousSkillLayer::renew() {
    updateSkillGrid();
    updateKeys();
}

QXSkillSubject* CFamousSkillLayer::skills() const {
    return master_ ? master_->skillSubject : nullptr;
}

void CFamousSkillLayer::SetMaster(const stl::shared_ptr<HeroParts>& hero) {
    if (!hero) return;
    master_ = hero;
    skillEvents_.clear();
    if (skills()) {
        skillEvents_.listen(skills()->skillEvent,
                            [this](SkillEventClassify, SkillClassify kind, unsigned, int) {
                                OnSkillChanged(kind == SkillClassify_Famous);
                            });
    }
}

// ---- What he has learned

void CFamousSkillLayer::updateSkillGrid() {
    const HeroAttribute* profession =
        master_ ? HeroParts::FindProfession(master_->get_Profession()) : nullptr;
    if (!profession || !skills()) return;
    int count = 0;
    const SkillAttribute* chosen = nullptr;
    for (const _GUID& line : profession->learnableSkills.at(SkillClassify_Famous)) {
        const auto skill = skills()->FindSameTypeSkill(line);
        SkillIconCtl* icon = skill ? iconAt(count) : nullptr;
        if (!icon) continue;
        icon->setBindUnit(skill);
        icon->setLocked(false);
        if (!chosen || skill->skill->ID == chosenId_) chosen = skill->skill;
        ++count;
    }
    while (list_->getUnitCounts() > count)
        list_->removeUnit(list_->getUnitCounts() - 1);
    list_->placePages(true, true, CommonPageScroll::kSamePage);
    list_->keepPage();
    showPart(this, kNoSkillsTag, count == 0);
    choose(chosen);
}

SkillIconCtl* CFamousSkillLayer::iconAt(int index) {
    if (auto* icon = dynamic_cast<SkillIconCtl*>(list_->getUnit(index))) return icon;
    auto* icon = UIXMLMgr::createNodeFromCommonCtlName<SkillIconCtl>("common_skill_unit");
    if (!icon) return nullptr;
    icons_.listen(icon->clickEvent, [this](SkillIconCtl* clicked, unsigned) { OnclickSkillCtrl(*clicked); });
    list_->addUnit(icon, index, false, false);
    return icon;
}

void CFamousSkillLayer::choose(const SkillAttribute* skill) {
    chosenId_ = skill ? skill->ID : 0;
    for (int i = 0; i < list_->getUnitCounts(); ++i) {
        auto* icon = dynamic_cast<SkillIconCtl*>(list_->getUnit(i));
        if (icon) icon->setChoose(skill && icon->getSkillAtt() == skill);
    }
    setPartText(this, kDescriptionTag, skill ? skill->description : XString());
    const int damage = skill ? skill->damage : 0;
    const uint32_t mana = skill ? skill->mana : 0, seconds = skill ? skill->cooldown / 1000 : 0;
    showFigure(this, kDamageTag, numberText(damage), damage != 0);
    showFigure(this, kManaTag, manaText(mana, mana >= QXSkillUnit::kManaShare), mana != 0);
    showFigure(this, kCooldownTag, numberText(seconds) + "s", seconds != 0);
}

void CFamousSkillLayer::OnclickSkillCtrl(const SkillIconCtl& icon) {
    if (!icon.getSkillAtt()) return;
    choose(icon.getSkillAtt());
    if (keys_[0]->getBindUnit() || master_ != leadHero()) return;
    CLeadInfoLayer::Close(nullptr);
    if (!CLeadInfoLayer::ShowLead(kKeyStep, this, nullptr)) return;
    for (const unsigned step : {kSkillStep, kKeyStep})
        CLeadInfoLayer::SaveLeadInfo(step);
}

// ---- The two keys

void CFamousSkillLayer::updateKeys() {
    if (!skills()) return;
    for (int slot = 0; slot < int(keys_.size()); ++slot) {
        const auto skill = skills()->GetFamousSkill(unsigned(slot));
        keys_[size_t(slot)]->setBindUnit(skill);
        setPartText(this, kKeyNameTags + slot, skill ? skill->skill->Name : XString());
    }
}

void CFamousSkillLayer::guideToSkill() {
    const LeadInfoAttribute* step = CLeadInfoLayer::GetLeadInfoAtt(kSkillStep);
    if (!step || !skills() || master_ != leadHero() || skills()->GetFamousSkill(0) ||
        CLeadInfoLayer::CheckShow(kSkillStep, this) < 0)
        return;
    auto* icon = dynamic_cast<SkillIconCtl*>(list_->getUnit(step->unitIndex));
    if (icon && !icon->getLocked()) CLeadInfoLayer::ShowLead(kSkillStep, unsigned(-1), 0, 0, icon, nullptr);
}

void CFamousSkillLayer::onSkillKeyClicked(engine::Node* key) {
    if (chosenId_ != 0) setKey(chosenId_, key);
}

void CFamousSkillLayer::onSkillKeyDoubleClicked(engine::Node* key) {
    setKey(QXSkillSubject::kNoSkill, key);
}

// The server's answer changes it.
void CFamousSkillLayer::setKey(unsigned skillId, const engine::Node* key) {
    if (!skills() || master_ != leadHero()) return;
    const auto slot = unsigned(std::ranges::find(keys_, key) - keys_.begin());
    if (skills()->SetFamousSkill(skillId, slot)) CLeadInfoLayer::Close(nullptr);
}

void CFamousSkillLayer::OnSkillChanged(bool famous) {
    if (!famous) return;
    renew();
    CLeadInfoLayer::Close(nullptr);
    if (isVisible() && CLeadInfoLayer::ShowLead(kDoneStep, dialog_, nullptr))
        CLeadInfoLayer::SaveLeadInfo(kDoneStep);
}

}  // namespace Tarnhold
