// What lower rooms and controls ask of the town's HUD.
#pragma once

#include "Classes/common/screen_events.h"
#include "foundation/xstring.h"

struct _GUID;

namespace Tarnhold {

class ItemDropSumListAttribute;
class PopulaceFunction_Shop_Effector;
struct NetPacket_BattleAward;

// The store's pages to which the game leads.
enum StorePage : unsigned { kPetPage = 1, kMaterialsPage = 2, kCoinPage = 3 };

// The dialogs that are opened from below, too. From this list follow the events by which they are asked for,
// and the functions of these names in dialogs.h, which answer.

// clang-format off

#define HUD_REQUESTS(ASKED) \
    /* The hero, his goods and his followers */ \
    ASKED(openTargetDialog)  /* of the viewed player, if the dialog in which he asked is still open */ \
    ASKED(openEquipForgeDialg, int /*equipment*/)  /* or tells when it will be open to him */ \
    ASKED(openEquipGemDialg, int /*equipment*/) \
    ASKED(openSkillDialog, int /*tab*/, int /*skill*/)  /* as openEquipForgeDialg; -1: as it was left */ \
    ASKED(openChangeNameLayer) \
    ASKED(openPetDialog, int /*pet*/) \
    ASKED(openFamousDialog) \
    ASKED(openFamousInfoDialog, unsigned /*person*/) \
    ASKED(prepareFamousDialog, bool& /*isOpen*/)  /* builds it, hidden, so that it hears its events */ \
    /* Shops */ \
    ASKED(openShopKitbagDialog, const PopulaceFunction_Shop_Effector*, unsigned /*npc*/) \
    ASKED(openTreasureShopKitbagDialog, unsigned /*npc*/) \
    ASKED(openStoreDialog) \
    ASKED(openStorePage, StorePage) \
    ASKED(openRedeemCodeDialog) \
    ASKED(closeChargeInput) \
    /* Other players */ \
    ASKED(openPrivateChatDialog, const XString& /*partner*/) \
    ASKED(openPKAnswerDialog, const XString& /*challenger*/, int /*stake*/) \
    ASKED(openHomeDialog) \
    /* Battles and rankings */ \
    ASKED(openBattleStageChooseDialog) \
    ASKED(openFightResultDialog, const NetPacket_BattleAward&, bool /*chest*/) \
    ASKED(addQuickAttackAward, const NetPacket_BattleAward&) \
    ASKED(openCombatSortDialg) \
    ASKED(openDynastyFightDialog) \
    ASKED(prepareDynastyFightDialog)  /* as prepareFamousDialog */ \
    ASKED(openBattleActivityDialog, const _GUID& /*battle*/, unsigned /*activity*/) \
    ASKED(openBattleActivityFixTimeDialogIfDue, unsigned /*activity*/) \
    /* Activities and gifts */ \
    ASKED(openGameActivity) \
    ASKED(openEveryDayGameActivity) \
    ASKED(openMoJinDialog) \
    ASKED(openMoJinAwardDialog) \
    ASKED(openGuiBaiDialog) \
    ASKED(openLandReward) \
    ASKED(openLevelUpgradeGiftDialog) \
    ASKED(openItemSetListDialog, const ItemDropSumListAttribute*) \
    /* The game itself */ \
    ASKED(openGolbalMapLayer) \
    ASKED(closeAllUI)

// clang-format on

struct HudScreens {
#define ASKED(request, ...) ScreenEvent<__VA_ARGS__> request;
    HUD_REQUESTS(ASKED)
#undef ASKED

    // For those that are there
    ScreenEvent<> redrawChargeMain;
    ScreenEvent<> hideMaterials;  // CMainGameFuncLayer::setMaterialVisible
    ScreenEvent<> dialogOpens;    // AnchoredPopup::close
};

}  // namespace Tarnhold
