// What wallets, items and their messages have to tell the screens beyond a wallet's own event.
#pragma once

#include <vector>

#include "Classes/common/screen_events.h"

namespace Tarnhold {

struct ItemCount;
struct NetPacket_AwardItemsShowTip;

struct GoodsScreens {
    using Award = const NetPacket_AwardItemsShowTip&;
    using Items = const std::vector<ItemCount>&;

    ScreenEvent<> treasureSecondsChanged;              // the treasure shop's updateSecs
    ScreenEvent<int /*unit*/, int /*slot*/> holeDug;   // CEquipmentGemLayer::showDigHoleAnimation
    ScreenEvent<int /*0 success, 1 failure*/> forged;  // CEquipmentForgeLayer::PlayAnimate

    ScreenEvent<Award> luxuryDrawn;    // CLuxuryLotteryDrawLayer::PlayAnimation, while that panel is visible
    ScreenEvent<Award> normalDrawn;    // CNormalLotteryDrawLayer::PlayAnimation, likewise
    ScreenEvent<Award> chestOpened;    // CChestsOpenLayer::openChestsDropLayer
    ScreenEvent<Items> awardInTown;    // CMainGameFuncLayer::awardItem
    ScreenEvent<Items> awardInBattle;  // CBattleMainLayer::awardItem

    // Each follows the opening of its dialog, with the item's slot in the backpack.
    ScreenEvent<int> petFoodChosen;     // PetAttributeLayer::btnPetUpgradeCallback, then choosePetEgg
    ScreenEvent<int> renameCardChosen;  // ChangeNameLayer::SetWalletSlot
};

}  // namespace Tarnhold
