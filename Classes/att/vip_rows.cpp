// Which line of the VIP table holds which privilege.
#include "Classes/att/vip_rows.h"

namespace Tarnhold {

bool VipCapability::FromCSV(Cells lines) {
    // Lines count from 0. Those that are not named here are headings, or rules that only the server applies.
    if (lines.size() < 76) return false;
    // Fills the values from consecutive lines, starting at `first`. The order of the arguments is
    // therefore the order of the lines, not that of the members.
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

int VipCapability::GetValueForDesc(VipDescClassify kind) const {
    using Kind = VipDescClassify;
    // clang-format off
    switch (kind) {
        case Kind::quickSweep:       return quickSweep;
        case Kind::gemHunt:          return gemHunt;
        case Kind::petIsland:        return petIsland;
        case Kind::fugitiveHunt:     return fugitiveHunt;
        case Kind::guildPrayers:     return guildPrayers;
        case Kind::staminaPurchases: return staminaPurchases;
        case Kind::arenaPurchases:   return arenaPurchases;
        case Kind::visitPurchases:   return visitPurchases;
        case Kind::coinExchanges:    return coinExchanges;
        case Kind::stageResets:      return stageResets;
        case Kind::boxesType2:       return boxesType2;
        case Kind::boxesType3:       return boxesType3;
        case Kind::boxesType3Hard:   return boxesType3Hard;
        case Kind::boxesType4:       return boxesType4;
        case Kind::boxesType4Hard:   return boxesType4Hard;
        case Kind::boxesType5:       return boxesType5;
        case Kind::boxesType6:       return boxesType6;
        default:                     return 0;
    }
    // clang-format on
}

XString VipCapability::GetStrValueForDesc(VipDescClassify kind) const {
    if (kind == VipDescClassify::headline) return headline;
    if (kind == VipDescClassify::title) return title;
    return kind == VipDescClassify::notes ? notes : XString();
}

bool VipCapabilityDesc::FromCSV(Cells line) {
    int number = 0;
    bool whole = readCells(line, number, format, icon, colorKind);
    // The number is cast without a range check, so `kind` can hold a value that the enumeration
    // doesn't name.
    kind = VipDescClassify(number);
    return whole;
}

}  // namespace Tarnhold
