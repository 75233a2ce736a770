// The icon of a skill in the dialogs where skills are learned, raised and put on keys.
#pragma once

#include "Classes/UI/Controller/game/icons/IconCtl.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class QXSkillUnit;
class SkillAttribute;

// "skill_unit"; ready-made as the common control "common_skill_unit".
class SkillIconCtl : public IconCtl {
public:
    enum Tag {
        kHolderTag = 1,
        kNameTag = 2,
        kKeyPlateTag = 3,
        kKeyTag = 4,
        kSkillLockTag = 5,
        kQuestionTag = 6,
        kSkillChooseTag = 7,
        kLevelPlateTag = 9,
        kLevelTag = 10,
        kCanLearnTag = 11,
        kCanUpLevTag = 12,
    };
    static constexpr int kTickKey = 999;  // in use, but on no key

    SkillIconCtl() : IconCtl(kClickWord | engine::touch::kDoubleClick) {}

    bool setBindUnit(const stl::shared_ptr<QXSkillUnit>& unit);  // empty shows the question mark
    bool setSkillAtt(const SkillAttribute* skill);               // one that is not learned
    const stl::shared_ptr<QXSkillUnit>& getBindUnit() const { return unit_; }
    const SkillAttribute* getSkillAtt() const { return skill_; }
    void updateIconShow();  // enables it, too

    void setSkillUnitKey(int key);  // none below 1
    void setChoose(bool chosen) { showChooseFrame(chosen, "choose_frame", kSkillChooseTag); }
    void setLocked(bool locked);
    bool getLocked() const { return locked_; }
    void setCanLearn(bool shown);
    void setCanUpLev(bool shown, bool bright);
    void setVisibleIcon(bool visible);
    bool getShowQuestion() const { return showQuestion_; }
    void setShowQuestion(bool shown) { showQuestion_ = shown; }

    Tovic::MultDelegate<void(SkillIconCtl*, unsigned event)> clickEvent;  // clicks and double clicks
    bool show_name = false, show_lev = false;                             // the level shows in any case

private:
    void onTouch(uint32_t event) override;
    void takeSkill(const SkillAttribute* skill, bool questioned);
    void showLevelWhenOpen();

    stl::shared_ptr<QXSkillUnit> unit_;
    const SkillAttribute* skill_ = nullptr;
    bool locked_ = false, showQuestion_ = true;
};

}  // namespace Tarnhold
