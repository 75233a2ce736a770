// An item icon with its amount written below it.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"

namespace Tarnhold {

class ItemIconCtl;

// The common control "lev_gift_icon_ctl".
class ItemIconCtlWithCount : public CommonNode {
public:
    enum Tag { kIconTag = 101, kCountTag = 102 };

    ItemIconCtl* GetItemIconCtl() const;
    void SetCount(int count);  // "x3", "x12万"
};

}  // namespace Tarnhold
