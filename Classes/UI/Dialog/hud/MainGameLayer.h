// The town's HUD: its parts, and the dialogs over them.
#pragma once

#include "Classes/UI/Dialog/hud/chat_corner.h"
#include "Classes/UI/Dialog/hud/dialog_stack.h"
#include "Classes/UI/Dialog/hud/function_rows.h"
#include "Classes/UI/Dialog/hud/hero_status.h"
#include "Classes/UI/Dialog/hud/hud_areas.h"
#include "Classes/UI/Dialog/hud/hud_offers.h"
#include "Classes/UI/Dialog/hud/main_buttons.h"
#include "Classes/UI/Dialog/hud/mission_area.h"
#include "Classes/UI/Dialog/hud/scene_banner.h"
#include "Classes/UI/Dialog/hud/target_panel.h"
#include "Classes/UI/Dialog/hud/town_news.h"

namespace Tarnhold {

class InteractiveLayer;
class QXPopulaceUnit;

class CMainGameLayer : public DialogStack {
public:
    CMainGameLayer();
    // From its layout; null when that lacks a part. The town fills the hero's plate and purses.
    static CMainGameLayer* create(engine::Node* parent);
    bool initAfterCreate() override;
    void onEnter() override;
    void backKeyPressed() override;
    void renew() override { status->flushBuffGrid(); }
    void askAgain() override;

    HeroStatus* const status;
    ChatCorner* const chat;
    HudOffers* const offers;
    FunctionRows* const rows;
    MainButtons* const buttons;
    TargetPanel* const target;
    SceneBanner* const banner;
    MissionArea* const missions;
    TownNews* const news;

    // For those who don't care which part does it.
    NotifyManager* GetNotifyManager() const { return buttons->notifyManager; }
    void setMainBtnEffect(OpenMainBtnClassify id, bool on) { buttons->setMainBtnEffect(id, on); }
    bool isMainBtnValid(int tag) const { return buttons->isMainBtnValid(tag); }
    void UpdataSortBtnShow() { buttons->UpdataSortBtnShow(); }
    void OnAchievementActive(bool show) { buttons->OnAchievementActive(show); }
    void closeScdBtns(bool animated) { rows->closeScdBtns(animated); }
    void stopChatAnimate(const XString& name) { chat->stopChatAnimate(name); }
    void refreshStamina(int secs) { status->refreshStamina(secs); }
    int GetCurMainMissionID() const { return missions->GetCurMainMissionID(); }
    void openLevelUpInfoDialog() { news->openLevelUpInfoDialog(); }
    void openLeadLayerForMainMissionTrack(int step, int mode) {
        news->openLeadLayerForMainMissionTrack(step, mode);
    }

    // ---- what concerns several parts: MainGameLayer.cpp

    void showCorner(unsigned mask);  // its bits are in hud_areas.h
    void setFuncBtnOpenOrClose(bool open);
    void setVip(int level);
    void hideSevenLogin();
    bool testisOpenActivityEffect(int level) const;  // an activity opens on the way to that level

    // ---- other players, residents, and the dialogs: MainGameLayer_dialogs.cpp

    void acquireTargetDetails();
    void requestDetailsOf(const XString& player);
    bool awaitsDetails() const;  // no more when the dialog in which he asked has been closed
    void ShowTalkToNpcBtn(const QXPopulaceUnit* npc);  // null hides it
    InteractiveLayer* getInteractiveLayer();           // built on first use; null when that fails
    InteractiveLayer* getTalkDialog() const { return talkDialog_; }  // null until the first talk
    void followMainMission();                                        // or ends the talk

    // ---- what the layout's buttons do: MainGameLayer_callbacks.cpp

    LAYOUT_CALLBACKS(CMainGameLayer, DialogStack);
    // Opens the dialog of the function in the low 16 bits, with the high 16 as its parameter. It ends the
    // HUD's action with this tag, by which the call may have been delayed.
    static constexpr int kDelayedFunctionTag = -11;
    void DelayFunctionCallback(int code);
    void btnCallback(engine::Object* sender);  // the target panel, the chat button and the toggle, by tag
    void btnScdbtnFriendCallback(engine::Object* sender);

private:
    void answerRequests();  // from below
    void subscribeDisplays();
    void setCorner(HudCorner slot, engine::Node* node);  // gives it that corner's place in the drawing order
    void placeCorners();
    void showStartingState();
    void showWhatWaits();

    void onDialogOpens() override;
    void onDialogOpened(bool fullscreen) override;
    void onDialogsChanged(unsigned areas) override;

    template <auto operation, auto... arguments>
    void calls(engine::Object*);
    template <auto opener, auto... arguments>
    void opens(engine::Object*);
    template <OpenMainBtnClassify function>
    void opensFunction(engine::Object*);
    void ignores(engine::Object*) {}
    void btnSocialCallback(engine::Object* sender);
    void btnStaminaTips(engine::Object* sender);
    void btnBuyStamina(engine::Object* sender);

    unsigned cornerMask_ = ~0u;                // the areas that every visible dialog allows
    engine::Weak<engine::Node> asker_ = this;  // or the dialog over it in which he asked for details
    XString asked_;                            // about whom
    MainFuncBtn* talkButton_ = nullptr;
    InteractiveLayer* talkDialog_ = nullptr;
    Tovic::Subscriptions subscriptions_;
};

}  // namespace Tarnhold
