// The controller of a unit whose actions are decided elsewhere: another player's, or a rival's. It shows what
// the unit does; the blows themselves are reported by whoever plays it.
#pragma once

#include "Classes/battle/battle_manager.h"

namespace Tarnhold {

class BattleManager_Player : public BattleManager {
public:
    static stl::shared_ptr<BattleManager_Player> make() {
        return stl::shared_ptr<BattleManager_Player>::make();
    }

    void BattleComplete(bool over) override;
    bool TestBeAtkBySkill(const SkillAttribute* skill) const override;
    using BattleManager::CastSkill;
    int CastSkill(const stl::shared_ptr<QXSkillUnit>& skill) override;
    void SkillAttack(const stl::shared_ptr<QXSkillUnit>& skill) override;
    void OnDead() override;
    void OnDeadActionComplete(bool showEffect) override;

protected:
    unsigned SpriteAttackEffect(const stl::shared_ptr<QXSkillSpriteUnit>&) override { return 0; }
};

}  // namespace Tarnhold
