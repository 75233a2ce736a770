// How dialogs lead to each other, and what else they ask of the town's HUD. Without a town nothing opens.
#pragma once

#include <functional>
#include <string_view>
#include <typeinfo>

#include "Classes/common/hud_screens.h"
#include "foundation/shared_ptr.h"
#include "foundation/xstring.h"

struct _GUID;

namespace engine {
class Node;
}

namespace Tarnhold {

class CommonLayer;
class PurchaseInterface;
class QXPetUnit;
struct NetPacket_AwardItemsShowTip;
struct NetPacket_GlobalBoss_Award;
enum class BattleKind;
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
// Both leave the chat and the toggle; the first also the hero's status and the gifts.
constexpr unsigned kBesideSmallDialog = 0x38F, kBesideFarm = 0x40F;
void openFullscreen(std::string_view className, unsigned areas = kNoArea);
void openCentred(std::string_view className, unsigned areas = kCenterMask);
void closeUI(engine::Node* dialog);  // it alone: gameApp().popTopmostUI() closes all above it, too

// Where a function leads: from the HUD's buttons, a mission's goal, a task of the day, or advice. A forge's
// page takes the equipment as its parameter. Some functions have no dialog.
void openFunction(OpenMainBtnClassify function, int parameter = 0);
template <OpenMainBtnClassify function>  // for tables
void openFunction() {
    openFunction(function);
}

// ---- Those that need no preparing

// clang-format off
inline void openMagicEquipDialg() { openFullscreen("CMagicEquipLayer"); }
inline void openMeetFamousDialog() { openCentred("CFamousMeetLayer", kNoArea); }
inline void openVisitInfoFamousDialog() { openCentred("CFamousVisitInfoLayer", kNoArea); }
inline void openStoreComfirmDialog() { openCentred("StoreComfirmLayer", kNoArea); }
inline void openChargeInputDialog() { openCentred("ChargeMainLayer", kBesideSmallDialog); }
inline void openVIPDialog() { openFullscreen("CVIPLayer"); }
inline void openFirstPayDialog() { openFullscreen("CFirstPayLayer"); }
inline void openExchangeCoinDialog() { openFullscreen("ExchangeCoinLayer"); }
inline void openGuildGongGaoDialog() { openCentred("CGuildGongGaoLayer", kNoArea); }
inline void openMailBoxDialog() { openCentred("CMailBoxLayer", kNoArea); }
inline void openTopListDialog() { openCentred("TopListLayer"); }
inline void openTimePrisionDialog() { openCentred("CTimePrisionLayer", kNoArea); }
inline void openPKActivityDialog() { openFullscreen("CPKActivityLayer", kBesideSmallDialog); }
inline void openMissionDialog() { openFullscreen("CMissionLayer"); }
inline void openDailyMissionDialog() { openFullscreen("DailyMissionLayer"); }
inline void openActiveDialog() { openFullscreen("CActiveLayer"); }
inline void openActivityListDialog() { openCentred("CActivityListLayer", kBesideSmallDialog); }
inline void openFixTimeActivity() { openFullscreen("CFixTimeActivityLayer"); }
inline void openCanDODialog() { openFullscreen("CanDoLayer"); }
inline void openSevenLogin() { openFullscreen("CLoginSevenDayActivityLayer"); }
inline void openTotalLoginAwardDialog() { openFullscreen("CTotalLoginAwardLayer"); }
inline void openNewbicActivityShopDialog() { openFullscreen("NewbieActivityShopLayer"); }
inline void openNewbicActivityTreasureBowlDialog() { openFullscreen("NewbieActivityTreasureBowlLayer"); }
inline void openSetUpDialog() { openFullscreen("CSetUpLayer"); }
// clang-format on

// ---- Those that are opened from below, too

#define ASKED(opener, ...) void opener(__VA_ARGS__);
HUD_REQUESTS(ASKED)
#undef ASKED

// ---- The hero, his goods and his followers

void openRoleAttDialog();
void openEquipKitbagDialog();
void requestTargetDialog(const XString& player);
void openEquipAdvancedDialg(int equipIndex);
void openEquipGemComposeDialg();
void openFashionDialog();
void openPetInfoDialog(const stl::shared_ptr<QXPetUnit>& pet);
void openOriginalDialog();

// ---- Shops and payment

void openShopKitbagDialog(PurchaseInterface* goods);
void requestStoreDialog();  // it opens when the server has answered

// ---- Other players

void openSocietyDialog(int page, const XString& name, int kind);
void openPKApplyDialog(const XString& opponent);
void openGuildDialog();
void openFriendHomeDialog(const XString& name);

// ---- Battles and rankings

void openAthleticsDialog();
void requestCombatSortDialog();  // it opens when the server has answered
void openBattleActivityFixTimeDialog(unsigned activityId);
void openAgainBattle();  // that of an activity, from within it
void openBattleFailLayer(BattleKind lost);
void enterGlobalBoss();
void openGlobalBossResult(const NetPacket_GlobalBoss_Award& award);

// ---- Missions, activities and gifts

void openAchievementsDialog();
void openActivityLotteryDrawLayer();
void openActivityShootDayLayer();
void openChest(const NetPacket_AwardItemsShowTip& award);
void openItemSetListDialog(const _GUID& itemSet);

// ---- The game itself

void openHelperDialog(int topic);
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
