// Keys and buttons.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::initSpSkills(const BattleSceneAttribute*) {}
void CBattleMainLayer::updateSkillShortcutKey() {}
void CBattleMainLayer::updateSkillFamousKey(bool) {}
void CBattleMainLayer::updateHpRegain(bool) {}
void CBattleMainLayer::updateHpRegainGold(ValueIconShow, int) {}
void CBattleMainLayer::initAutoBtnState() {}
void CBattleMainLayer::initAutoSortBtnState() {}
void CBattleMainLayer::btnLeaveCallback(engine::Object*) {}

}  // namespace Tarnhold
