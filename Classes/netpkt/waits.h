// What sendRequest() makes a request wait for on a slow line, while answers to others are on their way. Each
// request says so where it is declared, behind its id:
//
//     kBuyStamina{149}                             for its equal: who presses twice would pay twice
//     kDigHole{76, {.needs = kWornGoods}}          also for whatever changes what is worn
//     kRenewTreasures{71, {.changes = kBagOrder}}  for its equal; what needs that order waits for it
//     kTalkTo{82, kMayRepeat}                      for nothing
//
// Whatever may not be repeated also waits while he logs in, and after a lost line until the server has told
// him all anew.
#pragma once

namespace Tarnhold {

// What an answer may change. What needs it would mean something else by then.
enum Thing : unsigned {
    kNextFight = 1,                      // another would take the place of one that he has paid for
    kWornGoods = 2,                      // what is put on changes places with what was worn
    kBagOrder = 4,                       // goods that are sorted or renewed lie in other slots
    kBagSlots = kWornGoods | kBagOrder,  // either lays other goods into the slots of a bag or a shop
    kPetNumbers = 8,                     // a pet that is taken moves the others up
    kPetItems = 16,                      // how many he holds of what his pets use up
};

struct Waits {
    unsigned needs = 0, changes = 0;  // each a set of Things
    bool forItsLike = false;          // for any with its id, whatever that asks for
    unsigned piece = 0;               // if not 0, only for one about the same piece of equipment
    // It doesn't wait for its equal, nor anything for it: the latest counts, or the game sends it by itself.
    bool mayRepeat = false;
};

inline constexpr Waits kMayRepeat{.mayRepeat = true};
inline constexpr Waits kStartsFight{.needs = kNextFight, .changes = kNextFight};

}  // namespace Tarnhold
