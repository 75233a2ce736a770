#include "Classes/UI/Dialog/arena/arena_layer.h"

#include "Classes/UI/Controller/controls/CommonGrid.h"
#include "Classes/UI/Controller/controls/TimeCountCtl.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/LeadLayer.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/arena/arena_history_unit.h"
#include "Classes/UI/Dialog/arena/arena_unit.h"
#include "Classes/UI/Dialog/contests/player_actions.h"
#include "Classes/UI/Dialog/dialogs.h"
#include "Classes/UI/Dialog/loading/WaitingNote.h"
#include "Classes/att/fashion_attribute.h"
#include "Classes/battle/battle_screens.h"
#include "Classes/common/device_clock.h"
#include "Classes/common/screen_events.h"
#include "Classes/netpkt/requests/contests.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/subject/contests/qx_subject_arena.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/open_main_btn_classify.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kCombatTag = 4111,
    kLevelTag = 4112,
    kActionsTag = 20000,
    kFirstPlayerActionTag = 20001,  // three that make sense with a player only
    kRankTag = 80801,
    kPrestigeTag = 80805,
    kMoneyTag = 80806,
    kRefreshTag = 80808,
    kChallengesLeftTag = 80810,
    kNextPriceTag = 80811,
    kBuyTag = 80812,
    kCooldownTag = 80813,
    kRivalsTag = 80815,
    kCooldownAreaTag = 80825,
    kChallengeTag = 80830,
    kStandTag = 80885,
    kAwardsTag = 80900,
};

constexpr int kCards = NetPacket_AthleticsForward::kMostRivals;
constexpr unsigned kChooseStep = 600, kChallengeStep = 601;  // of the guide

}  // namespace

bool AthleticsLayer::initAfterCreate() {
    findOrMake(rivals_, kRivalsTag);
    findOrMake(actions_, kActionsTag);
    for (int i = 0; i < kCards; ++i) {
        auto* card = UIXMLMgr::createLayerWithXmlByPath<AthleticsUnit>(AthleticsUnit::kLayout);
        if (!card) continue;
        card->setListener(this, &AthleticsLayer::SetSelect);
        rivals_->addUnit(card, i, i, false);
    }
    rivals_->placeUnits(false);
    actions_->setVisible(false);
    const auto waits = [this] {
        const UnansweredRequests& questions = unansweredRequests();
        return waits_ && questions.awaitsAnswerTo(questions.latest());
    };
    WaitingNote::attachWhile(waits, *this, *rivals_);
    news_.listen(screens<ArenaScreens>().awardReceived, [this](int) { SetRewardNotifyVisible(); });
    if (const auto hero = leadHero())
        news_.listen(hero->figures->fashionEvent, [this](FashionClassify, int) { showStrength(); });
    if (auto* clock = find<TimeCountCtl>(kRefreshTag)) clock->setListener(this, &AthleticsLayer::OnNewDay);
    if (auto* clock = find<TimeCountCtl>(kCooldownTag))
        clock->setListener(this, &AthleticsLayer::OnCDTimerOut);
    return true;
}

// Nothing of an earlier visit is shown while the server's answer is on its way.
void AthleticsLayer::setVisible(bool visible) {
    CommonFullScreenFuncLayer::setVisible(visible);
    CLeadInfoLayer::Close(nullptr);
    const auto arena = leadSubject<QXAthleticsSubject>();
    changes_.clear();
    stands_ = false;
    if (!visible || !arena) return;

    changes_.listen(arena->event,
                    [this](QXAthleticsSubject* changed, int event) { Refresh(changed, event); });
    changes_.listen(screens<BattleSceneScreens>().OnBattleSceneExit, [this] { askAgain(); });
    for (engine::Node* card : rivals_->getUnits())
        card->setVisible(false);
    for (const int tag : {kRankTag, kChallengesLeftTag})
        setPartText(this, tag, {});
    for (const int tag : {kMoneyTag, kPrestigeTag})
        if (auto* value = find<IconValueCtl>(tag)) value->setString({});
    enablePart(this, kBuyTag, false);
    showNextPrice(this, kNextPriceTag, 0);
    askAgain();
    SetRewardNotifyVisible();
}

void AthleticsLayer::renew() {
    showHero();
    showAwardBadge();
}

// The day's challenges have been counted anew.
void AthleticsLayer::OnNewDay() {
    sendUntilAnswered(kAskForArenaRecord());
}

// After a fight, or while the line was lost, others may have come to stand ahead of him. The reports may lie
// open.
void AthleticsLayer::askAgain() {
    const auto arena = leadSubject<QXAthleticsSubject>();
    if (!arena) return;
    awaitRivals();
    sendUntilAnswered(kAskForArenaRecord());
    const CommonLayer* reports = findDialog("AthleticsHistoryUnit");
    if (reports && reports->isVisible()) arena->QueryHistory();
}

// The server counts them from his present place: a tap on those from before would challenge somebody else.
void AthleticsLayer::awaitRivals() {
    if (chosen_) letGo();
    waits_ = true;
}

void AthleticsLayer::callbackVisibleTrue() {
    CommonFullScreenFuncLayer::callbackVisibleTrue();
    stands_ = true;
    guide();
}

// The guide may point at any of the six places. Near the top of the list some of them are empty, or hold
// somebody behind him, who would win him nothing.
void AthleticsLayer::guide() {
    const AthleticsUnit* last = cardAt(kCards - 1);
    if (!stands_ || waits_ || chosen_ || !last || !last->isVisible()) return;
    const auto arena = leadSubject<QXAthleticsSubject>();
    if (arena && arena->rivals.back().rank > arena->rank) return;
    // The rivals may come while he reads the reports.
    if (CLeadInfoLayer::ShowLead(kChooseStep, this, nullptr) && topmostDialog() != this)
        CLeadInfoLayer::Hide(nullptr);
}

AthleticsUnit* AthleticsLayer::cardAt(int index) const {
    return dynamic_cast<AthleticsUnit*>(rivals_->getUnitByTag(index));
}

void AthleticsLayer::SetRewardNotifyVisible() {
    if (const auto arena = leadSubject<QXAthleticsSubject>()) arena->QueryTopList();
    showAwardBadge();
}

void AthleticsLayer::showAwardBadge() {
    constexpr int kBadgeTag = 1;
    const auto arena = leadSubject<QXAthleticsSubject>();
    const engine::Node* awards = find(kAwardsTag);
    if (arena && awards) showPart(awards, kBadgeTag, arena->IsHaveAwardNotGet());
}

// ---- What the server tells

void AthleticsLayer::Refresh(QXAthleticsSubject* arena, int event) {
    if (!arena) return;
    switch (event) {
        case QXAthleticsSubject::RankChanged:
        case QXAthleticsSubject::RecordChanged:
            if (event == QXAthleticsSubject::RankChanged) awaitRivals();
            showRecord(*arena);
            showTimes(*arena);
            arena->QueryForward();
            break;
        case QXAthleticsSubject::RivalsChanged:
            showRivals(*arena);
            showAwardBadge();  // the best rank is known by now
            if (std::exchange(waits_, false)) guide();
            break;
        case QXAthleticsSubject::HistoryChanged:
            if (auto* history = dynamic_cast<AthleticsHistoryUnit*>(findDialog("AthleticsHistoryUnit")))
                history->Refresh(*arena);
            return;
    }
    showHero();
}

void AthleticsLayer::showRecord(const QXAthleticsSubject& arena) {
    setPartText(this, kRankTag, translateFormat("第%d名", int(arena.rank)));
    setPartText(this, kChallengesLeftTag,
                numberText(int64_t(QXAthleticsSubject::kDailyChallenges) - arena.challengesUsed));
    enablePart(this, kBuyTag, arena.challengesUsed != 0);
    showNextPrice(this, kNextPriceTag, int(arena.priceOfNextChallenge()));

    int money = 0, prestige = 0;
    arenaAwardOf(arena.rank, money, prestige);
    if (auto* value = find<IconValueCtl>(kMoneyTag)) value->setString(MoneyConvert(money));
    if (auto* value = find<IconValueCtl>(kPrestigeTag)) value->setValue(prestige);
}

void AthleticsLayer::showTimes(const QXAthleticsSubject& arena) {
    const int64_t cooldown = secondsUntil(arena.cooldownEnd);
    if (auto* clock = find<TimeCountCtl>(kRefreshTag)) clock->countDown(secondsUntil(arena.countdownEnd));
    if (auto* clock = find<TimeCountCtl>(kCooldownTag)) clock->countDown(cooldown);
    showPart(this, kCooldownAreaTag, cooldown > 0);
}

// The first empty place ends the list.
void AthleticsLayer::showRivals(const QXAthleticsSubject& arena) {
    bool more = true;
    for (int i = 0; i < kCards; ++i) {
        AthleticsUnit* card = cardAt(i);
        if (!card) return;
        const auto& rival = arena.rivals[size_t(i)];
        if (card == chosen_ && !card->shows(rival)) letGo();
        more = more && rival.rank != 0;
        more ? card->show(rival) : card->setVisible(false);
    }
}

void AthleticsLayer::showHero() {
    constexpr float kScale = 1.1f;
    const auto hero = leadHero();
    if (!hero) return;
    setPartText(this, kLevelTag, translateFormat("等级： %d", int(hero->get_Level())));
    showStrength();
    hero_.show(find(kStandTag),
               FashionAttribute::findOrFirst(hero->get_Profession(), int(hero->fashionClassify)), kScale);
}

void AthleticsLayer::showStrength() {
    if (const auto hero = leadHero())
        setPartText(this, kCombatTag, translateFormat("战力： %d", hero->figures->CombatValue_TotalValue()));
}

void AthleticsLayer::OnCDTimerOut() {
    showPart(this, kCooldownAreaTag, false);
    const auto arena = leadSubject<QXAthleticsSubject>();
    if (arena && arena->challengesUsed < QXAthleticsSubject::kDailyChallenges)
        screens<MainButtonScreens>().glow(OpenMainBtn_Arena, true);
}

// ---- The chosen rival

void AthleticsLayer::SetSelect(engine::Node* card) {
    auto* rival = dynamic_cast<AthleticsUnit*>(card);
    if (!rival) return;
    enablePart(this, kChallengeTag, true);
    CLeadInfoLayer::Close(nullptr);
    if (chosen_ == card) {
        chosen_ = nullptr;
        return actions_->setVisible(false);
    }
    chosen_ = card;
    if (const engine::Node* place = rival->find(AthleticsUnit::kPanelPlaceTag)) {
        placeOver(*actions_, *place);
        actions_->setVisible(true);
    }
    for (int i = 0; i < 3; ++i)
        showPart(this, kFirstPlayerActionTag + i, !rival->isNpc());
    if (!CLeadInfoLayer::ShowLead(kChallengeStep, this, nullptr)) return;
    CLeadInfoLayer::SaveLeadInfo(kChooseStep);
    CLeadInfoLayer::SaveLeadInfo(kChallengeStep);
}

}  // namespace Tarnhold
