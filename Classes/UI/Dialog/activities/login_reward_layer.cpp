// The cards of the daily sign-in; the layout is ui_config_landreward.xml.
#include "Classes/UI/Dialog/activities/login_reward_layer.h"

#include "Classes/UI/Controller/controls/CMenuTTFLabel.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/att/activity_tables.h"
#include "Classes/att/item_attribute.h"
#include "Classes/netpkt/packets_activity.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/activities/qx_subject_login_reward.h"
#include "Classes/subject/offer_screens.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "engine/actions.h"
#include "engine/changes.h"
#include "engine/composites.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

enum Tag {
    kFirstCardTag = 1127,
    kFirstGainTag = 1130,
    kFirstSeriesTag = 1138,
    kDaysTag = 1140,
    kEnterTag = 1150,
    kOtherButtonTag = 7001,

    // Of a card.
    kPictureTag = 2,
    kTurnTag = 3,
    kKindTag = 4,
    kAmountTag = 5,
    kFaceTag = 10,
    kChosenTag = 11,
    kShineTag = 101,

    // Of a gift for the week's days.
    kItemTag = 2,
    kNeededTag = 4,
    kNameTag = 5,
    kClaimTag = 7,
    kTakenTag = 9,
    kGainTag = 10,
};

constexpr int kContent[] = {kPictureTag, kKindTag, kAmountTag};

enum Picture { kFace = 0, kBack = 1 };  // in "bigIconPath"

constexpr unsigned kTurnStep = 4, kEnterStep = 42, kFirstMissionStep = 5;  // of the guide
constexpr int kAfterTurning = 1;                                           // the tag of an action

struct Kind {
    const char* name;
    ValueIconShow icon;
};
constexpr Kind kKinds[] = {
    {"经验", ValueIcon_Experience}, {"金钱", ValueIcon_Copper}, {"元气", ValueIcon_VitalEnergy}};

// Looks the same as a card whose content has turned against it.
void layFlat(Node* card) {
    card->setTurn(0);
    for (const int tag : kContent) {
        if (Node* part = findControl(card, tag)) part->setTurn(0);
    }
}

// The handler gets the button, which tells by its card's tag whose it is.
CMenuTTFLabel* listenTo(const Node* card, int buttonTag, const MenuItem::Click& click) {
    auto* button = findControl<CMenuTTFLabel>(card, buttonTag);
    if (!button) return nullptr;
    button->setTag(card->getTag());
    onClick(*button, click);
    return button;
}

}  // namespace

const CallbackTable<CLandRewardLayer> CLandRewardLayer::callbacks = {
    {"btnEnterGame", &CLandRewardLayer::btnEnterGame},
};

const ActionCallbackTable<CLandRewardLayer> CLandRewardLayer::actions = {
    {"animeEnd", &CLandRewardLayer::callbackShow},
};

bool CLandRewardLayer::initAfterCreate() {
    for (int i = 0; i < std::ssize(cards_); ++i) {
        cards_[size_t(i)] = find(kFirstCardTag + i);
        listenTo(cards_[size_t(i)], kTurnTag, {this, &CLandRewardLayer::btnscard});
    }
    for (int i = 0; i < std::ssize(series_); ++i) {
        Node* card = find(kFirstSeriesTag + i);
        series_[size_t(i)] = {card, listenTo(card, kClaimTag, {this, &CLandRewardLayer::GetRewardBtn})};
    }
    InitCard();
    rewardChanged_ = screens<LoginGiftScreens>().signInChanged.subscribe([this] { renew(); });
    return true;
}

void CLandRewardLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    if (!visible) return;
    for (const int tag : {kEnterTag, kOtherButtonTag}) {
        auto* button = find<CMenuTTFLabel>(tag);
        if (!button) continue;
        button->setVisible(false);
        button->runAction(Sequence::create(Delay::create(1), Show::create(), FadeIn::create(0.5f)));
    }
}

// ---- What the player does

void CLandRewardLayer::btnscard(Object* button) {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    if (reward && cardWaits_ && !unansweredRequests().awaits(kTakeLandReward.id))
        reward->GetDayReward(unsigned(button->asNode()->getTag() - kFirstCardTag));
    CLeadInfoLayer::SaveLeadInfo(kTurnStep);
    CLeadInfoLayer::Close(this);
}

void CLandRewardLayer::GetRewardBtn(Object* button) {
    const unsigned type = unsigned(button->asNode()->getTag() - kFirstSeriesTag) + QXLoginReward::FirstSeries;
    if (const auto reward = leadSubject(&HeroParts::loginRewardSubject))
        reward->GetSeriesReward(reward->GetDayByFlg(type));
}

void CLandRewardLayer::btnCloseCallback(Object* sender) {
    CLeadInfoLayer::SaveLeadInfo(kEnterStep);
    CLeadInfoLayer::Close(this);
    stopActionByTag(kAfterTurning);
    CommonFullScreenFuncLayer::btnCloseCallback(sender);
    // Else it would lie over the dialog that has waited below this one.
    if (!topmostDialog()) openLeadLayerForMainMissionTrack(kFirstMissionStep);
}

// ---- The guide

void CLandRewardLayer::callbackShow() {
    if (cardWaits_) CLeadInfoLayer::ShowLead(kTurnStep, this, this);
}

void CLandRewardLayer::callbackAnimeEnd() {
    CLeadInfoLayer::ShowLead(kEnterStep, this, this);
}

// ---- What is shown

// The server has confirmed something, or midnight has brought new cards.
void CLandRewardLayer::renew() {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    if (!reward) return;
    showSeries(false);
    if (cardWaits_ && reward->picksLeft == 0) return LoadCard();
    if (cardWaits_ != (reward->picksLeft != 0)) InitCard();
}

void CLandRewardLayer::InitCard() {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    if (!reward) return;
    cardWaits_ = reward->picksLeft != 0;
    for (int i = 0; i < std::ssize(cards_); ++i) {
        showCard(i, kBack);
        showPart(cards_[size_t(i)], kFaceTag, !cardWaits_);
        for (const int part : kContent)
            showPart(cards_[size_t(i)], part, !cardWaits_);
    }
    showSeries(true);
}

// Unless quiet, a gift that he has just taken flies out of its card.
void CLandRewardLayer::showSeries(bool quiet) {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    for (const unsigned type : {QXLoginReward::FirstSeries, QXLoginReward::SecondSeries}) {
        const Node* mark = findControl(series_[type - 1].card, kTakenTag);
        const bool isNews = mark && !mark->isVisible() && reward->GetRewardFlg(type);
        SetVisibleSeriesCard(type, quiet || !isNews);
    }
    setPartText(this, kDaysTag, translateFormat("本周累计签到:%d天", int(reward->seriesDays)));
}

void CLandRewardLayer::showCard(int index, int picture) {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    Node* card = cards_[size_t(index)];
    if (!card) return;
    layFlat(card);
    showPart(card, kChosenTag, !cardWaits_ && int(reward->chosenCard) == index);
    showPart(card, kShineTag, false);
    if (auto* icon = findControl<ItemIconCtl>(card, kPictureTag)) {
        icon->setIconClassify(ItemIcon_Display);
        icon->setItemIcon(uiXml().bigIconPath[picture]);
    }
    const auto* content = rowOrNothing(reward->cards, index);
    if (!content) return;
    const Kind* kind = content->kind < std::size(kKinds) ? &kKinds[content->kind] : nullptr;
    setPartText(card, kKindTag, kind ? translate(kind->name) : "");
    setPartText(card, kAmountTag, numberText(content->amount));
}

// The card turns about, and its content against it: that is never seen from behind.
void CLandRewardLayer::LoadCard() {
    constexpr float kCardSeconds = 0.55f, kContentSeconds = 0.25f, kHalfTurn = 180;
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    cardWaits_ = false;
    for (int i = 0; i < std::ssize(cards_); ++i) {
        Node* card = cards_[size_t(i)];
        if (!card) continue;
        showCard(i, kFace);
        card->runAction(
            Sequence::create(Turn::create(kCardSeconds, 0, kHalfTurn), make<Call>(Call::Function(layFlat))));
        for (const int tag : kContent) {
            if (Node* part = findControl(card, tag))
                part->runAction(
                    Sequence::create(Turn::create(kContentSeconds, 0, -kHalfTurn), Show::create()));
        }
        if (Node* face = findControl(card, kFaceTag))
            face->runAction(Sequence::create(Delay::create(kContentSeconds), Show::create()));
        if (int(reward->chosenCard) != i) continue;
        if (Node* shine = findControl(card, kShineTag))
            shine->runAction(Sequence::create(Delay::create(0.8f), Show::create()));
        const auto* content = rowOrNothing(reward->cards, i);
        if (content && content->kind < std::size(kKinds))
            ShowAnimation(find<IconValueCtl>(kFirstGainTag + i), kKinds[content->kind].icon,
                          int(content->amount), nullptr);
    }
    runAction(Sequence::create(Delay::create(1.5f), Call::create(this, &CLandRewardLayer::callbackAnimeEnd)))
        ->setTag(kAfterTurning);
}

void CLandRewardLayer::SetVisibleSeriesCard(unsigned type, bool quiet) {
    const auto reward = leadSubject(&HeroParts::loginRewardSubject);
    const auto& [card, button] = series_[type - QXLoginReward::FirstSeries];
    const LandRewardAtt* gift = rowOrLast(activityTables().LandReward, reward->week);
    if (!card || !gift) return;
    setPartText(card, kNeededTag, translateFormat("累计签到%d天", int(reward->GetDayByFlg(type))));
    const ItemAttribute* item = ItemRef(gift->prize.item).record;
    setPartText(card, kNameTag, item ? item->Name : XString());
    if (auto* icon = findControl<ItemIconCtl>(card, kItemTag)) {
        icon->setIconClassify(ItemIcon_Display);
        icon->setItemAtt(item);
    }
    if (!quiet && item)
        ShowAnimation(findControl<IconValueCtl>(card, kGainTag), ValueIcon_None, gift->prize.count, item);
    if (button) button->setEnabled(reward->IsOpenSeriesReward(type));
    showPart(card, kTakenTag, reward->GetRewardFlg(type));
}

void CLandRewardLayer::ShowAnimation(IconValueCtl* gain, ValueIconShow kind, int amount,
                                     const ItemAttribute* item) {
    if (!gain) return;
    constexpr float kSeconds = 0.3f, kRate = 10;
    const Point place = gain->getPosition();
    item ? gain->initData(item, amount, nullptr) : gain->initData(kind, amount);
    gain->setScale(1.3f);
    gain->setVisible(true);
    gain->runAction(Sequence::create(
        Group::create(Ease::out(ScaleTo::create(kSeconds, 1), kRate), FadeIn::create(kSeconds),
                      Ease::out(MoveBy::create(kSeconds, {0, -100}), kRate)),
        Delay::create(0.5f), FadeOut::create(0.5f), Hide::create(), Place::create(place)));
}

}  // namespace Tarnhold
