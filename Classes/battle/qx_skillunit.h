// One skill of one unit, with all that changes while it is used.
#pragma once

#include "Classes/att/passive_skill_state.h"
#include "engine/values.h"
#include "foundation/shared_ptr.h"
#include "foundation/text.h"

namespace Tarnhold {

class BattleUnitsManager;
class QXBattleUnit;
class SkillAttribute;
struct SkillSegmentAttribute;

class QXSkillUnit {
public:
    enum class CastState { idle = 0, casting = 1, striking = 2, segmentFinished = 3 };
    static constexpr unsigned kDetach = 0xFFFFFFFF;  // in place of a skill to attach
    static constexpr unsigned kManaShare = 10000;    // from here on a skill takes a share of the energy
    static unsigned leastMana(const SkillAttribute& skill);  // that its caster must have

    // Empty without an owner, or for a skill that the table lacks.
    static stl::shared_ptr<QXSkillUnit> make(const SkillAttribute* record,
                                             const stl::shared_ptr<QXBattleUnit>& owner);
    static stl::shared_ptr<QXSkillUnit> make(unsigned id, const stl::shared_ptr<QXBattleUnit>& owner);
    static stl::shared_ptr<QXSkillUnit> make(const _GUID& guid, const stl::shared_ptr<QXBattleUnit>& owner);

    stl::shared_ptr<QXBattleUnit> get_Owner() const { return owner_.lock(); }
    bool ReInitByAtt(const SkillAttribute* record);  // another level of it; false for null
    void Reset(bool full);                           // ends the cast; in full also the cooldown and the combo
    void ResetContinueSkill();

    // ---- Casting: qx_skillunit_cast.cpp. Each answers a CastResult; only the first costs energy and is
    // reported to the server.

    void update(float dt);
    void coolDown(float dt);  // its part that also goes on while nothing else does

    int TestCast(bool showTip) const;
    int CastSkill(const stl::shared_ptr<BattleUnitsManager>& battle);
    int CastSkill_Others();    // by another player
    bool OnServerCastSkill();  // by order of the server; false without an owner
    void Attack();             // strikes with the present segment

    const SkillSegmentAttribute* GetCurSegment() const;  // null behind the last
    bool IsNotUse() const { return state == CastState::idle; }
    bool IsCasting() const { return state == CastState::casting && phaseTimer > 0; }
    bool IsCastOver() const { return state == CastState::casting && phaseTimer <= 0; }
    bool IsAttackOver() const { return state == CastState::segmentFinished && phaseTimer <= 0; }
    bool IsContinueValid() const { return followUpWindow >= 0; }

    // ---- Ranges, all in cells: qx_skillunit_ranges.cpp

    // Whether a body that stands on `target` reaches into the area around `centre`.
    static bool TestInRangeByPos_SR(TPoint<int32_t> centre, TPoint<int32_t> target, TPoint<int32_t> body,
                                    TPoint<int32_t> range);
    static bool TestInAttackRange(const SkillSegmentAttribute* segment, TPoint<int32_t> at,
                                  const QXBattleUnit* target);
    static bool TestInSpriteCastRange(const SkillSegmentAttribute* segment, TPoint<int32_t> at,
                                      const QXBattleUnit* target);
    // The way in points from `me` to where the segment would hit the target; false without a segment.
    static bool GetMovePosBySkill(const SkillSegmentAttribute* segment, TPoint<int32_t> me,
                                  TPoint<int32_t> target, engine::Point& way);

    // ---- Combos and attached skills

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
    void beginCast(float newCooldown);
    float cooldownOf(const QXBattleUnit& caster) const;

    stl::weak_ptr<QXBattleUnit> owner_;
    const SkillAttribute* followUp_ = nullptr;
    const SkillAttribute* attached_ = nullptr;
};

}  // namespace Tarnhold
