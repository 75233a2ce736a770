// A battle against monsters that come in waves, area by area of a map.
#pragma once

#include "localserver/battle.h"

namespace Tarnhold {
class BattleHeroInAreaEffector;
class BattleSceneAttribute;
struct MonsterFlashAtt;
}  // namespace Tarnhold

namespace localserver {

class WaveBattle : public Battle {
public:
    using Battle::Battle;

    void settle(Session& session) override;
    void reachArea(Session& session, uint32_t area) override;
    void resume(Session& session) override;

protected:
    std::vector<MonsterFlash> beginScene(Session& session, const BattleSceneAttribute& next,
                                         const std::vector<MonsterFlashAtt>& firstWave);
    const BattleSceneAttribute& scene() const { return *scene_; }
    virtual void sceneWon(Session& session) = 0;

private:
    std::vector<MonsterFlash> wave(Session& session, const std::vector<MonsterFlashAtt>& kinds, Spot centre);
    const BattleHeroInAreaEffector* nextArea() const;  // null after the last
    bool isGoalReached(Session& session);

    const BattleSceneAttribute* scene_ = nullptr;
    BattleMap map_;
    size_t areasReached_ = 0, areasShown_ = 0;
    int progress_ = 0;
    NetPacket_FlashMonster lastWave_;
    bool mayLackWave_ = false;  // its news may have been lost with the line
};

}  // namespace localserver
