// The panels on which a player waits: for his way back to life, and for the way out once the world's boss is
// gone.
#pragma once

#include "engine/node.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonLayer;

class WaitPanels : public engine::Node {
public:
    using Done = Tovic::Delegate<void()>;

    void findPanels(const CommonLayer& hud);
    void tellMeaning(const char* text);  // of the time until he rises
    // `done` is called when the time is over; without a time there is none to see.
    void showReviveInfo(bool show, unsigned ms, const Done& done, bool timePrison);
    void showBossEndInfo(bool show, unsigned ms, const Done& done);
    bool isHeroDown() const;    // and is asked what to do
    bool offersToRise() const;  // for nothing

private:
    void onRevivalTimeOver();
    void onBossEndTimeOver();

    engine::Node *revival_ = nullptr, *bossEnd_ = nullptr;
    Done revivalOver_, bossEndOver_;
};

}  // namespace Tarnhold
