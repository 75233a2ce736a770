// The icons of the skill dialog: what the hero has learned, then what he could learn, then the rest.
#include <algorithm>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/NotifyRedPoint.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/skills/skill_layer.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/subject/skills/skill_due.h"
#include "Classes/unit/hero/hero_parts.h"

namespace Tarnhold {

namespace {

constexpr int kAboveMarksZ = 103;

void showRedDot(SkillIconCtl& icon, bool shown) {
    engine::Node* dot = icon.getChildByTag(NotifyRedPoint::kTag);
    if (!dot && shown) {
        auto* made = UIXMLMgr::createNodeFromCommonCtlName<NotifyRedPoint>("notify_red_point");
        if (made && made->initialization(&icon, CtrlShape_Round)) icon.reorder(made, kAboveMarksZ);
    } else if (dot) {
        dot->setVisible(shown);
    }
}

int placeIn(std::span<const QXSkillSubject::Slot> slots, const QXSkillSubject::Skill& unit) {
    const auto found = std::ranges::find(slots, unit, &QXSkillSubject::Slot::lock);
    return found == slots.end() ? -1 : int(found - slots.begin());
}

}  // namespace

SkillClassify CSkillLayer::kind() const {
    constexpr SkillClassify kKinds[] = {SkillClassify_Active, SkillClassify_Passive, SkillClassify_XP};
    return kKinds[tab_];
}

// Until he turns to another page each skill keeps its place: his next tap may be for the one beside it.
void CSkillLayer::sortLines() {
    const QXSkillSubject& skills = *hero_->skillSubject;
    const auto lines = learnableLines(hero_.get(), kind());
    lines_.assign(lines.begin(), lines.end());
    const auto unknown = std::ranges::stable_partition(
        lines_, [&](const _GUID& line) { return bool(skills.FindSameTypeSkill(line)); });
    std::ranges::stable_partition(unknown, [&](const _GUID& line) {
        const auto* record = theAtt.table<SkillAttribute>().find(line);
        return record && hasLevelAndItemsFor(*hero_, record);
    });
}

void CSkillLayer::updateSkillGrid() {
    if (!hero_ || !hero_->skillSubject) return;
    if (lines_.size() != learnableLines(hero_.get(), kind()).size()) sortLines();
    const SkillAttribute* chosen = theAtt.table<SkillAttribute>().find(chosenId_);
    const int before = grid_->getUnitCounts();
    int count = 0;
    for (const _GUID& line : lines_) {
        const auto unit = hero_->skillSubject->FindSameTypeSkill(line);
        const SkillAttribute* record = unit ? unit->skill : theAtt.table<SkillAttribute>().find(line);
        SkillIconCtl* icon = record ? iconAt(count++) : nullptr;
        if (!icon) continue;
        unit ? showLearned(*icon, unit) : showUnknown(*icon, record);
        const bool wasRaised = unit && chosen && chosen->firstLevel == line;
        if (chosenId_ == 0 || wasRaised) chosenId_ = record->ID;
    }
    for (int last = grid_->getUnitCounts() - 1; last >= count; --last)
        grid_->removeUnit(last);
    if (count != before) grid_->placePages(true, true, 0);
    showChosen();
}

SkillIconCtl* CSkillLayer::iconAt(int index) {
    if (auto* icon = dynamic_cast<SkillIconCtl*>(grid_->getUnit(index))) return icon;
    auto* icon = UIXMLMgr::createNodeFromCommonCtlName<SkillIconCtl>("common_skill_unit");
    if (!icon) return nullptr;
    grid_->addUnit(icon, index, false, false);
    icons_.listen(icon->clickEvent, [this](SkillIconCtl* tapped, unsigned) { OnSkillIconClicked(tapped); });
    return icon;
}

SkillIconCtl* CSkillLayer::iconOf(unsigned skillId) const {
    for (int i = 0; i < grid_->getUnitCounts(); ++i) {
        auto* icon = dynamic_cast<SkillIconCtl*>(grid_->getUnit(i));
        if (icon && icon->getSkillAtt() && icon->getSkillAtt()->ID == skillId) return icon;
    }
    return nullptr;
}

void CSkillLayer::showLearned(SkillIconCtl& icon, const stl::shared_ptr<QXSkillUnit>& unit) {
    icon.setBindUnit(unit);
    icon.setLocked(false);
    icon.setCanLearn(false);
    icon.setSkillUnitKey(keyOf(unit));
    const auto* next = theAtt.table<SkillAttribute>().find(unit->skill->nextLevel);
    const bool ready = canRaise(*hero_, *unit->skill);
    icon.setCanUpLev(next && unsigned(hero_->get_Level()) >= next->requiredLevel, ready);
    const QXSkillSubject& skills = *hero_->skillSubject;
    const bool inUse = tab_ == kActiveTab ? placeIn(skills.configSkills, unit) >= 0
                                          : placeIn(skills.passiveSkills, unit) >= 0;
    showRedDot(icon, ready && inUse);
}

void CSkillLayer::showUnknown(SkillIconCtl& icon, const SkillAttribute* record) {
    icon.setSkillAtt(record);
    icon.setLocked(true);
    icon.setCanUpLev(false, false);
    icon.setSkillUnitKey(-1);
    const bool canLearn = tab_ == kPassiveTab && hasLevelAndItemsFor(*hero_, record);
    icon.setCanLearn(canLearn);
    showRedDot(icon, canLearn);
}

// The normal attack's key has no number.
int CSkillLayer::keyOf(const stl::shared_ptr<QXSkillUnit>& unit) const {
    if (!showsLeadHero()) return -1;
    const QXSkillSubject& skills = *hero_->skillSubject;
    if (tab_ == kActiveTab) return placeIn(skills.configSkills, unit);
    if (tab_ == kPassiveTab) return placeIn(skills.passiveSkills, unit) + 1;
    return skills.GetXPSkill() == unit ? SkillIconCtl::kTickKey : -1;
}

}  // namespace Tarnhold
