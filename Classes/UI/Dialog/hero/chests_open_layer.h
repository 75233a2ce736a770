// A chest that shakes, opens and throws out what the hero has found in it.
#pragma once

#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/netpkt/packets_common.h"

namespace Tarnhold {

class ItemIconCtl;
struct NetPacket_AwardItemsShowTip;

class CChestsOpenLayer : public CommonFullScreenFuncLayer {
public:
    bool initAfterCreate() override;
    void afterClose() override;
    void btnCloseCallback(engine::Object*) override;
    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

    // One that comes while another is shown takes its place.
    void openChestsDropLayer(const NetPacket_AwardItemsShowTip& award);

private:
    // Where a part rests in the layout, from which each showing begins.
    template <class T>
    struct Part {
        T* node = nullptr;
        engine::Point place;
    };

    void Refresh(const NetPacket_AwardItemsShowTip& award);
    void PlayAction();
    void BoxOpen();
    void AddClick();

    Part<engine::Node> closed_, open_;
    std::vector<Part<ItemIconCtl>> icons_;
    std::vector<ItemCount> items_;
    int count_ = 0;        // of the items that are shown
    bool isOver_ = false;  // the first of them has landed, so a tap closes it
};

}  // namespace Tarnhold
