// The treasure bowl; the layout is ui_config_newbie_activity_treasurebowl_layer.xml.
#include "Classes/UI/Dialog/activities/newbie_activity_treasurebowl_layer.h"

#include "Classes/UI/Controller/controls/CommonSprite.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/controls/button_pause.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/hud/MainGameScene.h"
#include "Classes/UI/Dialog/hud/main_func_layer.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/vip_tables.h"
#include "Classes/common/toast.h"
#include "Classes/map/call_invoke_action.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/hero/hero_gifts.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/menu.h"
#include "foundation/text.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kTimeTag = 1001,
    kStartTag,
    kGoldTag = 1004,
    kPriceTag,
    kTiersLeftTag,
    kReturnTag,
    kNewsTag = 3001,
    kRestingPileTag = 4001,  // three of each kind
    kFallingPileTag = 4004,
    kFlashingPileTag = 4007,
    kBowlTag = 5002,
    kShakingBowlTag,
    kOverflowTag = 6001,
    kGatherTag,
    kArriveTag,
    kGlowTag,
    kLeftGroundTag = 8001,
    kRightGroundTag,
    kCoinTag = 9001,
};

constexpr float kNewsSeconds = 2, kGrowthOfTier = 0.15f;

XString newsOf(const XString& name, int gold) {
    return translateFormat("%s 洪福齐天，在聚宝活动中获得 %d 元宝", name.c_str(), gold);
}

// Up to, but without, the whole number that is `room` further.
float somewhereFrom(float start, float room) {
    const long steps = long(std::floor(start + room)) - long(std::floor(start));
    return start + float(steps > 0 ? lrand48() % steps : 0);
}

}  // namespace

const CallbackTable<NewbieActivityTreasureBowlLayer> NewbieActivityTreasureBowlLayer::callbacks = {
    {"btnStartTreasure", &NewbieActivityTreasureBowlLayer::btnStartTreasureCallback},
};

bool NewbieActivityTreasureBowlLayer::initAfterCreate() {
    const auto hero = leadHero();
    if (!hero) return false;
    for (int i = 0; Prop & pile : piles_)
        pile = prop(kFallingPileTag + i++);
    for (int i = 0; Prop & coin : coins_)
        coin = prop(kCoinTag + i++);
    bowl_ = prop(kBowlTag);
    news_.findLines(*this, kNewsTag, 2);

    events_.listen(hero->moneyEvent, [this](auto... change) { OnMoneyChanged(change...); });
    auto& news = screens<NewbieScreens>();
    events_.listen(news.chargeReturned, [this](int gold) { PlayAnimation(gold); });
    events_.listen(news.timeChanged, [this] {
        RefreshTime();
        if (isVisible() && leadHero()->newbieSecondsLeft == 0) toast("活动已结束");
    });
    events_.listen(news.records, [this](const XString& records) { RefreshRecord(records); });
    events_.listen(news.recordAdded, [this](const XString& name, int gold) {
        if (isVisible()) InsertNewRecord(name, gold);
    });

    OnMoneyChanged(Money_Gold, hero->GetCurrency(Money_Gold), 0);
    RefreshData();
    RefreshTime();
    ResetGoldAnim();
    hero->gifts->NewbieActivity_QueryReward();
    hero->gifts->NewbieActivity_QueryLastSecs();  // he has heard it a while ago
    WaitingNote::awaitAnswers(*this, find(kTimeTag));
    schedule(&NewbieActivityTreasureBowlLayer::update, kNewsSeconds);
    return true;
}

void NewbieActivityTreasureBowlLayer::btnStartTreasureCallback(engine::Object*) {
    const auto hero = leadHero();
    auto* start = find<engine::MenuItem>(kStartTag);
    if (hero && start && hero->gifts->NewbieActivity_ReturnCharge(hero->newbieCharge)) pauseButton(*start);
}

// The gold is still on its way to his purse.
void NewbieActivityTreasureBowlLayer::afterClose() {
    const MainGameScene* town = gameApp().mainScene.get();
    if (isGiving_ && town && town->m_pMainFuncLayer)
        town->m_pMainFuncLayer->addValueCtlData(ValueIcon_Gold, returned_);
}

// ---- The texts

void NewbieActivityTreasureBowlLayer::RefreshData() {
    const auto hero = leadHero();
    if (!hero) return;
    const auto& tiers = vipTables().NewbieReturnCharge;
    const auto* next = rowOrNothing(tiers, hero->newbieCharge);
    const int left = next ? int(tiers.size() - hero->newbieCharge) : 0;
    setPartText(this, kPriceTag, translateFormat("此次聚宝需要花费 %d 元宝", next ? next->gold : 0));
    setPartText(this, kTiersLeftTag, translateFormat("聚宝剩余: %d次", left));
    enablePart(this, kStartTag, next);
}

void NewbieActivityTreasureBowlLayer::RefreshTime() {
    const auto hero = leadHero();
    auto* countdown = find<TimeCountCtl>(kTimeTag);
    if (hero && countdown) countdown->countDown(hero->newbieSecondsLeft, TimeCountCtl::kWordsWithDays);
}

void NewbieActivityTreasureBowlLayer::OnMoneyChanged(MoneyClassify kind, int value, int change) {
    auto* purse = find<IconValueCtl>(kGoldTag);
    if (kind != Money_Gold || !purse) return;
    purse->setValue(value);
    if (change < 0) purse->blink();
}

// ---- What others have got: "name,gold;name,gold"

void NewbieActivityTreasureBowlLayer::RefreshRecord(const XString& records) {
    const std::vector<XString> entries = piecesOf(records, ";", false);
    for (const XString& entry : entries) {
        std::vector<XString> fields;
        if (_tovicSplitStringA(entry, ',', fields) < 2) break;
        news_.add(newsOf(fields[0], atoi(fields[1])));
    }
}

// His own luck can wait for its turn.
void NewbieActivityTreasureBowlLayer::InsertNewRecord(const XString& name, int gold) {
    news_.addLatest(newsOf(name, gold), !isHeroHimself(name));
}

// ---- The bowl

// What the layout leaves out is played by an empty node.
NewbieActivityTreasureBowlLayer::Prop NewbieActivityTreasureBowlLayer::prop(int tag) {
    engine::Node* node = nullptr;
    if (!need(node, tag)) addChild(node = engine::Node::create(), 0, tag);
    return {node, node->getPosition()};
}

void NewbieActivityTreasureBowlLayer::ResetGoldAnim() {
    const auto hero = leadHero();
    if (!hero) return;
    const unsigned tier = hero->newbieCharge;
    const bool isOver = tier >= vipTables().NewbieReturnCharge.size();
    for (int i = 0; i < int(piles_.size()); ++i) {
        piles_[i].node->setPosition(piles_[i].place);
        piles_[i].node->setVisible(false);
        showPart(this, kRestingPileTag + i, true);
        if (auto* resting = find(kRestingPileTag + i))
            resting->setScale(isOver ? 0 : 1 + float(tier) * kGrowthOfTier);
    }
}

void NewbieActivityTreasureBowlLayer::PlayAnimation(int returned) {
    constexpr float kDelay = 0.05f, kFall = 0.3f, kSquash = 0.2f, kJump = 0.2f;
    constexpr engine::Point kDepth{0, -200}, kHeight{0, 50};
    const auto hero = leadHero();
    if (!hero) return;
    returned_ = returned;
    isGiving_ = true;
    if (auto* start = find<engine::MenuItem>(kStartTag)) {
        resumeButton(*start);  // the answer has come
        start->setEnabled(false);
    }
    for (int i = 0; i < int(piles_.size()); ++i) {
        showPart(this, kRestingPileTag + i, false);
        showPart(this, kFlashingPileTag + i, true);
        const auto& [pile, place] = piles_[i];
        pile->setScale(1 + (float(hero->newbieCharge) - 1) * kGrowthOfTier);
        pile->setVisible(true);
        pile->runAction(engine::Sequence::create(engine::Delay::create(kDelay * float(i + 1)),
                                                 engine::MoveTo::create(kFall, place + kDepth),
                                                 engine::Hide::create()));
    }
    const auto hideFlashes = [this] {
        for (int i = 0; i < int(piles_.size()); ++i)
            showPart(this, kFlashingPileTag + i, false);
    };
    bowl_.node->runAction(
        engine::Sequence::create(callAfter(kDelay * float(piles_.size()) + kFall, hideFlashes),
                                 engine::ScaleTo::create(kSquash, {1, 0.6f}),
                                 engine::Group::create(engine::MoveTo::create(kJump, bowl_.place + kHeight),
                                                       engine::ScaleTo::create(kJump, 1)),
                                 callAfter(0, [this] { callbackClearlyBowlMoveUp(); })));
}

void NewbieActivityTreasureBowlLayer::callbackClearlyBowlMoveUp() {
    constexpr float kSeconds = 0.05f;
    engine::Node* bowl = prop(kShakingBowlTag).node;
    bowl_.node->setVisible(false);
    bowl->setVisible(true);
    std::vector<engine::Action*> turns;
    for (const float angle : {-20, 20, 20, -20, -10, 10, 10, -10})
        turns.push_back(engine::RotateBy::create(kSeconds, angle));
    turns.push_back(callAfter(0, [this] { callbackClearlyBowlMoveDown(); }));
    bowl->runAction(engine::Sequence::create(turns));
}

void NewbieActivityTreasureBowlLayer::callbackClearlyBowlMoveDown() {
    constexpr float kSeconds = 0.2f;
    showPart(this, kShakingBowlTag, false);
    bowl_.node->setVisible(true);
    bowl_.node->runAction(engine::Sequence::create(
        engine::Group::create(engine::MoveTo::create(kSeconds, bowl_.place),
                              engine::ScaleTo::create(kSeconds, {1, 0.8f})),
        engine::ScaleTo::create(kSeconds, 1), callAfter(0, [this] { callbackGoldOverflow1(); }),
        callAfter(kSeconds, [this] { callbackGoldOverflow2(); })));
}

// Shows the frames of that part once, and the last of them for a while. Without frames it goes on at once.
void NewbieActivityTreasureBowlLayer::playFrames(int tag, float stay,
                                                 void (NewbieActivityTreasureBowlLayer::*next)()) {
    engine::Node* node = prop(tag).node;
    const auto* sprite = dynamic_cast<CommonSprite*>(node);
    engine::Action* frames = sprite && sprite->storedAction ? sprite->storedAction->copy() : nullptr;
    const auto goOn = [this, node, next] {
        node->setVisible(false);
        (this->*next)();
    };
    node->stopAllActions();
    node->runAction(engine::Sequence::create(
        engine::Show::create(), frames ? frames : engine::Delay::create(0), callAfter(stay, goOn)));
}

void NewbieActivityTreasureBowlLayer::callbackGoldOverflow1() {
    showPart(this, kGlowTag, true);
    playFrames(kOverflowTag, 0.8f, &NewbieActivityTreasureBowlLayer::callbackGoldHarvest1);
}

engine::Point NewbieActivityTreasureBowlLayer::GetRandomDropPosition(int area) const {
    const engine::Node* ground = find(area);
    if (!ground) return {};
    const engine::Point corner = ground->getPosition();
    const engine::Size size = ground->getContentSize();
    return {somewhereFrom(corner.x, size.width), somewhereFrom(corner.y, size.height)};
}

// Coins jump out on both sides, and lie there.
void NewbieActivityTreasureBowlLayer::callbackGoldOverflow2() {
    constexpr float kFlight = 0.3f, kBounce = 0.1f;
    constexpr struct {
        int ground;
        float delay, bend;
    } kFlights[] = {{kLeftGroundTag, 0, -50},
                    {kLeftGroundTag, 0.1f, -50},
                    {kRightGroundTag, 0, 50},
                    {kRightGroundTag, 0.1f, 50},
                    {kRightGroundTag, 0.2f, 50}};
    for (size_t i = 0; i < coins_.size(); ++i) {
        const auto& [ground, delay, bend] = kFlights[i];
        const engine::Point end = GetRandomDropPosition(ground);
        const engine::Cubic path{coins_[i].place, end + engine::Point{bend, 250}, end};
        coins_[i].node->runAction(engine::Sequence::create(
            engine::Delay::create(delay), engine::Show::create(),
            engine::Group::create(engine::CubicMoveTo::create(kFlight, path),
                                  engine::RotateBy::create(kFlight, 180)),
            engine::RotateBy::create(kBounce, 180), engine::ScaleTo::create(kBounce, {1, 0.6f}),
            engine::ScaleTo::create(kBounce, 1)));
    }
}

void NewbieActivityTreasureBowlLayer::callbackGoldHarvest1() {
    showPart(this, kGlowTag, false);
    for (const auto& [coin, place] : coins_) {
        coin->stopAllActions();
        coin->setPosition(place);
        coin->setRotation(0);
        coin->setVisible(false);
    }
    playFrames(kGatherTag, 0, &NewbieActivityTreasureBowlLayer::callbackGoldHarvest2);
}

void NewbieActivityTreasureBowlLayer::callbackGoldHarvest2() {
    playFrames(kArriveTag, 0, &NewbieActivityTreasureBowlLayer::callbackGoldChange);
}

void NewbieActivityTreasureBowlLayer::callbackGoldChange() {
    engine::Node* value = find(kReturnTag);
    engine::Node* icon = value ? value->getChildByTag(IconValueCtl::kKindIconTag) : nullptr;
    if (!icon) return callbackAnimEnd();
    icon->runAction(engine::Sequence::create(engine::ScaleTo::create(0.15f, 1.2f),
                                             engine::ScaleTo::create(0.1f, 1),
                                             callAfter(0, [this] { callbackAnimEnd(); })));
}

void NewbieActivityTreasureBowlLayer::callbackAnimEnd() {
    isGiving_ = false;
    if (auto* value = find<IconValueCtl>(kReturnTag)) value->setValue(returned_);
    ResetGoldAnim();
    RefreshData();
}

}  // namespace Tarnhold
