// Numbers, hits and notices.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

void CBattleMainLayer::initFeedback() {}
engine::Node* CBattleMainLayer::getValidDamageLabel(int) {
    return nullptr;
}
engine::Node* CBattleMainLayer::getValidBeAttackEffect(int) {
    return nullptr;
}
void CBattleMainLayer::showFamousPerson(unsigned) {}
void CBattleMainLayer::flyRagePoint() {}
void CBattleMainLayer::awardItem(const std::vector<ItemCount>&) {}
void CBattleMainLayer::updateContinueCount(int) {}

}  // namespace Tarnhold
