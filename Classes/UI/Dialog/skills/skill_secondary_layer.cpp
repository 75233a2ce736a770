#include "Classes/UI/Dialog/skills/skill_secondary_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/game/icons/SkillIconCtl.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/skills/skill_description.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/skill_attribute.h"
#include "Classes/battle/qx_skillunit.h"
#include "Classes/common/toast.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/subject/skills/skill_due.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/checked_format.h"

namespace Tarnhold {

namespace {

enum Tag {
    kOwnerTag = 10002,  // its icon; its level and its figures follow
    kOptionsTag = 10010,
    kAttachedTag = 10011,
    kAttachedPanelTag = 10012,
    kOptionTag = 10020,  // its description; the rest as with the owner
    kAttachedLevelTag = 10030,
    kCarriersTag = 10040,
    kFirstHelperTag = 11001,
};

const SkillAttribute* findLine(const _GUID& line) {
    return theAtt.table<SkillAttribute>().find(line);
}

bool canCarry(const SkillAttribute& active, const SkillAttribute& attached) {
    const auto& lines = active.triggerList;
    return std::ranges::find(lines, attached.firstLevel, &std::pair<_GUID, int>::first) != lines.end();
}

QXSkillSubject::Skill learnedOf(const SkillAttribute* record) {
    const auto hero = leadHero();
    return record && hero && hero->skillSubject ? hero->skillSubject->FindSameTypeSkill(record->firstLevel)
                                                : nullptr;
}

// Locked while he has not learned it.
SkillIconCtl* addIcon(CommonPageScroll& grid, const SkillAttribute* record) {
    auto* icon = UIXMLMgr::createNodeFromCommonCtlName<SkillIconCtl>("common_skill_unit");
    if (!icon) return nullptr;
    const auto unit = learnedOf(record);
    unit ? icon->setBindUnit(unit) : icon->setSkillAtt(record);
    icon->setLocked(!unit);
    grid.addUnit(icon, CommonPageScroll::kAppend, false, false);
    return icon;
}

void showSkill(const engine::Node& page, int levelTag, const SkillAttribute& skill) {
    setPartText(&page, levelTag, formatWithNumber("Lv%d", int(skill.level)));
    showSkillFigures(page, levelTag, &skill);
}

}  // namespace

// ---- Who can carry it

void SecondarySkillsLayer::setChoosedSkillId(unsigned id) {
    SkillPage::setChoosedSkillId(id);
    if (isVisible()) updateActiveGrid();
}

void SecondarySkillsLayer::updateActiveGrid() {
    auto* grid = find<CommonPageScroll>(kCarriersTag);
    const auto hero = leadHero();
    if (!grid || !hero) return;
    grid->clear();
    icons_.clear();
    const SkillAttribute* chosen = theAtt.table<SkillAttribute>().find(chosenId_);
    std::vector<const SkillAttribute*> carriers;
    for (const _GUID& line : learnableLines(hero.get(), SkillClassify_Active)) {
        const SkillAttribute* record = findLine(line);
        if (chosen && record && canCarry(*record, *chosen)) carriers.push_back(record);
    }
    std::ranges::stable_partition(carriers, [](auto* record) { return bool(learnedOf(record)); });
    for (const SkillAttribute* record : carriers) {
        SkillIconCtl* icon = addIcon(*grid, record);
        if (!icon) break;
        const auto& unit = icon->getBindUnit();
        icon->setSkillUnitKey(unit && unit->GetAttachSkillId() == chosenId_ ? SkillIconCtl::kTickKey : -1);
        icons_.listen(icon->clickEvent,
                      [this](SkillIconCtl* tapped, unsigned) { OnActiveSkillIconClicked(tapped); });
    }
    grid->placePages(true, true, 0);
}

void SecondarySkillsLayer::OnActiveSkillIconClicked(const SkillIconCtl* icon) const {
    if (!icon->getBindUnit()) toast("还未学习该主动技能");
}

// ---- What one carries

bool SecondarySkillsOptionLayer::initAfterCreate() {
    return leadHero() && need(grid_, kOptionsTag);
}

void SecondarySkillsOptionLayer::BindSkillGrids(const stl::shared_ptr<QXSkillUnit>& owner) {
    grid_->clear();
    icons_.clear();
    if (!owner) return;
    if (auto* icon = find<SkillIconCtl>(kOwnerTag)) icon->setBindUnit(owner);
    showSkill(*this, kOwnerTag + 1, *owner->skill);

    const auto attached = learnedOf(owner->GetAttachSkill());
    if (auto* icon = find<SkillIconCtl>(kAttachedTag)) icon->setBindUnit(attached);
    showPart(this, kAttachedPanelTag, bool(attached));
    if (attached) showSkill(*this, kAttachedLevelTag, *attached->skill);

    for (const auto& [line, value] : owner->skill->triggerList) {
        const SkillAttribute* record = findLine(line);
        SkillIconCtl* icon = record ? addIcon(*grid_, record) : nullptr;
        if (icon)
            icons_.listen(icon->clickEvent,
                          [this](SkillIconCtl* tapped, unsigned) { updateChooseFrame(tapped); });
    }
    grid_->placePages(true, true, 0);
}

void SecondarySkillsOptionLayer::updateChooseFrame(const SkillIconCtl* chosen) {
    for (int i = 0; i < grid_->getUnitCounts(); ++i) {
        auto* icon = static_cast<SkillIconCtl*>(grid_->getUnit(i));
        icon->setChoose(icon == chosen);
    }
    setPartText(this, kOptionTag, chosen->getSkillAtt()->description);
    showSkill(*this, kOptionTag + 1, *chosen->getSkillAtt());
}

// ---- The helpers

bool FamousSkillsLayer::initAfterCreate() {
    constexpr int kHelpers = 2;
    hero_ = leadHero();
    findKeys(kFirstHelperTag, kHelpers);
    updateKeys();
    return true;
}

void FamousSkillsLayer::updateKeys() {
    const QXSkillSubject* skills = ownSkills();
    for (unsigned i = 0; skills && keys_[i]; ++i)
        keys_[i]->setBindUnit(skills->GetFamousSkill(i));
}

void FamousSkillsLayer::onSkillKeyClicked(engine::Node* key) {
    QXSkillSubject* skills = ownSkills();
    if (skills && chosenId_ != 0) skills->SetFamousSkill(chosenId_, indexOf(key));
}

void FamousSkillsLayer::onSkillKeyDoubleClicked(engine::Node* key) {
    if (QXSkillSubject* skills = ownSkills()) skills->SetFamousSkill(QXSkillSubject::kNoSkill, indexOf(key));
}

}  // namespace Tarnhold
