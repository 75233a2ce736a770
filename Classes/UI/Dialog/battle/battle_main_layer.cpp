// The HUD as a whole, and the hero's bars and labels.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

#include "Classes/UI/Controller/controls/CProgressTimer.h"
#include "Classes/UI/Controller/controls/CTTFLabel.h"
#include "Classes/UI/Controller/controls/NodeUtil.h"
#include "Classes/UI/Controller/game/icons/SkillKeyCtl.h"
#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Controller/layout/ui_paths.h"
#include "Classes/UI/Dialog/battle/treasure_box_layer.h"
#include "Classes/UI/Dialog/hud/SystemMsgLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/battle/battle_manager.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/unit/hero/qx_herounit.h"
#include "engine/actions.h"
#include "engine/director.h"
#include "foundation/translate.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr float kLow = 30, kLowMana = 10;  // per cent
constexpr int kFullBurst = 1000;

void restart(Node* node, Action* action) {
    if (!node) return;
    node->stopAllActions();
    node->runAction(action);
}

void setText(Texted* label, const XString& text) {
    if (label) label->setString(text);
}

}  // namespace

bool CBattleMainLayer::initAfterCreate() {
    setTouchFlags(getTouchFlags() | touch::kItemWord | touch::kScrollWord);
    reportKeys(true);
    UIXMLMgr::createLayerWithXmlByPath<SystemMsgLayer>("ui/config/ui_config_chat_system.xml", this);
    findStick();
    initAutoBtnState();
    updateSkillShortcutKey();
    showHero();
    showPart(this, kAutoFightTag, false);
    listenToHero();
    listenToFight();
    initPanels();
    initFeedback();
    initBuffs();
    reset();
    return true;
}

// By now the loading overlay covers the screen, and nobody sees that this takes its time.
void CBattleMainLayer::onEnter() {
    CommonLayer::onEnter();
    hits_.load();
}

void CBattleMainLayer::onExit() {
    CommonLayer::onExit();
    input().removeDelegate(this);
}

void CBattleMainLayer::backKeyPressed() {
    scheduler().setTimeScale(1);
    if (const auto battle = gameApp().get_Battle()) battle->LeaveBattle();
    if (chests_) chests_->tellOfFirstKill();
    stopJoystick();
}

// ---- The hero's plate

void CBattleMainLayer::showHero() {
    life_ = {find<CProgressTimer>(1051), find<CTTFLabel>(1052)};
    mana_ = {find<CProgressTimer>(1053), find<CTTFLabel>(1054)};
    exp_ = {find<CProgressTimer>(1058), find<CTTFLabel>(1059)};
    burst_ = find<CProgressTimer>(1055);
    const auto hero = leadHero();
    if (Node* head = find(kHeadTag); head && hero && hero->get_Record())
        NodeUtil::createBgImage(head, pathOrDefault(hero->get_Record()->headIcon2, DefaultPicture::Head));
    updateHeroLevel();
    updateHeroVIP();
    updateHeroName();
    updateHeroCombatValue();
    updateHeroExp();
    updateHeroXp();
}

// ---- Life and mana

void CBattleMainLayer::updateHeroHp() {
    const auto hero = leadHero();
    if (!hero) return;
    const int most = hero->GetBattleDataWithBuff(BattleDataExClassify::MaxLife);
    const float percent = percentOf(hero->life, most);
    setText(life_.text, translateFormat("%d/%d", hero->life, most));
    warnOfLowLife(percent);
    showPotionHint();
    if (!life_.bar) return;
    if (life_.bar->getPercentage() > percent && !std::exchange(lifeLost_, true)) guideToHelper();
    restart(life_.bar, ProgressTo::create(1, percent));
}

void CBattleMainLayer::warnOfLowLife(float percent) {
    if (lowLife_ == (percent <= kLow)) return;
    lowLife_ = !lowLife_;
    Node* danger = find(kDangerTag);
    if (!danger) return;
    danger->stopAllActions();
    danger->setVisible(lowLife_);
    if (lowLife_) danger->runAction(RepeatForever::create(Blink::create(2, 2)));
}

void CBattleMainLayer::updateHeroMp() {
    const auto hero = leadHero();
    if (!hero) return;
    const int most = hero->GetBattleDataWithBuff(BattleDataExClassify::MaxMana);
    const float percent = percentOf(hero->mana, most);
    setText(mana_.text, translateFormat("%d/%d", hero->mana, most));
    restart(mana_.bar, ProgressTo::create(1, percent));
    lowMana_ = percent <= kLowMana;
    dimKeys();
}

// While there is a potion to drink, and somebody to drink it and pay for it.
void CBattleMainLayer::showPotionHint() {
    const auto hero = leadHero();
    const auto* potion = find<SkillKeyCtl>(kPotionTag);
    const bool drinkable = hero && !hero->IsDead() && potion && potion->isVisible() && potion->isPayable();
    showPart(this, kPotionHintTag, (lowLife_ || lowMana_) && drinkable);
}

// ---- Experience and rage

// A bar that would have to sink has seen a new level: it runs full first.
void CBattleMainLayer::updateHeroExp() {
    const auto hero = leadHero();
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

void CBattleMainLayer::updateHeroXp() {
    const auto hero = leadHero();
    if (!hero) return;
    const int rage = int(hero->GetSingleValue(SingleValue_XP));
    restart(burst_, ProgressTo::create(1, percentOf(rage, kFullBurst)));

    Node* holder = find(kBurstFullTag);
    if (!holder) return;
    const bool full = rage >= kFullBurst;
    if (!full) holder->removeChildByTag(kBurstFullTag);
    if (!full || holder->getChildByTag(kBurstFullTag)) return;
    if (Node* flames = UIXMLMgr::createCommonCtrlByName("xp_full", holder)) flames->setTag(kBurstFullTag);
}

// ---- Labels

void CBattleMainLayer::updateHeroLevel() {
    if (const auto hero = leadHero()) setPartText(this, 1057, numberText(hero->get_Level()));
}

void CBattleMainLayer::updateHeroVIP() {
    if (const auto hero = leadHero())
        setPartText(this, 1060, translateFormat("VIP %d", hero->get_VipLevel()));
}

void CBattleMainLayer::updateHeroName() {
    if (const auto hero = leadHero()) setPartText(this, 1061, hero->get_ShowName());
}

void CBattleMainLayer::updateHeroCombatValue() {
    if (const auto hero = leadHero()) setPartText(this, 1064, numberText(hero->CombatValue_TotalValue()));
}

// ---- The rival

void CBattleMainLayer::setRival(const RoleAttribute* record) {
    if (!record) return;
    rivalName_ = record->Name;
    rivalHead_ = record->headIcon2;
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterJJC_NpcRival& message) {
    setRival(theAtt.table<BattleNpcAttribute>().find(message.rivalNpcId));
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterJJC_HeroRival& message) {
    setRival(QXHeroUnit::FindProfession(message.rivalProfession));
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterPK_HeroRival& message) {
    setRival(QXHeroUnit::FindProfession(message.rivalProfession));
}

}  // namespace Tarnhold
