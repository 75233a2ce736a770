#include "Classes/UI/Dialog/contests/combat_sort_page.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonScrollLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/arena/top_list_btn.h"
#include "foundation/translate.h"

namespace Tarnhold {

bool CombatSortPage::initAfterCreate() {
    constexpr int kScrollTag = 32001, kRowsTag = 32003;
    findOrMake(scroll_, kScrollTag);
    findOrMake(rows_, kRowsTag);
    return true;
}

void CombatSortPage::belongTo(engine::Node& dialog, TopListBtn* playerButtons) {
    dialog_ = &dialog;
    playerButtons_ = playerButtons;
}

void CombatSortPage::showHeading(unsigned board) {
    constexpr int kHeadingTag = 102;
    static constexpr const char* kHeadings[] = {"战力", "等级", "当前充值元宝", nullptr, "斗神点数量"};
    if (board < std::size(kHeadings) && kHeadings[board])
        setPartText(this, kHeadingTag, translate(kHeadings[board]));
}

SortUnitCtl* CombatSortPage::rowAt(unsigned place, unsigned board) {
    auto* row = dynamic_cast<SortUnitCtl*>(rows_->getUnit(int(place)));
    if (!row) {
        const char* control = board == Board_Pet ? "sort_pet_unit" : "sort_normal_unit";
        row = UIXMLMgr::createNodeFromCommonCtlName<SortUnitCtl>(control);
        if (!row) return nullptr;
        row->setListener(this, &CombatSortPage::onRow);
        rows_->addUnit(row, int(place), int(place), false);
    }
    row->SetIndex(place, board, dialog_);
    return row;
}

// The board before it may have been longer.
void CombatSortPage::endAfter(size_t rows) {
    while (rows_->getUnitCount() > int(rows))
        rows_->removeUnit(rows_->getUnitCount() - 1);
    rows_->Resize();
    rows_->placeUnits(false);
    scroll_->setContentSize(rows_->getContentSize());
}

void CombatSortPage::onRow(engine::Node* row) {
    if (playerButtons_) playerButtons_->show(static_cast<SortUnitCtl*>(row)->getName(), *row);
}

}  // namespace Tarnhold
