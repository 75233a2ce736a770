// The controller of one unit in a battle: all that it does there, and all that is done to it. Monsters have
// this one.
#pragma once

#include <optional>

#include "Classes/att/battle_ai_attribute.h"
#include "Classes/att/text_forms.h"
#include "Classes/battle/qx_battlebuffunit.h"
#include "Classes/battle/qx_battlestateunit.h"
#include "engine/values.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

namespace Tarnhold {

class BattleAIAction_MoveLocation;
class BattleUnitsManager;
class Layer;
class QXBattleUnit;
class QXSkillSpriteUnit;
class QXSkillUnit;
class SkillAttribute;
enum class ActionState;
struct NetPacket_BattleBuffAdd;
struct NetPacket_Enter_Dynasty_UpdataBuff;
struct NetPacket_SkillAttack;
struct QXAIAction;
struct SkillSegmentAttribute;

// What the HUD hears of a controller, each with a number.
enum class BattleEvent {
    combo = 0,  // the blows in a row; 0: their display ends
    bestCombo = 1,
    stopped = 2,      // 0: the hero stands again
    buffs = 3,        // 1, or the new count of one of them
    xpBurst = 5,      // whether it runs
    famousSkill = 6,  // the id of a skill that was cast
    canActAgain = 7,  // 0
    autoFight = 10,   // whether it is on
};

// Among the answers to a cast.
enum CastResult : int {
    Cast_Started = 0,
    Cast_NoEnergy = 1,
    Cast_CannotAct = 2,
    Cast_CoolingDown = 3,
    Cast_Refused = 10,
};

// What one blow does to one target.
struct SkillDamageAttribute {
    int damage = 0;             // of each hit
    uint32_t criticalMask = 0;  // a bit for each hit
    int64_t total = 0;
};

// Whoever calls it holds it until the call returns: a unit may let go of its controller at any time.
class BattleManager {
public:
    static stl::shared_ptr<BattleManager> make() { return stl::shared_ptr<BattleManager>::make(); }
    BattleManager();
    BattleManager(const BattleManager&) = delete;
    virtual ~BattleManager();

    // ---- Its life, its frames and its moves: battle_manager.cpp

    // The layer is that of the map on which skills are drawn. The AI never drives a unit that a player does.
    virtual bool Initialize(QXBattleUnit* unit, const stl::shared_ptr<BattleUnitsManager>& battle,
                            Layer* layer, bool playerControlled);
    virtual void InitAction(Layer* layer);
    void ReInitAfterOwnerChanged();  // the unit has another record now, and with it another AI
    virtual void RebornInit();
    virtual void update_Client(float dt);
    void CoolDownSkills(float dt);  // while it does nothing else

    // The scene is won, or the battle lost. `over`: no further scene follows.
    virtual void BattleComplete(bool over);
    virtual void BattleFailed(bool /*over*/) {}

    QXBattleUnit* get_Owner() const { return owner_; }
    stl::shared_ptr<BattleUnitsManager> get_Battle() const { return battle_.lock(); }
    bool IsCanAction() const;
    bool IsCanMove() const;

    void ChangeActionState(ActionState state);
    // With an act of its own, or none (empty); the last three are those of ActionShape::set_ActName.
    void ChangeActionState(ActionState state, const XString& act, bool loop, bool async, int ms);
    void SetOwnerAction(const XString& act, bool loop, bool async, int ms);

    bool HeroMove(engine::Point target);  // false when it can't move
    bool HeroMoveToTarget(const stl::shared_ptr<QXBattleUnit>& target);
    void SetStay(unsigned ms);
    bool MoveToSkillRange(const SkillSegmentAttribute* segment);  // true: it need not walk
    bool TestEnemyInCastRange(const SkillSegmentAttribute* segment, const QXBattleUnit* target) const;

    // ---- Casting: battle_manager_skills.cpp. Each answers a CastResult, or the unit's own refusal.

    virtual int CastSkill(const stl::shared_ptr<QXSkillUnit>& skill);
    int CastSkill(const SkillAttribute* skill);
    int _CastSkillWithContinuous(const stl::shared_ptr<QXSkillUnit>& skill);  // or the next blow of its combo
    int CastSkillByConfigIndex(unsigned key);
    int CastSkillByAI(const SkillAttribute* skill);
    const SkillAttribute* GetConfigSkill(unsigned key) const;
    void CastSkillManualStop() { continuedSkill_.reset(); }  // the player lets go of the key

    bool OnServerCastSkill(unsigned skillId);
    int OnPlayerCastSkill(unsigned skillId, engine::Point at, bool faceLeft);

    // ---- Blows dealt and taken, and death: battle_manager_hits.cpp

    static constexpr size_t kRollCount = 5;
    using Rolls = std::array<int, kRollCount>;  // per mille
    static constexpr Rolls kRollLater = {-1, -1, -1, -1, -1};

    virtual void SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill);
    void update_Sprite(float dt);  // its projectiles
    // Bit 0 of the display code: the blow pushes to the left. Bits 1 to 4: the look of its numbers.
    bool AttackTarget(const SkillAttribute* skill, const SkillSegmentAttribute* segment, QXBattleUnit* target,
                      unsigned hits, const Rolls& rolls, int display);
    int CountDamage(const SkillAttribute* skill, const QXBattleUnit* attacker, const QXBattleUnit* target,
                    bool pvp) const;
    bool BeAttack(const SkillAttribute* skill, const SkillSegmentAttribute* segment,
                  const SkillDamageAttribute& damage, const QXBattleUnit* attacker, int display, int roll);
    virtual bool TestBeAtkBySkill(const SkillAttribute* skill) const;
    virtual void OnDead();
    virtual void OnDeadActionComplete(bool showEffect);

    // ---- Buffs and states: battle_manager_buffs.cpp

    void AddBuff(const NetPacket_BattleBuffAdd& message);
    void BuffCount(unsigned key, unsigned count);  // 0 takes the buff away
    bool HasBuff(unsigned key) const;
    void UpdataBuff(const NetPacket_Enter_Dynasty_UpdataBuff& message);
    void UpdateBuffBD();
    bool IsSuperMan() const { return buffData.superMan; }

    // With stacks it gains those, without them its time starts anew. False when there is neither.
    bool AddBattleState(BattleBuffState state, int ms, const SkillAttribute* source = nullptr,
                        unsigned stacks = 0);
    void RemoveBattleState(BattleBuffState state);
    bool DelBattleStateStack(BattleBuffState state);  // false when there was none
    bool HasBattleState(BattleBuffState state) const;

    // ---- The AI, whose newest step is the present one: battle_manager_ai.cpp

    void OpenOrCloseAutoFight(bool on);
    virtual void updateAI(float dt);
    void EscapeMove();
    void OnMoveEnd(bool stopped);               // there was no way, or a blow has ended the walk
    stl::shared_ptr<QXBattleUnit> FindEnemy();  // the nearest

    void OnSkillEnd();  // of the skill cast last

    void InitBTRule();  // the record's times of super armour begin

    void StartNewAction();
    stl::shared_ptr<QXAIAction> GetPersentAIAction() const;
    // These answer the step that is present afterwards: an action may refuse its step, or add others.
    stl::shared_ptr<QXAIAction> AddAIAction(const BattleAIAction* action);
    stl::shared_ptr<QXAIAction> AddAIActionInFront(const BattleAIAction* action);  // in place of all others
    stl::shared_ptr<QXAIAction> AddAIAction_SkillFamous(const BattleAIAction* action, unsigned slot);
    void DoSkillFamousKeyTouchInAI(unsigned slot);
    void AddGoToNextAreaAI(engine::Point target);
    void RemovePresentAction();
    bool CheckAndRemoveAction();  // drops the present step if that is complete

    // ---- What only the lead hero does

    virtual bool HeroMove(float /*angle*/, bool /*unlessAutoFight*/) { return false; }
    virtual bool HeroStopMove() { return false; }
    virtual bool CastXPSkill(bool /*on*/, bool /*fromServer*/) { return false; }
    virtual bool XPSkillAttack() { return false; }
    virtual bool UseItemSkill(const SkillAttribute*) { return false; }
    virtual void OnUseRegain(int /*life*/, int /*mana*/) {}
    virtual int GetReviveGold() const { return 0; }
    virtual void Revive() {}
    virtual void OnRevive() {}
    virtual bool BattleResultAward(int /*box*/, int /*paid*/) { return true; }
    virtual void SetAttackPhase(float /*seconds*/) {}  // he freezes when he lands a blow

    Tovic::MultDelegate<void(BattleEvent, int)> event;
    bool finished = false;  // the unit's death has been shown: the battle drops it
    std::vector<QXBattleBuffUnit> buffs;
    BattleData_Buff buffData;  // what they add up to
    bool autoFight = true;     // the AI drives the unit

protected:
    enum class AIState { pick, stay, move, skill };

    virtual void onFree() {}  // when it may act again

    virtual void CountContinuous(unsigned /*hits*/) {}
    virtual bool strikesEverywhere() const { return false; }  // with all blows but projectiles
    virtual void UpdateSpecialBuffBD(const QXBattleBuffUnit&) {}

    void showBuff(const QXBattleBuffUnit& buff) const;  // on the figure, while it lasts
    void face(bool left) const;

    // What the controllers of players have in common with this one.
    void beginSkill(const stl::shared_ptr<QXSkillUnit>& skill);
    void strikeWith(QXSkillUnit& skill);
    bool AddSkillSprite(const stl::shared_ptr<QXSkillUnit>& skill);
    virtual unsigned SpriteAttackEffect(
        const stl::shared_ptr<QXSkillSpriteUnit>& projectile);  // whom it hits
    bool die();                                                 // false when it was dead
    void becomeGhost(bool showEffect);

    QXBattleUnit* owner_ = nullptr;  // which holds the controller; null outside a battle
    stl::weak_ptr<BattleUnitsManager> battle_;
    bool playerControlled_ = false;

    std::vector<stl::weak_ptr<QXSkillUnit>> runningSkills_;  // all that it has cast in this battle
    stl::weak_ptr<QXSkillUnit> lastSkill_;
    stl::weak_ptr<QXSkillUnit> continuedSkill_;  // that the player keeps casting by holding its key
    engine::Point castPoint_;                    // where the unit stood when it last cast
    std::vector<stl::shared_ptr<QXSkillSpriteUnit>> projectiles_;

    AIState aiState_ = AIState::pick;
    std::vector<stl::shared_ptr<QXAIAction>> aiSteps_;
    const BattleAIAttribute* aiRecord_ = nullptr;
    unsigned nextAction_ = 0;  // of the record's
    float moveTimer_ = -1;     // seconds since the walk began; -1: none
    float stayTimer_ = 0;      // seconds left
    REF<BattleAIAction_MoveLocation> nextAreaAction_;

private:
    struct Blow;

    void updateStates(float dt);
    void updateSkills(float dt);
    void updateSkill(const stl::shared_ptr<QXSkillUnit>& skill, float dt);
    void run(const stl::shared_ptr<QXSkillUnit>& skill);
    static TPoint<int32_t> strikeOrigin(TPoint<int32_t> cell, bool faceLeft,
                                        const SkillSegmentAttribute& segment);
    static bool reachesFrom(TPoint<int32_t> cell, bool faceLeft, const SkillSegmentAttribute& segment,
                            const QXBattleUnit& target);
    // The way, or another one to a place of its own from where the segment reaches the enemy, too.
    engine::Point makeRoom(engine::Point way, const SkillSegmentAttribute& segment,
                           const QXBattleUnit& enemy) const;
    bool isTaken(engine::Point place) const;  // by a fellow
    bool coversEnemy(engine::Point place) const;

    bool isDuel() const;
    Rolls drawRolls() const;
    NetPacket_SkillAttack beginReport(const SkillAttribute& skill, TPoint<int32_t> origin,
                                      bool faceLeft) const;
    void sendReport(const NetPacket_SkillAttack& report) const;
    void hitEnemies(Blow blow, NetPacket_SkillAttack& report);
    std::optional<int> displace(const Blow& blow, const stl::shared_ptr<QXBattleUnit>& enemy,
                                engine::Point from) const;
    void SkillSpriteAttack(const stl::shared_ptr<QXSkillSpriteUnit>& projectile);
    void addCriticalHits(SkillDamageAttribute& damage, unsigned hits, const Rolls& rolls) const;
    bool isInterruptedBy(const SkillAttribute* skill, const QXBattleUnit& attacker, int roll) const;
    void interrupt(const SkillSegmentAttribute* segment);
    void setFree();  // of what it casts, and of what holds it

    void _RefreshBuff();
    void onStateAdded(BattleBuffState state);
    void onStateEnded(const QXBattleStateUnit& ended);
    void lock();

    template <class... Arguments>
    using StepEvent = bool (BattleAIAction::*)(QXAIAction*, BattleManager*, Arguments...) const;
    template <class... Arguments>
    void tellStep(StepEvent<Arguments...> event, std::type_identity_t<Arguments>... arguments);
    stl::shared_ptr<QXAIAction> addStep(const stl::shared_ptr<QXAIAction>& step);
    bool isStepProtected() const;

    void updatePhases(float dt);
    void CheckBTRule();
    void beginPhase(size_t index);
    void UpdateBTRule();

    std::vector<QXBattleStateUnit> states_;  // at most one of each, ended ones included

    BTShowRule phase_;                              // the one that holds now
    unsigned phaseThreshold_ = 0;                   // per mille of life; 0: no further phase
    float phaseCheckTimer_ = -1, phaseTimer_ = -1;  // seconds; -1: off
};

}  // namespace Tarnhold
