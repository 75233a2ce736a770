// The icon of a skill.
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "foundation/log.h"
#include "foundation/translate.h"

namespace Tarnhold {
namespace {

constexpr int kHintZ = 11;

XString nameOf(const SkillAttribute* skill) {
    if (!skill) return {};
    return skill->Name.IsEmpty() ? XString(translate("未命名技能")) : skill->Name;
}

}  // namespace

bool SkillIconCtl::setBindUnit(const stl::shared_ptr<QXSkillUnit>& unit) {
    if (unit && unit == unit_) {
        skill_ = unit->skill;  // it may have risen
    } else {
        unit_ = unit;
        takeSkill(unit ? unit->skill : nullptr, !unit);
    }
    updateIconShow();
    return true;
}

bool SkillIconCtl::setSkillAtt(const SkillAttribute* skill) {
    unit_ = nullptr;
    if (skill != skill_) takeSkill(skill, false);
    updateIconShow();
    return true;
}

void SkillIconCtl::takeSkill(const SkillAttribute* skill, bool questioned) {
    skill_ = skill;
    if (show_name) showText(kNameTag, nameOf(skill));
    if (showQuestion_) showPart(this, kQuestionTag, questioned);
}

void SkillIconCtl::updateIconShow() {
    auto* level = find<CTTFLabel>(kLevelTag);
    if (!level || !find(kLevelPlateTag)) return;
    if (skill_) level->setString(numberText(skill_->level));
    showLevelWhenOpen();
    showBackground(kHolderTag, skill_ ? pathOrDefault(skill_->icon, DefaultPicture::Skill) : XString());
    setEnable(true);
}

void SkillIconCtl::showLevelWhenOpen() {
    for (int tag : {kLevelTag, kLevelPlateTag}) {
        showPart(this, tag, skill_ && !locked_);
    }
}

void SkillIconCtl::setSkillUnitKey(int key) {
    showPart(this, kKeyPlateTag, key > 0);
    if (key <= 0) return showPart(this, kKeyTag, false);
    showText(kKeyTag, key == kTickKey ? XString("√") : numberText(key));
}

void SkillIconCtl::setLocked(bool locked) {
    if (!showLock(locked, "icon_locked_skill", kSkillLockTag)) {
        logLine("SkillIconCtl::setLocked : cannot create pLockedImg");
    }
    locked_ = locked;
    showLevelWhenOpen();
}

void SkillIconCtl::setCanLearn(bool shown) {
    constexpr int kByWidth = 2;
    if (engine::Node* mark = showMark(shown, "can_learn_skill", kHintZ, kCanLearnTag)) {
        NodeUtil::setScaleWithRefNode(mark, this, kByWidth, 0, 0, 1, 1);
    } else if (shown) {
        logLine("SkillIconCtl::setCanLearn : cannot create pLockedImg");
    }
}

void SkillIconCtl::setCanUpLev(bool shown, bool bright) {
    constexpr engine::Rgb kDim = {166, 166, 166};
    if (auto* label = dynamic_cast<CTTFLabel*>(showMark(shown, "can_uplev_skill", kHintZ, kCanUpLevTag))) {
        label->setColor(bright ? label->getSavedColor() : kDim);
    } else if (shown) {
        logLine("SkillIconCtl::setCanUpLev : cannot create pLockedImg");
    }
}

void SkillIconCtl::setVisibleIcon(bool visible) {
    for (int tag : {kHolderTag, kNameTag, kLevelTag, kLevelPlateTag}) {
        showPart(this, tag, visible);
    }
}

// A click waits for a second one. Meanwhile the picture is dark, so that he knows he has hit it.
void SkillIconCtl::onTouch(uint32_t event) {
    using namespace engine::touch;
    if (event == kPress || event == kLeave) dimPart(this, kHolderTag, event == kPress, 120);
    if (event == kClick || event == kDoubleClick) clickEvent(this, event);
}

}  // namespace Tarnhold
