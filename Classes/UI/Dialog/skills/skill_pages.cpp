#include "Classes/UI/Dialog/skills/skill_pages.h"

#include <algorithm>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/sounds.h"
#include "Classes/common/toast.h"
#include "Classes/map/shape_function.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/hero/lead_hero.h"

namespace Tarnhold {

namespace {

constexpr int kFirstShortcutTag = 11000, kFirstPassiveTag = 11001;

}  // namespace

void playLearnEffect(engine::Node& target) {
    constexpr unsigned kLearnPath = 24;  // in "ImgPath"
    const engine::Size size = target.getContentSize();
    ShapeFunction::AddDelayRemoveShape(&target, uiXml().ImgPath[kLearnPath],
                                       {size.width / 2, size.height / 2}, 1000, 1, false);
}

// ---- What the pages share

void SkillPage::SetMaster(const stl::shared_ptr<HeroParts>& hero) {
    hero_ = hero;
    renew();
}

void SkillPage::findKeys(int firstTag, int count) {
    for (int i = 0; i < count; ++i) {
        findOrMake(keys_[size_t(i)], firstTag + i);
        keys_[size_t(i)]->setUseInBattle(false);
        keys_[size_t(i)]->setListener(this, &SkillPage::onSkillKeyClicked,
                                      &SkillPage::onSkillKeyDoubleClicked);
    }
}

unsigned SkillPage::indexOf(const engine::Node* key) const {
    return unsigned(std::ranges::find(keys_, key) - keys_.begin());
}

QXSkillSubject* SkillPage::ownSkills() const {
    return hero_ && hero_ == leadHero() ? hero_->skillSubject : nullptr;
}

// ---- Keys

bool ActiveSkillsLayer::initAfterCreate() {
    findKeys(kFirstShortcutTag);
    return true;
}

void ActiveSkillsLayer::renew() {
    if (!hero_ || !hero_->skillSubject) return;
    for (unsigned i = 0; i < kKeys; ++i)
        keys_[i]->setBindUnit(hero_->skillSubject->GetConfigSkill(i));
}

void ActiveSkillsLayer::updateeffectsetkey(unsigned skillId) {
    for (SkillKeyCtl* key : keys_) {
        if (key->getBindUnit() && key->getBindUnit()->skill->ID == skillId) playLearnEffect(*key);
    }
}

void ActiveSkillsLayer::onSkillKeyClicked(engine::Node* key) {
    QXSkillSubject* skills = ownSkills();
    if (!skills) return;
    if (chosenId_ == 0) return toast("找不到技能");
    const unsigned index = indexOf(key);
    if (!skills->SetShortcutKey(chosenId_, index)) return;
    CLeadInfoLayer::Close(nullptr);
    playConfiguredSound("Sound/Btn");
    guideOn(index);
}

// From the step that has led to this key to the one that shows how a skill is raised.
void ActiveSkillsLayer::guideOn(unsigned key) {
    constexpr unsigned kStepsToKeys[kKeys] = {0, 0, 300, 310, 340};
    constexpr unsigned kRaise = 320;
    const unsigned step = kStepsToKeys[key];
    if (step == 0) return;
    CLeadInfoLayer::SaveLeadInfo(step);
    CLeadInfoLayer::SaveLeadInfo(step + 1);
    if (key != 2) CLeadInfoLayer::ShowLead(kRaise, dialog_, nullptr);
}

void ActiveSkillsLayer::onSkillKeyDoubleClicked(engine::Node* key) {
    QXSkillSubject* skills = ownSkills();
    if (!skills) return;
    if (indexOf(key) == 0) return toast("普通攻击技能快捷键不能取消");
    skills->SetShortcutKey(QXSkillSubject::kNoSkill, indexOf(key));
}

// ---- Slots

bool PassiveSkillsLayer::initAfterCreate() {
    findKeys(kFirstPassiveTag);
    return true;
}

void PassiveSkillsLayer::renew() {
    if (!hero_ || !hero_->skillSubject) return;
    for (unsigned i = 0; i < kKeys; ++i)
        keys_[i]->setBindUnit(hero_->skillSubject->passiveSkills[i].lock());
}

void PassiveSkillsLayer::onSkillKeyClicked(engine::Node* key) {
    QXSkillSubject* skills = ownSkills();
    if (!skills || chosenId_ == 0) return;
    skills->SetPassiveSkill(chosenId_, indexOf(key));
    CLeadInfoLayer::Close(nullptr);
    CLeadInfoLayer::SaveLeadInfo(kGuideStep);
}

void PassiveSkillsLayer::onSkillKeyDoubleClicked(engine::Node* key) {
    if (QXSkillSubject* skills = ownSkills()) skills->SetPassiveSkill(QXSkillSubject::kNoSkill, indexOf(key));
}

// ---- The burst

const CallbackTable<XPSkillsLayer> XPSkillsLayer::callbacks = {
    {"btnSetXP", &XPSkillsLayer::btnSetXPCallBack},
};

void XPSkillsLayer::btnSetXPCallBack(engine::Object*) {
    if (QXSkillSubject* skills = chosenId_ != 0 ? ownSkills() : nullptr) skills->SetXPSkill(chosenId_);
}

}  // namespace Tarnhold
