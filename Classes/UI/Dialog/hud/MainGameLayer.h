// The town's HUD, its stack of dialogs, and the way to each of them. Each section has a source file.
#pragma once

#include <string_view>
#include <typeinfo>
#include <vector>

#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Dialog/hud/button_row.h"
#include "Classes/UI/Dialog/hud/hud_areas.h"
#include "foundation/delegate.h"
#include "foundation/shared_ptr.h"

struct _GUID;

namespace Tarnhold {

class AnchoredPopup;
class BuffUnitCtl;
class ChatLayer;
class CMenuTTFLabel;
class CMissionTrackLayer;
class CommonGrid;
class CProgressTimer;
class CTTFLabel;
class IconValueCtl;
class InteractiveLayer;
class ItemDropSumListAttribute;
class MainFuncBtn;
class MainMissionTrackCtl;
class MissionAnimateLayer;
class NotifyManager;
class PopulaceFunction_Shop_Effector;
class PurchaseInterface;
class QXOnlineAwardSubject;
class QXPetUnit;
class QXPopulaceUnit;
class QXUnit;
class StoreLayer;
class TimeCountCtl;
struct DialogKind;
struct NetPacket_AwardItemsShowTip;
struct NetPacket_BattleAward;
enum ChatType : int;
enum MoneyClassify : int;
enum OpenMainBtnClassify : int;
enum SingleValueClassify : int;
enum class ChatEvent : int;
enum class InventoryScreenMode;
enum class MissionEvent;
enum class PlayerEvent : int;
enum class TipInfoEvent : int;

class CMainGameLayer : public CommonLayer {
    // ---- construction and subscriptions: MainGameLayer.cpp
public:
    CMainGameLayer();  // answers requests from below: MainGameLayer_requests.cpp
    // From its layout; null when that lacks a part. The town fills the hero's plate and purses.
    static CMainGameLayer* create(engine::Node* parent);
    bool initAfterCreate() override;
    void onEnter() override;

    NotifyManager* GetNotifyManager() const { return notifyManager_; }

private:
    void initChatStrips();
    void subscribeDisplays();
    void placeCorners();
    void showStartingState();
    void showWhatWaits();

    Tovic::Subscriptions subscriptions_;
    NotifyManager* notifyManager_ = nullptr;

    // ---- what the layout's buttons do: MainGameLayer_callbacks.cpp
public:
    LAYOUT_CALLBACKS(CMainGameLayer, CommonLayer);

    // Other screens call these, too, without a sender.
    virtual void btnOpenStoreCallback(engine::Object* sender);
    virtual void btnExchangeCoinCallback(engine::Object* sender);
    virtual void btnBagCallback(engine::Object* sender);
    void btnBuyStamina(engine::Object* sender);
    void btnScdAthleticsCallback(engine::Object* sender);
    void btnScdGlobalBossCallback(engine::Object* sender);

    // Opens the dialog of the function in the low 16 bits, with the high 16 as its parameter. It ends the
    // HUD's action with this tag, by which the call may have been delayed.
    static constexpr int kDelayedFunctionTag = -11;
    void DelayFunctionCallback(int code);

private:
    template <auto operation, auto... arguments>
    void calls(engine::Object*);
    template <OpenMainBtnClassify function, auto opener>
    void endsGlowAndCalls(engine::Object*);
    template <int page>
    void showsUserCenter(engine::Object*);
    void ignores(engine::Object*) {}
    void btnTalkToNpcCallback(engine::Object* sender);

    // ---- the function buttons, and when they open: MainGameLayer_buttons.cpp
public:
    // True when this mission event or level has just opened the function's button.
    bool showMainBtn(OpenMainBtnClassify id, MissionEvent event, unsigned missionId, int level);
    bool isMainBtnValid(int tag) const;
    void UpdataSortBtnShow();             // the way to the rankings, by the hero's level
    void showLevelGiftDot();              // while a gift for one of his levels waits
    void OnAchievementActive(bool show);  // the badge on the achievements' button

private:
    struct Occasion {
        MissionEvent event;
        unsigned missionId;
        int level;

        bool opens(const MainFuncBtn* button) const;
        MainFuncBtn* firstOpened(const FunctionButtons& buttons, OpenMainBtnClassify id) const;
    };
    // One of the two that make room for the target panel.
    struct PanelButton {
        MainFuncBtn* button = nullptr;
        engine::Point home;

        bool keep(MainFuncBtn* found);
        void show(bool shown) const;
    };

    // Both answer 0, or the tag of what the layout lacks.
    int initFuncBtnArea();
    int findRows();
    void findLooseButtons();
    void withdrawNewbieOffers();  // once their time has ended
    void measureRows();
    void setMainBtnValid();
    void updateDailyGiftBtns();
    void swapFirstPayForRecharge();
    MainFuncBtn* findFuncButton(int tag) const;
    bool showExchangeBtn();
    bool showMainToolFunBtn(OpenMainBtnClassify id, const ButtonRow& row, const Occasion& occasion);
    bool showGiftFunBtn(OpenMainBtnClassify id, const Occasion& occasion);
    bool showNewbicFunBtn(MainFuncBtn* button, const Occasion& occasion);

    engine::Node* toggle_ = nullptr;
    ButtonRow mainRow_, column_, secondaryRow_, giftRow_;
    ButtonRow closedColumn_;      // stands in the column's place while that is folded away
    FunctionButtons allButtons_;  // but those of the closed column
    PanelButton panelButton_, reminder_;
    MainFuncBtn *socialButton_ = nullptr, *exchangeButton_ = nullptr;
    MainFuncBtn *newbieShopButton_ = nullptr, *treasureBowlButton_ = nullptr;
    engine::Node *rankingButton_ = nullptr, *achievementBadge_ = nullptr;

    // ---- the areas that come and go: MainGameLayer_corners.cpp
public:
    void showCorner(unsigned mask);  // its bits are in hud_areas.h
    void setFuncBtnOpenOrClose(bool open);
    bool areFuncBtnsOpen() const;  // the main row or the column is visible
    void closeScdBtns(bool animated);

private:
    void setCorner(HudCorner slot, engine::Node* node);  // gives it that corner's place in the drawing order
    void showStatusArea(bool shown);
    void foldRowsAtOnce();
    void moveRows(bool unfoldMainRow, bool unfoldColumn);
    void turnToggle(bool open);
    void hideRows();
    void btnSocialCallback(engine::Object* sender);
    void setHorEasebackOut(engine::Node& source);
    void setHorEasebackIn(engine::Node& source);

    engine::Node *statusArea_ = nullptr, *chatButton_ = nullptr, *chatStrip_ = nullptr;
    engine::Point chatButtonHome_, chatStripHome_;
    ChatLayer* chatDialog_ = nullptr;

    // ---- the buttons' glow: MainGameLayer_glow.cpp
public:
    void setMainBtnEffect(OpenMainBtnClassify id, bool on);

private:
    void updateMainEffect(OpenMainBtnClassify id);
    void initMainBtnEffect();
    void setTotalBtnEffect();
    void letGiftsGlowInTurn();

    // ---- the hero's plate, purses, stamina and buffs: MainGameLayer_status.cpp
public:
    void setHead(const XString& path);
    void setName(const XString& name);
    void setLevel(int level);
    void setCombat(int power);
    void setVip(int level);
    void setExp(unsigned exp, unsigned maxExp);
    void setMoney(int copper);
    void setGold(int gold);
    void setStamina(unsigned stamina, unsigned maxStamina);
    void showStaminaTips(bool show);

private:
    void findStatusControls();
    void OnPlayerChanged(PlayerEvent event);
    void OnMoneyChanged(MoneyClassify kind, int value, int change);
    void initStaminaTipsLayer();
    void OneMinuteRefresh();
    void refreshStamina(int secs);  // until the next point comes
    void onStaminnaCDOut();
    void flushBuffGrid();
    BuffUnitCtl* buffCellAt(int index);

    // A layout may leave out any of these controls, and of the signals' below.
    struct {
        engine::Node* head;
        CTTFLabel *vip, *level, *name, *combat, *expText;
        CProgressTimer* expBar;
    } plate_{};
    struct {
        CTTFLabel* amount;
        IconValueCtl* control;
    } copper_{}, gold_{};
    struct {
        CProgressTimer* bar;
        CTTFLabel* text;
        CMenuTTFLabel* tipsButton;
        AnchoredPopup* tips;
        TimeCountCtl *nextPoint, *full;
        CTTFLabel* purchases;
    } stamina_{};
    bool staminaRequested_ = false;
    CommonGrid* buffGrid_ = nullptr;

    // ---- what tells that something waits: MainGameLayer_signals.cpp
public:
    void runChatAnimate();
    void stopChatAnimate(const XString& name);  // if the flash is for this sender; an empty name: for any

private:
    static constexpr auto kWholeTipList = TipInfoEvent(3);

    struct FirstDayButton {
        CMenuTTFLabel* button;
        engine::Node *restingLook, *sparklingLook, *star;

        void offer(bool offered) const;
        void show(bool sparkling) const;
    };

    void findSignalControls();
    void initOnlineAward();
    void onOnlineAwardChanged(const QXOnlineAwardSubject* awards);
    void OnCDTimerOut();
    void btnOnlineAwardCallback(engine::Object* sender);
    void initSevenLogin();
    void hideSevenLogin();
    void updateOnlineAwardChanged(float dt);  // the first day's button, twice a second
    void updateTipInfos(TipInfoEvent event, long long id, const XString& name);
    void showReminder(bool lit);
    void setMainBtnShowTip(const XString& name, bool on);

    struct {
        engine::Node *button, *icon, *mark;
        TimeCountCtl* countdown;
    } onlineAward_{};
    FirstDayButton firstDay_{};
    bool chatFlashes_ = false;
    XString chatSender_;  // whose private message makes the chat button flash

    // ---- the target panel, the talk and the map's name: MainGameLayer_target.cpp
public:
    void setTargetUnit(const stl::shared_ptr<QXUnit>& unit) { targetUnit_ = unit; }
    const stl::weak_ptr<QXUnit>& getTargetUnit() const { return targetUnit_; }
    void setTargetRoleDataShowOrHide(bool show);
    void acquireTargetDetails();
    void ShowTalkToNpcBtn(const QXPopulaceUnit* npc);  // null hides it
    virtual InteractiveLayer* getInteractiveLayer();   // built on first use and kept; null when that fails
    void showSceneName(const XString& name);           // an empty one: that of the town's map

private:
    int initTargetRoleArea();  // 0, or the tag of what the layout lacks
    void showTargetPanel();
    void hideTargetPanel();

    stl::weak_ptr<QXUnit> targetUnit_;
    engine::Node* targetPanel_ = nullptr;
    engine::Point targetPanelAway_;
    MainFuncBtn* talkButton_ = nullptr;
    InteractiveLayer* talkDialog_ = nullptr;
    CTTFLabel* banner_ = nullptr;
    engine::Point bannerHome_;
    XString shownSceneName_;

    // ---- the main mission's button and the mission tracker: MainGameLayer_track.cpp
public:
    CMissionTrackLayer* getMissionTrackLayer() const { return missionTrack_; }
    int GetCurMainMissionID() const;  // the first of the main line that the hero holds, or 0
    void updateMainMissionTrack();
    void showMainMissionTrackAnimation(bool show);  // false ends it for good
    void followMainMission();  // the hero sets out, or the player is told that there is none

private:
    int initMissionArea();  // 0, or the tracker's tag
    void showMissionAreas(unsigned mask);
    void onMainMissionTrackClicked(engine::Node*) { followMainMission(); }
    void updateMainMissionTrackAnimChanged(float dt);

    CMissionTrackLayer* missionTrack_ = nullptr;
    MainMissionTrackCtl* mainMissionTrack_ = nullptr;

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
    bool guideMadeWay_ = false;  // and is due again once no dialog is open

    // ---- the dialogs of dialog_table.cpp: MainGameLayer_cache.cpp
public:
    // A dialog is built hidden when it is first asked for, and destroyed when it leaves the stack. Null when
    // it cannot be built.
    template <class Dialog>
    Dialog* getDialog() {
        return static_cast<Dialog*>(getDialog(typeid(Dialog)));
    }
    CommonLayer* getDialog(std::string_view className);
    CommonLayer* findDialog(std::string_view className) const;  // never builds
    void removeExistLayer(engine::Node* node);

    virtual CommonLayer* getBattleStageChooseLayer();  // null until it has been opened
    virtual CommonLayer* getChargeInputLayer();
    virtual CommonLayer* getFamousLayer();
    virtual StoreLayer* getStoreLayer();
    MissionAnimateLayer* getMissionAnimateLayer();
    void closeChargeInput();
    // These build the dialog, so that it hears the news.
    void prepareFamousDialog(bool& isOpen);
    void prepareDynastyFightDialog();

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
    // By the class's name in the table.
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
    void openStorePage(unsigned page);
    void openStoreComfirmDialog();
    virtual void openChargeInputDialog();
    void openVIPDialog();
    void openFirstPayDialog();
    void openExchangeCoinDialog();
    virtual void openRedeemCodeDialog();

    // Other players.
    void openSocietyDialog(int page, const XString& name, int kind);
    virtual void openPrivateChatDialog(const XString& partner);
    void openPKApplyDialog(const XString& opponent);
    void openPKAnswerDialog(const XString& challenger, int stake);
    void openGuildDialog();
    void openGuildGongGaoDialog();
    void openMailBoxDialog();
    virtual void openHomeDialog();
    void openFriendHomeDialog(const XString& name);

    // Battles and rankings.
    virtual void openBattleStageChooseDialog();
    void openFightResultDialog(const NetPacket_BattleAward& award, bool chest);
    void addQuickAttackAward(const NetPacket_BattleAward& award);
    virtual void openBattleFailLayer();
    void openAthleticsDialog();
    void openTopListDialog();
    void requestCombatSortDialg();  // it opens when the server has answered
    virtual void openCombatSortDialg();
    void openDynastyFightDialog();
    void openTimePrisionDialog();
    void openPKActivityDialog();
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
    void openChest(const NetPacket_AwardItemsShowTip& award);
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
    void tellInTurn();
    void tellNext(float dt);
    bool isWeeksGiftDue() const;
    void openWeeksGift();
    bool isReading(int mode = 0) const;
    void showNewFunctionGuide();
    void continueNewFunctionGuide();
    void showNextGuideStep();

    bool levelUpPending_ = false, levelEffectPending_ = false;
    // A function whose guide is still to show, or 2000 + a step of the guide.
    unsigned pendingNewFunction_ = 0;
    bool guideAwaitsTurn_ = false;
};

}  // namespace Tarnhold
