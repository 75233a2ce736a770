// Numbers, hits and notices.
#include "Classes/UI/Dialog/battle/battle_main_layer.h"

namespace Tarnhold {

engine::Node* CBattleMainLayer::getValidDamageLabel(int kind) {
    return hits_.takeLabel(kind);
}

engine::Node* CBattleMainLayer::getValidBeAttackEffect(int kind) {
    return hits_.makeSpark(kind);
}

void CBattleMainLayer::initFeedback() {}
void CBattleMainLayer::showFamousPerson(unsigned) {}
void CBattleMainLayer::flyRagePoint() {}
void CBattleMainLayer::awardItem(const std::vector<ItemCount>&) {}
void CBattleMainLayer::updateContinueCount(int) {}

}  // namespace Tarnhold
