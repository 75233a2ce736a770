// What activities, lotteries and offers have to tell their dialogs.
#pragma once

#include "Classes/common/screen_events.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct NetPacket_ShootSunRecords;

struct GameActivityScreens {
    ScreenEvent<unsigned /*id*/> started;
    ScreenEvent<unsigned /*id*/> entered;
    ScreenEvent<unsigned /*id*/> finished;
    ScreenEvent<unsigned /*id*/> ended;
    ScreenEvent<unsigned /*id*/> entryBought;

    ScreenEvent<const XString& /*name*/> lookedFor;  // the list shows where it is

    ScreenEvent<> entriesCleared;  // at midnight
    ScreenEvent<> everyDayChanged;
    ScreenEvent<int /*bits*/> staminaTaken;
    ScreenEvent<> worshipped;
};

struct LoginGiftScreens {
    ScreenEvent<> signInChanged;
    ScreenEvent<bool /*a gift waits*/> sevenDaysChanged;
    ScreenEvent<> sevenDaysOver;  // the town's button goes
    ScreenEvent<int /*1 a box, 0 all*/> activenessChanged;
};

// For a visible lottery dialog.
struct LotteryScreens {
    struct Page {
        ScreenEvent<> infoCame;  // the dialog turns to this page
        // These are for a page that is visible itself.
        ScreenEvent<> drawn;
        ScreenEvent<const NetPacket_ShootSunRecords&> records;
        ScreenEvent<const XString& /*winner*/, int /*item*/> recordAdded;
    };

    Page luxury, normal;
    ScreenEvent<> redeemed;  // points for a prize, on the luxury page
    ScreenEvent<const NetPacket_ShootSunRecords&> bestArchers;
};

// The shop and the treasure bowl of a hero's first days.
struct NewbieScreens {
    ScreenEvent<int /*gold*/> chargeReturned;  // the bowl has given it
    ScreenEvent<> goodsBought;
    ScreenEvent<> timeChanged;
    ScreenEvent<const XString&> records;  // who got what from the bowl
    ScreenEvent<const XString& /*name*/, int /*gold*/> recordAdded;
};

struct ExchangeCoinScreens {
    ScreenEvent<int /*exchanges today*/> exchanged;
};

}  // namespace Tarnhold
