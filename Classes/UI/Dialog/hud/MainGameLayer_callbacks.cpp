// What each button of the HUD's layout does.
#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

using Hud = CMainGameLayer;

constexpr int kPlatformHome = 0, kAccountPage = 2;  // of the platform's user centre

}  // namespace

template <auto operation, auto... arguments>
void CMainGameLayer::calls(engine::Object*) {
    (this->*operation)(arguments...);
}

template <auto opener, auto... arguments>
void CMainGameLayer::opens(engine::Object*) {
    opener(arguments...);
}

template <OpenMainBtnClassify function>
void CMainGameLayer::opensFunction(engine::Object*) {
    setMainBtnEffect(function, false);
    openFunction(function);
}

template <int page>
void CMainGameLayer::showsUserCenter(engine::Object*) {
    ShowUserCenter(page);
}

const CallbackTable<CMainGameLayer> CMainGameLayer::callbacks = {
    {"btnCallback", &Hud::btnCallback},
    {"btnTalkToNpc", &Hud::btnTalkToNpcCallback},

    // The hero, his goods and his followers.
    {"btnHead", &Hud::opens<openRoleAttDialog>},
    {"btnRole", &Hud::opens<openRoleAttDialog>},
    {"btnBag", &Hud::opens<openEquipKitbagDialog>},
    {"btnEquip", &Hud::opens<openEquipForgeDialg, 0>},
    {"btnEqiupForge", &Hud::opens<openEquipForgeDialg, 0>},
    {"btnMagicEqiup", &Hud::opens<openMagicEquipDialg>},
    {"btnSkill", &Hud::opens<openSkillDialog, -1, -1>},
    {"btnFashion", &Hud::opens<openFashionDialog>},
    {"btnPet", &Hud::opens<openPetDialog, 0>},
    {"btnOriginal", &Hud::opensFunction<OpenMainBtn_CultureGod>},
    {"btnFamous", &Hud::opens<openFamousDialog>},
    {"btnStaminaTips", &Hud::calls<&Hud::showStaminaTips, true>},
    {"btnBuyStamina", &Hud::btnBuyStamina},

    // Shops and payment.
    {"btnStore", &Hud::opens<requestStoreDialog>},
    {"btnVIP", &Hud::opens<openVIPDialog>},
    {"btnRecharge", &Hud::opens<openVIPDialog>},
    {"btnCharge", &Hud::opensFunction<OpenMainBtn_Recharge>},
    {"btnFirstPay", &Hud::opensFunction<OpenMainBtn_FirstPay>},
    {"btnExchange", &Hud::opens<openExchangeCoinDialog>},

    // Other players.
    {"btnSocial", &Hud::btnSocialCallback},
    {"btnFriend", &Hud::btnScdbtnFriendCallback},
    {"btnGuild", &Hud::opensFunction<OpenMainBtn_Guild>},
    {"btnMailBox", &Hud::opens<openMailBoxDialog>},
    {"OpenHome", &Hud::opens<openHomeDialog>},
    {"hometown", &Hud::calls<&Hud::closeScdBtns, false>},
    {"btnScdAthletics", &Hud::opens<openAthleticsDialog>},
    {"btnScdGlobalBoss", &Hud::opens<enterGlobalBoss>},
    {"btnNewbicActivityaCombatSort", &Hud::opens<requestCombatSortDialg>},

    // Missions, activities and gifts.
    {"btnMission", &Hud::opens<openMissionDialog>},
    {"btnDailyMission", &Hud::opens<openCanDODialog>},
    {"btnDailyMissionLayer", &Hud::opens<openDailyMissionDialog>},
    {"btnAchievement", &Hud::opensFunction<OpenMainBtn_Achievement>},
    {"btnActive", &Hud::opensFunction<OpenMainBtn_Activeness>},
    {"btnActivity", &Hud::opens<openGameActivity>},
    {"btnEveryDayActivity", &Hud::opens<openEveryDayGameActivity>},
    {"btnActivityList", &Hud::opens<openActivityListDialog>},
    {"btnHuoDong", &Hud::calls<&Hud::setMainBtnEffect, OpenMainBtn_Events, false>},
    {"btnShootSun", &Hud::opensFunction<OpenMainBtn_Lottery>},
    {"btnNewbicActivityShop", &Hud::opens<openNewbicActivityShopDialog>},
    {"btnNewbicActivityTreasure", &Hud::opens<openNewbicActivityTreasureBowlDialog>},
    {"btnFirstCharge", &Hud::opens<openLevelUpgradeGiftDialog>},
    {"btnSevenLogin", &Hud::opens<openSevenLogin>},
    {"btnCallbackRemind", &Hud::opens<openSevenLogin>},
    {"btnOnlineAwardCallback", &Hud::btnOnlineAwardCallback},
    {"loginaward", &Hud::calls<&Hud::closeScdBtns, false>},

    // The game itself.
    {"btnSetUp", &Hud::opens<openSetUpDialog>},
    {"btnHelper", &Hud::opens<openHelperDialog, 1>},
    {"btnUserCenter", &Hud::showsUserCenter<kAccountPage>},
    {"btnPlatformSum", &Hud::showsUserCenter<kPlatformHome>},

    // Layouts may still name these.
    {"btnAthletics", &Hud::ignores},
    {"btnBuddyQuality", &Hud::ignores},
    {"btnEqiupGem", &Hud::ignores},
    {"btnGhost", &Hud::ignores},
    {"btnPlatform1", &Hud::ignores},
    {"btnPlatform2", &Hud::ignores},
    {"btnPlatform3", &Hud::ignores},
    {"btnReward", &Hud::ignores},
    {"btnScdDungeonFriend", &Hud::ignores},
    {"btnScdDungeonHellRoad", &Hud::ignores},
    {"btnScdDungeonSamsara", &Hud::ignores},
    {"btnScdRobSoul", &Hud::ignores},
};

// The tips would go on showing the count from before the purchase.
void CMainGameLayer::btnBuyStamina(engine::Object*) {
    if (stamina_.tips) stamina_.tips->close();
    gameApp().notifyBuyStamina(false);
}

void CMainGameLayer::btnTalkToNpcCallback(engine::Object*) {
    if (gameApp().mainScene) gameApp().mainScene->TalkToNearbyNpc();
}

void CMainGameLayer::DelayFunctionCallback(int code) {
    stopActionByTag(kDelayedFunctionTag);
    openFunction(OpenMainBtnClassify(code & 0xFFFF), code >> 16);
}

}  // namespace Tarnhold
