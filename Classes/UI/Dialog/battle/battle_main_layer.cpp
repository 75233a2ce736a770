#include "Classes/UI/Dialog/battle/battle_main_layer.h"

#include "Classes/UI/Controller/layout/UIMgr.h"
#include "Classes/UI/Controller/layout/add_part.h"
#include "Classes/UI/Controller/layout/control_parts.h"
#include "Classes/UI/Dialog/battle/boss_life_bar.h"
#include "Classes/UI/Dialog/hud/SystemMsgLayer.h"
#include "Classes/app/GameApp.h"
#include "Classes/att/attribute_content.h"
#include "Classes/att/battle_npc_attribute.h"
#include "Classes/att/hero_attribute.h"
#include "Classes/battle/qx_battle_units_manager.h"
#include "Classes/unit/hero/hero_parts.h"
#include "engine/director.h"

using namespace engine;

namespace Tarnhold {

namespace {

constexpr int kAutoFightTag = 1112;

}  // namespace

CBattleMainLayer::CBattleMainLayer()
    : bars(addPart<HeroBars>(*this)),
      stick(addPart<BattleStick>(*this)),
      strokes(addPart<BurstStrokes>(*this)),
      keys(addPart<BattleKeys>(*this, bars, &touchOrder)),
      buffs(addPart<BattleBuffs>(*this, &touchOrder)),
      combo(addPart<ComboCounter>(*this)),
      clock(addPart<FightClock>(*this)),
      waits(addPart<WaitPanels>(*this)),
      guide(addPart<FightGuide>(*this, keys)),
      ending(addPart<BattleEnding>(*this)) {
    stick->onWalk = [this] { guide->guideMove(); };
    keys->onPressed = [this] { guide->guideKeyPress(); };
    keys->onReleased = [this] { guide->guideKeyRelease(); };
}

bool CBattleMainLayer::initAfterCreate() {
    setTouchFlags(getTouchFlags() | touch::kItemWord | touch::kScrollWord);
    reportKeys(true);
    UIXMLMgr::createLayerWithXmlByPath<SystemMsgLayer>("ui/config/ui_config_chat_system.xml", this);
    stick->findControls(*this);
    bars->findControls(*this);
    buffs->findControls(*this);
    combo->findLabel(*this);
    clock->findControls(*this);
    waits->findPanels(*this);
    bossLife = BossLifeBar::create(*this);
    notices_.build(*this, "CBattleMainLayer");
    initAutoBtnState();
    keys->updateSkillShortcutKey();
    showPart(this, kAutoFightTag, false);
    listenToHero();
    listenToFight();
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

// While the chests are still to come, one press would leave them behind.
void CBattleMainLayer::backKeyPressed() {
    if (ending->areChestsToCome()) return;
    if (ending->bringChestsBack()) return stick->stopJoystick();
    scheduler().setTimeScale(1);
    if (const auto battle = gameApp().get_Battle()) battle->LeaveBattle();
    ending->leave();
    stick->stopJoystick();
}

void CBattleMainLayer::reset() {
    clock->stopBattleCounter();
    setSucCondition({});
    showMiddleInfo({});
    waits->showReviveInfo(false, 0, {}, false);
    waits->showBossEndInfo(false, 0, {});
    ShowGotoNextAnime(false);
    stick->straighten();
}

void CBattleMainLayer::updateHeroHp() {
    const bool isFirstLoss = bars->updateHeroHp();
    keys->showPotionHint();
    if (isFirstLoss) guide->guideToHelper();
}

void CBattleMainLayer::updateHeroMp() {
    bars->updateHeroMp();
    keys->dimKeys();
}

void CBattleMainLayer::setBattleCounter(int seconds) {
    clock->setBattleCounter(seconds);
    guide->guideStart();
}

void CBattleMainLayer::setResultLayer(const NetPacket_BattleCompleteResult& message) {
    ending->setResultLayer(message, combo->best);
    clock->stopBattleCounter();
    stick->stopJoystick();
    guide->endGuide();
}

void CBattleMainLayer::setJJCResultLayer(const NetPacket_JJCBattleCompleteResult& message) {
    clock->stopBattleCounter();
    ending->setJJCResultLayer(message, combo->best);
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
    setRival(HeroParts::FindProfession(message.rivalProfession));
}

void CBattleMainLayer::setRivalInfo(const NetPacket_EnterPK_HeroRival& message) {
    setRival(HeroParts::FindProfession(message.rivalProfession));
}

}  // namespace Tarnhold
