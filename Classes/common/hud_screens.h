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

// Named like the functions of dialogs.h that answer; MainGameLayer_requests.cpp joins them.
struct HudScreens {
    // Dialogs that open
    ScreenEvent<> openBattleStageChooseDialog, openChangeNameLayer, openCombatSortDialg,
        openDynastyFightDialog, openEveryDayGameActivity, openFamousDialog, openGameActivity,
        openGolbalMapLayer, openGuiBaiDialog, openHomeDialog, openLandReward, openLevelUpgradeGiftDialog,
        openMoJinAwardDialog, openMoJinDialog, openRedeemCodeDialog, openStoreDialog, openTargetDialog;
    ScreenEvent<int /*equipment*/> openEquipForgeDialg, openEquipGemDialg;
    ScreenEvent<unsigned /*person*/> openFamousInfoDialog;
    ScreenEvent<int /*pet*/> openPetDialog;
    ScreenEvent<int /*tab*/, int /*skill*/> openSkillDialog;
    ScreenEvent<StorePage> openStorePage;
    ScreenEvent<const XString& /*partner*/> openPrivateChatDialog;
    ScreenEvent<const XString& /*challenger*/, int /*stake*/> openPKAnswerDialog;
    ScreenEvent<const ItemDropSumListAttribute*> openItemSetListDialog;
    ScreenEvent<const PopulaceFunction_Shop_Effector*, unsigned /*npc*/> openShopKitbagDialog;
    ScreenEvent<unsigned /*npc*/> openTreasureShopKitbagDialog;
    ScreenEvent<const _GUID& /*battle*/, unsigned /*activity*/> openBattleActivityDialog;
    ScreenEvent<unsigned /*activity*/> openBattleActivityFixTimeDialogIfDue;
    ScreenEvent<const NetPacket_BattleAward&, bool /*chest*/> openFightResultDialog;
    ScreenEvent<const NetPacket_BattleAward&> addQuickAttackAward;

    // Those that are there
    ScreenEvent<> closeAllUI, closeChargeInput, redrawChargeMain;
    // They are built, hidden, if need be: from then on they hear the events of their own.
    ScreenEvent<bool& /*isOpen*/> prepareFamousDialog;
    ScreenEvent<> prepareDynastyFightDialog;
    ScreenEvent<> hideMaterials;  // CMainGameFuncLayer::setMaterialVisible
    ScreenEvent<> dialogOpens;    // AnchoredPopup::close
};

}  // namespace Tarnhold
