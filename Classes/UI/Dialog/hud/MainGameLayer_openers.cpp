// The way to each of the HUD's dialogs. One that needs preparing is fetched with getDialog<Class>(), told
// what to show, and then opened.
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/activities/battle_activity_fixtime_layer.h"
#include "Classes/UI/Dialog/activities/battle_activity_layer.h"
#include "Classes/UI/Dialog/activities/helper_layer.h"
#include "Classes/UI/Dialog/activities/item_set_list_layer.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"
#include "Classes/UI/Dialog/contests/pk_answer_layer.h"
#include "Classes/UI/Dialog/contests/pk_apply_layer.h"
#include "Classes/UI/Dialog/contests/top_list_layer.h"
#include "Classes/UI/Dialog/hero/chests_open_layer.h"
#include "Classes/UI/Dialog/home/friend_home_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/society/society_layer.h"
#include "Classes/UI/Dialog/stages/battle_stage_choose_layer.h"
#include "Classes/UI/Dialog/stages/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/stages/fight_result_layer.h"
#include "Classes/UI/Dialog/town/MainGameScene.h"
#include "Classes/app/GameApp.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/qx_subject_home.h"
#include "Classes/subject/qx_subject_lotterydraw.h"
#include "Classes/subject/qx_subject_time_prision.h"
#include "Classes/unit/open_main_btn_classify.h"
#include "Classes/unit/qx_herounit.h"
#include "Classes/unit/qx_playerunit.h"
#include "Classes/unit/qx_store.h"

namespace Tarnhold {

namespace {

// Both masks leave the chat and the toggle; the first also the hero's status and the gifts.
constexpr unsigned kBesideSmallDialog = 0x38F, kBesideFarm = 0x40F;

enum ButtonTag {
    kBefriendTag = 4354,
    kDetailsTag = 4355,
    kWhisperTag = 4356,
    kChallengeTag = 4357,
    kChatTag = 4500,
    kToggleTag = 4600,
};

}  // namespace

void CMainGameLayer::openFullscreen(std::string_view className, unsigned mask) {
    pushFullscreenUI(getDialog(className), mask);
}

void CMainGameLayer::openCentred(std::string_view className, unsigned mask) {
    pushCenterUI(getDialog(className), mask);
}

// ---- Shops and payment. Some of these lead to each other, so an open one is closed and comes anew on top.

void CMainGameLayer::requestStoreDialog() {
    gameApp().store->RequestStoreVersion();
    WaitingNote::awaitDialog();
}

void CMainGameLayer::openStoreDialog() {
    closeUI(findDialog("StoreLayer"));
    openFullscreen("StoreLayer");
}

void CMainGameLayer::openStoreComfirmDialog() {
    openCentred("StoreComfirmLayer", kNoArea);
}

void CMainGameLayer::openChargeInputDialog() {
    closeUI(findDialog("ChargeMainLayer"));
    openCentred("ChargeMainLayer", kBesideSmallDialog);
}

void CMainGameLayer::openVIPDialog() {
    closeUI(findDialog("CVIPLayer"));
    openFullscreen("CVIPLayer");
}

void CMainGameLayer::openFirstPayDialog() {
    openFullscreen("CFirstPayLayer");
}

void CMainGameLayer::openExchangeCoinDialog() {
    openFullscreen("ExchangeCoinLayer");
}

void CMainGameLayer::openRedeemCodeDialog() {
    openCentred("RedeemCodeLayer");
}

// ---- Other players

void CMainGameLayer::openSocietyDialog(int page, const XString& name, int kind) {
    if (auto* dialog = getDialog<SocietyLayer>()) {
        dialog->setInteractive(SocietyInteractiveClassify(kind));
        dialog->setState(page);
        dialog->setFriendName(name);
    }
    openFullscreen("SocietyLayer");
}

void CMainGameLayer::openPrivateChatDialog(const XString& partner) {
    if (partner.IsEmpty()) return;
    if (auto* dialog = getDialog<ChatPrivateLayer>()) dialog->setTargetName(partner);
    openCentred("ChatPrivateLayer", kBesideSmallDialog);
}

void CMainGameLayer::openGuildDialog() {
    CLeadInfoLayer::Close(nullptr);
    openFullscreen("CGuildLayer");
}

void CMainGameLayer::openGuildGongGaoDialog() {
    openCentred("CGuildGongGaoLayer", kNoArea);
}

void CMainGameLayer::openMailBoxDialog() {
    openCentred("CMailBoxLayer", kNoArea);
}

void CMainGameLayer::openHomeDialog() {
    openFullscreen("CHomeFarmLayer", kBesideFarm);
}

void CMainGameLayer::openFriendHomeDialog(const XString& name) {
    const auto home = leadSubject(&QXHeroUnit::homeSubject);
    if (name.IsEmpty() || !home || !getDialog("CFriendHomeLayer")) return;
    if (auto* dialog = getDialog<CFriendHomeLayer>()) dialog->reset();
    home->QueryFriendFarmData(name);
    openFullscreen("CFriendHomeLayer", kBesideFarm);
}

void CMainGameLayer::btnScdbtnFriendCallback(engine::Object*) {
    setMainBtnEffect(OpenMainBtn_Friends, false);
    const auto target = targetUnit_.lock();
    const bool isPlayer = dynamic_cast<const QXPlayerUnit*>(target.get());
    openSocietyDialog(0, isPlayer ? target->get_Name() : XString(), 0);
}

void CMainGameLayer::btnCallback(engine::Object* sender) {
    const engine::Node* button = sender ? sender->asNode() : nullptr;
    if (!button) return;
    const auto target = targetUnit_.lock();
    const XString name = target ? target->get_ShowName() : XString();
    switch (button->getTag()) {
        case kBefriendTag:
            return openSocietyDialog(0, name, 0);
        case kDetailsTag:
            return acquireTargetDetails();
        case kWhisperTag:
            return openPrivateChatDialog(name);
        case kChallengeTag:
            if (!target) return;
            openPKApplyDialog(name);
            if (gameApp().mainScene) gameApp().mainScene->onTargetUnitChanged({});
            return;
        case kChatTag:
            return openChatDialog();
        case kToggleTag:
            return setFuncBtnOpenOrClose(!areFuncBtnsOpen());
    }
}

void CMainGameLayer::openPKApplyDialog(const XString& opponent) {
    if (auto* dialog = getDialog<CPKApplyLayer>()) dialog->SetTargetName(opponent);
    openCentred("CPKApplyLayer", kBesideSmallDialog);
}

// It comes unasked. A second challenge takes the place of the first.
void CMainGameLayer::openPKAnswerDialog(const XString& challenger, int stake) {
    auto* dialog = getDialog<CPKAnswerLayer>();
    if (!dialog) return;
    dialog->SetInfo(challenger, stake);
    pushFullscreenUI(dialog, kBesideSmallDialog);
}

void CMainGameLayer::openChatDialog() {
    if (chatFlashes_) {
        chatDialog_->setChannel(Chat_Private);
        stopChatAnimate({});
    }
    pushFullscreenUI(chatDialog_, kNoArea);
}

// ---- Battles and rankings

void CMainGameLayer::openBattleStageChooseDialog() {
    if (auto* map = getDialog<CBattleStageChooseLayer>()) map->initBattleStages();
    openFullscreen("CBattleStageChooseLayer");
}

void CMainGameLayer::openFightResultDialog(const NetPacket_BattleAward& award, bool chest) {
    auto* dialog = getDialog<FightResultLayer>();
    if (!dialog) return;
    dialog->setResult(award, chest);
    pushCenterUI(dialog);
}

void CMainGameLayer::addQuickAttackAward(const NetPacket_BattleAward& award) {
    if (auto* dialog = getDialog<DungeonSweepLayer>()) dialog->AddAward(award);
}

void CMainGameLayer::openBattleFailLayer() {
    openFullscreen("BattleFailLayer");
}

void CMainGameLayer::openAthleticsDialog() {
    openFullscreen("AthleticsLayer");
}

void CMainGameLayer::openTopListDialog() {
    if (auto* best = getDialog<TopListLayer>()) best->RefreshArwardList();
    openCentred("TopListLayer");
}

void CMainGameLayer::requestCombatSortDialg() {
    const auto boards = leadSubject(&QXHeroUnit::timePrisionSubject);
    if (!boards) return;
    boards->OpenRankings();
    WaitingNote::awaitDialog();
}

void CMainGameLayer::openCombatSortDialg() {
    openFullscreen("CombatSortLayer");
}

void CMainGameLayer::openDynastyFightDialog() {
    closeUI(findDialog("DynastyFightLayer"));
    openFullscreen("DynastyFightLayer");
}

void CMainGameLayer::openTimePrisionDialog() {
    openCentred("CTimePrisionLayer", kNoArea);
}

void CMainGameLayer::openPKActivityDialog() {
    openFullscreen("CPKActivityLayer", kBesideSmallDialog);
}

// These take the place of the talk with the resident who offers them.
void CMainGameLayer::openBattleActivityDialog(const _GUID& battle, unsigned activityId) {
    closeTopmostUI();
    if (auto* dialog = getDialog<CBattleActivityLayer>()) dialog->SetBattleActivityID(battle, activityId);
    openFullscreen("CBattleActivityLayer");
}

void CMainGameLayer::openBattleActivityFixTimeDialog(unsigned activityId) {
    closeTopmostUI();
    if (auto* dialog = getDialog<CBattleactivityfixtimelayer>()) dialog->SetActivityID(activityId);
    openFullscreen("CBattleactivityfixtimelayer");
}

void CMainGameLayer::openBattleActivityFixTimeDialogIfDue(unsigned activityId) {
    auto* dialog = getDialog<CBattleactivityfixtimelayer>();
    if (dialog) dialog->SetActivityID(activityId);
    if (!dialog || dialog->IsEnterInterface()) openBattleActivityFixTimeDialog(activityId);
}

// ---- Missions, activities and gifts

void CMainGameLayer::openMissionDialog() {
    openFullscreen("CMissionLayer");
}

void CMainGameLayer::openDailyMissionDialog() {
    openFullscreen("DailyMissionLayer");
}

void CMainGameLayer::openAchievementsDialog() {
    constexpr int kGuideArrowTag = 9620;
    openFullscreen("CAchievementsLayer");
    showPart(this, kGuideArrowTag, false);
}

void CMainGameLayer::openActiveDialog() {
    openFullscreen("CActiveLayer");
}

void CMainGameLayer::openActivityListDialog() {
    openCentred("CActivityListLayer", kBesideSmallDialog);
}

void CMainGameLayer::openGameActivity() {
    openFullscreen("CGameActivityLayer");
}

void CMainGameLayer::openEveryDayGameActivity() {
    openFullscreen("CGameEveryDayActivityLayer");
}

void CMainGameLayer::openFixTimeActivity() {
    openFullscreen("CFixTimeActivityLayer");
}

void CMainGameLayer::openActivityLotteryDrawLayer() {
    const auto wheel = leadSubject(&QXHeroUnit::lotteryDrawSubject);
    if (!wheel) return;
    wheel->isOpen ? openFullscreen("CLotteryDrawLayer") : toast("大转盘活动未开启");
}

void CMainGameLayer::openMoJinDialog() {
    openCentred("CActivityMoJinLayer");
}

void CMainGameLayer::openMoJinAwardDialog() {
    openCentred("CActivityMoJinAwardLayer");
}

void CMainGameLayer::openGuiBaiDialog() {
    openCentred("GuiBaiLayer", kNoArea);
}

// It comes unasked, so its lack is no news to the player. Whoever is on his way to a townsman still goes
// there, but doesn't talk to him: that would close the dialog for the rest of the day.
void CMainGameLayer::openLandReward() {
    const auto hero = leadHero();
    if (hero && hero->unitMove.IsMoving())
        hero->unitMove.Init(hero->unitMove.get_Waypoints().back(), nullptr, hero.get(), true);
    pushFullscreenUI(getDialog("CLandRewardLayer"), kNoArea);
}

void CMainGameLayer::openSevenLogin() {
    openFullscreen("CLoginSevenDayActivityLayer");
}

void CMainGameLayer::openTotalLoginAwardDialog() {
    openFullscreen("CTotalLoginAwardLayer");
}

// Behind the list of awards from which he may have opened it, nobody would see the chest.
void CMainGameLayer::openChest(const NetPacket_AwardItemsShowTip& award) {
    const MainGameScene* town = gameApp().mainScene.get();
    CMainGameFuncLayer* overlay = town ? town->m_pMainFuncLayer : nullptr;
    if (overlay && overlay->hasOpenAwards()) return overlay->awardItem(award.items);
    CChestsOpenLayer* chest = award.items.empty() ? nullptr : getDialog<CChestsOpenLayer>();
    if (chest) chest->openChestsDropLayer(award);
}

void CMainGameLayer::openLevelUpgradeGiftDialog() {
    openFullscreen("CLevelUpGiftLayer");
}

void CMainGameLayer::openNewbicActivityShopDialog() {
    openFullscreen("NewbieActivityShopLayer");
}

void CMainGameLayer::openNewbicActivityTreasureBowlDialog() {
    openFullscreen("NewbieActivityTreasureBowlLayer");
}

void CMainGameLayer::openItemSetListDialog(const ItemDropSumListAttribute* items) {
    if (auto* dialog = getDialog<CItemSetlistLayer>()) dialog->setDatas(items);
    openCentred("CItemSetlistLayer", kBesideSmallDialog);
}

void CMainGameLayer::openItemSetListDialog(const _GUID& itemSet) {
    if (auto* dialog = getDialog<CItemSetlistLayer>()) dialog->setDatas(itemSet);
    openCentred("CItemSetlistLayer", kBesideSmallDialog);
}

// ---- The game itself

void CMainGameLayer::openSetUpDialog() {
    openFullscreen("CSetUpLayer");
}

void CMainGameLayer::openHelperDialog(int topic) {
    if (auto* guide = getDialog<HelperLayer>()) guide->setChoose(unsigned(topic));
    openFullscreen("HelperLayer");
}

void CMainGameLayer::openGolbalMapLayer() {
    openFullscreen("GlobalMapLayer");
}

void CMainGameLayer::PlayMissionAnimate(const _GUID& cutScene) {
    openFullscreen("MissionAnimateLayer");
    if (MissionAnimateLayer* player = getMissionAnimateLayer()) player->SetId(cutScene, true);
}

}  // namespace Tarnhold
