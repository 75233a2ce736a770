#include "Classes/UI/Dialog/arena/top_award_list_unit.h"

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/contest_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/common/bits.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

const CallbackTable<TopAwardListUnit> TopAwardListUnit::callbacks = {
    {"btnReceive", &TopAwardListUnit::btnReceiveCallback},
    {"btnAward", &TopAwardListUnit::btnAwardCallback},
};

void TopAwardListUnit::SetUnit(unsigned row, engine::Node* dialog) {
    constexpr engine::Rgb kInReach{0, 255, 0}, kOutOfReach{255, 20, 20};
    row_ = row;
    const TopListAwardAtt* award = rowOrLast(contestTables().arenaRankAwards, row);
    if (!award) return;
    setPartText(this, kRankTag, translateFormat("排名达到：%d", award->rank));
    if (auto* amount = find<IconValueCtl>(kAmountTag)) amount->setValue(award->amount);

    const ItemAttribute* gift = ItemRef(award->gift).record;
    dialog_ = dialog;
    showItemIn(*this, kGiftTag, gift, dialog);
    setPartText(this, kGiftNameTag, gift ? gift->Name : XString());

    const auto arena = leadSubject<QXAthleticsSubject>();
    if (!arena) return;
    const bool reached = arena->HasReached(award->rank);
    tintPart(this, kRankTag, reached ? kInReach : kOutOfReach);
    enablePart(this, kClaimTag, reached);
    const bool taken = hasBit(uint32_t(arena->awardsTaken), row);
    showPart(this, kClaimedTag, taken);
    showPart(this, kClaimTag, !taken);
}

void TopAwardListUnit::btnReceiveCallback(engine::Object*) {
    if (const auto arena = leadSubject<QXAthleticsSubject>()) arena->ReceiveAward(row_);
}

void TopAwardListUnit::btnAwardCallback(engine::Object*) {
    const TopListAwardAtt* award = rowOrLast(contestTables().arenaRankAwards, row_);
    if (award) describeItem(ItemRef(award->gift).record, this, dialog_);
}

}  // namespace Tarnhold
