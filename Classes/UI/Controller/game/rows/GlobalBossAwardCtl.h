// An award for a rank in the fight against the world boss: dim until it is claimed.
#pragma once

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"

namespace Tarnhold {

// The common control "globalboss_award". Its picture lies in a holder, so that it can be dimmed.
class GlobalBossAwardCtl : public ItemIconCtl {
public:
    enum Tag { kHolderTag = 3, kTickTag = 5, kRankTag = 6 };
    enum State { kNotReached = 0, kReached = 1, kClaimed = 2 };

    bool initAfterCreate();
    void updateIconShow() override;
    void setItemCount(unsigned count);  // "x3"; it pulses when it rises
    void setAwardState(int state, unsigned count, unsigned rank);

private:
    unsigned lastCount_ = 0;
};

}  // namespace Tarnhold
