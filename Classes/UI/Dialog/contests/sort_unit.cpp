#include "Classes/UI/Dialog/contests/sort_unit.h"

#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/icons/quality_colours.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/contest_tables.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/files.h"

namespace Tarnhold {

namespace {

const auto* prizeOf(unsigned place, unsigned board) {
    using Row = SortListAwardAtt;
    using Prize = decltype(Row::combat);
    static constexpr Prize Row::* kColumns[] = {&Row::combat, &Row::level, &Row::recharge, &Row::pet};
    const Row* row = rowOrNothing(contestTables().rankingAwards, place);
    return row && board < std::size(kColumns) ? &(row->*kColumns[board]) : nullptr;
}

}  // namespace

const CallbackTable<SortUnitCtl> SortUnitCtl::callbacks = {
    {"btnAward1", &SortUnitCtl::btnAwardCallback},
    {"btnAward2", &SortUnitCtl::btnAwardCallback},
};

void SortUnitCtl::btnAwardCallback(engine::Object* button) {
    describeItem(prize_, button->asNode(), dialog_);
}

void SortUnitCtl::SetIndex(unsigned place, unsigned board, engine::Node* dialog) {
    showRankBadge(*this, place, board == Board_Combat ? "combat" : "level");
    const auto* prize = prizeOf(place, board);
    const ItemAttribute* item = prize_ = prize ? ItemRef(prize->item).record : nullptr;
    dialog_ = dialog;
    showItemIn(*this, kPrizeTag, item, dialog);
    showPart(this, kPrizeTag, item);
    setPartText(this, board == Board_Pet ? kPetsCountTag : kCountOrPetTag,
                item ? "X" + numberText(prize->count) : XString());
}

void showRankBadge(const engine::Node& row, unsigned place, const char* family) {
    const XString badge = XString("ui/image/function/athletics/") + family + numberText(place + 1) + ".png";
    const bool hasBadge = engine::files().exists(badge);
    if (hasBadge) changePartPicture(&row, SortUnitCtl::kBadgeTag, badge);
    showPart(&row, SortUnitCtl::kBadgeTag, hasBadge);
    setPartText(&row, SortUnitCtl::kPlaceTag, hasBadge ? XString() : numberText(place + 1));
}

// What others have paid is nobody's business.
void SortUnitCtl::UpDataUI(const TopListEntry& entry, unsigned board) {
    name_ = entry.name;
    setPartText(this, kNameTag, entry.name);
    const bool secret = board == Board_Recharge && !isHeroHimself(entry.name);
    setPartText(this, kValueTag, secret ? XString("****") : numberText(entry.value));
    tintPart(this, kValueTag, kRankingInk);
}

void SortUnitCtl::UpDataUI(const NetPacket_PetSoltTopList::Entry& entry) {
    constexpr unsigned kQualities = 6;
    name_ = entry.owner;
    setPartText(this, kNameTag, entry.owner);
    setPartText(this, kValueTag, numberText(entry.combat));
    setPartText(this, kCountOrPetTag, entry.pet);
    if (entry.quality < kQualities) tintPart(this, kCountOrPetTag, qualityColour(int(entry.quality)));
}

}  // namespace Tarnhold
