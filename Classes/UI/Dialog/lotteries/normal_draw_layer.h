// The lucky wheel: some draws a day are free, and his VIP level gives him more.
#pragma once

#include "Classes/UI/Dialog/lotteries/lottery_page.h"

namespace Tarnhold {

class CNormalLotteryDrawLayer : public LotteryPage {
public:
    static constexpr char kLayout[] = "ui/config/activity/ui_config_activity_normal_lotterydraw_layer.xml";

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;
    void SynchInfo();

private:
    const PrizeAttribute* prizeOf(unsigned id) const override;
    XString newsOf(const char* winner, const char* item) const override;
    bool shoot(int kind) override;
    void showFreeDraw(bool ready);
    void OnCDTimerOut();
};

}  // namespace Tarnhold
