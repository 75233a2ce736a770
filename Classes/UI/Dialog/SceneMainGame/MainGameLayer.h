// The town's HUD, its stack of dialogs, and the way to each of them. Each section has a source file.
#pragma once

#include <string_view>
#include <typeinfo>
#include <vector>

#include "Classes/UI/Controller/CommonLayer.h"
#include "Classes/unit/viewed_player.h"
#include "foundation/delegate.h"

struct _GUID;

namespace Tarnhold {

class ChargeMainLayer;
class CMissionTrackLayer;
class InteractiveLayer;
class ItemDropSumListAttribute;
class MainFuncBtn;
class MainMissionTrackCtl;
class PopulaceFunction_Shop_Effector;
class PurchaseInterface;
class QXPetUnit;
class QXPopulaceUnit;
class QXUnit;
class StoreLayer;
struct DialogKind;
enum ChatType : int;
enum OpenMainBtnClassify : int;
enum SingleValueClassify : int;
enum class ChatEvent : int;
enum class InventoryScreenMode;
enum class MissionEvent;
enum class TipInfoEvent : int;

class CMainGameLayer : public CommonLayer {
    // ---- construction, subscriptions and the layout's callbacks: MainGameLayer.cpp
public:
    static CMainGameLayer* create() { return engine::make<CMainGameLayer>(); }
    bool init() override;

    virtual void btnOpenStoreCallback(engine::Object* sender);
    virtual void btnExchangeCoinCallback(engine::Object* sender);
    virtual void btnBagCallback(engine::Object* sender);

private:
    void showHero();

    std::vector<Tovic::Subscription> subscriptions_;

    // ---- the function buttons and the corners: MainGameLayer_buttons.cpp
public:
    void showCorner(unsigned mask);
    void setFuncBtnOpenOrClose(bool open);
    bool areFuncBtnsOpen() const;  // the main row or the column is visible
    void closeScdBtns(bool animated);
    bool showMainBtn(OpenMainBtnClassify id, MissionEvent event, unsigned missionId, int level);
    void setMainBtnEffect(OpenMainBtnClassify id, bool on);

    // ---- the hero's status, timers and signals: MainGameLayer_status.cpp
public:
    void updateTipInfos(TipInfoEvent event, long long id, const XString& name);
    void runChatAnimate();
    void stopChatAnimate(const XString& name);

private:
    engine::Node* chatButton_ = nullptr;
    CommonLayer* chatDialog_ = nullptr;
    bool chatFlashes_ = false;
    XString chatSender_;  // whose private message makes the chat button flash

    // ---- the target panel, the mission tracker, the talk button and the map's name:
    // MainGameLayer_target.cpp
public:
    void setTargetUnit(const stl::shared_ptr<QXUnit>& unit) { targetUnit_ = unit; }
    const stl::weak_ptr<QXUnit>& getTargetUnit() const { return targetUnit_; }
    void setTargetRoleDataShowOrHide(bool show);
    void acquireTargetDetails();
    void updateMainMissionTrack();
    void ShowTalkToNpcBtn(const QXPopulaceUnit* npc);  // null hides it
    void showSceneName(const XString& name);
    virtual InteractiveLayer* getInteractiveLayer();  // built on first use and kept; null when that fails

    ViewedPlayer viewedPlayer;

private:
    // Each answers 0, or the tag of what the layout lacks.
    int initMissionArea();
    int initTargetRoleArea();

    stl::weak_ptr<QXUnit> targetUnit_;
    engine::Node* targetPanel_ = nullptr;
    MainFuncBtn* talkButton_ = nullptr;
    CMissionTrackLayer* missionTrack_ = nullptr;
    MainMissionTrackCtl* mainMissionTrack_ = nullptr;
    InteractiveLayer* talkDialog_ = nullptr;

    // ---- the stack of dialogs: MainGameLayer_stack.cpp
public:
    // A mask has a bit for each area of the HUD that may stay beside the dialog; a full-screen dialog hides
    // those below it. A replace empties the stack first. Null, and a node that is stacked already, are
    // ignored.
    static constexpr unsigned kNoArea = 0, kCenterMask = 0xFFFFFFAF;
    void pushUI(engine::Node* node, unsigned mask, bool fullscreen);
    void replaceUI(engine::Node* node, unsigned mask, bool fullscreen);
    void pushCenterUI(engine::Node* node, unsigned mask = kCenterMask) { pushUI(node, mask, false); }
    void pushFullscreenUI(engine::Node* node, unsigned mask) { pushUI(node, mask, true); }
    void replaceCenterUI(engine::Node* node, unsigned mask = kCenterMask) { replaceUI(node, mask, false); }
    void replaceFullscreenUI(engine::Node* node, unsigned mask) { replaceUI(node, mask, true); }

    void popTopmostUI(engine::Node* node, bool = false);  // with all above it
    void closeUI(engine::Node* node);                     // it alone
    virtual void closeTopmostUI();
    void closeAllUI();
    void backKeyPressed() override;

    bool isStacked(const engine::Node* node) const;
    bool isFullscreenUIShowed() const;
    void customshowTopmostUI();
    void customShowCorner();

private:
    struct StackEntry {
        engine::Held<engine::Node> node;
        unsigned mask = 0;
        bool fullscreen = false;
    };

    size_t findEntry(const engine::Node* node) const;  // the size of the stack when it is not there
    void retireEntry(size_t index);
    std::vector<StackEntry> visibleGroup() const;  // from the top down to the first full-screen one

    std::vector<StackEntry> stack_;
    unsigned cornerMask_ = ~0u;  // the areas that every visible dialog allows

    // ---- the dialogs of dialog_table.cpp: MainGameLayer_cache.cpp
public:
    // A dialog is built hidden when it is first asked for, and destroyed when it leaves the stack. Null when
    // the game does not have it yet, or it cannot be built.
    template <class Dialog>
    Dialog* getDialog() {
        return static_cast<Dialog*>(getDialog(typeid(Dialog)));
    }
    CommonLayer* getDialog(std::string_view className);
    CommonLayer* findDialog(std::string_view className) const;  // never builds
    void removeExistLayer(engine::Node* node);

    virtual CommonLayer* getBattleStageChooseLayer();
    virtual CommonLayer* getChargeInputLayer();
    virtual CommonLayer* getFamousLayer();
    virtual ChargeMainLayer* getChargeMainLayer();
    virtual StoreLayer* getStoreLayer();

private:
    struct BuiltDialog {
        const DialogKind* kind = nullptr;
        engine::Held<CommonLayer> layer;
    };

    CommonLayer* getDialog(const std::type_info& type);
    CommonLayer* getDialog(const DialogKind* kind);

    std::vector<BuiltDialog> builtDialogs_;

    // ---- the openers: MainGameLayer_openers.cpp, MainGameLayer_openers_hero.cpp
public:
    // By the class's name in the table. A dialog that the game does not have yet answers with a toast.
    void openFullscreen(std::string_view className, unsigned mask = kNoArea);
    void openCentred(std::string_view className, unsigned mask = kCenterMask);

    // The hero, his goods and his followers.
    void openEquipHeroAttDialog();
    void openRoleAttDialog();
    void openEquipKitbagDialog();
    virtual void openTargetDialog();  // of the viewed player
    virtual void openEquipForgeDialg(int equipIndex);
    virtual void openEquipAdvancedDialg(int equipIndex);
    virtual void openEquipGemDialg(int equipIndex);
    void openEquipGemComposeDialg();
    void openMagicEquipDialg();
    void openSkillDialog(int tab, int skill);
    void openFashionDialog();
    virtual void openChangeNameLayer();
    virtual void openPetDialog(int index);
    void openPetInfoDialog(const stl::shared_ptr<QXPetUnit>& pet);
    void openOriginalDialog();
    virtual void openFamousDialog();
    void openMeetFamousDialog();

    // Shops and payment.
    virtual void openShopKitbagDialog(PurchaseInterface* goods);
    virtual void openShopKitbagDialog(const PopulaceFunction_Shop_Effector* shop, unsigned npcId);
    virtual void openTreasureShopKitbagDialog(unsigned npcId);
    void requestStoreDialog();  // it opens when the server has answered
    virtual void openStoreDialog();
    void openStoreComfirmDialog();
    virtual void openChargeInputDialog();
    void openVIPDialog();
    void openFirstPayDialog();
    void openExchangeCoinDialog();
    virtual void openRedeemCodeDialog();

    // Other players.
    void openSocietyDialog(int page, const XString& name, int kind);
    virtual void openPrivateChatDialog(const XString& partner);
    void openGuildDialog();
    void openGuildGongGaoDialog();
    void openMailBoxDialog();
    virtual void openHomeDialog();
    void openFriendHomeDialog(const XString& name);

    // Battles and rankings.
    virtual void openBattleStageChooseDialog();
    virtual void openBattleFailLayer();
    void openAthleticsDialog();
    void openTopListDialog();
    void requestCombatSortDialg();  // it opens when the server has answered
    virtual void openCombatSortDialg();
    void openDynastyFightDialog();
    void openTimePrisionDialog();
    virtual void openBattleActivityDialog(const _GUID& battle, unsigned activityId);
    void openBattleActivityFixTimeDialog(unsigned activityId);
    virtual void openBattleActivityFixTimeDialogIfDue(unsigned activityId);

    // Missions, activities and gifts.
    void openMissionDialog();
    void openDailyMissionDialog();
    void openAchievementsDialog();
    void openActiveDialog();
    void openActivityListDialog();
    void openGameActivity();
    void openEveryDayGameActivity();
    void openFixTimeActivity();
    void openActivityLotteryDrawLayer();
    virtual void openMoJinDialog();
    virtual void openMoJinAwardDialog();
    virtual void openGuiBaiDialog();
    virtual void openLandReward();
    void openSevenLogin();
    void openTotalLoginAwardDialog();
    void openLevelUpgradeGiftDialog();
    void openNewbicActivityShopDialog();
    void openNewbicActivityTreasureBowlDialog();
    virtual void openItemSetListDialog(const ItemDropSumListAttribute* items);
    void openItemSetListDialog(const _GUID& itemSet);

    // The game itself.
    void openSetUpDialog();
    void openHelperDialog(int topic);
    virtual void openGolbalMapLayer();
    void PlayMissionAnimate(const _GUID& cutScene);

    // The layout's callbacks that decide more than which dialog opens.
    void btnCallback(engine::Object* sender);  // the target panel, the chat button and the toggle, by tag
    void btnScdbtnFriendCallback(engine::Object* sender);
    void btnScdbtnEqiupForgeCallback(engine::Object* sender);

private:
    void openPair(InventoryScreenMode pair, std::string_view left, std::string_view right);
    void openForge(int tab, int equipIndex);
    void openPKApplyDialog();
    void openChatDialog();

    // ---- what the models' news bring up: MainGameLayer_reactions.cpp
public:
    // Shows that step of the guide; with 0, whatever is due: the level-up dialog, a new function, or the next
    // step. Mode -2 is the level-up dialog's own call, as it closes.
    virtual void openLeadLayerForMainMissionTrack(int step, int mode);
    void openLevelUpInfoDialog();
    void offerSevenLoginOnce();                      // in a run of the game, when a gift waits
    bool testisOpenActivityEffect(int level) const;  // an activity opens on the way to that level

private:
    // The four handlers below, and the glow of an activity that a new level opens.
    void subscribeReactions();
    void onChatChanged(ChatEvent event, ChatType channel, const XString& sender);
    void onTipInfoChanged(TipInfoEvent event, long long id, const XString& kindName);
    void onMissionChanged(MissionEvent event, unsigned missionId);
    void OnSingleValueChanged(SingleValueClassify classify, int value, int unitId);
    void openFunctionOfMission(MissionEvent event, unsigned missionId);
    void announceNewFunction(unsigned function);
    bool isGuideHeldBack(int mode) const;
    void showNewFunctionGuide();
    void showNextGuideStep();

    bool levelUpPending_ = false;  // it happened in a battle
    unsigned pendingNewFunction_ =
        0;  // a function whose guide is still to show, or 2000 + a step of the guide
};

}  // namespace Tarnhold
