// A battle in a level of the story, scene by scene.
#pragma once

#include "localserver/wave_battle.h"

namespace Tarnhold {
class BattleStageDLevelAttribute;
}

namespace localserver {

class StageBattle : public WaveBattle {
public:
    // Null for a level without scenes.
    static std::shared_ptr<StageBattle> enter(Session& session, const BattleStageDLevelAttribute& level);

    StageBattle(const Hero& hero, const BattleStageDLevelAttribute& level) : WaveBattle(hero), level(level) {}

    void goThroughDoor(Session& session) override;
    ChestOffer nextChest(const Hero& hero, bool paid) const override;

    const BattleStageDLevelAttribute& level;

private:
    void sceneWon(Session& session) override;
    void won(Session& session);
    int grade() const;

    bool doorIsOpen_ = false;
};

}  // namespace localserver
