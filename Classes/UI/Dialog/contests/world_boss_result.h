// What a fight against the world boss has earned.
#pragma once

#include "Classes/UI/Controller/controls/CommonLayer.h"

namespace Tarnhold {

class ItemIconCtl;
struct NetPacket_GlobalBoss_Award;

class GlobalBossResult : public CommonLayer {
public:
    LAYOUT_CALLBACKS(GlobalBossResult, CommonLayer);

    bool initAfterCreate() override;
    void Refresh(const NetPacket_GlobalBoss_Award& award);

private:
    void btnResult(engine::Object* sender);

    ItemIconCtl* item_ = nullptr;
};

}  // namespace Tarnhold
