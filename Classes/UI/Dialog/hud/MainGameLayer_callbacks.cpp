// What each button of the HUD's layout does.
#include "Classes/UI/Controller/controls/AnchoredPopup.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/town/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/subject/qx_subject_globalboss.h"
#include "Classes/unit/open_main_btn_classify.h"
#include "Classes/unit/qx_herounit.h"

namespace Tarnhold {

namespace {

using Hud = CMainGameLayer;

constexpr int kPlatformHome = 0, kAccountPage = 2;  // of the platform's user centre

}  // namespace

template <auto operation, auto... arguments>
void CMainGameLayer::calls(engine::Object*) {
    (this->*operation)(arguments...);
}

template <OpenMainBtnClassify function, auto opener>
void CMainGameLayer::endsGlowAndCalls(engine::Object*) {
    setMainBtnEffect(function, false);
    (this->*opener)();
}

template <int page>
void CMainGameLayer::showsUserCenter(engine::Object*) {
    ShowUserCenter(page);
}

const CallbackTable<CMainGameLayer> CMainGameLayer::callbacks = {
    {"btnCallback", &Hud::btnCallback},
    {"btnTalkToNpc", &Hud::btnTalkToNpcCallback},

    // The hero, his goods and his followers.
    {"btnHead", &Hud::calls<&Hud::openEquipHeroAttDialog>},
    {"btnRole", &Hud::calls<&Hud::openRoleAttDialog>},
    {"btnBag", &Hud::btnBagCallback},
    {"btnEquip", &Hud::calls<&Hud::openEquipForgeDialg, 0>},
    {"btnEqiupForge", &Hud::btnScdbtnEqiupForgeCallback},
    {"btnMagicEqiup", &Hud::calls<&Hud::openMagicEquipDialg>},
    {"btnSkill", &Hud::calls<&Hud::openSkillDialog, -1, -1>},
    {"btnFashion", &Hud::calls<&Hud::openFashionDialog>},
    {"btnPet", &Hud::calls<&Hud::openPetDialog, 0>},
    {"btnOriginal", &Hud::endsGlowAndCalls<OpenMainBtn_CultureGod, &Hud::openOriginalDialog>},
    {"btnFamous", &Hud::calls<&Hud::openFamousDialog>},
    {"btnStaminaTips", &Hud::calls<&Hud::showStaminaTips, true>},
    {"btnBuyStamina", &Hud::btnBuyStamina},

    // Shops and payment.
    {"btnStore", &Hud::btnOpenStoreCallback},
    {"btnVIP", &Hud::calls<&Hud::openVIPDialog>},
    {"btnRecharge", &Hud::calls<&Hud::openVIPDialog>},
    {"btnCharge", &Hud::endsGlowAndCalls<OpenMainBtn_Recharge, &Hud::openChargeInputDialog>},
    {"btnFirstPay", &Hud::endsGlowAndCalls<OpenMainBtn_FirstPay, &Hud::openFirstPayDialog>},
    {"btnExchange", &Hud::btnExchangeCoinCallback},

    // Other players.
    {"btnSocial", &Hud::btnSocialCallback},
    {"btnFriend", &Hud::btnScdbtnFriendCallback},
    {"btnGuild", &Hud::endsGlowAndCalls<OpenMainBtn_Guild, &Hud::openGuildDialog>},
    {"btnMailBox", &Hud::calls<&Hud::openMailBoxDialog>},
    {"OpenHome", &Hud::calls<&Hud::openHomeDialog>},
    {"hometown", &Hud::calls<&Hud::closeScdBtns, false>},
    {"btnScdAthletics", &Hud::btnScdAthleticsCallback},
    {"btnScdGlobalBoss", &Hud::btnScdGlobalBossCallback},
    {"btnNewbicActivityaCombatSort", &Hud::calls<&Hud::requestCombatSortDialg>},

    // Missions, activities and gifts.
    {"btnMission", &Hud::calls<&Hud::openMissionDialog>},
    {"btnDailyMission", &Hud::calls<&Hud::openCanDODialog>},
    {"btnDailyMissionLayer", &Hud::calls<&Hud::openDailyMissionDialog>},
    {"btnAchievement", &Hud::endsGlowAndCalls<OpenMainBtn_Achievement, &Hud::openAchievementsDialog>},
    {"btnActive", &Hud::endsGlowAndCalls<OpenMainBtn_Activeness, &Hud::openActiveDialog>},
    {"btnActivity", &Hud::calls<&Hud::openGameActivity>},
    {"btnEveryDayActivity", &Hud::calls<&Hud::openEveryDayGameActivity>},
    {"btnActivityList", &Hud::calls<&Hud::openActivityListDialog>},
    {"btnHuoDong", &Hud::calls<&Hud::setMainBtnEffect, OpenMainBtn_Events, false>},
    {"btnShootSun", &Hud::endsGlowAndCalls<OpenMainBtn_Lottery, &Hud::openActivityLotteryDrawLayer>},
    {"btnNewbicActivityShop", &Hud::calls<&Hud::openNewbicActivityShopDialog>},
    {"btnNewbicActivityTreasure", &Hud::calls<&Hud::openNewbicActivityTreasureBowlDialog>},
    {"btnFirstCharge", &Hud::calls<&Hud::openLevelUpgradeGiftDialog>},
    {"btnSevenLogin", &Hud::calls<&Hud::openSevenLogin>},
    {"btnCallbackRemind", &Hud::calls<&Hud::openSevenLogin>},
    {"btnOnlineAwardCallback", &Hud::btnOnlineAwardCallback},
    {"loginaward", &Hud::calls<&Hud::closeScdBtns, false>},

    // The game itself.
    {"btnSetUp", &Hud::calls<&Hud::openSetUpDialog>},
    {"btnHelper", &Hud::calls<&Hud::openHelperDialog, 1>},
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

void CMainGameLayer::btnBagCallback(engine::Object*) {
    openEquipKitbagDialog();
}

void CMainGameLayer::btnOpenStoreCallback(engine::Object*) {
    requestStoreDialog();
}

void CMainGameLayer::btnExchangeCoinCallback(engine::Object*) {
    openExchangeCoinDialog();
}

void CMainGameLayer::btnScdAthleticsCallback(engine::Object* sender) {
    endsGlowAndCalls<OpenMainBtn_Arena, &Hud::openAthleticsDialog>(sender);
}

void CMainGameLayer::btnScdGlobalBossCallback(engine::Object*) {
    if (const auto boss = leadSubject<QXGlobalBossSubject>()) boss->EnterScene();
}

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
    const int parameter = code >> 16;
    switch (code & 0xFFFF) {
        case OpenMainBtn_Pet:
            return openPetDialog(0);
        case OpenMainBtn_Forge:
            return openEquipForgeDialg(parameter);
        case OpenMainBtn_Advance:
            return openEquipAdvancedDialg(parameter);
        case OpenMainBtn_InlayGem:
            return openEquipGemDialg(parameter);
        case OpenMainBtn_ComposeGem:
            return openEquipGemComposeDialg();
        case OpenMainBtn_Skill:
            return openSkillDialog(-1, -1);
        case OpenMainBtn_Famous:
            return openFamousDialog();
        case OpenMainBtn_Arena:
            return btnScdAthleticsCallback(nullptr);
        case OpenMainBtn_Daily:
            return openGameActivity();
    }
}

}  // namespace Tarnhold
