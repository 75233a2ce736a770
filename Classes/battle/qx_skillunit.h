// One skill of one unit, with all that changes while it is used.
#pragma once

#include "Classes/att/passive_skill_state.h"
#include "foundation/shared_ptr.h"
#include "foundation/text.h"

namespace Tarnhold {

class QXBattleUnit;
class SkillAttribute;

class QXSkillUnit {
public:
    enum class CastState { idle = 0, casting = 1, striking = 2, segmentFinished = 3 };
    static constexpr unsigned kDetach = 0xFFFFFFFF;  // in place of a skill to attach

    // Empty without an owner, or for a skill that the table lacks.
    static stl::shared_ptr<QXSkillUnit> make(const SkillAttribute* record,
                                             const stl::shared_ptr<QXBattleUnit>& owner);
    static stl::shared_ptr<QXSkillUnit> make(unsigned id, const stl::shared_ptr<QXBattleUnit>& owner);
    static stl::shared_ptr<QXSkillUnit> make(const _GUID& guid, const stl::shared_ptr<QXBattleUnit>& owner);

    stl::shared_ptr<QXBattleUnit> get_Owner() const { return owner_.lock(); }
    bool ReInitByAtt(const SkillAttribute* record);  // another level of it; false for null
    void Reset(bool full);                           // ends the cast; in full also the cooldown and the combo
    void ResetContinueSkill();

    const SkillAttribute* GetContinuousSkill() const { return followUp_; }  // the combo's next step, or null

    // A refusal is told in a toast.
    bool TestSetAttachSkill(unsigned id) const;
    bool SetAttachSkill(unsigned id);
    const SkillAttribute* GetAttachSkill() const { return attached_; }
    unsigned GetAttachSkillId() const;  // 0 for none

    // What a state does, with its amounts; empty for one that the table of states lacks.
    static XString GetSkillEffectDesc(PassiveSkillState state, TPoint<int32_t> amount);
    static XString GetSkillEffectDesc(const SkillAttribute* record);  // of the state that it gives, if any

    const SkillAttribute* skill = nullptr;
    const SkillAttribute* segmentSource = nullptr;  // higher levels may use the first's segments and times
    const SkillAttribute* pendingFollowUp = nullptr;
    int attachValue = 0;

    CastState state = CastState::idle;
    int segmentIndex = 0;
    // Seconds; -1 while they don't run.
    float cooldown = -1, castTime = -1, duration = -1, phaseTimer = -1;
    float followUpWindow = 0;
    bool usedOnce = false;

private:
    stl::weak_ptr<QXBattleUnit> owner_;
    const SkillAttribute* followUp_ = nullptr;
    const SkillAttribute* attached_ = nullptr;
};

}  // namespace Tarnhold
