// Which line of the VIP table holds which privilege.
#include "Classes/att/vip_tables.h"

namespace Tarnhold {

bool VipCapability::FromCSV(Cells lines) {
    // Lines count from 0. Those that are not named here are headings, or rules that only the server applies.
    if (lines.size() < 76) return false;
    // subspan must not start beyond the end, which the size check above rules out for every call
    // below. Each call hands over the rest of the column, and the values take its first cells in
    // order.
    auto from = [lines](size_t first, auto&... values) { readCells(lines.subspan(first), values...); };
    from(1, rechargeNeeded);
    from(4, staminaPurchases, hometownExchanges, arenaPurchases, clearsArenaCooldown);
    from(11, luckyWheelDraws);
    from(15, magicStarsForGold, magicStagesForGold);
    from(29, renewsTreasureShop);
    from(48, giftBag);
    from(50, goldCulture);
    from(56, visitPurchases, extraVisits, guildPrayers, headline, title, notes, stageResets);
    from(63, quickSweep, gemHunt, petIsland, fugitiveHunt, giftBagGold);
    from(68, boxesType2, boxesType3, boxesType4, boxesType5);
    from(72, coinExchanges, boxesType3Hard, boxesType4Hard, boxesType6);
    return true;
}

// Switches come back as 1 or 0, so the dialog can treat them like counts. hometownExchanges,
// extraVisits and luckyWheelDraws have no kind and can't be asked for here.
int VipCapability::GetValueForDesc(VipDescClassify kind) const {
    using Kind = VipDescClassify;
    // clang-format off
    switch (kind) {
        case Kind::QuickSweep:       return quickSweep;
        case Kind::GemHunt:          return gemHunt;
        case Kind::PetIsland:        return petIsland;
        case Kind::FugitiveHunt:     return fugitiveHunt;
        case Kind::GuildPrayers:     return guildPrayers;
        case Kind::StaminaPurchases: return staminaPurchases;
        case Kind::ArenaPurchases:   return arenaPurchases;
        case Kind::VisitPurchases:   return visitPurchases;
        case Kind::CoinExchanges:    return coinExchanges;
        case Kind::StageResets:      return stageResets;
        case Kind::BoxesType2:       return boxesType2;
        case Kind::BoxesType3:       return boxesType3;
        case Kind::BoxesType3Hard:   return boxesType3Hard;
        case Kind::BoxesType4:       return boxesType4;
        case Kind::BoxesType4Hard:   return boxesType4Hard;
        case Kind::BoxesType5:       return boxesType5;
        case Kind::BoxesType6:       return boxesType6;
        // Reached by Headline, Title and Notes, and by numbers from the table that name no kind.
        default:                     return 0;
    }
    // clang-format on
}

// The counterpart for the three kinds that GetValueForDesc answers with 0. A new text kind must be
// added here, or it comes back empty.
XString VipCapability::GetStrValueForDesc(VipDescClassify kind) const {
    if (kind == VipDescClassify::Headline) return headline;
    if (kind == VipDescClassify::Title) return title;
    return kind == VipDescClassify::Notes ? notes : XString();
}

bool VipCapabilityDesc::FromCSV(Cells line) {
    // The kind is read as a plain int and then cast. It is set even if the row is not whole, so
    // the result tells whether the row can be used.
    int number = 0;
    bool whole = readCells(line, number, format, icon, colorKind);
    kind = VipDescClassify(number);
    return whole;
}

}  // namespace Tarnhold
