// What a prayer or a donation gives and what it costs, in a row with its button.
#pragma once

#include "engine/node.h"

namespace Tarnhold {

// The parts of a row.
enum DonationRowTag { kDonationTextTag = 2, kDonationButtonTag = 3, kDonationPriceTag = 5 };

// The kind is a row of `guildDonations`; the last serves all beyond it. `text` is a format for the points
// that the guild or its skill gains, and those that the hero does.
void showDonation(const engine::Node* row, unsigned kind, const char* text);

}  // namespace Tarnhold
