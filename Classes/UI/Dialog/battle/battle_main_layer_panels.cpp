// Panels, the boss's life and the dialogs of the result.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::initPanels() {}
void CBattleMainLayer::reset() {}
void CBattleMainLayer::setSucCondition(const XString&) {}
void CBattleMainLayer::showMiddleInfo(const XString&) {}
void CBattleMainLayer::setBattleCounter(int) {}
void CBattleMainLayer::ShowGotoNextAnime(bool) {}
void CBattleMainLayer::ShowBossWarning() {}
void CBattleMainLayer::initBossShow(unsigned, const XString&, int, int) {}
void CBattleMainLayer::onHpBarChanged(int) {}
void CBattleMainLayer::initDataByBattleClassify(BattleKind) {}
void CBattleMainLayer::showReviveInfo(bool, unsigned, const Done&, bool) {}
void CBattleMainLayer::OnHeroDead(int) {}
void CBattleMainLayer::OnHeroTimePrisonDead(int) {}
void CBattleMainLayer::OnRevie() {}
void CBattleMainLayer::showBossEndInfo(bool, unsigned, const Done&) {}
void CBattleMainLayer::OnLeaveBossEnd() {}
void CBattleMainLayer::setResultLayer(const NetPacket_BattleCompleteResult&) {}
void CBattleMainLayer::setJJCResultLayer(const NetPacket_JJCBattleCompleteResult&) {}
void CBattleMainLayer::setTreasureBoxLayer() {}
void CBattleMainLayer::showTreasureBoxLayer() {}
void CBattleMainLayer::setCustomCoin(int, int) {}
void CBattleMainLayer::showResultAward(const NetPacket_ResultAward&) {}
void CBattleMainLayer::showResultLayer(const _GUID&) {}
bool CBattleMainLayer::PlayMissionAnimate(const _GUID&, int) {
    return false;
}

}  // namespace Tarnhold
