#include "Classes/UI/Dialog/contests/robsoul_layer.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/contests/robsoul_unit.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/common/question.h"
#include "Classes/common/toast.h"
#include "Classes/netpkt/packets_arena.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kTargetsTag = 10,
    kTimeTag = 100,
    kRoundTag = 102,
    kSoulTag = 103,
    kCopperTag = 105,
    kHeavenSoulTag = 106,
    kLifeSoulTag = 107,
    kInspirationTag = 201,
    kCopperPriceTag = 203,
    kGoldPriceTag = 205,
    kFightPriceTag = 206,
    kLogTag = 301,
    kAboveTag = 400,
    kRightTag = 401,
    kLeftTag = 402,
    kBelowTag = 403,
    kProgressTag = 501,
};

enum InspireWay { kForCopper = 0, kForGold = 1 };

constexpr int kSlots = 6, kMostInspiration = 10;
constexpr int kCopperPrice = 10000, kGoldPrice = 2;

// Of one more in the same round, when so many have been bought today.
constexpr int priceOfFight(int bought) {
    return 50 * (bought + 1);
}

}  // namespace

const CallbackTable<RobSoulLayer> RobSoulLayer::callbacks = {
    {"btnMoneyAdd", &RobSoulLayer::btnMoneyAdd},
    {"btnGoldAdd", &RobSoulLayer::btnGoldAdd},
    {"btnInfo", &RobSoulLayer::btnInfo},
    {"btnChat", &RobSoulLayer::btnChat},
    {"btnAddFriend", &RobSoulLayer::btnAddFriend},
    {"btnRob", &RobSoulLayer::btnRob},
    {"btnFlushFight", &RobSoulLayer::btnFlushFight},
};

bool RobSoulLayer::initAfterCreate() {
    if (!need(targets_, kTargetsTag) || !need(log_, kLogTag)) return false;
    setAmount(this, kCopperPriceTag, kCopperPrice);
    setAmount(this, kGoldPriceTag, kGoldPrice);
    showInspiration();
    return true;
}

void RobSoulLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    letGo();
    if (visible) sendUntilAnswered(kAskForRobSoulTargets());
}

// ---- The server's news

void RobSoulLayer::Flush(const NetPacket_RobSoulFlushList& round) {
    isOpen_ = true;
    hasFought_ = hasBoughtFight_ = false;
    letGo();
    targets_->clear();
    for (int slot = 0; slot < std::min<int>(kSlots, int(round.targets.size())); ++slot)
        if (auto* unit = addTarget(slot)) unit->show(slot, round.targets[size_t(slot)]);
    targets_->placeUnits(false);
    setPartText(this, kRoundTag, translateFormat("第%d轮", int(round.round)));
    toastWith(translateFormat("争夺魂能 第%d轮开始", int(round.round)));
    if (auto* clock = find<TimeCountCtl>(kTimeTag)) clock->countDown(round.seconds);
}

RobSoulUnit* RobSoulLayer::addTarget(int slot) {
    auto* unit = UIXMLMgr::createLayerWithXmlByPath<RobSoulUnit>(RobSoulUnit::kLayout);
    if (!unit) return nullptr;
    unit->setListener(this, &RobSoulLayer::SetSelect);
    targets_->addUnit(unit, slot, slot, false);
    return unit;
}

void RobSoulLayer::FlushChallenge(const NetPacket_RobSoulFlushChallenge& newcomer) {
    if (auto* unit = dynamic_cast<RobSoulUnit*>(targets_->getUnit(newcomer.slot)))
        unit->show(newcomer.slot, newcomer.target);
}

void RobSoulLayer::FlushInfo(const NetPacket_RobSoulFlushInfo& info) {
    constexpr int kPhase = 1000;
    isOpen_ = true;
    inspiration_ = info.inspireLevel;
    hasFought_ = info.fought != 0;
    fightsBought_ = info.fightsBought;
    hasBoughtFight_ = info.bought != 0;
    showNextPrice(this, kFightPriceTag, priceOfFight(fightsBought_));
    showInspiration();
    showSoul(info.soul, info.percent);
    if (info.phaseAndSeconds / kPhase != 0) return;
    toast("争夺魂能准备开始");
    setPartText(this, kRoundTag, translate("准备中"));
    if (auto* clock = find<TimeCountCtl>(kTimeTag)) clock->countDown(info.phaseAndSeconds % kPhase);
}

void RobSoulLayer::SetFight(const NetPacket_RobSoulAward& fight) {
    hasFought_ = true;
    if (auto* progress = find<CProgressTimer>(kProgressTag)) progress->setPercentage(float(fight.percent));
    if (fight.soulWon < 0)
        return addLine(translateFormat("你挑战%s,你失败了,没有获得魂能", fight.target.c_str()));
    showSoul(fight.soul, fight.percent);
    addLine(translateFormat("你挑战%s,你胜利了,获得了%d点魂能", fight.target.c_str(), int(fight.soulWon)));
}

void RobSoulLayer::SetFightFail(int soulAndLoss, const XString& attacker) {
    constexpr int kSoul = 10000;
    setPartText(this, kSoulTag, numberText(soulAndLoss / kSoul));
    addLine(translateFormat("%s挑战了你,你失败了,损失了%d点魂能", attacker.c_str(), soulAndLoss % kSoul));
}

void RobSoulLayer::SetAward(const NetPacket_RobSoulCircleAward& award) {
    copper_ += award.copper;
    heavenSoul_ += award.heavenSoul;
    lifeSoul_ += award.lifeSoul;
    if (auto* value = find<IconValueCtl>(kCopperTag)) value->setString(MoneyConvert(copper_));
    setAmount(this, kHeavenSoulTag, heavenSoul_);
    setAmount(this, kLifeSoulTag, lifeSoul_);
    addLine(translateFormat("本轮结束,你获得了%d铜币,%d天魂,%d命魂", int(award.copper), int(award.heavenSoul),
                            int(award.lifeSoul)));
}

void RobSoulLayer::FlushFight(bool bought, int fightsBought) {
    hasFought_ = false;
    hasBoughtFight_ = bought;
    fightsBought_ = fightsBought;
    showNextPrice(this, kFightPriceTag, priceOfFight(fightsBought_));
    addLine(translate("重置战斗成功"));
}

void RobSoulLayer::AddResult(int level) {
    if (level == 0) return toast("鼓舞失败");
    inspiration_ = level;
    showInspiration();
    toast("鼓舞成功");
}

void RobSoulLayer::showSoul(int soul, int percent) {
    setPartText(this, kSoulTag, numberText(soul));
    if (auto* progress = find<CProgressTimer>(kProgressTag)) progress->setPercentage(float(percent));
}

void RobSoulLayer::showInspiration() {
    setPartText(this, kInspirationTag, translateFormat("当前属性增加%d%%", inspiration_ * 10));
}

void RobSoulLayer::addLine(const XString& text) {
    engine::Node* line = UIXMLMgr::createCommonCtrlByName("common_label_RobSoul");
    if (!line) return;
    setPartText(line, 1, text);
    log_->addUnit(line, CommonPageScroll::kAppend, false, false);
    log_->placePages(true, false, 0);
}

// ---- The chosen target, with what can be done around his portrait

void RobSoulLayer::SetSelect(engine::Node* unit) {
    constexpr float kAside = 60, kAbove = 40;
    const auto* target = dynamic_cast<RobSoulUnit*>(unit);
    const engine::Node* portrait = target ? target->find(RobSoulUnit::kPortraitTag) : nullptr;
    if (!portrait) return;
    chosen_ = target->getId();
    chosenName_ = target->getName();
    const struct {
        int tag;
        float x, y;
    } places[] = {{kAboveTag, 0, 1}, {kRightTag, 1, 0}, {kLeftTag, -1, 0}, {kBelowTag, 0, -1}};
    for (const auto& [tag, x, y] : places) {
        engine::Node* button = find(tag);
        if (!button) continue;
        placeOver(*button, *portrait);
        const engine::Size size = button->getContentSize();
        button->setPosition(button->getPosition() +
                            engine::Point{x * (kAside + size.width / 2), y * (kAbove + size.height / 2)});
        button->setVisible(true);
    }
}

void RobSoulLayer::letGo() {
    chosen_ = -1;
    for (int tag = kAboveTag; tag <= kBelowTag; ++tag)
        showPart(this, tag, false);
}

uint32_t RobSoulLayer::qmOnNativeTouchEvent(engine::Point point, uint32_t event, engine::Touch* touch) {
    if (event == engine::touch::kClick) letGo();  // it met no button
    return CommonFullScreenFuncLayer::qmOnNativeTouchEvent(point, event, touch);
}

void RobSoulLayer::btnRob(engine::Object*) {
    if (!isOpen_) return toast("活动已结束");
    if (hasFought_) return toast("本轮已战斗过");
    if (chosen_ < 0 || sendRequest(kRobSoul(chosen_))) letGo();
}

void RobSoulLayer::btnInfo(engine::Object*) {
    viewPlayer(chosenName_);
    letGo();
}

void RobSoulLayer::btnChat(engine::Object*) {
    openPrivateChatDialog(chosenName_);
    letGo();
}

void RobSoulLayer::btnAddFriend(engine::Object*) {
    befriendPlayer(chosenName_);
    letGo();
}

// ---- What money does

void RobSoulLayer::btnMoneyAdd(engine::Object*) {
    inspire(kForCopper);
}

void RobSoulLayer::btnGoldAdd(engine::Object*) {
    inspire(kForGold);
}

void RobSoulLayer::inspire(int way) {
    const auto hero = leadHero();
    if (inspiration_ >= kMostInspiration) return toast("鼓舞已满");
    const bool forGold = way == kForGold;
    if (hero && hero->testPay(forGold ? Money_Gold : Money_Copper, forGold ? kGoldPrice : kCopperPrice))
        sendRequest(kInspireRobber(way));
}

void RobSoulLayer::btnFlushFight(engine::Object*) {
    constexpr unsigned kSeconds = 5;
    const auto hero = leadHero();
    const int price = priceOfFight(fightsBought_);
    if (!hero) return;
    if (!hasFought_) return toast("可以掠夺,不用购买", kSeconds);
    if (hasBoughtFight_) return toast("每轮只能购买次数一次", kSeconds);
    if (hero->GetCurrency(Money_Gold) < price) return toast("元宝数量不足", kSeconds);
    askForGoldWith(translateFormat("要花费%d元宝刷新吗?", price), unsigned(price),
                   "Affirm/RobSoul/FlushFight", [] { sendRequest(kBuyRobSoulFight()); });
}

}  // namespace Tarnhold
