#include "Classes/UI/Dialog/lotteries/redeem_item_layer.h"

#include "Classes/UI/Controller/game/rows/prize_rows.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/item_sale_attribute.h"
#include "Classes/subject/lotteries/qx_subject_shootsun.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

// A row's tag becomes the number of its reward.
bool CRedeemItemLayer::initAfterCreate() {
    constexpr int kFirstRowTag = 2001;
    for (int i = 0; i < int(rows_.size()); ++i) {
        RedeemItemUnitCtl*& row = rows_[size_t(i)];
        findOrMake(row, kFirstRowTag + i);
        row->SetUnit(theAtt.table<RedeemItemAttribute>().find(uint32_t(i + 1)), this);
        row->setTag(i + 1);
    }
    return true;
}

void CRedeemItemLayer::renew() {
    constexpr int kPointsTag = 1001;
    const auto lottery = leadSubject(&HeroParts::shootSunSubject);
    if (!lottery) return;
    setPartText(this, kPointsTag, translateFormat("每次抽奖可获1积分，我的积分：%d", int(lottery->points)));
    for (RedeemItemUnitCtl* row : rows_)
        row->setBtnState();
}

}  // namespace Tarnhold
