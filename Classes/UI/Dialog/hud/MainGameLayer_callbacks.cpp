// What each button of the HUD's layout does.
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/java_calls.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/qx_playerunit.h"

namespace Tarnhold {

namespace {

using Hud = CMainGameLayer;

enum ButtonTag {
    kBefriendTag = 4354,
    kDetailsTag = 4355,
    kWhisperTag = 4356,
    kChallengeTag = 4357,
    kChatTag = 4500,
    kToggleTag = 4600,
};

constexpr int kPlatformHome = 0, kAccountPage = 2;  // of the platform's user centre

void takeOnlineAward() {
    if (const auto awards = leadSubject<QXOnlineAwardSubject>()) {
        awards->SynchInfo();
        awards->NextOnlineAward();
    }
}

void talkToNpc() {
    if (gameApp().mainScene) gameApp().mainScene->TalkToNearbyNpc();
}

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

const CallbackTable<CMainGameLayer> CMainGameLayer::callbacks = {
    {"btnCallback", &Hud::btnCallback},
    {"btnTalkToNpc", &Hud::opens<talkToNpc>},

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
    {"btnStaminaTips", &Hud::btnStaminaTips},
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
    {"btnNewbicActivityaCombatSort", &Hud::opens<requestCombatSortDialog>},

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
    {"btnOnlineAwardCallback", &Hud::opens<takeOnlineAward>},
    {"loginaward", &Hud::calls<&Hud::closeScdBtns, false>},

    // The game itself.
    {"btnSetUp", &Hud::opens<openSetUpDialog>},
    {"btnHelper", &Hud::opens<openHelperDialog, 1>},
    {"btnUserCenter", &Hud::opens<ShowUserCenter, kAccountPage>},
    {"btnPlatformSum", &Hud::opens<ShowUserCenter, kPlatformHome>},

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

void CMainGameLayer::btnStaminaTips(engine::Object*) {
    status->showStaminaTips(true);
}

// The tips would go on showing the count from before the purchase.
void CMainGameLayer::btnBuyStamina(engine::Object*) {
    status->closeStaminaTips();
    gameApp().notifyBuyStamina(false);
}

void CMainGameLayer::btnSocialCallback(engine::Object* sender) {
    setMainBtnEffect(OpenMainBtn_Social, false);
    if (engine::Node* button = sender ? sender->asNode() : nullptr) rows->turnSecondaryRow(*button);
}

void CMainGameLayer::DelayFunctionCallback(int code) {
    stopActionByTag(kDelayedFunctionTag);
    openFunction(OpenMainBtnClassify(code & 0xFFFF), code >> 16);
}

void CMainGameLayer::btnCallback(engine::Object* sender) {
    const engine::Node* button = sender ? sender->asNode() : nullptr;
    if (!button) return;
    const auto unit = target->unit.lock();
    const XString name = unit ? unit->get_ShowName() : XString();
    switch (button->getTag()) {
        case kBefriendTag:
            return openSocietyDialog(0, name, 0);
        case kDetailsTag:
            return acquireTargetDetails();
        case kWhisperTag:
            return openPrivateChatDialog(name);
        case kChallengeTag:
            if (!unit) return;
            openPKApplyDialog(name);
            if (gameApp().mainScene) gameApp().mainScene->onTargetUnitChanged({});
            return;
        case kChatTag:
            return pushFullscreenUI(chat->prepareDialog(), kNoArea);
        case kToggleTag:
            return setFuncBtnOpenOrClose(!rows->areOpen());
    }
}

void CMainGameLayer::btnScdbtnFriendCallback(engine::Object*) {
    setMainBtnEffect(OpenMainBtn_Friends, false);
    const auto unit = target->unit.lock();
    const bool isPlayer = dynamic_cast<const QXPlayerUnit*>(unit.get());
    openSocietyDialog(0, isPlayer ? unit->get_Name() : XString(), 0);
}

}  // namespace Tarnhold
