// The controller of one unit in a battle. Monsters have this one.
#pragma once

#include "Classes/att/battle_data.h"
#include "engine/values.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleAIAction;
class QXBattleUnit;
class QXSkillUnit;
class SkillAttribute;
struct QXAIAction;
struct SkillSegmentAttribute;

// The timed states of a unit, a bit each.
enum BattleBuffState : unsigned { BattleBuffState_Immobile = 4 };

// Among the answers to a cast.
enum CastResult : int { Cast_Started = 0, Cast_NoEnergy = 1, Cast_CoolingDown = 3, Cast_Refused = 10 };

// What the buffs on a unit add up to.
struct BattleData_Buff {
    static constexpr int kFirstSpecial = 53, kLastSpecial = 55;

    BattleData stats;
    std::array<BattleData::Stat, kLastSpecial - kFirstSpecial + 1> special;
    bool superMan = false;
};

class BattleManager {
public:
    static stl::shared_ptr<BattleManager> make() { return stl::shared_ptr<BattleManager>::make(); }
    virtual ~BattleManager() = default;

    virtual void update_Client(float dt);
    virtual void update_Sprite(float dt);  // its projectiles
    void ReInitAfterOwnerChanged();        // the unit has another record now

    virtual QXBattleUnit* get_Owner() const { return owner_; }
    virtual bool HasBattleState(BattleBuffState state) const;
    virtual void SetAttackPhase(float /*seconds*/) {}  // only the lead hero freezes when he lands a blow

    // ---- Moving and waiting. The AI's present step hears of the end of each.

    bool IsCanMove() const;
    virtual bool HeroMove(engine::Point target);  // false when it can't move
    virtual void EscapeMove();
    virtual bool MoveToSkillRange(const SkillSegmentAttribute* segment);  // true: it need not walk
    virtual void SetStay(unsigned ms);

    // ---- Skills. A cast answers a CastResult.

    virtual const SkillAttribute* GetConfigSkill(unsigned key) const;
    virtual int CastSkill(const stl::shared_ptr<QXSkillUnit>& skill);
    virtual int CastSkillByConfigIndex(unsigned key);
    virtual int CastSkillByAI(const SkillAttribute* skill);

    // ---- The AI, whose newest step is the present one

    virtual stl::shared_ptr<QXBattleUnit> FindEnemy(bool);  // the nearest
    // Answers the step that is present afterwards: an action may refuse its step, or add others.
    virtual stl::shared_ptr<QXAIAction> AddAIAction(const BattleAIAction* action);
    virtual bool CheckAndRemoveAction();  // drops the present step if that is complete

    bool finished = false;  // the unit's death has been shown: the battle drops it
    BattleData_Buff buffData;

protected:
    QXBattleUnit* owner_ = nullptr;  // which holds the controller; null outside a battle
};

}  // namespace Tarnhold
