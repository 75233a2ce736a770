// How the HUD is put together once its layout has been built, and whom it listens to.
#include "Classes/UI/Dialog/hud/MainGameLayer.h"

#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/chat/ChatLayer.h"
#include "Classes/UI/Dialog/chat/MainScreenChatLayer.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/NotifyManager.h"
#include "Classes/UI/Dialog/hud/SystemMsgLayer.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/netpkt/packets_wallet.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/subject/hero/qx_subject_herostate.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/subject/skills/qx_subject_skill.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "foundation/content.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kChatButtonTag = 4500, kChatDialogTag = 13700, kStatusTag = 4100, kTotalDotTag = 1111;
constexpr int kTargetPanelZ = 10, kToggleZ = 20100;

bool lacks(int tag) {
    logLine("CMainGameLayer::initAfterCreate faild : cannot find node by tag[%d]", tag);
    return false;
}

// The plate writes the VIP level as a text, but content without the list of badges is incomplete.
bool hasVipBadges() {
    XmlParse badges;
    return LoadXmlFromFile(badges, "ui/config/vip.xml", true, true);
}

}  // namespace

CMainGameLayer* CMainGameLayer::create(engine::Node* parent) {
    return UIXMLMgr::createLayerWithXmlByPath<CMainGameLayer>("ui/config/ui_config_main.xml", parent);
}

bool CMainGameLayer::initAfterCreate() {
    // The HUD's own controls are found before any dialog is built into it: those may use the same tags.
    chatButton_ = find<engine::MenuItem>(kChatButtonTag);
    if (chatButton_) chatButtonHome_ = chatButton_->getPosition();
    statusArea_ = find(kStatusTag);
    findStatusControls();
    findSignalControls();
    if (const int tag = initFuncBtnArea()) return lacks(tag);
    initChatStrips();
    if (const int tag = initMissionArea()) return lacks(tag);
    if (const int tag = initTargetRoleArea()) return lacks(tag);
    if (!hasVipBadges()) return false;

    subscribeDisplays();
    subscribeReactions();
    chatDialog_ = UIXMLMgr::createLayerWithXmlByPath<ChatLayer>("ui/config/ui_config_chat.xml", this);
    if (!chatDialog_) return lacks(kChatDialogTag);
    chatDialog_->setVisible(false);
    initOnlineAward();
    placeCorners();
    showStartingState();
    return true;
}

// The HUD does without any of them that cannot be built.
void CMainGameLayer::initChatStrips() {
    chatStrip_ = UIXMLMgr::createLayerWithXmlByPath<MainScreenChatLayer>(
        "ui/config/ui_config_chat_mainscreen.xml", this);
    if (chatStrip_) chatStripHome_ = chatStrip_->getPosition();
    auto* lines =
        UIXMLMgr::createLayerWithXmlByPath<SystemMsgLayer>("ui/config/ui_config_chat_system.xml", this);
    auto* notices = UIXMLMgr::createLayerWithXmlByPath<SystemModuleMsgLayer>(
        "ui/config/ui_config_chat_system_module.xml", this);
    if (notices) notices->systemStrip = lines;
}

void CMainGameLayer::subscribeDisplays() {
    subscriptions_.listen(screens<MainButtonScreens>().glow,
                          [this](auto... glow) { setMainBtnEffect(glow...); });
    subscriptions_.listen(screens<ClockScreens>().nextStamina,
                          [this](int seconds) { refreshStamina(seconds); });
    subscriptions_.listen(screens<NewbieScreens>().timeChanged, [this] { withdrawNewbieOffers(); });
    subscriptions_.listen(screens<LoginGiftScreens>().sevenDaysOver, [this] { hideSevenLogin(); });
    subscriptions_.listen(screens<LoginGiftScreens>().sevenDaysChanged, [this](bool hasGift) {
        if (hasGift) setMainBtnEffect(OpenMainBtn_SevenDays, true);
    });
    subscriptions_.listen(screens<GoodsScreens>().chestOpened,
                          [this](GoodsScreens::Award award) { openChest(award); });

    const auto hero = leadHero();
    if (!hero) return;
    subscriptions_.listen(hero->moneyEvent, [this](auto... news) { OnMoneyChanged(news...); });
    subscriptions_.listen(hero->playerEvent, [this](PlayerEvent event, int) { OnPlayerChanged(event); });
    if (hero->skillSubject) {
        subscriptions_.listen(hero->skillSubject->skillEvent,
                              [this](SkillEventClassify event, SkillClassify kind, auto...) {
                                  if (event == SkillEvent_Learned && kind != SkillClassify{})
                                      setMainBtnEffect(OpenMainBtn_Skill, true);
                              });
    }
    if (hero->heroStateSubject)
        subscriptions_.listen(hero->heroStateSubject->event, [this](auto...) { flushBuffGrid(); });
    setName(hero->get_ShowName());
}

void CMainGameLayer::placeCorners() {
    setCorner(kChatCorner, chatButton_);
    setCorner(kMainRowCorner, mainRow_.node);
    setCorner(kToggleCorner, toggle_);
    setCorner(kTargetCorner, targetPanel_);
    setCorner(kColumnCorner, column_.node);
    setCorner(kTrackerCorner, missionTrack_);
    setCorner(kStatusCorner, statusArea_);
    setCorner(kGiftCorner, giftRow_.node);
    setCorner(kPanelButtonCorner, panelButton_.button);
    setCorner(kReminderCorner, reminder_.button);

    auto levelWith = [](engine::Node* node, const engine::Node* other) {
        if (node && other) node->setZ(other->getZ());
    };
    levelWith(talkButton_, statusArea_);
    levelWith(secondaryRow_.node, chatButton_);
    levelWith(chatStrip_, chatButton_);
    if (targetPanel_) targetPanel_->setZ(kTargetPanelZ);
    toggle_->setZ(kToggleZ);
}

void CMainGameLayer::showStartingState() {
    setMainBtnValid();
    showCorner(~kUnfoldedAreas);
    initMainBtnEffect();
    updateTipInfos(kWholeTipList, 0, {});
    initSevenLogin();
    flushBuffGrid();
    notifyManager_ = engine::make<NotifyManager>(&allButtons_, findControl(toggle_, kTotalDotTag));
    addChild(notifyManager_, -1);
    sendUntilAnswered(kAskForWorshipTime());
    initStaminaTipsLayer();
    if (isOnStage()) showWhatWaits();  // built into a running scene, it has entered already
}

void CMainGameLayer::onEnter() {
    CommonLayer::onEnter();
    if (notifyManager_) showWhatWaits();
}

void CMainGameLayer::showWhatWaits() {
    updateMainMissionTrack();
    notifyManager_->AutoAddAllMainBtnNotify();
}

}  // namespace Tarnhold
