// The guild's lottery: a light runs around eight prizes and stops at the one that is won. Nothing in the game
// opens it yet.
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

enum class GuildEvent : int;

class GuildLotteryLayer : public CommonFullScreenFuncLayer {
public:
    static constexpr int kPrizes = 8;
    LAYOUT_CALLBACKS(GuildLotteryLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;

private:
    void btnLotteryCallback(engine::Object*);
    void OnGuildChanged(GuildEvent event, int value);
    void refreshContributionValue();
    void startLottery(int target);
    void updateSecs(float);
    void showLotteryAward() const;

    std::array<engine::Node*, kPrizes> prizes_{};
    int place_ = 0, laps_ = 0, target_ = 0;
    float stepSeconds_ = 0;
    unsigned awardKind_ = 0;  // a ValueIconShow
    int awardAmount_ = 0;
    Tovic::Subscriptions news_;
};

}  // namespace Tarnhold
