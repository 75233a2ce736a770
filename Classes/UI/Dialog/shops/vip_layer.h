// The hero's VIP level, and what each level brings: privileges, and a bag of gifts to buy.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
class CommonScrollLayer;
struct VipCapability;
struct VipCapabilityDesc;

class CVIPLayer : public CommonFullScreenFuncLayer {
public:
    LAYOUT_CALLBACKS(CVIPLayer, CommonFullScreenFuncLayer);

    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void renew() override;

private:
    void initVip();  // how far he has come
    void setVipBtnList();
    void setInfo(int level);

    void listPrivileges(int level);
    void listNumber(const VipCapabilityDesc& line, int now, int before);
    void listText(const VipCapabilityDesc& line, const XString& text);
    void showGifts(const VipCapability& vip);

    void OnBuyVIPGift(unsigned level, unsigned result);
    void setBought(bool bought);

    void btnLevelInfoCallback(engine::Node* button);
    void btnRechargeCallback(engine::Object*);
    void btnMarketCallback(engine::Object*);
    void btnBuyGiftCallback(engine::Object*);

    CommonScrollLayer *levelScroll_ = nullptr, *lineScroll_ = nullptr;
    CommonGrid *levels_ = nullptr, *lines_ = nullptr;
    int shownLevel_ = 0;               // none yet
    int ownLevel_ = 0, ownTotal_ = 0;  // the hero's, as they are shown
    Tovic::Subscriptions events_;
};

}  // namespace Tarnhold
