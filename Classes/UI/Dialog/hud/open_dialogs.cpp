// The way to each of the HUD's dialogs. One that needs preparing is fetched with getDialog<Class>(), told
// what to show, and then opened.
#include "Classes/UI/Dialog/dialogs.h"

#include <algorithm>

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/pictures_ahead.h"
#include "Classes/UI/Dialog/activities/battle_activity_fixtime_layer.h"
#include "Classes/UI/Dialog/activities/battle_activity_layer.h"
#include "Classes/UI/Dialog/activities/helper_layer.h"
#include "Classes/UI/Dialog/activities/item_set_list_layer.h"
#include "Classes/UI/Dialog/battle/battle_begin_layer.h"
#include "Classes/UI/Dialog/chat/ChatPrivateLayer.h"
#include "Classes/UI/Dialog/contests/duel_answer_layer.h"
#include "Classes/UI/Dialog/contests/duel_apply_layer.h"
#include "Classes/UI/Dialog/contests/world_boss_result.h"
#include "Classes/UI/Dialog/hero/chests_open_layer.h"
#include "Classes/UI/Dialog/home/friend_home_layer.h"
#include "Classes/UI/Dialog/hud/MainGameLayer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/dialog_table.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/UI/Dialog/missions/mission_animate_layer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/UI/Dialog/shops/StoreLayer.h"
#include "Classes/UI/Dialog/society/society_layer.h"
#include "Classes/UI/Dialog/stages/dungeon_sweep_layer.h"
#include "Classes/UI/Dialog/stages/fight_result_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/subject/contests/qx_subject_world_boss.h"
#include "Classes/subject/home/qx_subject_home.h"
#include "Classes/subject/lotteries/qx_subject_lotterydraw.h"
#include "Classes/unit/goods/qx_store.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "Classes/unit/hero/qx_herounit.h"

namespace Tarnhold {

namespace {

DialogStack* hudsDialogs() {
    return gameApp().mainLayer.get();
}

}  // namespace

// ---- Any dialog

CommonLayer* getDialog(const std::type_info& type) {
    DialogStack* dialogs = hudsDialogs();
    return dialogs ? dialogs->getDialog(type) : nullptr;
}

CommonLayer* getDialog(std::string_view className) {
    DialogStack* dialogs = hudsDialogs();
    return dialogs ? dialogs->getDialog(className) : nullptr;
}

CommonLayer* findDialog(std::string_view className) {
    const DialogStack* dialogs = hudsDialogs();
    return dialogs ? dialogs->findDialog(className) : nullptr;
}

void readDialogAhead(std::string_view className) {
    const DialogKind* kind = findDialogKind(className);
    if (!kind || findDialog(className)) return;
    readLayoutsAhead(Soon::next, {(XString("ui/config/") + kind->layout).c_str()});
}

const engine::Node* topmostDialog() {
    const DialogStack* dialogs = hudsDialogs();
    return dialogs ? dialogs->getTopmostUI() : nullptr;
}

void openFullscreen(std::string_view className, unsigned areas) {
    if (DialogStack* dialogs = hudsDialogs()) dialogs->bringUp(dialogs->getDialog(className), areas, true);
}

void openCentred(std::string_view className, unsigned areas) {
    if (DialogStack* dialogs = hudsDialogs()) dialogs->bringUp(dialogs->getDialog(className), areas, false);
}

void closeUI(engine::Node* dialog) {
    if (DialogStack* dialogs = hudsDialogs()) dialogs->closeUI(dialog);
}

void closeAllUI() {
    if (DialogStack* dialogs = hudsDialogs()) dialogs->closeAllUI();
}

// ---- Functions

void openFunction(OpenMainBtnClassify function, int parameter) {
    constexpr struct {
        OpenMainBtnClassify function;
        void (*open)(int parameter);
    } kDialogs[] = {
        {OpenMainBtn_CultureGod, [](int) { openOriginalDialog(); }},
        {OpenMainBtn_Pet, [](int) { openPetDialog(0); }},
        {OpenMainBtn_Home, [](int) { openHomeDialog(); }},
        {OpenMainBtn_Forge, openEquipForgeDialg},
        {OpenMainBtn_Advance, openEquipAdvancedDialg},
        {OpenMainBtn_InlayGem, openEquipGemDialg},
        {OpenMainBtn_ComposeGem, [](int) { openEquipGemComposeDialg(); }},
        {OpenMainBtn_Skill, [](int) { openSkillDialog(-1, -1); }},
        {OpenMainBtn_Famous, [](int) { openFamousDialog(); }},
        {OpenMainBtn_Guild, [](int) { openGuildDialog(); }},
        {OpenMainBtn_Lottery, [](int) { openActivityLotteryDrawLayer(); }},
        {OpenMainBtn_FirstPay, [](int) { openFirstPayDialog(); }},
        {OpenMainBtn_Arena, [](int) { openAthleticsDialog(); }},
        {OpenMainBtn_NewbieShop, [](int) { openNewbicActivityShopDialog(); }},
        {OpenMainBtn_Daily, [](int) { openGameActivity(); }},
        {OpenMainBtn_Store, [](int) { requestStoreDialog(); }},
        {OpenMainBtn_Activeness, [](int) { openActiveDialog(); }},
        {OpenMainBtn_Recharge, [](int) { openChargeInputDialog(); }},
        {OpenMainBtn_Achievement, [](int) { openAchievementsDialog(); }},
        {OpenMainBtn_ExchangeCoin, [](int) { openExchangeCoinDialog(); }},
    };
    const auto* dialog = std::ranges::find_if(kDialogs, [=](auto& one) { return one.function == function; });
    if (dialog != std::end(kDialogs)) dialog->open(parameter);
}

// ---- Shops and payment

void requestStoreDialog() {
    gameApp().store->RequestStoreVersion();
    WaitingNote::awaitDialog();
}

void openStoreDialog() {
    openFullscreen("StoreLayer");
}

void openStorePage(StorePage page) {
    requestStoreDialog();
    if (auto* store = getDialog<StoreLayer>()) store->SwitchPage(page);
}

void openRedeemCodeDialog() {
    openCentred("RedeemCodeLayer");
}

// Amounts of the player's choice have no button here. A platform's build that sells them opens the dialog.
void closeChargeInput() {
    gameApp().popTopmostUI(findDialog("ChargeInputLayer"));
}

// ---- Other players

void openSocietyDialog(int page, const XString& name, int kind) {
    if (auto* dialog = getDialog<SocietyLayer>()) {
        dialog->setInteractive(SocietyInteractiveClassify(kind));
        dialog->setState(page);
        dialog->setFriendName(name);
    }
    openFullscreen("SocietyLayer");
}

void openPrivateChatDialog(const XString& partner) {
    if (partner.IsEmpty()) return;
    if (auto* dialog = getDialog<ChatPrivateLayer>()) dialog->setTargetName(partner);
    openCentred("ChatPrivateLayer", kBesideSmallDialog);
}

void openGuildDialog() {
    CLeadInfoLayer::Close(nullptr);
    openFullscreen("CGuildLayer");
}

void openHomeDialog() {
    openFullscreen("CHomeFarmLayer", kBesideFarm);
}

void openFriendHomeDialog(const XString& name) {
    const auto home = leadSubject(&HeroParts::homeSubject);
    if (name.IsEmpty() || !home || !getDialog("CFriendHomeLayer")) return;
    if (auto* dialog = getDialog<CFriendHomeLayer>()) dialog->reset(name);
    home->QueryFriendFarmData(name);
    openFullscreen("CFriendHomeLayer", kBesideFarm);
}

void openPKApplyDialog(const XString& opponent) {
    if (auto* dialog = getDialog<CPKApplyLayer>()) dialog->SetTargetName(opponent);
    openCentred("CPKApplyLayer", kBesideSmallDialog);
}

// It comes unasked, and hides no dialog: that would forget what the player has just paid for there. A second
// challenge takes the place of the first.
void openPKAnswerDialog(const XString& challenger, int stake) {
    if (auto* dialog = getDialog<CPKAnswerLayer>()) dialog->SetInfo(challenger, stake);
    openCentred("CPKAnswerLayer", kBesideSmallDialog);
}

// ---- Battles and rankings

void openBattleStageChooseDialog() {
    openFullscreen("CBattleStageChooseLayer");
}

void openBattleFailLayer(BattleKind lost) {
    if (auto* dialog = getDialog<BattleFailLayer>()) dialog->setHint(isStage(lost));
    openFullscreen("BattleFailLayer");
}

void openFightResultDialog(const NetPacket_BattleAward& award, bool chest) {
    auto* dialog = getDialog<FightResultLayer>();
    if (!dialog) return;
    dialog->setResult(award, chest);
    gameApp().pushCenterUI(dialog);
}

void addQuickAttackAward(const NetPacket_BattleAward& award) {
    if (auto* dialog = getDialog<DungeonSweepLayer>()) dialog->AddAward(award);
}

void openAthleticsDialog() {
    screens<MainButtonScreens>().glow(OpenMainBtn_Arena, false);
    openFullscreen("AthleticsLayer");
}

void requestCombatSortDialog() {
    const auto boards = leadSubject(&HeroParts::timePrisionSubject);
    if (!boards) return;
    boards->OpenRankings();
    WaitingNote::awaitDialog();
}

void openCombatSortDialg() {
    openFullscreen("CombatSortLayer");
}

void openDynastyFightDialog() {
    openFullscreen("DynastyFightLayer");
}

void prepareDynastyFightDialog() {
    getDialog("DynastyFightLayer");
}

void enterGlobalBoss() {
    if (const auto boss = leadSubject<QXGlobalBossSubject>()) boss->EnterScene();
}

void openGlobalBossResult(const NetPacket_GlobalBoss_Award& award) {
    if (auto* result = getDialog<GlobalBossResult>()) result->Refresh(award);
    openCentred("GlobalBossResult", kBesideSmallDialog);
}

// These take the place of the talk with the resident who offers them.
void openBattleActivityDialog(const _GUID& battle, unsigned activityId) {
    gameApp().closeTopmostUI();
    if (auto* dialog = getDialog<CBattleActivityLayer>()) dialog->SetBattleActivityID(battle, activityId);
    openFullscreen("CBattleActivityLayer");
}

void openBattleActivityFixTimeDialog(unsigned activityId) {
    gameApp().closeTopmostUI();
    if (auto* dialog = getDialog<CBattleactivityfixtimelayer>()) dialog->SetActivityID(activityId);
    openFullscreen("CBattleactivityfixtimelayer");
}

// The dialog from which he went stays open behind the battle.
template <class Dialog>
static bool entersAgain(std::string_view className, int level) {
    auto* dialog = static_cast<Dialog*>(findDialog(className));
    if (!dialog || dialog->GetBattleStageDLevelID() != level) return false;
    dialog->btnEnterBattle(nullptr);
    return true;
}

void openAgainBattle() {
    const auto battle = gameApp().get_Battle();
    const int level = battle ? int(battle->GetBattleStageDLevelId()) : 0;
    if (level != 0 && !entersAgain<CBattleActivityLayer>("CBattleActivityLayer", level))
        entersAgain<CBattleactivityfixtimelayer>("CBattleactivityfixtimelayer", level);
}

void openBattleActivityFixTimeDialogIfDue(unsigned activityId) {
    auto* dialog = getDialog<CBattleactivityfixtimelayer>();
    if (dialog) dialog->SetActivityID(activityId);
    if (!dialog || dialog->IsEnterInterface()) openBattleActivityFixTimeDialog(activityId);
}

// ---- Missions, activities and gifts

void openAchievementsDialog() {
    constexpr int kGuideArrowTag = 9620;
    openFullscreen("CAchievementsLayer");
    if (engine::Node* hud = gameApp().getHudNode()) showPart(hud, kGuideArrowTag, false);
}

void openGameActivity() {
    openFullscreen("CGameActivityLayer");
}

void openEveryDayGameActivity() {
    openFullscreen("CGameEveryDayActivityLayer");
}

// The suns hold the prizes of a lottery, so they come and go with it.
static bool testLotteryOpen() {
    const auto wheel = leadSubject(&HeroParts::lotteryDrawSubject);
    return wheel && (wheel->isOpen || refuse("大转盘活动未开启"));
}

void openActivityLotteryDrawLayer() {
    if (testLotteryOpen()) openFullscreen("CLotteryDrawLayer");
}

void openActivityShootDayLayer() {
    if (testLotteryOpen()) openFullscreen("ActivityShootDayLayer", kNoArea);
}

void openMoJinDialog() {
    openCentred("CActivityMoJinLayer");
}

void openMoJinAwardDialog() {
    openCentred("CActivityMoJinAwardLayer");
}

void openGuiBaiDialog() {
    openCentred("GuiBaiLayer", kNoArea);
}

// It comes unasked, so its lack is no news to the player. Whoever is on his way to a townsman still goes
// there, but doesn't talk to him: that would close the dialog for the rest of the day.
void openLandReward() {
    const auto hero = leadUnit();
    if (hero && hero->unitMove.IsMoving())
        hero->unitMove.Init(hero->unitMove.get_Waypoints().back(), nullptr, hero.get(), true);
    gameApp().pushFullscreenUI(getDialog("CLandRewardLayer"), kNoArea);
}

// Behind the list of awards from which he may have opened it, nobody would see the chest.
void openChest(const NetPacket_AwardItemsShowTip& award) {
    const MainGameScene* town = gameApp().mainScene.get();
    CMainGameFuncLayer* overlay = town ? town->m_pMainFuncLayer : nullptr;
    if (overlay && overlay->hasOpenAwards()) return overlay->awardItem(award.items);
    CChestsOpenLayer* chest = award.items.empty() ? nullptr : getDialog<CChestsOpenLayer>();
    if (chest) chest->openChestsDropLayer(award);
}

void openLevelUpgradeGiftDialog() {
    openFullscreen("CLevelUpGiftLayer");
}

void openItemSetListDialog(const ItemDropSumListAttribute* items) {
    if (auto* dialog = getDialog<CItemSetlistLayer>()) dialog->setDatas(items);
    openCentred("CItemSetlistLayer", kBesideSmallDialog);
}

void openItemSetListDialog(const _GUID& itemSet) {
    if (auto* dialog = getDialog<CItemSetlistLayer>()) dialog->setDatas(itemSet);
    openCentred("CItemSetlistLayer", kBesideSmallDialog);
}

// ---- The game itself

void openHelperDialog(int topic) {
    if (auto* guide = getDialog<HelperLayer>()) guide->setChoose(unsigned(topic));
    openFullscreen("HelperLayer");
}

void openGolbalMapLayer() {
    openFullscreen("GlobalMapLayer");
}

void PlayMissionAnimate(const _GUID& cutScene) {
    openFullscreen("MissionAnimateLayer");
    if (auto* player = getDialog<MissionAnimateLayer>()) player->SetId(cutScene, true);
}

// ---- The HUD itself

void tellAfterGains(const std::function<void()>& story) {
    gameApp().mainLayer ? gameApp().mainLayer->news->tellAfterGains(story) : story();
}

void openLeadLayerForMainMissionTrack(int step, int mode) {
    if (gameApp().mainLayer) gameApp().mainLayer->openLeadLayerForMainMissionTrack(step, mode);
}

void followMainMission() {
    if (gameApp().mainLayer) gameApp().mainLayer->followMainMission();
}

void followMission(unsigned missionId) {
    if (gameApp().mainLayer) gameApp().mainLayer->missions->tracker->onMissionTrackUnitClicked(missionId);
}

int GetCurMainMissionID() {
    return gameApp().mainLayer ? gameApp().mainLayer->GetCurMainMissionID() : 0;
}

void closeScdBtns(bool animated) {
    if (gameApp().mainLayer) gameApp().mainLayer->closeScdBtns(animated);
}

bool isMainBtnValid(int tag) {
    return gameApp().mainLayer && gameApp().mainLayer->isMainBtnValid(tag);
}

void UpdataSortBtnShow() {
    if (gameApp().mainLayer) gameApp().mainLayer->UpdataSortBtnShow();
}

void OnAchievementActive(bool show) {
    if (gameApp().mainLayer) gameApp().mainLayer->OnAchievementActive(show);
}

void stopChatAnimate(const XString& name) {
    if (gameApp().mainLayer) gameApp().mainLayer->stopChatAnimate(name);
}

}  // namespace Tarnhold
