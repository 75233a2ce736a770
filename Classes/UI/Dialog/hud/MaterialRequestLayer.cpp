// The ways to a material, in a panel that is as high as they need.
#include "Classes/UI/Dialog/hud/MaterialRequestLayer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/game/rows/item_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"

namespace Tarnhold {
namespace {

enum Tag { kFrameTag = 1001, kKnotsTag, kTopTag, kTitleTag, kWellTag, kGridTag, kBodyTag, kHintTag };

}  // namespace

bool MaterialRequestLayer::initAfterCreate() {
    return panel_.findParts(*this, {{kTopTag, GrowingPanel::kAtTop},
                                    {kTitleTag, GrowingPanel::kAtTop},
                                    {kHintTag, GrowingPanel::kAtTop},
                                    {kKnotsTag, GrowingPanel::kInMiddle},
                                    {kFrameTag, GrowingPanel::kFrame},
                                    {kBodyTag, GrowingPanel::kStretched},
                                    {kWellTag, GrowingPanel::kStretched}}) &&
           need(well_, kWellTag) && need(grid_, kGridTag);
}

void MaterialRequestLayer::updateData(const ItemAttribute* item) {
    if (!item) return;
    grid_->clear();
    float rowsHeight = 0;
    for (const ObtainWayUnit& entry : item->obtainWays) {
        auto* row = UIXMLMgr::createNodeFromCommonCtlName<ObtainWayInfoCtl>("obtain_way_info_ctl2");
        if (!row) continue;
        row->setData(theAtt.table<ObtainWayAttribute>().find(entry.way));
        rowsHeight += row->getContentSize().height;
        grid_->addUnit(row, grid_->getUnitCount(), grid_->getUnitCount(), false);
    }
    panel_.growBy(rowsHeight);
    for (const int tag : {kFrameTag, kWellTag, kBodyTag})  // some layouts hide them until now
        showPart(this, tag, true);
    grid_->setContentSize(well_->getContentSize());
    grid_->placeUnits(false);
}

}  // namespace Tarnhold
