#include "Classes/UI/Dialog/guild/donation_row.h"

#include <cstdlib>

#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/att/guild_tables.h"
#include "foundation/translate.h"

namespace Tarnhold {

void showDonation(const engine::Node* row, unsigned kind, const char* text) {
    const GuildContributionAtt* donation = rowOrLast(guildTables().guildDonations, kind);
    if (!donation) return;
    setPartText(row, kDonationTextTag, translateFormat(text, donation->points, donation->contribution));
    if (auto* price = findControl<IconValueCtl>(row, kDonationPriceTag))
        price->setValue(std::abs(donation->price));
}

}  // namespace Tarnhold
