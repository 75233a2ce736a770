// The hero's plate in a fight: his life, mana, experience and rage, and who he is.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

class CommonLayer;
class CProgressTimer;
class CTTFLabel;

class HeroBars : public engine::Node {
public:
    void findControls(const CommonLayer& hud);
    bool updateHeroHp();  // true when he has lost some for the first time
    void updateHeroMp();
    void updateHeroExp();
    void updateHeroXp();
    void updateHeroLevel();
    void updateHeroVIP();
    void flyRagePoint();  // from the hero to the burst's ring
    bool areLow() const { return lowLife_ || lowMana_; }

private:
    struct Bar {
        CProgressTimer* bar = nullptr;
        CTTFLabel* text = nullptr;
    };

    void warnOfLowLife(float percent);

    Bar life_, mana_, exp_;
    CProgressTimer* burst_ = nullptr;
    engine::Node *danger_ = nullptr, *burstFull_ = nullptr;
    bool lowLife_ = false, lowMana_ = false;
    bool lifeLost_ = false;
};

}  // namespace Tarnhold
