// More pages of skills, ready for when a dialog shows them: what an active skill carries with it, and the two
// helpers.
#pragma once

#include "Classes/UI/Dialog/skills/skill_pages.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonPageScroll;
class QXSkillUnit;
class SkillIconCtl;

// Which active skills can carry the chosen one.
class SecondarySkillsLayer : public SkillPage {
public:
    void setChoosedSkillId(unsigned id) override;
    void updateActiveGrid();

private:
    void OnActiveSkillIconClicked(const SkillIconCtl* icon) const;

    Tovic::Subscriptions icons_;
};

// What a learned skill carries, and what it could.
class SecondarySkillsOptionLayer : public SkillPage {
public:
    bool initAfterCreate() override;
    void BindSkillGrids(const stl::shared_ptr<QXSkillUnit>& owner);

private:
    void updateChooseFrame(const SkillIconCtl* chosen);

    CommonPageScroll* grid_ = nullptr;
    Tovic::Subscriptions icons_;
};

class FamousSkillsLayer : public SkillPage {
public:
    bool initAfterCreate() override;
    void updateKeys();

private:
    void onSkillKeyClicked(engine::Node* key) override;
    void onSkillKeyDoubleClicked(engine::Node* key) override;
};

}  // namespace Tarnhold
