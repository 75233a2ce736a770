#include "Classes/UI/Dialog/battle/hero_bars.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/CommonLayer.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/map/action_shape.h"
#include "Classes/unit/hero/hero_figures.h"
#include "Classes/unit/hero/lead_hero.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr float kLow = 30, kLowMana = 10;  // per cent
constexpr int kFullBurst = 1000, kBurstFullTag = 1048;

void restart(Node* node, Action* action) {
    if (!node) return;
    node->stopAllActions();
    node->runAction(action);
}

void setText(Texted* label, const XString& text) {
    if (label) label->setString(text);
}

}  // namespace

void HeroBars::findControls(const CommonLayer& hud) {
    life_ = {hud.find<CProgressTimer>(1051), hud.find<CTTFLabel>(1052)};
    mana_ = {hud.find<CProgressTimer>(1053), hud.find<CTTFLabel>(1054)};
    exp_ = {hud.find<CProgressTimer>(1058), hud.find<CTTFLabel>(1059)};
    burst_ = hud.find<CProgressTimer>(1055);
    burstFull_ = hud.find(kBurstFullTag);
    danger_ = hud.find(1111);
    updateHeroLevel();
    updateHeroVIP();
    updateHeroExp();
    updateHeroXp();

    const auto hero = leadUnit();
    if (!hero) return;
    setPartText(&hud, 1061, hero->get_ShowName());
    Node* head = hud.find(1050);
    if (head && hero->get_Record())
        NodeUtil::createBgImage(head, pathOrDefault(hero->get_Record()->headIcon2, DefaultPicture::Head));
}

// ---- Life and mana

bool HeroBars::updateHeroHp() {
    const auto hero = leadUnit();
    if (!hero) return false;
    const int most = hero->GetBattleDataWithBuff(BattleDataExClassify::MaxLife);
    const float percent = percentOf(hero->life, most);
    setText(life_.text, translateFormat("%d/%d", hero->life, most));
    warnOfLowLife(percent);
    if (!life_.bar) return false;
    const bool isFirstLoss = life_.bar->getPercentage() > percent && !std::exchange(lifeLost_, true);
    restart(life_.bar, ProgressTo::create(1, percent));
    return isFirstLoss;
}

void HeroBars::warnOfLowLife(float percent) {
    if (lowLife_ == (percent <= kLow)) return;
    lowLife_ = !lowLife_;
    if (!danger_) return;
    danger_->stopAllActions();
    danger_->setVisible(lowLife_);
    if (lowLife_) danger_->runAction(RepeatForever::create(Blink::create(2, 2)));
}

void HeroBars::updateHeroMp() {
    const auto hero = leadUnit();
    if (!hero) return;
    const int most = hero->GetBattleDataWithBuff(BattleDataExClassify::MaxMana);
    const float percent = percentOf(hero->mana, most);
    setText(mana_.text, translateFormat("%d/%d", hero->mana, most));
    restart(mana_.bar, ProgressTo::create(1, percent));
    lowMana_ = percent <= kLowMana;
}

// ---- Experience and rage

// A bar that would have to sink has seen a new level: it runs full first.
void HeroBars::updateHeroExp() {
    const auto hero = leadUnit();
    if (!hero) return;
    const float percent = percentOf(hero->get_Exp(), hero->get_MaxExp());
    XString text;
    text.Format("%.2f%%", percent);
    setText(exp_.text, text);
    if (!exp_.bar) return;
    const bool newLevel = exp_.bar->getPercentage() > percent + 0.01f;
    restart(exp_.bar, newLevel ? static_cast<Action*>(Sequence::create(
                                     ProgressTo::create(0.5f, 100), ProgressFromTo::create(0.5f, 0, percent)))
                               : ProgressTo::create(1, percent));
}

void HeroBars::updateHeroXp() {
    const auto hero = leadUnit();
    if (!hero) return;
    const int rage = int(hero->GetSingleValue(SingleValue_XP));
    restart(burst_, ProgressTo::create(1, percentOf(rage, kFullBurst)));

    if (!burstFull_) return;
    const bool full = rage >= kFullBurst;
    if (!full) burstFull_->removeChildByTag(kBurstFullTag);
    if (!full || burstFull_->getChildByTag(kBurstFullTag)) return;
    if (Node* flames = UIXMLMgr::createCommonCtrlByName("xp_full", burstFull_)) flames->setTag(kBurstFullTag);
}

// ---- Labels

// A victory may bring him a new one, and with it more combat power.
void HeroBars::updateHeroLevel() {
    const auto hero = leadUnit();
    if (!hero) return;
    setPartText(getParent(), 1057, numberText(hero->get_Level()));
    setPartText(getParent(), 1064, numberText(hero->figures->CombatValue_TotalValue()));
}

void HeroBars::updateHeroVIP() {
    if (const auto hero = leadUnit()) setPartText(getParent(), 1060, numberText(hero->get_VipLevel()));
}

void HeroBars::flyRagePoint() {
    const auto hero = leadUnit();
    const ActionShape* figure = hero ? hero->GetActionShape() : nullptr;
    if (!figure || !figure->get_Sprite() || !burst_) return;
    Node* drop = UIXMLMgr::createCommonCtrlByName("xp_point", getParent());
    if (!drop) return;
    Point head;
    hero->GetNamePos(head);
    const Size ring = burst_->getContentSize();
    drop->setPosition(toNode(figure->get_Sprite()->toWorld(head)));
    drop->setScaleX(0.2f);
    drop->runAction(Sequence::create(
        MoveBy::create(0.1f, {0, 40}), ScaleTo::create(0.1f, 1), MoveBy::create(0.05f, {0, -20}),
        Delay::create(0.3f), MoveTo::create(0.8f, toNode(burst_->toWorld({ring.width / 2, ring.height / 2}))),
        Remove::create()));
}

}  // namespace Tarnhold
