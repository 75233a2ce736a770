// The town's HUD. Each section has a source file.
#pragma once

#include <string_view>
#include <typeinfo>
#include <vector>

#include "Classes/UI/Dialog/hud/button_row.h"
#include "Classes/UI/Dialog/hud/dialog_stack.h"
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

class CMainGameLayer : public DialogStack {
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
    LAYOUT_CALLBACKS(CMainGameLayer, DialogStack);

    // Opens the dialog of the function in the low 16 bits, with the high 16 as its parameter. It ends the
    // HUD's action with this tag, by which the call may have been delayed.
    static constexpr int kDelayedFunctionTag = -11;
    void DelayFunctionCallback(int code);

private:
    template <auto operation, auto... arguments>
    void calls(engine::Object*);
    template <auto opener, auto... arguments>
    void opens(engine::Object*);
    template <OpenMainBtnClassify function>
    void opensFunction(engine::Object*);
    template <int page>
    void showsUserCenter(engine::Object*);
    void ignores(engine::Object*) {}
    void btnBuyStamina(engine::Object* sender);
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
    struct Purse {
        CTTFLabel* amount;  // which shortens copper; the control writes both in full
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
    void lineUpOffers();
    void updateTipInfos(TipInfoEvent event, long long id, const XString& name);
    void showReminder(bool lit);
    void setMainBtnShowTip(const XString& name, bool on);

    struct {
        engine::Node *button, *icon, *mark;
        TimeCountCtl* countdown;
    } onlineAward_{};
    FirstDayButton firstDay_{};
    std::vector<std::pair<engine::Node*, engine::Point>> offers_;  // in a row, with their places
    bool chatFlashes_ = false;
    XString chatSender_;  // whose private message makes the chat button flash

    // ---- the target panel, the talk and the map's name: MainGameLayer_target.cpp
public:
    void setTargetUnit(const stl::shared_ptr<QXUnit>& unit) { targetUnit_ = unit; }
    const stl::weak_ptr<QXUnit>& getTargetUnit() const { return targetUnit_; }
    void setTargetRoleDataShowOrHide(bool show);
    void acquireTargetDetails();
    void requestDetailsOf(const XString& player);
    bool awaitsDetails() const;  // no more when the dialog in which he asked has been closed
    void ShowTalkToNpcBtn(const QXPopulaceUnit* npc);  // null hides it
    InteractiveLayer* getInteractiveLayer();           // built on first use and kept; null when that fails
    void showSceneName(const XString& name);           // an empty one: that of the town's map

private:
    int initTargetRoleArea();  // 0, or the tag of what the layout lacks
    void showTargetPanel();
    void hideTargetPanel();

    stl::weak_ptr<QXUnit> targetUnit_;
    engine::Weak<engine::Node> asker_ = this;  // or the dialog over it in which he asked for details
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
    void tellAfterGains(const std::function<void()>& story);
    void tellInTurn();
    void offerGuideInTurn();
    bool awaitsStory() const { return bool(pendingStory_); }
    // Nothing covers what somebody says to him, nor is it told what a chest holds before that opens.
    bool holdsNews() const;

private:
    int initMissionArea();  // 0, or the tracker's tag
    void showMissionAreas(unsigned mask);
    void onMainMissionTrackClicked(engine::Node*) { followMainMission(); }
    void updateMainMissionTrackAnimChanged(float dt);

    CMissionTrackLayer* missionTrack_ = nullptr;
    MainMissionTrackCtl* mainMissionTrack_ = nullptr;

    // ---- the dialogs over it: MainGameLayer_dialogs.cpp
public:
    void backKeyPressed() override;
    InteractiveLayer* getTalkDialog() const { return talkDialog_; }  // null until the first talk
    // The buttons that decide more than which dialog opens.
    void btnCallback(engine::Object* sender);  // the target panel, the chat button and the toggle, by tag
    void btnScdbtnFriendCallback(engine::Object* sender);

private:
    void onDialogOpens() override;
    void onDialogOpened(bool fullscreen) override;
    void onDialogsChanged(unsigned areas) override;
    void openChatDialog();

    unsigned cornerMask_ = ~0u;  // the areas that every visible dialog allows

    // ---- what the models' news bring up: MainGameLayer_reactions.cpp
public:
    // Shows that step of the guide; with 0, whatever is due: the level-up dialog, a new function, or the next
    // step. Mode -2 is the level-up dialog's own call, as it closes.
    void openLeadLayerForMainMissionTrack(int step, int mode);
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
    void tellNext(float dt);
    bool isWeeksGiftDue() const;
    void openWeeksGift();
    bool isInStory() const;
    bool isReading(int mode = 0) const;
    void showNewFunctionGuide();
    void continueNewFunctionGuide();
    void showNextGuideStep();

    bool levelUpPending_ = false, levelEffectPending_ = false;
    // A function whose guide is still to show, or 2000 + a step of the guide.
    unsigned pendingNewFunction_ = 0;
    bool isTelling_ = false, guideIsDue_ = false;
    std::function<void()> pendingStory_;
};

}  // namespace Tarnhold
