// A battle in a level of the story: waves of monsters, area by area and scene by scene.
#pragma once

#include "localserver/battle.h"

namespace Tarnhold {
class BattleHeroInAreaEffector;
class BattleSceneAttribute;
class BattleStageDLevelAttribute;
struct MonsterFlashAtt;
}  // namespace Tarnhold

namespace localserver {

class StageBattle : public Battle {
public:
    // Null for a level without scenes.
    static std::shared_ptr<StageBattle> enter(Session& session, const BattleStageDLevelAttribute& level);

    StageBattle(const Hero& hero, const BattleStageDLevelAttribute& level) : Battle(hero), level(level) {}

    void settle(Session& session) override;
    void reachArea(Session& session, uint32_t area) override;
    void goThroughDoor(Session& session) override;
    ChestOffer nextChest(const Hero& hero, bool paid) const override;

    const BattleStageDLevelAttribute& level;

private:
    struct Spot {
        int x = 0, y = 0;
    };

    std::vector<MonsterFlash> beginScene(Session& session, const BattleSceneAttribute& next);
    std::vector<MonsterFlash> wave(Session& session, const std::vector<MonsterFlashAtt>& kinds, Spot centre);
    const BattleHeroInAreaEffector* nextArea() const;  // null after the last
    bool isGoalReached(Session& session);
    void sceneWon(Session& session);
    void won(Session& session);
    int grade() const;

    const BattleSceneAttribute* scene_ = nullptr;
    std::vector<Spot> areas_;  // of its map
    int mapWidth_ = 0;
    size_t areasReached_ = 0, areasShown_ = 0;
    int progress_ = 0;
    bool doorIsOpen_ = false;
};

}  // namespace localserver
