#include "Classes/UI/Dialog/hud/MainGameLayer.h"

#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/MainFuncBtn.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/add_part.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/hud/NotifyManager.h"
#include "Classes/UI/Dialog/hud/guide_choice.h"
#include "Classes/UI/Dialog/hud/replace_action.h"
#include "Classes/UI/Dialog/missions/mission_track_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/activity_attribute.h"
#include "Classes/netpkt/packets_common.h"
#include "Classes/netpkt/requests/activities.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_gameactivity.h"
#include "Classes/subject/activities/qx_subject_online_award.h"
#include "Classes/subject/activities/qx_subject_sevendaylogin.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/content.h"
#include "foundation/log.h"

namespace Tarnhold {

namespace {

constexpr int kTalkButtonTag = 4360, kChatDialogTag = 13700;
constexpr int kFirstCornerZ = 20001, kTargetPanelZ = 10, kToggleZ = 20100;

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

CMainGameLayer::CMainGameLayer()
    : status(addPart<HeroStatus>(*this)),
      chat(addPart<ChatCorner>(*this)),
      offers(addPart<HudOffers>(*this)),
      rows(addPart<FunctionRows>(*this)),
      buttons(addPart<MainButtons>(*this, rows)),
      target(addPart<TargetPanel>(*this)),
      banner(addPart<SceneBanner>(*this)),
      missions(addPart<MissionArea>(*this)),
      news(addPart<TownNews>(*this, this)) {
    rows->onTurned = [this] { buttons->setTotalBtnEffect(); };
    buttons->onSeen = [this] { news->continueNewFunctionGuide(); };
    answerRequests();
}

CMainGameLayer* CMainGameLayer::create(engine::Node* parent) {
    return UIXMLMgr::createLayerWithXmlByPath<CMainGameLayer>("ui/config/ui_config_main.xml", parent);
}

bool CMainGameLayer::initAfterCreate() {
    // The HUD's own controls are found before any dialog is built into it: those may use the same tags.
    chat->findButton(*this);
    status->findControls(*this);
    offers->findControls(*this);
    talkButton_ = find<MainFuncBtn>(kTalkButtonTag);
    banner->findLabel(*this);
    if (const int tag = rows->findRows(*this)) return lacks(tag);
    if (const int tag = buttons->findButtons(*this)) return lacks(tag);
    if (const int tag = target->findPanel(*this, {&buttons->helper, &buttons->reminder})) return lacks(tag);
    chat->buildStrips(*this);
    if (const int tag = missions->build(*this)) return lacks(tag);
    if (!hasVipBadges()) return false;

    subscribeDisplays();
    if (!chat->buildDialog(*this)) return lacks(kChatDialogTag);
    offers->initOnlineAward();
    placeCorners();
    showStartingState();
    return true;
}

void CMainGameLayer::answerRequests() {
    // One that is on its way out is silent, and so is an answer that the player has taken back.
    auto answer = [this]<class... Arguments>(ScreenEvent<Arguments...>& request,
                                             void (*operation)(Arguments...)) {
        subscriptions_.listen(request, [this, operation](Arguments... arguments) {
            if (gameApp().mainLayer.get() == this && !unansweredRequests().isUnwanted())
                operation(arguments...);
        });
    };
#define ASKED(request, ...) answer(screens<HudScreens>().request, Tarnhold::request);
    HUD_REQUESTS(ASKED)
#undef ASKED
}

void CMainGameLayer::subscribeDisplays() {
    status->listenToHero();
    chat->listenToHero();
    buttons->listenToHero();
    news->listenToHero();
    subscriptions_.listen(screens<LoginGiftScreens>().sevenDaysOver, [this] { hideSevenLogin(); });
    subscriptions_.listen(screens<GoodsScreens>().chestOpened,
                          [this](GoodsScreens::Award award) { openChest(award); });
    subscriptions_.listen(screens<GoodsScreens>().missed, [this](GoodsScreens::Items items) {
        if (items.empty()) return;
        news->tellAfterGains([items] { screens<GoodsScreens>().awardInTown(items); });
    });
    subscriptions_.listen(screens<LevelScreens>().levelComes, [this](int level) {
        if (!testisOpenActivityEffect(level)) return;
        setMainBtnEffect(OpenMainBtn_Daily, true);
        setMainBtnEffect(OpenMainBtn_Events, true);
    });
}

void CMainGameLayer::setCorner(HudCorner slot, engine::Node* node) {
    if (!node) return;
    const engine::Held<engine::Node> held = node;
    node->removeFromParent(false);
    addChild(node, kFirstCornerZ + slot);
}

void CMainGameLayer::placeCorners() {
    setCorner(kChatCorner, chat->button);
    setCorner(kMainRowCorner, rows->main.node);
    setCorner(kToggleCorner, rows->toggle);
    setCorner(kTargetCorner, target->panel);
    setCorner(kColumnCorner, rows->column.node);
    setCorner(kTrackerCorner, missions->tracker);
    setCorner(kStatusCorner, status->area);
    setCorner(kGiftCorner, buttons->giftRow.node);
    setCorner(kPanelButtonCorner, buttons->helper.button);
    setCorner(kReminderCorner, buttons->reminder.button);

    auto levelWith = [](engine::Node* node, const engine::Node* other) {
        if (node && other) node->setZ(other->getZ());
    };
    levelWith(talkButton_, status->area);
    levelWith(rows->secondary.node, chat->button);
    levelWith(chat->strip, chat->button);
    if (target->panel) target->panel->setZ(kTargetPanelZ);
    rows->toggle->setZ(kToggleZ);
}

void CMainGameLayer::showStartingState() {
    ShowTalkToNpcBtn(nullptr);
    buttons->showStartingState();
    showCorner(~kUnfoldedAreas);
    buttons->showNotices();
    const auto week = leadSubject(&HeroParts::loginSevenSubject);
    if (week) offers->offerFirstDaysGift();
    if (week && !week->isStartActivity()) hideSevenLogin();
    buttons->buildDots();
    sendUntilAnswered(kAskForWorshipTime());
    status->initStaminaTipsLayer();
    if (isOnStage()) showWhatWaits();  // built into a running scene, it has entered already
}

void CMainGameLayer::onEnter() {
    CommonLayer::onEnter();
    if (GetNotifyManager()) showWhatWaits();
}

void CMainGameLayer::askAgain() {
    if (const auto awards = leadSubject<QXOnlineAwardSubject>()) awards->SynchInfo();
}

void CMainGameLayer::showWhatWaits() {
    missions->updateMainMissionTrack();
    GetNotifyManager()->AutoAddAllMainBtnNotify();
}

// ---- What concerns several parts

void CMainGameLayer::showCorner(unsigned mask) {
    auto has = [mask](HudCorner corner) { return (mask & areaBit(corner)) != 0; };
    chat->show(has(kChatCorner));
    if (rows->toggle) has(kToggleCorner) ? rows->move(has(kMainRowCorner), has(kColumnCorner)) : rows->hide();
    missions->showAreas(mask);
    status->show(has(kStatusCorner));
    if (talkButton_ && talkButton_->getValid()) showArea(talkButton_, has(kStatusCorner));
    buttons->showAreas(mask);
}

// A guide to a button goes with that. Then a beginner is led on to his mission.
void CMainGameLayer::setFuncBtnOpenOrClose(bool open) {
    const bool folds = !open && rows->areOpen();
    showCorner(cornerMask_ & ~(open ? kYieldingAreas : kUnfoldedAreas));
    closeScdBtns(true);
    if (!folds || !isEmpty()) return;  // a talk that has just begun has a guide of its own
    CLeadInfoLayer::Close(nullptr);
    if (isBeginner()) news->tellInTurn();
}

void CMainGameLayer::setVip(int level) {
    if (!status->setVip(level)) return;
    if (const auto hero = leadHero(); hero && hero->GetSingleValue(SingleValue_TotalGold) != 0)
        buttons->swapFirstPayForRecharge();
}

void CMainGameLayer::hideSevenLogin() {
    offers->withdrawFirstDaysGift();
    buttons->removeSevenDays();
}

bool CMainGameLayer::testisOpenActivityEffect(int level) const {
    const auto activities = leadSubject(&HeroParts::activitySubject);
    if (!activities) return false;
    const int present = leadHero()->get_Level();
    return std::ranges::any_of(activities->get_Activities(), [&](const QXGameActivity::Entry& activity) {
        const CounterpartData& record = *activity.record;
        const bool usedUp = record.entriesPerDay != 0 && activity.entriesToday >= record.entriesPerDay;
        return present < int(record.openingLevel) && int(record.openingLevel) <= level && !usedUp;
    });
}

}  // namespace Tarnhold
