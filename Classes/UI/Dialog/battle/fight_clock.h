// The time that a fight may take, and the calls that come with it.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class CommonLayer;
class TimeCountCtl;

class FightClock : public engine::Node {
public:
    void findControls(const CommonLayer& hud);
    void setBattleCounter(int seconds);
    void haltBattleCounter();
    void stopBattleCounter();
    void ShowBattleBeginTimer();  // counts down from three

private:
    void announceTimeShort(int seconds, int whole);
    void onTimeShort();
    void hurry();

    TimeCountCtl* time_ = nullptr;
    engine::Node *short_ = nullptr, *hurry_ = nullptr, *begin_ = nullptr;
    bool hurries_ = false;  // the player: he has fought from the beginning
};

}  // namespace Tarnhold
