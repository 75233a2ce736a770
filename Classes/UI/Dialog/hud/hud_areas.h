// The areas of the town's HUD, as the bits of a corner mask.
#pragma once

namespace Tarnhold {

// An area's bit is 1 << its corner slot.
enum HudCorner : int {
    kChatCorner = 1,
    kMainRowCorner = 2,  // set: unfolded
    kToggleCorner = 3,   // with the row and both columns
    kTargetCorner = 4,   // no mask hides it
    kColumnCorner = 5,   // set: unfolded
    kTrackerCorner = 6,
    kStatusCorner = 7,  // with the buffs and the talk button
    kGiftCorner = 8,
    kPanelButtonCorner = 13,
    kReminderCorner = 14,
};

constexpr unsigned areaBit(HudCorner corner) {
    return 1u << corner;
}

// What a mask loses to fold the function buttons away, and what makes room for them while they are open.
constexpr unsigned kUnfoldedAreas = 0x1 | areaBit(kMainRowCorner) | areaBit(kColumnCorner);
constexpr unsigned kYieldingAreas = areaBit(kChatCorner) | areaBit(kTrackerCorner);

}  // namespace Tarnhold
