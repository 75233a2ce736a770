// The life of a boss: several bars that lie over each other, and pips for those that are left.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CProgressTimer.h"

namespace Tarnhold {

// Lives in the boss's panel: what he loses drains away, one bar after the other.
class BossLifeBar : public engine::Node {
public:
    static BossLifeBar* create(const engine::Node& hud);  // null without the panel

    void begin(unsigned bossId, const XString& head, int life,
               int lifePerBar);  // again for the same: nothing
    void setLife(int life);      // also shows the panel; it vanishes with the last drop

    void update(float dt) override;

private:
    enum Tag { kFirstBarTag = 1030, kHeadTag = 1040, kPipsTag = 1041, kPanelTag = 1042 };

    float endOfFullBars() const;
    void move();
    void fillBars();

    std::array<CProgressTimer*, 5> bars_{};  // from the last life to the first
    CProgressTimer* pips_ = nullptr;
    engine::Node* face_ = nullptr;
    unsigned bossId_ = 0;
    float perBar_ = 0;
    float left_ = 0, shown_ = 0;  // lives, in bars

    // How what is shown moves now.
    bool empties_ = false;  // a bar, before it comes to the one that stays
    float from_ = 0, to_ = 0, seconds_ = 0, elapsed_ = 0;
};

}  // namespace Tarnhold
