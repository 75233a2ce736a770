/*
 * Sweeps a dungeon round after round on a timer and adds up what the rounds earn. AttackCallback()
 * turns the choice on the wheel into a number of rounds and schedules attack(), which sends one
 * request per round. Awards come in separately through AddAward(), which doesn't look at the state
 * of the sweep, so an answer that arrives after the last round or after a stop still counts.
 * CancelAttack() takes a nonzero rounds_ as the sign of a running sweep and is the common way out
 * for the button, hiding and the last round.
 */
#include "Classes/UI/Dialog/stages/dungeon_sweep_layer.h"

#include <algorithm>

#include "Classes/UI/Controller/controls/CommonNode.h"
#include "Classes/UI/Controller/controls/CommonPageScroll.h"
#include "Classes/UI/Controller/controls/WheelScroll.h"
#include "Classes/UI/Controller/game/IconValueCtl.h"
#include "Classes/UI/Controller/game/icons/ItemIconCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Dialog/stages/stage_dialogs.h"
#include "Classes/app/GameApp.h"
#include "Classes/netpkt/packets_battle.h"
#include "Classes/netpkt/requests/stages.h"
#include "Classes/netpkt/send_request.h"
#include "Classes/netpkt/unanswered.h"
#include "Classes/unit/goods/qx_goods.h"
#include "Classes/unit/hero/lead_hero.h"
#include "foundation/path.h"
#include "foundation/translate.h"

namespace Tarnhold {

namespace {

enum Tag {
    kTitleTag = 1000,
    kMoneyTag = 80300,
    kExperienceTag = 80301,
    kAwardsTag = 80302,
    kButtonTag = 80304,
    kRoundTag = 80305,
    kWheelTag = 80307,
};

constexpr float kSecondsPerRound = 2;
constexpr char kChoiceKey[] = "DungeonSweep/SweepIndex";

constexpr unsigned kAsManyAsPossible = 0;
// The profile stores the index into this list, not the number of rounds: a saved 10 means 20
// rounds. Inserting or reordering entries changes what a saved choice stands for.
constexpr unsigned kRounds[] = {1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 20, 30, 40, 50, kAsManyAsPossible};

engine::Node* makeChoice(unsigned rounds) {
    auto* unit = UIXMLMgr::createNodeFromCommonCtlName<CommonNode>("sweep_rounds");
    if (unit) setPartText(unit, 1, rounds ? numberText(rounds) : XString(translate("最多")));
    return unit;
}

unsigned staminaOf(const HeroParts& hero) {
    return hero.GetSingleValue(SingleValue_Stamina);
}

}  // namespace

const CallbackTable<DungeonSweepLayer> DungeonSweepLayer::callbacks = {
    {"AttackCallback", &DungeonSweepLayer::AttackCallback},
    {"hideCallback", &DungeonSweepLayer::hideCallback},
};

bool DungeonSweepLayer::initAfterCreate() {
    findOrMake(awards_, kAwardsTag);
    findOrMake(wheel_, kWheelTag);
    for (const unsigned rounds : kRounds)
        wheel_->AddUnit(makeChoice(rounds), makeChoice(rounds));
    wheel_->ResetPos();
    wheel_->SetChoose(atoi(gameApp().profileDoc.FindAttribValueEx(kChoiceKey)));
    // Needs wheel_, which it shows or hides, and therefore comes after the search above.
    SetAttackShow(true);
    return true;
}

void DungeonSweepLayer::setVisible(bool visible) {
    CommonLayer::setVisible(visible);
    // A hidden sweep would go on sending requests and spending stamina.
    if (!visible) CancelAttack();
}

void DungeonSweepLayer::OnShow(unsigned sceneId, const XString& sceneFile, const XString& title) {
    sceneId_ = sceneId;
    sceneFile_ = sceneFile;
    setPartText(this, kTitleTag, title);
    ClearAward();
    SetAttackShow(true);
}

void DungeonSweepLayer::hideCallback(engine::Object*) {
    gameApp().popTopmostUI(this);
}

// One button serves for start and stop, so its text changes together with the wheel and the line
// that names the round.
void DungeonSweepLayer::SetAttackShow(bool idle) {
    showPart(this, kRoundTag, !idle);
    wheel_->setVisible(idle);
    setPartText(this, kButtonTag, translate(idle ? "开始扫荡" : "停止扫荡"));
}

// ---- What it has earned

void DungeonSweepLayer::ClearAward() {
    money_ = experience_ = 0;
    awards_->clear();
    // Empty texts rather than zeros, until the first award arrives.
    showTotals({}, {});
}

void DungeonSweepLayer::AddAward(const NetPacket_BattleAward& award) {
    money_ += award.money;
    experience_ += award.experience;
    showTotals(numberText(money_), numberText(experience_));
    for (const ItemCount& given : award.items) {
        // An item without a record gets no icon, while the money and experience of the same award
        // have already been counted.
        const ItemAttribute* item = ItemRef(given.itemId).record;
        ItemIconCtl* icon = item ? addItemIcon(*awards_, *this) : nullptr;
        if (icon) icon->setItemAtt(item, int(given.count));
    }
    awards_->placePages(true, false, CommonPageScroll::kLastPage);
}

void DungeonSweepLayer::showTotals(const XString& money, const XString& experience) {
    if (auto* value = find<IconValueCtl>(kMoneyTag)) value->setString(money);
    if (auto* value = find<IconValueCtl>(kExperienceTag)) value->setString(experience);
}

// ---- The rounds

void DungeonSweepLayer::AttackCallback(engine::Object*) {
    const auto hero = leadHero();
    // During a sweep the button means stop: CancelAttack() returns true and the press ends here.
    // Only an idle press goes on to start a new one.
    if (CancelAttack() || !hero) return;
    const int choice = wheel_->GetChoose();
    // Saved before the test below, so the choice is remembered even when the attack is refused.
    gameApp().profileDoc.AddAttribEx(kChoiceKey) = numberText(choice);
    if (!testDungeonAttack()) return;
    const unsigned stamina = staminaOf(*hero);
    ClearAward();
    if (choice < 0 || choice >= int(std::size(kRounds))) return;

    const unsigned wanted = kRounds[choice];
    // With 5 stamina, a wish for 10 rounds becomes 7 and a wish for 3 stays 3, while the last
    // choice on the wheel gives 5.
    rounds_ = wanted == kAsManyAsPossible ? stamina : std::min(wanted, stamina + 2);
    round_ = 1;
    showRound();
    SetAttackShow(false);
    schedule(&DungeonSweepLayer::attack, kSecondsPerRound);
}

void DungeonSweepLayer::showRound() {
    setPartText(this, kRoundTag, translateFormat("第%d轮进行中", int(round_)));
}

void DungeonSweepLayer::attack(float) {
    const auto hero = leadHero();
    if (!hero || staminaOf(*hero) == 0) {
        CancelAttack();
        return gameApp().notifyBuyStamina(true);
    }
    const XString path = _tovicFileGetRelativePathA("scene/", sceneFile_);
    // The same request would not go out again before the answer to the last round.
    if (unansweredRequests().awaits(kSweepDungeon.id) || !sendRequest(kSweepDungeon(int32_t(sceneId_), path)))
        return;
    // Tested after the request has gone out, so the last round is still fought: with 3 rounds,
    // requests go out at round_ 1, 2 and 3, and the third ends the sweep.
    if (round_ == rounds_) {
        CancelAttack();
        return;
    }
    ++round_;
    showRound();
}

bool DungeonSweepLayer::CancelAttack() {
    // Setting rounds_ to 0 while reading it makes a second call harmless: it returns false and
    // touches neither the timer nor the display.
    if (std::exchange(rounds_, 0) == 0) return false;
    unschedule(&DungeonSweepLayer::attack);
    SetAttackShow(true);
    return true;
}

}  // namespace Tarnhold
