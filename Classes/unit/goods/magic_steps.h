// The steps by which magic equipment rises. A forge level is six for each stage and one for each star.
#pragma once

#include "Classes/att/attribute_content.h"
#include "Classes/att/item_attribute.h"
#include "Classes/unit/goods/qx_goods.h"

namespace Tarnhold {

class QXWallet;

struct MagicStep {
    static constexpr unsigned kLevelsInStage = 6, kMostStars = 5, kStarsForNextStage = 3;

    unsigned leadsTo = 0;                           // a forge level
    const MagicEquipForgeAttribute* row = nullptr;  // the price and what the new level adds; or there is none

    // Null at five stars, too.
    static MagicStep nextStar(const ItemAttribute& item, unsigned level) {
        const bool full = level % kLevelsInStage == kMostStars;
        return {level + 1, full ? nullptr : theAtt.GetMagicEquipForgeData(item.slot, int(level))};
    }

    // Stars beyond the third are kept. With fewer he sees what the next stage is like, but can't go there.
    static MagicStep nextStage(const ItemAttribute& item, unsigned level) {
        const unsigned next = hasStarsForStage(level) ? level + kLevelsInStage - kStarsForNextStage
                                                      : (level / kLevelsInStage + 1) * kLevelsInStage;
        return {next, theAtt.GetMagicEquipForgeData(item.slot, int(next - 1))};
    }

    static bool hasStarsForStage(unsigned level) { return level % kLevelsInStage >= kStarsForNextStage; }
};

// What it can swallow for a star: others of its kind that are no better. The least raised goes first.
GoodsList sparesFor(const QXGoods& piece, const QXWallet& bag);

}  // namespace Tarnhold
