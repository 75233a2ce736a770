// The lotteries: the lucky wheel, and on a second page the luxury wheel.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CLuxuryLotteryDrawLayer;
class CNormalLotteryDrawLayer;
class LotteryPage;

class CLotteryDrawLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CLotteryDrawLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void afterClose() override;

private:
    void tabLuxuryLotteryDrawCallback(engine::Object*);
    void tabNormalLotteryCallback(engine::Object*);
    void showPage(LotteryPage* page);

    CNormalLotteryDrawLayer* normal_ = nullptr;
    CLuxuryLotteryDrawLayer* luxury_ = nullptr;  // from its first choice on
    LotteryPage* chosen_ = nullptr;  // it takes the other's place once the server has told how it stands
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
