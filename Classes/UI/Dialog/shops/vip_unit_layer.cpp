// The layout is ui_config_vip_unit.xml.
#include "Classes/UI/Dialog/shops/vip_unit_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/shops/vip_rows.h"
#include "Classes/att/vip_tables.h"

namespace Tarnhold {

void CVIPUnitLayer::setInfo(unsigned level) {
    constexpr int kScrollTag = 2, kLinesTag = 4, kIconTag = 20040;
    showPart(this, kIconTag, false);
    auto* scroll = find<CommonScrollLayer>(kScrollTag);
    auto* lines = findControl<CommonGrid>(scroll, kLinesTag);
    if (!lines) return;
    lines->clear();
    const VipCapability* vip = rowOrNothing(vipTables().vipLevels, level);
    for (const VipCapabilityDesc& line : vipTables().vipDescriptions) {
        const int value = vip ? vip->GetValueForDesc(line.kind) : 0;
        VipInfoCtl* row = value ? addVipLine(*lines, line, vipTextWith(line, value)) : nullptr;
        if (!row) continue;
        row->setNumber(0);
        row->setNew(false);
    }
    lines->placeUnits(true);
    scroll->setContentSize(lines->getContentSize());
}

}  // namespace Tarnhold
