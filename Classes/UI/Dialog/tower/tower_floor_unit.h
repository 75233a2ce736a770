// A floor of the time prison, with what it does for the hero who passes it: "time_prision_unit".
#pragma once

#include <array>

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/layout/callback_protocols.h"
#include "foundation/text.h"

namespace Tarnhold {

class TimePrisionFloorUnit : public CommonNode, public CallbackNodeProtocol {
public:
    enum Tag {
        kPictureTag = 100,
        kNumberTag = 101,
        kNameTag = 102,  // this one and the next three are grey until they are the hero's
        kBuffTag = 103,
        kExtraTag = 104,
        kExtraSignTag = 105,
        kGiftTag = 106,
        kGiftIconTag = 107,
        kCurrentTag = 108,
    };
    LAYOUT_CALLBACKS(TimePrisionFloorUnit, CallbackNodeProtocol);

    static TimePrisionFloorUnit* create(engine::Node* parent);

    void show(unsigned floor, bool isCurrent);

private:
    void tint(int tag, bool isHis);
    void drawGift(bool passed);
    void onUnitClicked(engine::Object*);

    std::array<engine::Rgb, 4> colours_;  // of the layout, from kNameTag on
    _GUID gift_;                          // a set of items, or none
};

}  // namespace Tarnhold
