// The luxury wheel. It turns for a time only, and each draw brings a point towards fixed rewards.
#pragma once

#include "Classes/UI/Dialog/lotteries/lottery_page.h"

namespace Tarnhold {

class CRedeemItemLayer;

class CLuxuryLotteryDrawLayer : public LotteryPage {
public:
    static constexpr char kLayout[] = "ui/config/activity/ui_config_activity_luxury_lotterydraw_layer.xml";
    LAYOUT_CALLBACKS(CLuxuryLotteryDrawLayer, LotteryPage);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void SynchInfo();

private:
    const PrizeAttribute* prizeOf(unsigned id) const override;
    XString newsOf(const char* winner, const char* item) const override;
    bool shoot(int kind) override;
    void RefreshTime();
    void btnExchangeCallback(engine::Object*);

    CRedeemItemLayer* rewards_ = nullptr;  // from its first opening on
};

}  // namespace Tarnhold
