// The best fifty of the time prison, and what their places earn.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "foundation/delegate.h"

namespace Tarnhold {

class CommonGrid;
struct NetPacket_TimePrisionTopList;

class CTimePrisionTopListLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void setVisible(bool visible) override;
    void btnCloseCallback(engine::Object*) override { setVisible(false); }

private:
    void addRows();
    void updateList(const NetPacket_TimePrisionTopList& list);

    CommonGrid* rows_ = nullptr;
    Tovic::Subscription answer_;
};

}  // namespace Tarnhold
