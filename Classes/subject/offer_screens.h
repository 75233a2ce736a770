// What activities, lotteries and offers have to tell their dialogs.
#pragma once

#include "Classes/common/screen_events.h"
#include "foundation/xstring.h"

namespace Tarnhold {

struct NetPacket_ShootSunRecords;

// The first five are operations of both CGameActivityLayer and CGameEveryDayActivityLayer.
struct GameActivityScreens {
    ScreenEvent<unsigned /*id*/> started;      // ActivityStart
    ScreenEvent<unsigned /*id*/> entered;      // EnterActivity
    ScreenEvent<unsigned /*id*/> finished;     // ActivityFinish; CBattleActivityLayer::UpdateUI
    ScreenEvent<unsigned /*id*/> ended;        // ActivityEnd
    ScreenEvent<unsigned /*id*/> entryBought;  // SynGameActivityNum; the subject has already counted it

    ScreenEvent<const XString& /*name*/> lookedFor;  // CGameActivityLayer::setSign

    ScreenEvent<> entriesCleared;            // at midnight; all that count entries
    ScreenEvent<> everyDayChanged;           // CGameEveryDayActivityLayer::UpdateAllUI
    ScreenEvent<int /*bits*/> staminaTaken;  // CFixTimeActivityLayer::synGetRewardFlg
    ScreenEvent<> worshipped;                // the worship dialog: RefreshUI, ShowAnim
};

struct LoginGiftScreens {
    ScreenEvent<> signInChanged;                            // CLandRewardLayer
    ScreenEvent<bool /*a gift waits*/> sevenDaysChanged;    // the seven-day dialog: UpdateUnit
    ScreenEvent<> sevenDaysOver;                            // CMainGameLayer::hideSevenLogin
    ScreenEvent<int /*1 a box, 0 all*/> activenessChanged;  // CMainGameLayer::refreshActiveLayre
};

// For a visible lottery dialog.
struct LotteryScreens {
    struct Page {
        // The luxury page is shown in place of the normal one; the normal page is shown, and InitData.
        ScreenEvent<> infoCame;
        // These are for a page that is visible itself.
        ScreenEvent<> drawn;                                               // RefreshDatas
        ScreenEvent<const NetPacket_ShootSunRecords&> records;             // RefreshRecord
        ScreenEvent<const XString& /*winner*/, int /*item*/> recordAdded;  // InsertNewRecord
    };

    Page luxury, normal;     // CLuxuryLotteryDrawLayer, CNormalLotteryDrawLayer
    ScreenEvent<> redeemed;  // the luxury page: RefreshDatas; if it is visible, CRedeemItemLayer::InitData
    ScreenEvent<const NetPacket_ShootSunRecords&> bestArchers;  // ShootDayArmoryLayer::RefreshData
};

struct NewbieScreens {
    // CMainGameFuncLayer::setValueIconShow(1); the treasure bowl: ChangeNumbers, PlayAnimation.
    ScreenEvent<int /*gold*/> chargeReturned;
    ScreenEvent<> goodsBought;                                       // the newbie shop: RefreshGoods
    ScreenEvent<> timeChanged;                                       // the shop and the bowl: RefreshTime
    ScreenEvent<const XString&> records;                             // the bowl: RefreshRecord
    ScreenEvent<const XString& /*name*/, int /*gold*/> recordAdded;  // a visible bowl: InsertNewRecord
};

struct ExchangeCoinScreens {
    ScreenEvent<int /*exchanges today*/> exchanged;  // ExchangeCoinLayer::refresh(true, …)
};

}  // namespace Tarnhold
