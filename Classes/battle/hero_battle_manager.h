// The controller of the lead hero: what only the player's own figure does in a battle.
#pragma once

#include "Classes/battle/battle_manager.h"

namespace Tarnhold {

class QXHeroUnit;

// Each kind of battle has its own.
class HeroBattleManager : public BattleManager {
public:
    static stl::shared_ptr<HeroBattleManager> make(QXHeroUnit* hero) {
        return stl::shared_ptr<HeroBattleManager>::make(hero);
    }
    explicit HeroBattleManager(QXHeroUnit* hero);

    // ---- Steering and combos: hero_battle_manager.cpp

    // A next scene of the same battle keeps the cooldowns and the best combo.
    bool Initialize(QXBattleUnit* unit, const stl::shared_ptr<BattleUnitsManager>& battle, Layer* layer,
                    bool newBattle) override;
    void InitAction(Layer* layer) override;
    void RebornInit() override;
    void update_Client(float dt) override;
    void updateAI(float dt) override;
    void BattleComplete(bool over) override;
    void BattleFailed(bool over) override;

    using BattleManager::HeroMove;
    // By the stick; the angle counts from the right, counter-clockwise. It takes over from the AI, unless it
    // is told not to.
    bool HeroMove(float angle, bool unlessAutoFight) override;
    bool HeroStopMove() override;
    void SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill) override;
    void SetAttackPhase(float seconds) override;  // below 0: he goes on

    // ---- Death, revival and what he uses: hero_battle_manager_revival.cpp

    void OnDead() override;
    void haunt(int ms);  // as a grey figure whom nobody can touch
    void OnDeadActionComplete(bool showEffect) override;
    int GetReviveGold() const override;  // below 0: so much copper
    void Revive() override;
    void OnRevive() override;
    void OnUseRegain(int life, int mana) override;
    bool UseItemSkill(const SkillAttribute* skill) override;

    // ---- The burst that his anger gives him, and the chests: hero_battle_manager_rewards.cpp

    bool CastXPSkill(bool on, bool fromServer) override;
    bool XPSkillAttack() override;
    bool BattleResultAward(int chest, int paid) override;

protected:
    static constexpr int kRevivePanel = 15000;  // ms

    virtual int GetGhostSecs() const { return 50000; }  // ms
    void CountContinuous(unsigned hits) override;
    void onFree() override;
    void UpdateSpecialBuffBD(const QXBattleBuffUnit& buff) override;

    void endAutoFight();
    void goOn();  // where nobody is left to fight
    void walkThroughDoor(engine::Point door);
    void tellOfFirstBlow(unsigned skillId, unsigned cooldownMs) const;
    bool isGhost() const { return HasBattleState(BattleBuffState_Untouchable); }
    bool testPay(int gold, int copper) const;  // offers to buy what he lacks
    static void askForRevival();              // the server takes the price

    // The chests of arena and tower: one for free, one for money, whose price the caller names.
    bool openOneOfEach(int chest, int price);

    QXHeroUnit* hero_;

private:
    void updateCombo(float dt);
    void endCombo();  // of its display
    bool openChest(int chest, int paid) const;

    float moveAngle_ = 0;
    bool turnsNext_ = false;  // he was steered while he could not move
    float freezeTimer_ = -1;  // seconds; -1: he isn't frozen

    int combo_ = 0, bestCombo_ = 0;
    int64_t lastBlow_ = 0;   // in seconds since 1970; 0: none
    float comboTimer_ = -1;  // seconds for which the combo has been shown; -1: it isn't

    int revivals_ = 0;
    bool inBurst_ = false;
    int burstStrikes_ = 0;
};

}  // namespace Tarnhold
