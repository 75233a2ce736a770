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

    // CLuxuryLotteryDrawLayer::PlayAnimation and the same of the normal one, while that panel is visible
    ScreenEvent<Award, bool& /*isShown*/> luxuryDrawn, normalDrawn;
    ScreenEvent<Award> chestOpened;    // CChestsOpenLayer::openChestsDropLayer
    ScreenEvent<Items> awardInTown;    // CMainGameFuncLayer::awardItem
    ScreenEvent<Items> awardInBattle;  // CBattleMainLayer::awardItem
    ScreenEvent<Items> missed;         // the same as awardInTown, after what else he gains

    // Each follows the opening of its dialog, with the item's slot in the backpack.
    ScreenEvent<int> petFoodChosen;     // PetAttributeLayer::btnPetUpgradeCallback, then choosePetEgg
    ScreenEvent<int> renameCardChosen;  // ChangeNameLayer::SetWalletSlot
};

// The page that has asked for it says that it shows it. On a slow line he may have left that: then he is told
// in the town.
void tellOnItsPage(GoodsScreens::Items items, const auto& page, const auto&... news) {
    bool isShown = false;
    page(news..., isShown);
    if (!isShown) screens<GoodsScreens>().missed(items);
}

}  // namespace Tarnhold
