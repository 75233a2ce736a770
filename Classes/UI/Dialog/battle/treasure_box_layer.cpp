// Opening the chests, what is in them, and the way out of the battle.
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"

#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/ImageButton.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/controls/QuarrymoorTouchDispatcher.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/controls/swing.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/game/rows/stage_rows.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/battle_main_layer.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_stage_attribute.h"
#include "Classes/att/item_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/chest_rules.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/common/sounds.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/netpkt/log_kinds.h"
#include "Classes/netpkt/requests/battle.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/contests/qx_subject_tower.h"
#include "Classes/unit/goods/goods_screens.h"
#include "Classes/unit/hero/hero_screens.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum GuideStep : unsigned { kChooseAChest = 10, kTryAPaidOne = 11, kLeaveTheFight = 12 };

const BattleStageDLevelAttribute* levelOf(const stl::shared_ptr<BattleUnitsManager>& battle) {
    return battle ? battle->get_StageLevel() : nullptr;
}

// Comes from above, shown from then on.
void dropIn(Node* control, float start, float height, Action* fall) {
    if (!control) return;
    control->setVisible(false);
    control->setPosition(control->getPosition() + Point{0, height});
    control->runAction(Sequence::create(Delay::create(start), Show::create(), fall));
}

void fadeIn(Node* control, float start, float seconds) {
    dropIn(control, start, 0, FadeIn::create(seconds));
}

// Into the town, or onto the tower's next floor.
bool isLeaving() {
    const UnansweredRequests& requests = unansweredRequests();
    return requests.awaits(kLeaveBattle.id) || requests.awaits(kAttackNextFloor.id);
}

}  // namespace

const CallbackTable<CTreasureBoxLayer> CTreasureBoxLayer::callbacks = {
    {"btnLeave", &CTreasureBoxLayer::btnLeaveCallback},
    {"btnClose", &CTreasureBoxLayer::btnCloseCallback},
    {"btnAgain", &CTreasureBoxLayer::btnAgainCallback},
};

bool CTreasureBoxLayer::initAfterCreate() {
    const auto battle = gameApp().get_Battle();
    const auto hero = leadHero();
    findChests(free_, kFreeChestTag, &CTreasureBoxLayer::onNormalChestCtlClicked);
    findChests(paid_, kPaidChestTag, &CTreasureBoxLayer::onGoldChestCtlClicked);
    if (!battle || !hero) return false;
    showPurses(*this, {{Money_Copper, kCopperTag}, {Money_Gold, kGoldTag}}, events_);
    const BattleStageDLevelAttribute* level = levelOf(battle);
    for (BattleChestCtl* chest : paid_)
        mark(chest, kCostly);
    setCost(level ? int(level->costGold) : 0, level ? int(level->costCoin) : 0);
    showPart(this, kPaidMoreTag, false);
    if (level && level->canAddTimes) tellOfMore(*level);
    events_.listen(screens<HeroScreens>().vipLevelChanged, [this] { offerMore(); });
    return true;
}

// A recharge may have opened more chests to him.
void CTreasureBoxLayer::offerMore() {
    const auto battle = gameApp().get_Battle();
    const BattleStageDLevelAttribute* level = levelOf(battle);
    if (!level || !level->canAddTimes) return;
    raisePrices(*battle);
}

void CTreasureBoxLayer::findChests(Chests& chests, int firstTag, void (CTreasureBoxLayer::*onClick)(Node*)) {
    for (int i = 0; i < kChests; ++i) {
        BattleChestCtl*& chest = chests[size_t(i)];
        if (!need(chest, firstTag + i)) continue;
        chest->setListener(this, onClick);
        chest->setVisible(false);
    }
}

void CTreasureBoxLayer::tellOfMore(const BattleStageDLevelAttribute& level) {
    const auto hero = leadHero();
    if (moreFreeChests(level, hero->get_Level()))
        setPartText(this, kFreeMoreTag,
                    translateFormat("达到%d级额外开启%d次免费宝箱", int(level.freeAddCondition),
                                    int(level.freeAddTimes)));
    const int more = paidChestsOf(level, hero->get_VipLevel(), 0).more;
    const int opened = int(gameApp().get_Battle()->paidChests.count);
    const int left = std::min({more, more + 1 - opened, kChests - opened});  // the first is no extra
    showPart(this, kPaidMoreTag, left > 0);
    if (left > 0) setPartText(this, kPaidMoreTag, translateFormat("当前可额外开启%d次", left));
}

void CTreasureBoxLayer::setCost(int gold, int copper) {
    for (BattleChestCtl* chest : paid_) {
        if (chest && !chest->GetBoxState()) chest->setCost(gold, copper);
    }
}

// ---- The entrance

void CTreasureBoxLayer::StartAction() {
    if (Node* board = find(kBoardTag)) {
        board->setScale(0.8f);
        board->runAction(Sequence::create(Delay::create(0.1f), Ease::backOut(ScaleTo::create(0.3f, 1))));
    }
    if (auto* button = find<MenuItem>(kLeaveTag)) resumeButton(*button);
    guardWayOut();
    // Who has tapped on through the stars goes on until he sees that some cost gold.
    runAction(callAfter(2.5f, [this] { hasLooked_ = true; }));
    runAction(callAfter(dropChests(), [this] {
        const auto battle = gameApp().get_Battle();
        if (battle && battle->freeChests.count == 0) guideTo(kChooseAChest);
    }));
    for (const auto& [tag, start] : {std::pair(kFreeTitleTag, 0.5f), std::pair(kPaidTitleTag, 0.8f)})
        dropIn(find(tag), start, 50, MoveBy::create(0.2f, {0, -50}));
    for (int tag : {kFreeMoreTag, kPaidMoreTag}) {
        if (Node* text = find(tag); text && text->isVisible()) fadeIn(text, 0.5f, 0.2f);
    }
    fadeIn(find(kLeaveTag), 1.5f, 0.5f);

    const auto battle = gameApp().get_Battle();
    const auto tower = leadSubject(&HeroParts::timePrisionSubject);
    if (!battle || battle->kind != BattleKind::timePrison || !tower || tower->GetNextFloor() < 0) return;
    fadeIn(find(kAgainTag), 1.5f, 0.5f);
    setPartText(this, kAgainTag, translate("下一层"));
}

float CTreasureBoxLayer::dropChests() {
    constexpr float kHeight = 80, kSeconds = 0.15f;
    float start = 0.5f;
    for (const Chests* row : {&free_, &paid_}) {
        for (BattleChestCtl* chest : *row) {
            if (!chest) continue;
            dropIn(chest, start, kHeight,
                   Group::create(FadeIn::create(kSeconds),
                                 Ease::backOut(MoveBy::create(kSeconds, {0, -kHeight}))));
            start += 0.1f;
        }
    }
    return start;
}

void CTreasureBoxLayer::guideTo(unsigned step) {
    CLeadInfoLayer::ShowLead(step, this, this);
}

void CTreasureBoxLayer::closeGuide() {
    for (unsigned step : {kChooseAChest, kTryAPaidOne, kLeaveTheFight})
        CLeadInfoLayer::SaveLeadInfo(step);
    CLeadInfoLayer::Close(this);
}

// ---- Opening a chest: the server says what is in it

void CTreasureBoxLayer::onNormalChestCtlClicked(Node* chest) {
    gameApp().WriteOperateLog(Log_Chests, 0, 0);
    hasLooked_ = true;
    openChest(chest, free_, 0);
    CLeadInfoLayer::Close(this);
}

// One whose price isn't shown is still a paid one. Who taps on after his victory hasn't meant it.
void CTreasureBoxLayer::onGoldChestCtlClicked(Node* chest) {
    if (!hasLooked_ || QuarrymoorTouchDispatcher::isHurrying()) return;
    gameApp().WriteOperateLog(Log_Chests, 1, 0);
    openChest(chest, paid_, std::max(static_cast<BattleChestCtl*>(chest)->getGoldCost(), 1));
}

// It springs up like a button. On a slow line nothing else would tell him for a while that he has hit it.
void CTreasureBoxLayer::openChest(const Node* chest, const Chests& row, int value) {
    const auto controller = heroController();
    const int position = int(std::ranges::find(row, chest) - row.begin());
    if (!controller || !controller->BattleResultAward(position, value)) return;
    Node* closed = findControl(chest, BattleChestCtl::kClosedTag);
    if (!closed) return;
    swing<property::Scale>(*closed, ImageButton::kSizeSwingTag, [](property::Scale::Value home) {
        return Sequence::create(ScaleTo::create(0.1f, {home.x * 1.1f, home.y * 0.7f}),
                                ScaleTo::create(0.1f, home));
    });
}

void CTreasureBoxLayer::setResultAward(const NetPacket_ResultAward& message) {
    const ItemAttribute* item = theAtt.table<ItemAttribute>().find(message.item.itemId);
    if (message.item.itemId && !item) return;
    const BattleChestCtl* chest = chestOf(message);
    const bool isNews = !chest || !chest->GetBoxState();  // else it is only repeated after a lost line
    showAward(message, item);
    const auto battle = gameApp().get_Battle();
    if (!item || !battle) return;
    if (message.paid) raisePrices(*battle);
    guardWayOut();
    if (isNews) playConfiguredSound("Sound/OpenBox");
    if (isLeaving()) return isNews ? screens<GoodsScreens>().missed({message.item}) : void();
    runAction(callAfter(0.1f, [this, battle, isNews, award = message.item] {
        const auto* hud = dynamic_cast<const CBattleMainLayer*>(getParent());
        CMainGameFuncLayer* gains = hud ? hud->getOverlay() : nullptr;
        if (gains && isNews) gains->awardItem(award.itemId, award.count);
        // Who leaves without his free one has lost it.
        guideTo(!battle->freeChests.count   ? kChooseAChest
                : !battle->paidChests.count ? kTryAPaidOne
                                            : kLeaveTheFight);
    }));
}

BattleChestCtl* CTreasureBoxLayer::chestOf(const NetPacket_ResultAward& message) const {
    const Chests& row = message.paid ? paid_ : free_;
    return message.chest >= 0 && message.chest < kChests ? row[size_t(message.chest)] : nullptr;
}

void CTreasureBoxLayer::showAward(const NetPacket_ResultAward& message, const ItemAttribute* item) {
    BattleChestCtl* chest = chestOf(message);
    if (!chest) return;
    chest->setChestAward(item, message.item.count);
    chest->SetBoxState(true);
    chest->setCost(0, 0);
    Node* place = chest->find(BattleChestCtl::kAwardTag);
    if (!item || !place || place->getChildCount()) return;
    auto* icon = UIXMLMgr::createNodeFromCommonCtlName<ItemIconCtl>("common_item_icon", place);
    if (!icon) return;
    icon->setItemAtt(item, int(message.item.count));
    NodeUtil::setScaleWithRefNode(icon, place, NodeUtil::kBothSides, 0, 0, 1, 1);
    NodeUtil::setPosWithRefNode(icon, place, place, 5, 5);
    if (auto* name = UIXMLMgr::createNodeFromCommonCtlName<CTTFLabel>("chest_prize", chest))
        name->setString(item->Name);
}

// The last one that he may open leaves the others without a price.
void CTreasureBoxLayer::raisePrices(const BattleUnitsManager& battle) {
    const auto hero = leadHero();
    const BattleStageDLevelAttribute* level = battle.get_StageLevel();
    PaidChests next;
    if (hero && level && level->canAddTimes) {
        next = paidChestsOf(*level, hero->get_VipLevel(), battle.paidChests.count);
        tellOfMore(*level);
    }
    if (int64_t(battle.paidChests.count) > next.more) next = {};
    setCost(next.gold, next.copper);
}

// ---- Leaving

// While his free chest waits, a slip would lose it.
void CTreasureBoxLayer::guardWayOut() {
    const auto battle = gameApp().get_Battle();
    for (int tag : {kLeaveTag, kAgainTag})
        mark(find(tag), kOnlyItself | kCostly, battle && battle->freeChests.count == 0);
}

void CTreasureBoxLayer::btnLeaveCallback(Object* button) {
    gameApp().WriteOperateLog(Log_Chests, 2, 0);
    sendRequest(kLeaveBattle());
    if (auto* item = dynamic_cast<MenuItem*>(button)) pauseButton(*item);
    tellOfFirstKill();
    closeGuide();
}

// The player reads it in the town.
void CTreasureBoxLayer::tellOfFirstKill() {
    if (!std::exchange(firstKill, false)) return;
    const BattleStageDLevelAttribute* level = levelOf(gameApp().get_Battle());
    const ItemAttribute* award = level ? theAtt.table<ItemAttribute>().find(level->firstPassItem) : nullptr;
    const auto& town = gameApp().mainScene;
    if (award && town && town->m_pMainFuncLayer)
        town->m_pMainFuncLayer->awardItem(translate("恭喜获得副本首杀奖励！"), award->ID, 1);
}

// In the tower it leads up.
void CTreasureBoxLayer::btnAgainCallback(Object* button) {
    const auto battle = gameApp().get_Battle();
    const BattleKind kind = battle ? battle->kind : BattleKind::arena;
    if (isStage(kind)) sendRequest(kLeaveBattle());
    const auto tower = leadSubject(&HeroParts::timePrisionSubject);
    if (kind == BattleKind::timePrison && tower) tower->AttackNextFloor();
    CLeadInfoLayer::Close(this);
    if (auto* item = dynamic_cast<MenuItem*>(button)) pauseButton(*item);
}

// The hero may still walk about; the fight's own button leads out.
void CTreasureBoxLayer::btnCloseCallback(Object*) {
    setVisible(false);
    closeGuide();
    input().setDispatcher(nullptr);
}

}  // namespace Tarnhold
