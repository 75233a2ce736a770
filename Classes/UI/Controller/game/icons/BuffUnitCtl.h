// What shows an active buff: its cell in a grid, and the battle's line on the elixir that brought it.
#pragma once

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "foundation/xstring.h"

namespace Tarnhold {

class BuffAttribute;

// The common control "common_buff_unit". A click tells what the buff does.
class BuffUnitCtl : public CommonNode {
public:
    enum Tag { kIconTag = 1000, kCountTag = 1001, kTimeTag = 1002 };

    // `endTime` is by the device's clock; 0 for a buff without an end.
    void SetData(const XString& iconPath, unsigned stackCount, int64_t endTime, const XString& description);
    void SetData(const BuffAttribute* buff, unsigned stackCount, int64_t endTime);
    engine::Node* GetImageNode();

    uint32_t qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) override;

private:
    XString description_;
};

// The common control "common_buff_info_unit".
class BuffInfoUnitCtl : public CommonNode {
public:
    enum Tag { kTextTag = 1 };

    void SetData(const BuffAttribute* buff);
};

}  // namespace Tarnhold
