// How dialogs lead to each other, and what else they ask of the town's HUD. Without a town nothing opens.
//
// Lower rooms, which know no dialog, ask by HudScreens.
#pragma once

#include <functional>
#include <string_view>
#include <typeinfo>

#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

struct _GUID;

namespace engine {
class Node;
}

namespace Tarnhold {

class CommonLayer;
class ItemDropSumListAttribute;
class PopulaceFunction_Shop_Effector;
class PurchaseInterface;
class QXPetUnit;
enum StorePage : unsigned;
struct NetPacket_AwardItemsShowTip;
struct NetPacket_BattleAward;
struct NetPacket_GlobalBoss_Award;
enum OpenMainBtnClassify : int;

// ---- Any dialog of the HUD's table

// Hidden until it is opened. Null when it can't be built.
CommonLayer* getDialog(const std::type_info& type);
CommonLayer* getDialog(std::string_view className);
template <class Dialog>
Dialog* getDialog() {
    return static_cast<Dialog*>(getDialog(typeid(Dialog)));
}
CommonLayer* findDialog(std::string_view className);  // null when it isn't built
// For one with large pictures: building it would stop the town for as long as they are read.
void readDialogAhead(std::string_view className);
const engine::Node* topmostDialog();

// A full-screen one hides those below it. The bits of `areas` say what of the HUD may stay beside it.
constexpr unsigned kNoArea = 0, kCenterMask = 0xFFFFFFAF;
void openFullscreen(std::string_view className, unsigned areas = kNoArea);
void openCentred(std::string_view className, unsigned areas = kCenterMask);
void closeUI(engine::Node* dialog);  // it alone: gameApp().popTopmostUI() closes all above it, too
void closeAllUI();

// Where a function leads: from the HUD's buttons, a mission's goal, a task of the day, or advice. A forge's
// page takes the equipment as its parameter. Some functions have no dialog.
void openFunction(OpenMainBtnClassify function, int parameter = 0);
template <OpenMainBtnClassify function>  // for tables
void openFunction() {
    openFunction(function);
}

// ---- The hero, his goods and his followers

void openRoleAttDialog();
void openEquipKitbagDialog();
void requestTargetDialog(const XString& player);
void openTargetDialog();  // of the viewed player, unless the dialog in which he asked has been closed
// A hero for whom the forge or the skills aren't open yet reads when they will be.
void openEquipForgeDialg(int equipIndex);
void openEquipAdvancedDialg(int equipIndex);
void openEquipGemDialg(int equipIndex);
void openEquipGemComposeDialg();
void openMagicEquipDialg();
void openSkillDialog(int tab, int skill);  // -1: as it was left
void openFashionDialog();
void openChangeNameLayer();
void openPetDialog(int index);
void openPetInfoDialog(const stl::shared_ptr<QXPetUnit>& pet);
void openOriginalDialog();
void openFamousDialog();
void openMeetFamousDialog();
void openVisitInfoFamousDialog();

// ---- Shops and payment

void openShopKitbagDialog(PurchaseInterface* goods);
void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned npcId);
void openTreasureShopKitbagDialog(unsigned npcId);
void requestStoreDialog();  // it opens when the server has answered
void openStoreDialog();
void openStorePage(StorePage page);
void openStoreComfirmDialog();
void openChargeInputDialog();
void openVIPDialog();
void openFirstPayDialog();
void openExchangeCoinDialog();
void openRedeemCodeDialog();

// ---- Other players

void openSocietyDialog(int page, const XString& name, int kind);
void openPrivateChatDialog(const XString& partner);
void openPKApplyDialog(const XString& opponent);
void openPKAnswerDialog(const XString& challenger, int stake);
void openGuildDialog();
void openGuildGongGaoDialog();
void openMailBoxDialog();
void openHomeDialog();
void openFriendHomeDialog(const XString& name);

// ---- Battles and rankings

void openBattleStageChooseDialog();
void openFightResultDialog(const NetPacket_BattleAward& award, bool chest);
void addQuickAttackAward(const NetPacket_BattleAward& award);
void openBattleFailLayer();
void openAthleticsDialog();
void openTopListDialog();
void requestCombatSortDialog();  // it opens when the server has answered
void openCombatSortDialg();
void openDynastyFightDialog();
void openTimePrisionDialog();
void openPKActivityDialog();
void openBattleActivityDialog(const _GUID& battle, unsigned activityId);
void openBattleActivityFixTimeDialog(unsigned activityId);
void openBattleActivityFixTimeDialogIfDue(unsigned activityId);
void openAgainBattle();  // that of an activity, from within it
void enterGlobalBoss();
void openGlobalBossResult(const NetPacket_GlobalBoss_Award& award);

// ---- Missions, activities and gifts

void openMissionDialog();
void openDailyMissionDialog();
void openAchievementsDialog();
void openActiveDialog();
void openActivityListDialog();
void openGameActivity();
void openEveryDayGameActivity();
void openFixTimeActivity();
void openCanDODialog();
void openActivityLotteryDrawLayer();
void openActivityShootDayLayer();
void openMoJinDialog();
void openMoJinAwardDialog();
void openGuiBaiDialog();
void openLandReward();
void openSevenLogin();
void openTotalLoginAwardDialog();
void openChest(const NetPacket_AwardItemsShowTip& award);
void openLevelUpgradeGiftDialog();
void openNewbicActivityShopDialog();
void openNewbicActivityTreasureBowlDialog();
void openItemSetListDialog(const ItemDropSumListAttribute* items);
void openItemSetListDialog(const _GUID& itemSet);

// ---- The game itself

void openSetUpDialog();
void openHelperDialog(int topic);
void openGolbalMapLayer();
void PlayMissionAnimate(const _GUID& cutScene);

// ---- The HUD itself

// What interrupts the player comes when he has seen what he gained. Without a town, at once.
void tellAfterGains(const std::function<void()>& story);
// Shows that step of the guide; with 0, whatever is due.
void openLeadLayerForMainMissionTrack(int step, int mode = 0);
void followMainMission();                // the hero sets out, or the player is told that there is none
void followMission(unsigned missionId);  // the same for one of the tracker
int GetCurMainMissionID();               // the first of the main line that the hero holds, or 0
void closeScdBtns(bool animated);        // folds the rows of buttons away
bool isMainBtnValid(int tag);
void UpdataSortBtnShow();                   // the way to the rankings, by the hero's level
void OnAchievementActive(bool show);        // the badge on the achievements' button
void stopChatAnimate(const XString& name);  // if the chat flashes for this sender; an empty name: for any

}  // namespace Tarnhold
